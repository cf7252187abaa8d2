import { roundInches } from "./inches";

/** Lengths of this many inches or more are rejected. No kitchen needs so much of one kind of trim. */
const TOO_LONG = 10_000;

/** Ways to write units and fractions, each with its standard form. */
const SPELLINGS: readonly (readonly [written: RegExp, word: string])[] = [
  [/[″”“"]|inches|inch|in/g, "in"],
  [/[′’‘']|feet|foot|ft/g, "ft"],
  [/½/g, "1/2"],
  [/¼/g, "1/4"],
  [/¾/g, "3/4"],
  [/⅛/g, "1/8"],
  [/⅜/g, "3/8"],
  [/⅝/g, "5/8"],
  [/⅞/g, "7/8"],
];
/** Number such as "6 1/2", "1/2", "6.5" or ".5". */
const AMOUNT = String.raw`(?:\d+ )?\d+/\d+|\d+(?:\.\d*)?|\.\d+`;
const FEET_AND_INCHES = new RegExp(`^(?:(${AMOUNT}) ft ?)?(?:(${AMOUNT})(?: in)?)?$`);

/** Converts a typed length such as "126" or "10 ft 6½" to inches. Null if the text isn't a valid length. */
export function parseTrimLength(text: string): number | null {
  const [, feet = "", inches = ""] = FEET_AND_INCHES.exec(plainWords(text)) ?? [];
  const length = amountOf(feet) * 12 + amountOf(inches);
  return length > 0 && length < TOO_LONG ? roundInches(length) : null;
}

/** Writes units and fractions in their standard form, with single spaces: "10′ 6½″" becomes "10 ft 6 1/2 in". */
function plainWords(text: string): string {
  const spelled = SPELLINGS.reduce((each, [written, word]) => each.replace(written, ` ${word} `), text.toLowerCase());
  return (spelled.match(/[^ \t]+/g) ?? []).join(" ");
}

function amountOf(amount: string): number {
  return amount.split(" ").reduce((sum, number) => {
    const [above, below = "1"] = number.split("/");
    return sum + Number(above) / Number(below);
  }, 0);
}
