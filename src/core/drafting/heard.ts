import type { InventoryItem } from "../catalog/models";
import type { Decimal } from "../values/decimal";
import { type AmountField, type AmountUnit, amountsIn, isAnotherSaid, isSaid } from "./rules/amounts";
import { isNamed, namesIn } from "./rules/lineRequests";
import { namedIn, namesSKU } from "./rules/skuWords";
import { saidNo } from "./said/clauses";
import { ASKED, askedIn } from "./said/requests";

const STAYS = /\b(?:keep|leave|same|unchanged|as (?:it|they) (?:is|was|are|were)|don'?t (?:change|touch))\b/;
const GOES = /\b(?:off|out|blank|empty)\b/;

/** What was said in one turn, as the rules ask about it. */
export class Heard {
  constructor(
    /** Each reading, and the questions that a yes agreed to. */
    readonly all: readonly string[],
    /** The readings alone. */
    readonly latest: readonly string[],
  ) {}

  readonly asked = (pattern: RegExp): boolean => this.all.some(reading => askedIn(reading, pattern));

  readonly calledOff = (pattern: RegExp): boolean =>
    this.all.some(reading => saidNo(reading).some(clause => pattern.test(clause)));

  /** The quote's own is to stay as it is. */
  readonly unchanged = (pattern: RegExp): boolean =>
    this.latest.some(reading =>
      reading
        .toLowerCase()
        .split(/[,;.!?]/)
        .some(clause => pattern.test(clause) && STAYS.test(clause) && !GOES.test(clause)),
    );

  readonly grounded = (value: Decimal, field: AmountField, unit?: AmountUnit): boolean =>
    isSaid(this.all, value, field, unit);

  readonly another = (value: Decimal, field: AmountField): boolean => isAnotherSaid(this.latest, value, field);

  /** For that line, or for none in particular. */
  usualPrice(sku: string, skus: readonly string[], items: readonly InventoryItem[]): boolean {
    if (!this.asked(ASKED.usualPrice) && !this.asked(ASKED.dropPrice)) return false;
    const said = this.all.map(namesIn);
    const isSaid = (each: string) => said.some(names => isNamed(each, names, items));
    return isSaid(sku) || !skus.some(isSaid);
  }

  /** For that line, or for none in particular. */
  price(value: Decimal, sku: string, skus: readonly string[], items: readonly InventoryItem[]): boolean {
    const said = amountsIn(this.all).filter(
      amount => !amount.no && amount.unit !== "percent" && amount.value.eq(value),
    );
    return said.some(({ fields, words, alone }) => {
      if (!alone && !fields.includes("price")) return false;
      const named = namedIn(words, skus, items);
      return named.includes(sku) || (named.length === 0 && !namesSKU(words, items));
    });
  }
}
