import type { InventoryItem } from "../../catalog/inventoryItem";
import { onceForEach } from "../../values/once";
import { NEGATION } from "../said/clauses";
import { phrases } from "../said/phrases";
import { isNamed, type LineRequest, lineRequests, namesItem, namesOther } from "./lineRequests";
import { draftWords } from "./skuWords";

type Items = readonly InventoryItem[];

const TAKING = [
  "remove|removing|rmv|delete|drop|get rid|scrap|lose|cancel|swap|switch|replace|instead|no more|none|cut|ditch|eliminate|nix|kill",
  // "I'll take two more."
  "(?<!(ll|will|would) )take",
  "without(?! (removing|deleting|dropping|taking|losing|swapping|switching|replacing|changing|touching))",
  "scratch|strike|pull|minus|zero|0|clear|hold the|(out|gone)(?=$)",
  "(?<!(\\d|percent|dollars|bucks) )off(?=$| (please|too|now))",
  "(can|must|should|(has|have|needs|need) to) go(?=$| (too|please|now|away))|(decided|decide) against",
  // What is turned down comes off as well.
  "skip|forget|never mind|nevermind|leave (out|off)|leave …3 (out|off)|no need for|(not|isn't|aren't) needed",
  "(don't|do not|doesn't) (want|need|include|add|use|do|fit)(?! to)|won't fit|not(?= (the|those|these) )|(not|aren't) (doing|getting|using)",
  "no(?! (the|that|this|i|we|it|they|you|just|keep|leave|add|make|problem|worries|wait|charge|cost|extra|discount|tax)(?!\\S))",
];
/** "2, not 4." */
const NOT_THAT = "not \\d+";
const CHANGING =
  "change|make|turn|trade|upgrade|use|try|(should|must|(has|have|needs|need) to) be|(go|going) (with|to)|rather|in place of|to(?= [a-z]+\\d)|->|bigger|smaller|taller|shorter|wider|narrower|deeper";
const LOWERING =
  "reduce|reducing|decrease|decreasing|lower|lowering|down|subtract|less|fewer|half|halve|only|just|enough";
const TAKES = phrases(...TAKING);
const CHANGES = phrases(...TAKING, CHANGING, NOT_THAT);
const LOWERS = phrases(...TAKING, LOWERING, NOT_THAT);
const RAISES = phrases("add|more|another|extra|additional|double|triple|increase|raise|bump");
const ADDITION = phrases("and|plus|also|too|as well|add|more|another|extra");
const OTHER_VERBS = phrases("put|give|keep|leave|want|need|use|set|include|have|get|send|is|are|stay|stays");

/** Stands for lines that were talked about before. "Those" does so only without a noun after it. */
const REFERENT = phrases(
  "them|they|it|both|half|(that|this|last|first|other|each|every) one",
  "(all|each|those|these|that|this)(?=$| (off|out|away|for|with|to|into|from|please|instead|now|down))",
);
const ALL = phrases("everything|(the|all|my|our|those|these|any) [the] (cabinet|cabinets|items|lines|rest|others)");
/** "They don't need the pantry" is about no line but the pantry, "swap them for b36s" is about others. */
const CHANGES_REFERENT = new RegExp(`${CHANGES.source}\\s+(?:out\\s+|off\\s+)?${REFERENT.source}`, "u");
/** What else a clause may take off, change or lower. */
const TOPICS = phrases(
  "price*|cost*|rate*|tax*|discount*|percent*|dollar*|buck*|deliver*|ship*|freight|fee*|charge*|assembl*|\\d+ off",
  "name|phone|number|project|customer|picture*|photo*|image*|email*|text|zoho|books|plandrel",
);
const OTHER_TOPIC = new RegExp(`${TOPICS.source}|[%$]`, "u");

/** How many clauses back "those" may reach. */
const REACH = 10;

const requestsIn = lineRequests([LOWERS, CHANGES, RAISES, OTHER_VERBS, NEGATION]);

