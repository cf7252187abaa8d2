import { Decimal } from "../../values/decimal";
import { wordSet } from "../said/phrases";
import { type Cue, FEES, fieldsBy, isPercent, lastFee } from "./amountCues";
import { measureOf } from "./amountMeasure";
import { isCertainItem, isItemWord } from "./amountNumbers";
import type { AmountField, SaidAmount } from "./amounts";
import type { NoClause } from "./calledOff";

/** A smaller number beside an item may say how many: "make the b30s 4". */
const LEAST_BARE_PRICE = Decimal.of(20);
/** "Delivery 80, let me check, it's 95 out there", "another 40 for the stairs". */
const POINTING = wordSet("is, it's, that's, so, another, extra, additional");
const WHOLE = wordSet("total, everything, whole, order, quote, bill");

/** What the clauses so far were about. It says what the amounts of the next one are for that names nothing. */
export class AmountTopic {
  fields: readonly AmountField[] = [];
  /** A charge was named, but no amount yet: "sales tax, where's he building, 6.25 percent over there". */
  private awaitsAmount = false;
  /** The fee that was talked about last, be it without an amount. */
  fee: AmountField | null = null;
  /** Fees that may share the next amount: "delivery and assembly are 150 each". */
  sharing: readonly AmountField[] = [];

  get charges(): readonly AmountField[] {
    return this.fields.filter(field => field !== "price");
  }

  /** After a clause with these `live` cues, whose last amount is for `fields`. */
  turn({ cues, numbers, words }: NoClause, live: readonly Cue[], fields: readonly AmountField[] | undefined): void {
    const charge = cues.findLast(({ field }) => field !== "price");
    const hasItem = words.some(isCertainItem);
    const field = charge?.field ?? (words.includes("assembled") ? "assembly" : null);
    // "Assemble it, 300." After "two b30 assembled" it may be their price.
    const open: readonly AmountField[] = field
      ? [field, ...(hasItem && !charge?.isName ? (["price"] as const) : [])]
      : [];
    const topic = fields ?? open;
    if (topic.length > 0 || hasItem) this.fields = topic;
    this.awaitsAmount = !fields && (topic.length > 0 || (this.awaitsAmount && !hasItem));
    this.fee = lastFee(words, this.fee);
    const last = live.findLast(({ isName }) => isName)?.field;
    this.sharing = numbers.length === 0 && last && FEES.includes(last) ? [...this.sharing, last] : [];
  }

  /** What the number at `place` is for, and how it counts. It was said with `named`. */
  meaningOf(
    place: number,
    cues: readonly Cue[],
    clause: NoClause,
    isLight: boolean,
    named: readonly string[],
  ): Pick<SaidAmount, "fields" | "measure"> {
    const { numbers, words } = clause;
    const fields = this.fieldsOf(place, cues, clause, isLight, named);
    const measure = measureOf(words, numbers, place);
    if (cues.some(({ isCut, field }) => isCut && fields.includes(field))) return { fields, measure: "less" };
    // "Four cabinets, assembled at 30 each."
    const assembled = words.includes("assembled") ? (["assembly"] as const) : [];
    const fees = [...cues.map(({ field }) => field), ...this.fields, ...assembled].filter(field =>
      FEES.includes(field),
    );
    if (measure === "each" && fees.length > 0) {
      // "Assemble the two b30, 25 each" may be their price, too.
      const prices = this.fields.includes("price") || words.some(isCertainItem) ? fields : [];
      const isOfBoth = this.sharing.length > 0;
      return { fields: [...new Set([...fees, ...this.sharing, ...prices])], measure: isOfBoth ? "whole" : "each" };
    }
    if (measure !== "less" && measure !== "more") return { fields, measure };
    // "Bring the b30 down by 7."
    const isOfItem = named.some(isItemWord) && !words.some(word => WHOLE.has(word));
    if (isOfItem) return { fields: fields.length > 0 ? fields : ["price"], measure };
    const isOfCharge = cues.some(({ isName }) => isName) || (isLight && this.fields.length > 0);
    // "Bring the total down by 100."
    return measure === "less" && !isOfCharge ? { fields: ["discount"], measure: "whole" } : { fields, measure };
  }

  private fieldsOf(
    place: number,
    cues: readonly Cue[],
    { numbers, words }: NoClause,
    isLight: boolean,
    named: readonly string[],
  ): readonly AmountField[] {
    const { start = 0, end = 0, values = [] } = numbers[place] ?? {};
    const fields = fieldsBy(cues, words, start, end);
    if (cues.length > 0) {
      const isShared = cues.some(({ last }) => last < start) && fields.some(field => FEES.includes(field));
      return isShared ? [...new Set([...fields, ...this.sharing])] : fields;
    }
    const topic = this.fields.filter(field => !isPercent(words, end) || field === "discount" || field === "tax");
    const pointsBack = (this.awaitsAmount || POINTING.has(words[start - 1] ?? "")) && !words.some(isItemWord);
    if (topic.length > 0 && isLight) return topic;
    // "Plus tax, and 10 percent for a regular" may be a discount.
    if (topic.length > 0 && pointsBack) return isPercent(words, end) ? [...new Set([...topic, ...fields])] : topic;
    const isBarePrice = named.some(isItemWord) && values[0]?.gte(LEAST_BARE_PRICE);
    return fields.length === 0 && isBarePrice ? ["price"] : fields;
  }
}
