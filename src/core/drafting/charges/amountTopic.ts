import { Decimal } from "../../values/decimal";
import { wordSet } from "../words/phrases";
import { type Cue, isFee } from "./amountCues";
import { fieldsBy, isPercent } from "./amountFields";
import { measureOf } from "./amountMeasure";
import { isItemWord } from "./amountNumbers";
import type { AmountField, SaidAmount } from "./amounts";
import type { AmountClause } from "./calledOff";

/** Smaller numbers may be quantities instead of money, such as 4 in "make the b30s 4". */
export const LEAST_BARE_PRICE = Decimal.of(20);
const ASSEMBLED = wordSet("assemble, assembled");
const PRICE = wordSet("price, prices");

/** Remembers which charges the user mentioned last, for amounts that follow without a charge. */
export class AmountTopic {
  fields: readonly AmountField[] = [];

  /** Delivery or assembly, if the user mentioned that fee last. Null otherwise. */
  get fee(): AmountField | null {
    return this.fields.find(isFee) ?? null;
  }

  get charges(): readonly AmountField[] {
    return this.fields.filter(field => field !== "price");
  }

  /**
   * Remembers the charges mentioned in a clause, for later amounts that name none. `fields` is undefined if the clause
   * has no amount.
   */
  turn({ cues, words }: AmountClause, fields: readonly AmountField[] | undefined): void {
    const charge = cues.findLast(({ field }) => field !== "price")?.field;
    const named =
      charge ?? (words.includes("assembled") ? "assembly" : words.some(word => PRICE.has(word)) ? "price" : null);
    const topic = fields ?? (named ? [named] : []);
    if (topic.length > 0) this.fields = topic;
  }

  /** Finds which charge the number at index `place` is for, and whether it sets or changes the charge, as in "10 more". */
  meaningOf(
    place: number,
    cues: readonly Cue[],
    clause: AmountClause,
    isLight: boolean,
    named: readonly string[],
  ): Pick<SaidAmount, "fields" | "measure"> {
    const { numbers, words } = clause;
    const fields = this.fieldsOf(place, cues, clause, isLight, named);
    const measure = measureOf(words, numbers, place);
    if (cues.some(({ isCut, field }) => isCut && fields.includes(field))) return { fields, measure: "less" };
    if (measure === "each") {
      // In "assemble the two b30, 25 each", 25 may also be the price of the b30.
      const fees = [...cues.map(({ field }) => field), ...this.fields].filter(isFee);
      return { fields: [...new Set([...fees, ...fields])], measure };
    }
    // "Bring the b30 down by 7" lowers a price.
    const isChange = measure === "less" || measure === "more";
    if (isChange && named.some(isItemWord)) return { fields: fields.length > 0 ? fields : ["price"], measure };
    // "Bring the total down by 100" is a discount.
    const isOfTotal = measure === "less" && !cues.some(({ isName }) => isName);
    return isOfTotal ? { fields: ["discount"], measure: "whole" } : { fields, measure };
  }

  private fieldsOf(
    place: number,
    cues: readonly Cue[],
    { numbers, words }: AmountClause,
    isLight: boolean,
    named: readonly string[],
  ): readonly AmountField[] {
    const number = numbers[place];
    if (!number) return [];
    const fields = fieldsBy(cues, words, number);
    if (cues.length > 0) return fields;
    const isShare = isPercent(words, number);
    const topic = this.fields.filter(field => !isShare || field === "discount" || field === "tax");
    const isAmount = isLight || isShare || number.values[0]?.gte(LEAST_BARE_PRICE);
    if (topic.length > 0 && isAmount && !words.some(isItemWord)) return topic;
    if (fields.length === 0 && named.some(word => ASSEMBLED.has(word)) && !named.some(isItemWord)) return ["assembly"];
    const isBarePrice = named.some(isItemWord) && number.values[0]?.gte(LEAST_BARE_PRICE);
    return fields.length === 0 && isBarePrice ? ["price"] : fields;
  }
}
