import type { QuoteLine } from "../../quote/quoteLine";
import { spokenNumbers } from "../../values/spokenNumbers";
import { phrases } from "../words/phrases";
import { isNamed, type Names, namesIn } from "./lineRequests";
import { linesAsked, STAYS, verbsOf } from "./lineVerbs";
import { type SaidCount, type SaidCounts, saidCounts } from "./saidCounts";
import { draftWords, type Items, spokenSKU } from "./skuWords";
import { countsTrim } from "./trimCounts";

/** A line whose quantity changes. */
export interface CountedLine {
  readonly sku: string;
  readonly now: number;
  readonly after: number;
  /** How many of other lines go, for which it may come. */
  readonly replaced: readonly number[];
  /** It is one of them in the size that was said: "make them 42". */
  readonly isResized: boolean;
  /** What the quote has. What was named in part may be one of these, or like them. */
  readonly quoted: readonly Pick<QuoteLine, "sku" | "quantity">[];
  /** It was said for a question, which may have been about something else than the count. */
  readonly isAnswer: boolean;
}

const ALL = phrases("everything|(?<!in )all(?! (i|we|you|he|she|they|set|right|good|the way|as))|(?<!\\d )each|every");
const EACH_OF = /\b(?:each|every|per)\b/;
/** "Six kitchens, each gets one b30." */
const UNITS =
  /\b(\d+) (?:\S+ )?(?:units|kitchens|apartments|condos|homes|houses|floors|baths|bathrooms)\b(?=.*\beach (?:one |gets |has |needs |with )?\d)/s;

/** Whether a line may get the quantity that an answer has for it. What can't be judged may. */
export function isCountSaid(heard: readonly string[], line: CountedLine, items: Items): boolean {
  const { sku, now, after, isAnswer, isResized, replaced } = line;
  if (!draftWords(items).result.kinds.has(sku)) return true;
  const counts = saidCounts(items)(heard);
  const named = placesOf(sku, counts, items);
  const isSilent = !counts.some(({ of }) => isNames(of));
  const said = named.length > 0 ? named : counts.filter(count => mayBeOf(line, count, isSilent));
  const last = said.at(-1);
  if (after > now && last && last.value === 0) return false;
  const settled = said.findLastIndex(({ settles }) => settles);
  const told = said.filter(({ value }, place) => value && place >= settled);
  const counted = told.length > 1 ? told.filter(({ value, way }) => way || value !== now) : told;
  // "Change the 30s to 33s": as many as there were.
  const isSwap = isResized || (replaced.length > 0 && said.length > 0);
  const isAsMany = replaced.includes(after - now);
  if (isSwap && isAsMany && counted.every(({ isArticle, way }) => isArticle || way === "times")) return true;
  if (counted.length === 0) return isAnswer || (!isSwap && isOpenTo(line, said, heard, items));
  // "Two for the wall and one for the island."
  const isList = now === 0 && !counted.some(({ of, way }) => of === "all" || way === "total");
  const sum = said.reduce((total, { value }) => total + (value ?? 0), 0);
  // "Six units, each one b30."
  const times = Number(heard.map(reading => UNITS.exec(spokenNumbers(reading.toLowerCase()))?.[1]).find(Boolean) ?? 1);
  if (times > 1) return counted.some(({ value }) => times * (value ?? 0) === after);
  return counted.some(count => {
    const many = count.isOpen ? eachOf(count, line, items) : 0;
    if (many > 0) return [after, after - now].includes(many);
    return comesTo(count, count.value ?? 0, line) || (isList && comesTo(count, sum, line));
  });
}

/** Whether it was said how many of an item there are to be. */
export function isCounted(heard: readonly string[], sku: string, items: Items): boolean {
  return placesOf(sku, saidCounts(items)(heard), items).some(({ value }) => value !== null);
}

/** "I typed two sink bases and it's one", "one of the two needs to be a 30". */
export function isStillCounted(heard: readonly string[], sku: string, quantity: number, items: Items): boolean {
  const last = placesOf(sku, saidCounts(items)(heard), items).at(-1);
  if (last?.way === "less" && last.value) return last.value < quantity;
  return last?.way === "total" && Boolean(last.value) && !last.isArticle && !verbsOf(last.request).changes;
}

/** Where a line was named. "Base run: b15, b30" has one b30, though that is a base. */
export function placesOf(sku: string, counts: SaidCounts, items: Items): SaidCounts {
  const named = counts.filter(({ of }) => of === "all" || (isNames(of) && isNamed(sku, of, items)));
  const isExact = ({ of }: SaidCount) => isNames(of) && of.mentions.some(({ code }) => code === spokenSKU(sku));
  return named.some(isExact) ? named.filter(count => Boolean(count.value) || isExact(count)) : named;
}

function isNames(of: SaidCount["of"]): of is Names {
  return typeof of === "object" && of !== null;
}

/** Nobody named the line. What the quote has may be pointed at, or meant where no item was named at all. */
function mayBeOf(
  { after, now, quoted, replaced }: CountedLine,
  { isArticle, of, way }: SaidCount,
  isSilent: boolean,
): boolean {
  if (of === null) return now > 0 || replaced.length > 0 || (isSilent && quoted.length === 0);
  return of === "unknown" && now > 0 && !isArticle && (way !== null || (after < now && isSilent));
}

/** Whether a line may change to that without a count. */
function isOpenTo({ after, now, sku }: CountedLine, said: SaidCounts, heard: readonly string[], items: Items): boolean {
  if (said.length === 0 && now > 0) {
    return linesAsked(heard, items).some(({ text }) => ALL.test(text) && !STAYS.test(text));
  }
  if (after < now) return said.some(({ request }) => verbsOf(request).lowers);
  // "B30, sink base, B30."
  const places = said.filter(({ isOpen }) => !isOpen).length;
  const isOpenToMore = said.some(({ isOpen, request }) => isOpen && (now === 0 || verbsOf(request).raises));
  return isOpenToMore || (countsTrim(sku) && now === 0 && places > 0) || after <= now + places;
}

/** "Two trays for each of the b30s": how many that makes. */
function eachOf({ request, value }: SaidCount, { quoted }: CountedLine, items: Items): number {
  const them = namesIn(request.text.split(EACH_OF)[1] ?? "", items);
  return quoted
    .filter(({ sku }) => isNamed(sku, them, items))
    .reduce((sum, { quantity }) => sum + (value ?? 0) * quantity.doubleValue(), 0);
}

function comesTo({ isOpen, request, way }: SaidCount, value: number, { now, after }: CountedLine): boolean {
  if (isOpen) return after % value === 0 || (after - now) % value === 0;
  // Of a new line there are none to take off: "swap two b30s for b36s".
  if (now === 0) return after === value;
  if (way === "times") return after === now * value;
  const totals = { more: [now + value], less: [now - value], total: [value] };
  // "Two b30s" may come on top, and "heave one overboard" takes it off.
  const others = [
    ...(/^\d/.test(request.text) ? [now + value] : []),
    ...(verbsOf(request).isUnknown ? [now - value] : []),
  ];
  return (way ? totals[way] : [value, ...others]).includes(after);
}
