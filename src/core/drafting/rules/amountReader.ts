import { Decimal } from "../../values/decimal";
import { type Clause, namesOnly } from "../said/clauses";
import { wordSet } from "../said/phrases";
import { type Cue, cuesIn, cuesOfNumbers, fieldsBy, isPercent } from "./amountCues";
import { isItemWord, MONEY, numbersIn, type SaidNumber } from "./amountNumbers";
import type { AmountField, AmountUnit, SaidAmount } from "./amounts";
import { isAmountOff, isChargeOff, type NoClause } from "./calledOff";
import { isLightWord, itemBefore, LONGEST_CLAUSE, NamedItems } from "./namedItems";

const FREE = wordSet("free, complimentary, comp");
const GOES_ON = new Set(["and", "plus", ","]);
const FEES: readonly AmountField[] = ["delivery", "assembly"];
/** A smaller number beside an item may say how many: "make the b30s 4". */
const LEAST_BARE_PRICE = Decimal.of(20);

/** Reads the amounts of one reading, clause by clause: what a clause leaves open was said before. */
export class AmountReader {
  private readonly said: Omit<SaidAmount, "alone">[] = [];
  private isLight = true;
  private numbers = 0;
  /** What the last clause was about. */
  private topic: readonly AmountField[] = [];
  private wasOff = false;
  /** Fees that may share the next amount: "delivery and assembly are 150 each". */
  private sharing: readonly AmountField[] = [];
  private readonly named = new NamedItems();

  get amounts(): readonly SaidAmount[] {
    const alone = this.isLight && this.numbers === 1;
    return this.said.map(amount => ({ ...amount, alone }));
  }

  read({ joiner, text }: Clause): void {
    const words = text
      .split(" ")
      .map(word => word.replace(/^[^\p{L}\p{N}]+|[^\p{L}\p{N}]+$/gu, ""))
      .filter(word => word !== "");
    const carriesNo = this.wasOff && GOES_ON.has(joiner) && namesOnly(text);
    if (joiner !== "and") this.sharing = [];
    for (let start = 0; start < words.length; start += LONGEST_CLAUSE) {
      const part = words.slice(start, start + LONGEST_CLAUSE);
      this.readClause({ words: part, carriesNo, numbers: numbersIn(part), cues: cuesIn(part) });
    }
  }

  private readClause(clause: NoClause): void {
    const { cues, numbers, words } = clause;
    const others = words.filter((_, place) => !numbers.some(({ start, end }) => start <= place && place <= end));
    const isLight = cues.length === 0 && others.every(isLightWord);
    const off = cues.filter(cue => isChargeOff(cue, clause));
    const live = cues.filter(cue => !off.includes(cue));
    const named = this.named.with(others, numbers.length > 0);
    const own = cuesOfNumbers(numbers, live, words);
    const found = numbers.map((number, place) => {
      const saidWith = itemBefore(words, numbers, place) ?? named;
      const fields = this.fieldsOf(number, own[place] ?? [], clause, isLight, saidWith);
      return { fields, words: saidWith, no: isAmountOff(number, fields, clause), unit: unitOf(number, words) };
    });
    const free = [
      ...off.map(({ field }) => field),
      ...(off.length > 0 && cues[0]?.first === 0 ? this.sharing : []),
      ...(isFreeItem(others, cues) ? (["price"] as const) : []),
    ];
    this.said.push(
      ...found.flatMap((amount, place) => (numbers[place]?.values ?? []).map(value => ({ ...amount, value }))),
      ...free.map(field => ({ value: Decimal.zero, fields: [field], words: named, no: false, unit: null })),
    );
    this.isLight &&= isLight;
    this.numbers += found.filter(({ no }) => !no).length;
    this.wasOff = off.length > 0 || found.at(-1)?.no === true;
    const last = live.findLast(({ isName }) => isName)?.field;
    const topic = found.at(-1)?.fields ?? (last ? [last] : []);
    if (!isLight || topic.length > 0) this.topic = topic;
    this.sharing = numbers.length === 0 && last && FEES.includes(last) ? [...this.sharing, last] : [];
  }

  private fieldsOf(
    { start, end, values }: SaidNumber,
    cues: readonly Cue[],
    { words }: NoClause,
    isLight: boolean,
    saidWith: readonly string[],
  ): readonly AmountField[] {
    const fields = fieldsBy(cues, words, start, end);
    if (cues.length > 0) {
      const isShared = cues.some(({ last }) => last < start) && fields.some(field => FEES.includes(field));
      return isShared ? [...new Set([...fields, ...this.sharing])] : fields;
    }
    const topic = this.topic.filter(field => !isPercent(words, end) || field === "discount" || field === "tax");
    if (isLight && topic.length > 0) return topic;
    const isBarePrice = saidWith.some(isItemWord) && values[0]?.gte(LEAST_BARE_PRICE);
    return fields.length === 0 && isBarePrice ? ["price"] : fields;
  }
}

function unitOf({ end }: SaidNumber, words: readonly string[]): AmountUnit | null {
  if (isPercent(words, end)) return "percent";
  return MONEY.has(words[end] ?? "") ? "money" : null;
}

/** "Throw in a free filler." */
function isFreeItem(words: readonly string[], cues: readonly Cue[]): boolean {
  const isFree = (word: string, place: number) => FREE.has(word) && words[place - 1] !== "feel";
  return !cues.some(({ isName }) => isName) && words.some(isFree);
}
