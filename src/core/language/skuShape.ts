import { skuCore } from "../catalog/sku";
import { splitAtFirst } from "../values/text";
import { asciiFold } from "./asciiFold";

/** Parts of a SKU, or of a code that the user typed. */
export interface Shape {
  /** Letters before the sizes: "VSD" in "VSD3621L". */
  readonly family: string;
  /** Sizes without needless zeros: "36" and "21" in "VSD3621L". */
  readonly dims: readonly string[];
  /** Option after the sizes: "L" in "VSD3621L". */
  readonly tail: string;
}

export interface SKUShape {
  readonly family: string;
  readonly sizes: readonly number[];
  readonly tail: string;
}

const SHAPE = /^(\D*)([^A-Z]*)(.*)$/s;
const SIGNS = /[^A-Z\d]/g;
/** Numbers without a sign. A point belongs to a number only if a digit follows. */
const NUMBERS = /\d+(?:\.\d+)?/g;

export function shapeOf(text: string): Shape {
  const [, letters = "", sizes = "", option = ""] = SHAPE.exec(asciiFold(text).toUpperCase()) ?? [];
  return {
    family: letters.replace(SIGNS, ""),
    dims: (sizes.match(NUMBERS) ?? []).flatMap(chunks),
    tail: option.replace(SIGNS, ""),
  };
}

export function skuShape(sku: string): SKUShape {
  const { family, dims, tail } = shapeOf(skuCore(sku));
  return { family, sizes: dims.map(Number), tail };
}

/**
 * Splits digits into sizes of two digits: "0930" becomes 9 and 30. The first can have one digit: "334.5" becomes 3 and
 * 34.5.
 */
export function chunks(group: string): readonly string[] {
  const isOdd = splitAtFirst(group, ".")[0].length % 2 === 1;
  return (group.match(isOdd ? /(?:^\d|\d\d)(?:\.\d*)?/g : /\d\d(?:\.\d*)?/g) ?? []).map(cleanNumber);
}

/** Removes needless zeros: "09" becomes "9", and "34.50" becomes "34.5". */
export function cleanNumber(text: string): string {
  const short = text.includes(".") ? text.replace(/(?<!0)0+$/, "").replace(/\.$/, "") : text;
  return short.replace(/^0+(?=\d)/, "");
}
