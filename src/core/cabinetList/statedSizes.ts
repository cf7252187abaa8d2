import { Decimal } from "../values/decimal";
import { cleanNumber } from "./skuShape";

/** One size in a description. */
export interface StatedDimension {
  /** A cleaned number, in inches. */
  readonly value: string;
  /** Null for a loose number. */
  readonly role: "width" | "height" | "depth" | "length" | null;
  /** Of a length. */
  readonly feet: string | null;
}

const INCHES_IN_A_FOOT = Decimal.of(12);
/** By the first letter of the word for it. */
const ROLES: Readonly<Record<string, StatedDimension["role"]>> = { w: "width", h: "height", t: "height", d: "depth" };

const LETTER_BEFORE = /(?:\b(?<before>[whd]) ?)?/;
const NUMBER = /(?<number>\d+(?:\.\d+)?)/;
const UNIT = /(?: *(?:"|''|-? ?inch(?:es)?\b|in\b|(?<foot>'|(?:(?:lin\.? ?|linear )?(?:ft|feet|foot)|lf)\b)))?/;
const ROLE_WORD = /(?: *(?<after>w|wide|width|h|high|tall|height|d|deep|depth)\b)?/;
const SIZE = new RegExp([LETTER_BEFORE, NUMBER, UNIT, ROLE_WORD].map(piece => piece.source).join(""), "g");

/** Every number of a lower-case text, with what it measures. A length with too many digits to reckon with is left out. */
export function dimsOf(text: string): readonly StatedDimension[] {
  return [...text.matchAll(SIZE)].flatMap(({ groups }) => {
    const { before = "", number = "", foot, after = before } = groups ?? {};
    const value = cleanNumber(number);
    return foot ? (lengthOf(value) ?? []) : { value, role: ROLES[after.charAt(0)] ?? null, feet: null };
  });
}

function lengthOf(feet: string): StatedDimension | null {
  const inches = Decimal.parse(feet)?.times(INCHES_IN_A_FOOT);
  return inches ? { value: inches.toString(), role: "length", feet } : null;
}
