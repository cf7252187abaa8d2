import { wordSet } from "../words/phrases";
import { OTHER_SHARES } from "./amountFields";
import { isCertainItem } from "./amountNumbers";
import type { AmountField } from "./amounts";
import { isNumber } from "./amountText";
import { isKnown } from "./calledOff";
import { CHARGE_NAMES, fieldsOf } from "./chargeNames";

/** Word that tells what a nearby amount is for, such as "delivery" in "delivery 150". */
export interface Cue {
  readonly field: AmountField;
  readonly place: number;
  /** Index of the last word of the phrase that tells what the amount is for: "is" in "delivery fee is 150". */
  readonly last: number;
  /** True for the name of a charge, such as "delivery". False for "off" or "deliver". */
  readonly isName: boolean;
  /** True if the amount is subtracted from this charge or price, as in "50 off the delivery". */
  readonly isCut: boolean;
}

/** Charge or price that an amount is subtracted from, as in "50 off the delivery". */
type Cut = Pick<Cue, "field" | "last">;

const CUES: ReadonlyMap<string, AmountField> = new Map([
  ...CHARGE_NAMES,
  ...fieldsOf([
    ["price", "at, each, apiece, per, price, priced, prices, cost, costs, rate, unit, sell, selling"],
    ["delivery", "deliver, delivered, delivering, ship, shipped, curbside, truck, trucking"],
    ["assembly", "assemble, assembling, labor"],
    ["discount", "off, discounted, knock, shave, minus, coupon, credit, reduction"],
  ]),
]);
const LEADING_ON = wordSet(
  "is, are, be, should, now, at, of, to, it, them, fee, fees, charge, charges, cost, costs, price, rate, rates",
);
const CUTTING = wordSet("off, discount");
const BEFORE_CUT = wordSet("of, on, from, the, his, her, their, those, these, that, it, all, both, each, every, price");
/** Words that refer to the fee mentioned before, as in "take 25 off that". */
const THAT = wordSet("that, it");
/** Words after a charge's name that show that no charge is meant: "the delivery date is June 15". */
const NO_CHARGE = wordSet(
  "card, date, dates, address, day, time, window, id, number, certificate, form, exempt, exemption",
);

export function isCueWord(word: string): boolean {
  return CUES.has(word);
}

export function isFee(field: AmountField | undefined): boolean {
  return field === "delivery" || field === "assembly";
}

/** Finds the words that tell what amounts are for. `lastFee` is the fee that "waive the fee" refers to. */
export function cuesIn(words: readonly string[], lastFee: AmountField | null): readonly Cue[] {
  const cues: Cue[] = [];
  let fee = lastFee;
  for (let place = 0; place < words.length; place += 1) {
    const word = words[place] ?? "";
    const cut = CUTTING.has(word) ? cutAfter(words, place, fee) : null;
    const isDiscount = word === "percent" && isKnown(place - 1, words) && !isShareOf(words[place + 1]);
    // "Waive the fee" refers to the fee mentioned before.
    const isPlainFee = /^(?:fee|charge)$/.test(word) && /^(?:the|that|this|a|no)$/.test(words[place - 1] ?? "");
    const field = cut?.field ?? (isPlainFee ? fee : isDiscount ? "discount" : CUES.get(word));
    if (!field || NO_CHARGE.has(words[place + 1] ?? "")) continue;
    if (isFee(field)) fee = field;
    const isName = !cut && (isPlainFee || isDiscount || CHARGE_NAMES.has(word));
    let last = cut?.last ?? place;
    while (isName && LEADING_ON.has(words[last + 1] ?? "")) last += 1;
    cues.push({ field, place, last, isName, isCut: cut !== null });
    place = last;
  }
  return cues;
}

/** True if the word after "percent" tells what the percentage is for: "the 50 percent deposit". */
function isShareOf(word = ""): boolean {
  return CUES.has(word) || OTHER_SHARES.has(word);
}

/** Finds what an amount is subtracted from: "10 off the b30s", "take 25 off that". */
function cutAfter(words: readonly string[], place: number, fee: AmountField | null): Cut | null {
  let last = place + 1;
  while (BEFORE_CUT.has(words[last] ?? "")) last += 1;
  const word = words[last];
  // "5 off each" and "10 off every cabinet" lower the unit price.
  if (words.slice(place + 1, last).some(each => /^e(?:ach|very)$/.test(each)))
    return { field: "price", last: last - 1 };
  if (word === undefined) return fee && THAT.has(words[last - 1] ?? "") ? { field: fee, last: last - 1 } : null;
  const field = CHARGE_NAMES.get(word);
  // "10 off delivery 150" and "10 off delivery fee 150" are a discount and a delivery fee.
  if (field && field !== "tax") {
    return isNumber(words[words[last + 1] === "fee" ? last + 2 : last + 1]) ? null : { field, last };
  }
  return isCertainItem(word) ? { field: "price", last } : null;
}
