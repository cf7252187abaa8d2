/*
 * Turns the clauses of one reading into amounts, each with the charges it may be for, its unit,
 * and whether it was called off or is a former one. The constructor does all the work, so the
 * clauses must come in the order they were said: each is cut into words, its numbers are matched
 * with the cues near them, and what it leaves open is filled in from the topic and the named items
 * that earlier clauses left behind. Charges waived or called off without a new sum become amounts
 * of zero. Whole-reading facts are added only when `amounts` is read.
 */
import { Decimal } from "../../values/decimal";
import { type Clause, namesOnly } from "../said/clauses";
import { wordSet } from "../said/phrases";
import { type Cue, cuesIn, cuesOfNumbers, isPercent, withLettersInOrder } from "./amountCues";
import { changesAmount } from "./amountMeasure";
import { countsIn, MONEY, numbersIn, type SaidNumber } from "./amountNumbers";
import type { AmountField, AmountUnit, SaidAmount } from "./amounts";
import { AmountTopic } from "./amountTopic";
import { isAmountOff, isChargeOff, isOwnNumber, type NoClause } from "./calledOff";
import { isLightWord, itemBefore, LONGEST_CLAUSE, NamedItems } from "./namedItems";

/** "The 10 percent was for Sunday, so take that off." */
const TAKES_THAT_OFF = /(?<!(?:don't|not) )\bremove (?:that|it)\b/;
const FREE = wordSet("free, complimentary, comp");
/** "Delivery was 100." */
const FORMER = wordSet("was, were, usually, normally, typically, usual, regular, normal, maximum, max");
/** Nobody gives a larger discount in percent without saying so. */
const LARGEST_BARE_PERCENT = Decimal.of(30);
const GOES_ON = new Set(["and", "plus", ","]);

/** Reads the amounts of one reading, clause by clause: what a clause leaves open was said before. */
export class AmountReader {
  /** Charges that were named without an amount, and not called off: "don't forget the tax". */
  readonly wanted = new Set<AmountField>();
  /**
   * Held without `alone` and `counts`, since a later clause can still change both.
   */
  private readonly read: Omit<SaidAmount, "alone" | "counts">[] = [];
  private readonly counts: Decimal[] = [];
  private isLight = true;
  private numbers = 0;
  private wasOff = false;
  private readonly topic = new AmountTopic();
  private readonly named = new NamedItems();

  constructor(clauses: readonly Clause[]) {
    for (const clause of clauses) this.readText(clause);
  }

  /**
   * An amount is alone if the whole reading has just one number that isn't called off and every
   * clause is light.
   */
  get amounts(): readonly SaidAmount[] {
    const alone = this.isLight && this.numbers === 1;
    return this.read.map(amount => ({ ...amount, alone, counts: this.counts }));
  }

  private readText({ joiner, text }: Clause): void {
    // Only the edges of a word are stripped, so "that's" and "6·25" stay whole. Empty words go
    // before anything is counted, as all places below are indexes into this list.
    const words = text
      .split(" ")
      .map(word => word.replace(/^[^\p{L}\p{N}]+|[^\p{L}\p{N}]+$/gu, ""))
      .filter(word => word !== "")
      .map(withLettersInOrder);
    // This needs `wasOff` as the previous clause left it, so it must come before `readClause`
    // overwrites it.
    const carriesNo = this.wasOff && GOES_ON.has(joiner) && namesOnly(text);
    // Fees wait for a shared amount only across an "and"; any other joiner ends the sharing.
    if (joiner !== "and") this.topic.sharing = [];
    // A longer clause is read in parts, each with its own places. The fee is looked up afresh for
    // each part, because the part before may have changed it.
    for (let start = 0; start < words.length; start += LONGEST_CLAUSE) {
      const part = words.slice(start, start + LONGEST_CLAUSE);
      this.readClause({ words: part, carriesNo, numbers: numbersIn(part), cues: cuesIn(part, this.topic.fee) });
    }
  }

  private readClause(clause: NoClause): void {
    const { cues, numbers, words } = clause;
    const { sharing } = this.topic;
    // The words outside every number; a "dollars" that belongs to a number is left out with it.
    const others = words.filter((_, place) => !numbers.some(({ start, end }) => start <= place && place <= end));
    const isOfTopic = (word: string) => this.topic.fields.length > 0 && changesAmount(word);
    const isLight = cues.length === 0 && others.every(word => isLightWord(word) || isOfTopic(word));
    const off = cues.filter(cue => isChargeOff(cue, clause));
    const live = cues.filter(cue => !off.includes(cue));
    const named = this.named.with(others, numbers.length > 0);
    const own = cuesOfNumbers(numbers, live, words);
    const found = numbers.map((number, place) => {
      const saidWith = itemBefore(words, numbers, place) ?? named;
      const meaning = this.topic.meaningOf(place, own[place] ?? [], clause, isLight, saidWith);
      // Only the words since the previous number count: in "was 100 now 150" the 100 is a former
      // amount and the 150 isn't.
      const before = words.slice((numbers[place - 1]?.end ?? -1) + 1, number.start);
      return {
        ...{ ...meaning, words: saidWith, unit: unitOf(number, words, meaning.fields) },
        ...{ no: isAmountOff(number, meaning.fields, clause), isFormer: before.some(word => FORMER.has(word)) },
      };
    });
    const free = [
      ...off.map(({ field }) => field),
      ...(off.length > 0 && cues[0]?.first === 0 ? sharing : []),
      ...(cues.length === 0 && TAKES_THAT_OFF.test(words.join(" ")) ? this.topic.charges : []),
      ...(isFreeItem(others, cues) ? (["price"] as const) : []),
    ];
    // "10 percent off, not the 5 percent discount."
    const isFormer = off.some(cue => numbers.some(number => isOwnNumber(number, cue, words)));
    const nothing = { value: Decimal.zero, unit: null, measure: "whole", words: named, no: false } as const;
    // A number with several readings gives one entry for each. "1 50" gives 150 first, then 1.50
    // marked as an alternative.
    this.read.push(
      ...found.flatMap((amount, place) =>
        (numbers[place]?.values ?? []).map((value, way) => ({ ...amount, value, isAlternative: way > 0 })),
      ),
      ...free.map(field => ({ ...nothing, fields: [field], isFormer, isAlternative: false })),
    );
    // Only a charge's own name counts here, so "deliver" without an amount asks for nothing.
    for (const { field, isName } of live) {
      if (isName && !found.some(({ fields }) => fields.includes(field))) this.wanted.add(field);
    }
    this.counts.push(...countsIn(words));
    this.isLight &&= isLight;
    this.numbers += found.filter(({ no }) => !no).length;
    // Both lines prepare the next clause and must stay last: the code above relies on the topic as
    // the earlier clauses left it.
    this.wasOff = off.length > 0 || found.at(-1)?.no === true;
    this.topic.turn(clause, live, found.at(-1)?.fields);
  }
}

function unitOf(
  { end, values }: SaidNumber,
  words: readonly string[],
  fields: readonly AmountField[],
): AmountUnit | null {
  if (isPercent(words, end)) return "percent";
  // "Fifty off", "seven fifty off".
  const isMuch = fields[0] === "discount" && values[0]?.gt(LARGEST_BARE_PERCENT);
  // Without a unit word, "50 off" is money as 50 is over 30, but "30 off" stays open with null.
  return isMuch || MONEY.has(words[end] ?? "") ? "money" : null;
}

/** "Throw in a free filler." */
function isFreeItem(words: readonly string[], cues: readonly Cue[]): boolean {
  // A charge called by name blocks this, so "free delivery" doesn't make the item free.
  const isFree = (word: string, place: number) => FREE.has(word) && words[place - 1] !== "feel";
  return !cues.some(({ isName }) => isName) && words.some(isFree);
}
