import { Decimal } from "../../values/decimal";
import { comesTo, type Standing } from "../charges/amountMeasure";
import { type AmountField, type AmountUnit, amountsIn, isAnotherSaid, isSaid, isWanted } from "../charges/amounts";
import { isNamed, namesItem, namesSaid } from "../lines/lineRequests";
import { mentionsIn, namedIn } from "../lines/mentions";
import type { Items } from "../lines/skuWords";
import { clausesOf, NEGATION, saidNo } from "./clauses";
import { asMeant } from "./meant";
import { phrases } from "./phrases";
import { ASKED, askedIn, isLastAsked } from "./requests";

/** "Leave the name alone", "never mind the name": the quote's own is back. */
const LEFT_ALONE = phrases(
  "alone|be(?=$)|as before|untouched|don't (touch|change)|back(?! (off|out))|old|original|previous|same|(as|like|what|how) (it|they) (is|are|was|were)",
  "never mind|nevermind|forget|undo|scratch|cancel",
);
/** All of a clause that speaks of the draft as a whole. */
const TAKES_BACK = new RegExp(
  `^(?:(?:no|oh|ok|actually|sorry|wait) )*${
    phrases(
      "never mind|nevermind|(forget|undo|scratch|cancel) (it|that|(all|all of|everything) (it|that))|(take|put) (it|that|them|those|everything) back( on| in)?",
      "(the )?other way( round| around)?|(leave|keep|put) …3 (as|how|like|the way) (it|they) (is|are|was|were)",
    ).source
  }(?: please| before| now| again)*$`,
  "u",
);

/** What was said in one turn, as the rules ask about it. */
export class Heard {
  /** Each reading as it was meant, and the questions that a yes agreed to. */
  readonly all: readonly string[];
  /** The readings alone. */
  readonly latest: readonly string[];

  constructor(
    /** Word for word, with what was only asked or thought. */
    readonly spoken: readonly string[],
    readings: readonly string[],
  ) {
    this.all = spoken.map(each => (readings.includes(each) ? asMeant(each) : each));
    this.latest = readings.map(asMeant);
  }

  readonly asked = (pattern: RegExp): boolean => this.all.some(reading => askedIn(reading, pattern));

  /** And not its opposite after it. */
  readonly askedLast = (pattern: RegExp, opposite: RegExp): boolean =>
    this.all.some(reading => isLastAsked(reading, pattern, opposite));

  /** Also what was only a question. */
  readonly wondered = (pattern: RegExp): boolean => this.spoken.some(reading => askedIn(reading, pattern));

  readonly calledOff = (pattern: RegExp): boolean =>
    this.all.some(reading => saidNo(reading).some(clause => pattern.test(clause)));

  /** The quote's own is to stay as it is, so what the draft has for it goes again. */
  readonly unchanged = (pattern: RegExp): boolean =>
    this.takesBack || this.latestClauses.some(clause => pattern.test(clause) && LEFT_ALONE.test(clause));

  /** "No, put it back": what the draft has goes again. */
  get takesBack(): boolean {
    return this.latestClauses.some(clause => TAKES_BACK.test(clause));
  }

  private get latestClauses(): readonly string[] {
    return this.latest.flatMap(reading => clausesOf(reading, NEGATION).map(({ text }) => text.trim()));
  }

  readonly grounded = (value: Decimal, field: AmountField, unit?: AmountUnit, standing?: Standing): boolean =>
    isSaid(this.all, value, field, unit, standing);

  readonly wants = (field: AmountField): boolean => isWanted(this.all, field);

  readonly another = (value: Decimal, field: AmountField): boolean => isAnotherSaid(this.latest, value, field);

  /** For that line, or for none in particular. */
  usualPrice(sku: string, skus: readonly string[], items: Items): boolean {
    if (!this.asked(ASKED.usualPrice) && !this.asked(ASKED.dropPrice)) return false;
    const said = this.all.map(reading => namesSaid(reading, items));
    const isSaid = (each: string) => said.some(names => isNamed(each, names, items));
    return isSaid(sku) || !skus.some(isSaid);
  }

  /** For that line, or for none in particular. */
  price(value: Decimal, sku: string, standing: Standing, skus: readonly string[], items: Items): boolean {
    const amounts = amountsIn(this.all).filter(({ no }) => !no);
    const hasNew = amounts.some(({ fields, isFormer }) => !isFormer && fields.includes("price"));
    const said = amounts.filter(amount => comesTo(amount, value, "price", standing));
    // "He's twisting my arm. One thirty."
    const isSilent = !this.spoken.some(reading => namesItem(namesSaid(reading, items)));
    return said.some(({ fields, isAlternative, isFormer, measure, words, alone }) => {
      // "One fifty" for a cabinet is no 1.50.
      if (isAlternative && standing.before?.gt(value.times(Decimal.of(10)))) return false;
      // "The b30s are 260, the old price was 290."
      if (isFormer && hasNew) return false;
      if (!alone && !(isSilent && fields.length === 0) && !fields.includes("price")) return false;
      const named = namedIn(words, skus, items);
      // "900 for two b36 and a b30" is no price of either.
      if (measure === "together" && named.length > 1) return false;
      return (
        named.includes(sku) ||
        (named.length === 0 && mentionsIn(words.join(" "), items).every(({ code }) => code === ""))
      );
    });
  }
}
