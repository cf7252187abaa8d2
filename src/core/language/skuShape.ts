import { skuCore } from "../catalog/sku";
import { splitAtFirst } from "../values/text";
import { asciiFold } from "./asciiFold";

/** What a SKU's core, or a code that somebody typed, is made of. */
export interface Shape {
  /** The letters before the sizes: "VSD" in "VSD3621L". */
  readonly family: string;
  /** Cleaned numbers: "36" and "21". */
  readonly dims: readonly string[];
  /** The option after the sizes: "L". */
  readonly tail: string;
}

export interface SKUShape {
  readonly family: string;
  readonly sizes: readonly number[];
  readonly tail: string;
}

const SHAPE = /^(\D*)([^A-Z]*)(.*)$/s;
const SIGNS = /[^A-Z\d]/g;
/** Without a sign, and with a fraction only where a digit follows the point. */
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

/** Sizes have two digits each, and an odd digit is the first: "0930" is 9 and 30, "334.5" is 3 and 34.5. */
export function chunks(group: string): readonly string[] {
  const isOdd = splitAtFirst(group, ".")[0].length % 2 === 1;
  return (group.match(isOdd ? /(?:^\d|\d\d)(?:\.\d*)?/g : /\d\d(?:\.\d*)?/g) ?? []).map(cleanNumber);
}

/** One text for each number: "09" gives "9", and "34.50" gives "34.5". */
export function cleanNumber(text: string): string {
  const short = text.includes(".") ? text.replace(/(?<!0)0+$/, "").replace(/\.$/, "") : text;
  return short.replace(/^0+(?=\d)/, "");
}
