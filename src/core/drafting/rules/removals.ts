import type { InventoryItem } from "../../catalog/models";
import { onceForEach } from "../../values/once";
import { clausesOf, NEGATION } from "../said/clauses";
import { phrases, wordSet } from "../said/phrases";
import { spokenNumbers } from "../said/spokenNumbers";
import { draftWords, hasSKU, plainWords, skuForms, spokenSKU } from "./skuWords";

type Items = readonly InventoryItem[];

/** One clause, as far as it may be about lines. */
interface Request {
  readonly text: string;
  /** The clause with its verb: for "and the b36" it is "remove the b30". */
  readonly opening: string;
  readonly forms: ReadonlySet<string>;
  readonly words: readonly string[];
}

const TAKING = [
  "remove|removing|delete|drop|take|get rid|scrap|lose|cancel|swap|switch|replace|instead|no more|none",
  "without(?! (removing|deleting|dropping|taking|losing|swapping|switching|replacing|changing|touching))",
  "scratch|strike|pull|minus|zero|0|(out|gone)(?=$)",
  // What is turned down comes off as well.
  "skip|forget|never mind|nevermind|leave (out|off)|leave …3 (out|off)|no need for|(not|isn't|aren't) needed",
  "(don't|do not|doesn't) (want|need|include|add|use|do)(?! to)|not(?= (the|those|these) )",
  "no(?! (the|that|this|i|we|it|they|you|just|keep|leave|add|make|problem|worries|wait))",
];
const CHANGING = [...TAKING, "change|make|turn"];
const TAKES = phrases(...TAKING);
const CHANGES = phrases(...CHANGING);
const LOWERS = phrases(
  ...CHANGING,
  "reduce|reducing|decrease|decreasing|lower|lowering|cut|down|subtract|less|fewer|only|just|enough",
);
const OTHER_VERBS = phrases(
  "add|put|give|keep|leave|want|need|use|set|include|have|get|send|increase|raise|bump|is|are|stay|stays",
);
/** What an item is. Beside another such word, one means something else: "sink base" is no "base". */
const KINDS = wordSet("base, wall, drawer, sink, corner, pantry, vanity, filler, panel, door, shelf, cabinet");
const GOES_ON: ReadonlySet<string> = new Set(["and", "plus", ","]);

/** Stands for lines that were talked about before. "Those" does so only without a noun after it. */
const REFERENT = phrases(
  "them|they|it|both|half|everything|(that|this|last|first|other|each|every) one",
  "(all|each|those|these|that|this)(?=$| (off|out|away|for|with|to|into|from|please|instead|now|down))",
  "(the|all|my|our|those|these|any) (cabinets|items|lines)",
);
/** What else a clause may take off, change or lower. */
const TOPICS = phrases(
  "price*|cost*|rate*|tax*|discount*|percent*|dollar*|buck*|deliver*|ship*|freight|fee*|charge*|assembl*|\\d+ off",
  "name|phone|number|project|customer|picture*|photo*|image*|email*|text|zoho|books|plandrel",
);
const OTHER_TOPIC = new RegExp(`${TOPICS.source}|[%$]`, "u");

/** Whether taking a SKU off was asked. With `counted` a line that changes isn't to go: "change the b30 to two". */
export function removalAsked(heard: readonly string[], sku: string, items: Items, counted: boolean): boolean {
  return requestsIn(heard).some(
    request =>
      asksTo(CHANGES, request) &&
      (isNamed(sku, request, items) || pointsAtLines(request)) &&
      (!counted || TAKES.test(request.opening) || namesOther(sku, request, items)),
  );
}

/** Whether fewer of a SKU were asked for. */
export function fewerAsked(heard: readonly string[], sku: string, items: Items): boolean {
  return requestsIn(heard).some(request => {
    const asksForFewer = asksTo(LOWERS, request);
    if (isNamed(sku, request, items)) return asksForFewer || !NEGATION.test(request.opening);
    if (namesOther(sku, request, items)) return false;
    return (asksForFewer && pointsAtLines(request)) || isOnlyCount(request, asksForFewer, items);
  });
}

const requestsIn = onceForEach((heard: readonly string[]) => heard.flatMap(requestsOf));

function requestsOf(reading: string): readonly Request[] {
  const requests: Request[] = [];
  for (const clause of clausesOf(reading, NEGATION)) {
    const text = clause.text.trim();
    const before = requests.at(-1);
    const hasVerb = [LOWERS, OTHER_VERBS, NEGATION].some(verbs => verbs.test(text));
    const opening = before && !hasVerb && GOES_ON.has(clause.joiner) ? before.opening : text;
    requests.push({ text, opening, forms: skuForms(text), words: plainWords(text) });
  }
  return requests;
}

/** "Cancel it" does, "don't cancel it" doesn't. */
function asksTo(verbs: RegExp, { opening }: Request): boolean {
  const verb = verbs.exec(opening);
  return verb !== null && !NEGATION.test(opening.slice(0, verb.index));
}

/** By its SKU, or by a word that tells the item from most others. */
function isNamed(sku: string, { forms, words }: Request, items: Items): boolean {
  const { names, spokenSKUs, commonWords } = draftWords(items).result;
  if (hasSKU(forms, spokenSKU(sku), spokenSKUs)) return true;
  const own = new Set(plainWords(names.get(sku) ?? ""));
  // The lazy Susan is what goes in a corner.
  if (own.has("susan")) own.add("corner");
  const isOther = (word = "") => KINDS.has(word) && !own.has(word);
  return words.some(
    (word, place) =>
      own.has(word) &&
      !/^\d/.test(word) &&
      !commonWords.has(word) &&
      !isOther(words[place - 1]) &&
      !isOther(words[place + 1]),
  );
}

function namesOther(sku: string, { forms }: Request, items: Items): boolean {
  const { spokenSKUs } = draftWords(items).result;
  const own = spokenSKU(sku);
  return [...forms].some(form => form !== own && form !== `${own}s` && hasSKU(spokenSKUs, form.replace(/s$/, "")));
}

/** "Take those off", "swap them for b36s", but not "take the tax off it". */
function pointsAtLines({ text }: Request): boolean {
  return REFERENT.test(text) && !OTHER_TOPIC.test(text);
}

/** "Two", "just two of the big ones". */
function isOnlyCount({ text, words }: Request, asksForFewer: boolean, items: Items): boolean {
  const { words: itemWords } = draftWords(items).result;
  const isShort = words.length <= 3 && !OTHER_VERBS.test(text);
  const namesItem = words.some(word => !/^\d/.test(word) && itemWords.has(word));
  return (asksForFewer || isShort) && !namesItem && !OTHER_TOPIC.test(text) && /\d/.test(spokenNumbers(text));
}
