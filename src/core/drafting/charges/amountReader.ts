import { Decimal } from "../../values/decimal";
import { type Clause, namesOnly } from "../words/clauses";
import { wordSet } from "../words/phrases";
import { type Cue, cuesIn } from "./amountCues";
import { cuesOfNumbers, isPercent } from "./amountFields";
import { countsIn, isItemWord, MONEY, mayBeItem, numbersIn, type SaidNumber, wordsBefore } from "./amountNumbers";
import type { AmountField, AmountUnit, SaidAmount } from "./amounts";
import { AmountTopic, LEAST_BARE_PRICE } from "./amountTopic";
import {
  type AmountClause,
  isAmountOff,
  isChargeOff,
  isNewTotal,
  isOwnNumber,
  isToldOff,
  isTooMuch,
} from "./calledOff";
import { isLightWord, LONGEST_CLAUSE, NamedItems } from "./namedItems";

/**
 * Matches requests to cancel the charges mentioned before. "Take that off" has already been replaced by "remove that"
 * in the text.
 */
const TAKES_THAT_OFF = /(?<!(?:don't|not) )\bremove (?:that|it)\b|\b(?:that|it)(?:'s| is) (?:gone|off|out|over)\b/;
/** Words that set an item's price to zero: "throw in a free filler". */
const FREE = wordSet("free, complimentary, comp");
/** Words before an amount that may no longer apply: "delivery was 100". */
const FORMER = wordSet("was, were, had, before, usually, normally, typically, usual, regular, normal, maximum, max");
/** Largest discount that may be a percentage if the user doesn't say "percent". "Fifty off" means money. */
const LARGEST_BARE_PERCENT = Decimal.of(30);
type ReadAmount = Omit<SaidAmount, "alone" | "counts">;

/**
 * Finds the amounts in a request, clause by clause. An amount without a charge usually belongs to the charge mentioned
 * before.
 */
export class AmountReader {
  /** Charges that the user asked for without an amount: "don't forget the tax". */
  readonly wanted = new Set<AmountField>();
  private readonly read: ReadAmount[] = [];
  private readonly counts: Decimal[] = [];
  private isLight = true;
  private numbers = 0;
  private wasOff = false;
  private readonly topic = new AmountTopic();
  private readonly named = new NamedItems();

  constructor(clauses: readonly Clause[]) {
    for (const clause of clauses) this.readText(clause);
  }

  get amounts(): readonly SaidAmount[] {
    const alone = this.isLight && this.numbers === 1;
    const prices = this.read.filter(isPrice);
    const isForAll = (price: ReadAmount, place: number) =>
      [prices[place - 1], prices[place + 1]].some(beside => beside && isSum(price, beside));
    const sums = new Set(prices.filter(isForAll));
    return this.read.map(amount => ({
      ...amount,
      alone,
      counts: this.counts,
      measure: sums.has(amount) ? "together" : amount.measure,
    }));
  }

  private readText({ text }: Clause): void {
    const words = text
      .split(" ")
      .map(word => word.replace(/^[^\p{L}\p{N}]+|[^\p{L}\p{N}]+$/gu, ""))
      .filter(word => word !== "");
    // "Waive the delivery, but not the assembly" keeps the assembly fee.
    if (this.wasOff && words[0] === "not" && namesOnly(words.slice(1).join(" "))) return;
    const carriesNo = this.wasOff && namesOnly(text);
    for (let start = 0; start < words.length; start += LONGEST_CLAUSE) {
      const part = words.slice(start, start + LONGEST_CLAUSE);
      this.readClause({ words: part, carriesNo, numbers: numbersIn(part), cues: cuesIn(part, this.topic.fee) });
    }
  }

  private readClause(clause: AmountClause): void {
    const { cues, numbers, words } = clause;
    const others = words.filter((_, place) => !numbers.some(({ start, end }) => start <= place && place <= end));
    const isLight = cues.length === 0 && others.every(isLightWord);
    const off = cues.filter(cue => isChargeOff(cue, clause));
    const live = cues.filter(cue => !off.includes(cue));
    const named = this.named.with(others, numbers.length > 0);
    const own = cuesOfNumbers(numbers, live, words);
    const found = numbers.map((number, place) => {
      const meaning = this.topic.meaningOf(place, own[place] ?? [], clause, isLight, named);
      const no = isAmountOff(number, meaning.fields, clause) || [isTooMuch, isNewTotal].some(is => is(number, words));
      const isFormer = wordsBefore(words, numbers, place).some(word => FORMER.has(word));
      const unit = unitOf(number, words, meaning.fields) ?? this.unitBefore(number);
      return number.values.map((value, way) => ({
        ...meaning,
        value,
        unit,
        no,
        isFormer,
        words: named,
        isAlternative: way > 0,
        mayBeItem: meaning.fields[0] === "discount" && mayBeItem(number, words),
      }));
    });
    const fields = found.map(([amount]) => amount?.fields ?? []);
    this.setUnit(clause);
    this.read.push(...found.flat(), ...this.zeroAmounts(clause, off, named));
    for (const { field, isName } of live) if (isName && !fields.flat().includes(field)) this.wanted.add(field);
    this.counts.push(...countsIn(words));
    this.isLight &&= isLight;
    this.numbers += found.filter(([amount]) => amount?.no === false).length;
    this.wasOff = off.length > 0 || found.at(-1)?.[0]?.no === true;
    this.topic.turn(clause, fields.at(-1));
  }

  /** Returns an amount of zero for each cancelled charge and free item. */
  private zeroAmounts({ cues, numbers, words }: AmountClause, off: readonly Cue[], named: readonly string[]) {
    const isThatOff = cues.length === 0 && TAKES_THAT_OFF.test(words.join(" "));
    const isItemFree = !cues.some(({ isName }) => isName) && words.some(word => FREE.has(word));
    const fields = [
      ...off.filter(cue => !isToldOff(cue, words)).map(({ field }) => field),
      ...(isThatOff ? this.topic.charges : []),
      ...(isItemFree ? (["price"] as const) : []),
    ];
    // In "10 percent off, not the 5 percent discount", 5 percent is the old discount.
    const isFormer = off.some(cue => numbers.some(number => isOwnNumber(number, cue, words)));
    const nothing = {
      ...({ value: Decimal.zero, unit: null, measure: "whole" } as const),
      no: false,
      isAlternative: false,
      mayBeItem: false,
    };
    return fields.map(field => ({ ...nothing, fields: [field], words: named, isFormer }));
  }

  /** Unit of the previous amount if the number repeats that amount: "ten percent, yes, ten". */
  private unitBefore({ values }: SaidNumber): AmountUnit | null {
    const last = this.read.at(-1);
    return last && values[0]?.eq(last.value) ? last.unit : null;
  }

  /** Adds a unit that the user gives afterwards: "15 off, and I mean dollars". */
  private setUnit({ cues, numbers, words }: AmountClause): void {
    const last = this.read.at(-1);
    const isSaid = (unit: string, place: number) =>
      words[place - 1] !== "not" && (unit === "percent" || MONEY.has(unit));
    const said = words.find(isSaid);
    const unit = said ? (said === "percent" ? "percent" : "money") : null;
    if (last && unit && !last.unit && cues.length + numbers.length === 0) this.read.splice(-1, 1, { ...last, unit });
  }
}

/** Whether a price is the total for several pieces, such as 420 in "210 each, so that's 420". */
function isSum(price: ReadAmount, beside: ReadAmount): boolean {
  const times = price.value.dividedBy(beside.value);
  const items = [price, beside].map(({ words }) => words.filter(isItemWord).join(" "));
  return times.gt(Decimal.one) && times.eq(times.rounded(0)) && new Set(items.filter(Boolean)).size < 2;
}

/** Whether an amount is certainly a price. Small numbers are excluded, because they may be quantities. */
function isPrice({ fields, isAlternative, value }: ReadAmount): boolean {
  return fields.join() === "price" && !isAlternative && value.gte(LEAST_BARE_PRICE);
}

function unitOf(number: SaidNumber, words: readonly string[], fields: readonly AmountField[]): AmountUnit | null {
  if (isPercent(words, number)) return "percent";
  // "Fifty off" and "seven fifty off" mean money.
  const isMuch = fields[0] === "discount" && number.values[0]?.gt(LARGEST_BARE_PERCENT);
  return isMuch || MONEY.has(words[number.end] ?? "") ? "money" : null;
}