/**
 * Whether taking a SKU off was asked. With `counted` a line that changes isn't to go: "change the b30 to two". Nor is
 * one of which some are to stay of the `quantity` that there is: "take one of the b30s off".
 */
export function removalAsked(heard: readonly string[], sku: string, items: Items, counted: boolean, quantity = 1) {
  return requestsIn(heard).some(
    request =>
      verbsOf(request).changes &&
      (isNamed(sku, request, items) || pointsAt(sku, request, items)) &&
      !isSpared(sku, request, items) &&
      !request.taken.some(count => count > 0 && count < quantity) &&
      (!counted || verbsOf(request).takes || namesOther(sku, request, items)),
  );
}

/** Whether one of the SKUs that are added is the same in another size, and not said to come on top: "no, a b33". */
export function isReplaced(heard: readonly string[], sku: string, added: readonly string[], items: Items): boolean {
  const { names } = draftWords(items).result;
  const kindOf = (each: string) => (names.get(each) ?? each).replace(/[\d.x\s]+/g, " ");
  const isAddition = heard.some(reading => ADDITION.test(reading.toLowerCase()));
  return !isAddition && added.some(each => each !== sku && kindOf(each) === kindOf(sku));
}

/** Whether fewer of a SKU were asked for than the `quantity` that there is. */
export function fewerAsked(heard: readonly string[], sku: string, items: Items, quantity = Number.POSITIVE_INFINITY) {
  return requestsIn(heard).some(request => {
    const { lowers: asksForFewer, raises } = verbsOf(request);
    const hasCount = !raises && request.counts.some(count => count < quantity);
    if (isSpared(sku, request, items)) return false;
    if (isNamed(sku, request, items)) return asksForFewer || (hasCount && !NEGATION.test(request.opening));
    if (namesItem(request, items) && !ALL.test(request.text)) return false;
    return (asksForFewer && pointsAt(sku, request, items)) || (hasCount && isOnlyCount(sku, request, items));
  });
}

/** Kept, since each line of a draft asks. */
const verbsOf = onceForEach((request: LineRequest) => ({
  changes: asksTo(CHANGES, request),
  lowers: asksTo(LOWERS, request),
  raises: RAISES.test(request.opening),
  takes: TAKES.test(request.opening),
}));

/** "Cancel it" does, "don't cancel it" doesn't. */
function asksTo(verbs: RegExp, { opening }: LineRequest): boolean {
  const verb = verbs.exec(opening);
  return verb !== null && !NEGATION.test(opening.slice(0, verb.index));
}

/** "Take those off", "swap them for b36s", but not "take the tax off it". */
function pointsAt(sku: string, request: LineRequest, items: Items): boolean {
  const { text } = request;
  if (OTHER_TOPIC.test(text)) return false;
  if (ALL.test(text)) return true;
  if (!REFERENT.test(text) || (namesItem(request, items) && !CHANGES_REFERENT.test(text))) return false;
  return isSubject(sku, request, items);
}

/** What was named last is what the talk is about. */
function isSubject(sku: string, request: LineRequest, items: Items): boolean {
  let { before } = request;
  for (let left = REACH; before && left > 0 && !namesItem(before, items); left -= 1) before = before.before;
  return !before || !namesItem(before, items) || isNamed(sku, before, items);
}

function isSpared(sku: string, { spared }: LineRequest, items: Items): boolean {
  return spared !== null && isNamed(sku, spared, items);
}

/** "Two", "make it two", "just two of the big ones". */
function isOnlyCount(sku: string, request: LineRequest, items: Items): boolean {
  const { text, words, counts } = request;
  const isShort = words.length <= 3 && !OTHER_VERBS.test(text);
  const { changes, lowers } = verbsOf(request);
  const asks = isShort || lowers || changes;
  return asks && counts.length === 1 && !OTHER_TOPIC.test(text) && isSubject(sku, request, items);
}
