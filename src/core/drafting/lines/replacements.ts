import type { Heard } from "../words/heard";
import { phrases } from "../words/phrases";
import { isNamed, type LineRequest } from "./lineRequests";
import { linesAsked, verbsOf } from "./lineVerbs";
import { isOf, type Mention } from "./mentions";
import type { Step } from "./otherColours";
import { isSwap } from "./removals";
import type { Items } from "./skuWords";

/** Words after which an item doesn't replace another: "the b30s with trays", "the 18s by the b12". */
const BESIDE = phrases("with|by");

/**
 * Creates a function that tells whether a new item may replace a line of the quote, although the user didn't ask to
 * remove the line. `quoted` contains the catalog items on the quote.
 */
export function replacementTest(
  steps: readonly Step[],
  quoted: Items,
  { latest }: Heard,
  items: Items,
): (sku: string, other: string) => boolean {
  const requests = linesAsked(latest, items);
  const coming = steps.filter(({ by }) => by > 0).map(({ sku }) => sku);
  const going = steps.filter(({ by }) => by < 0).map(({ sku }) => sku);
  const isAnySwap = coming.length > 0 && going.length > 0;
  const isOtherMeant = isAnySwap && quoted.some(({ sku }) => isMeant(sku, coming, going, requests, latest, items));
  // "The oven cabinet is the 96 high one" names the kind of an item, but not its current size.
  const isKind = (sku: string, { words }: Mention) =>
    words.size > 0 && isOf(sku, { words, code: "", sizes: [] }, items);
  const isKindSaid = (sku: string) => requests.some(({ mentions }) => mentions.some(mention => isKind(sku, mention)));
  // "All three b30s as drawers" names both.
  const isTurnedInto = (sku: string, other: string) =>
    requests.some(
      request =>
        isNamed(sku, request, quoted) && isNamed(other, request.replacing, items) && !BESIDE.test(request.text),
    );
  return (sku, other) =>
    isSwap(latest, sku, other, items) && (!isOtherMeant || isKindSaid(sku) || isTurnedInto(sku, other));
}

/**
 * Whether the user means this line, so that new items don't replace other lines. "I meant b18 where it says b15" is about
 * the b15, but "farm sink and no crown" replaces the sink too.
 */
function isMeant(
  sku: string,
  coming: readonly string[],
  going: readonly string[],
  requests: readonly LineRequest[],
  latest: readonly string[],
  items: Items,
): boolean {
  // "The 36" and "all drawers" may mean new items, but "the sink base" means the one on the quote.
  const isNew = (mention: Mention) =>
    coming.some(other => isOf(other, mention, items)) &&
    (mention.code !== "" || mention.sizes.length > 0 || !going.some(other => isOf(other, mention, items)));
  const naming = requests.filter(({ mentions }) =>
    mentions.some(mention => isOf(sku, mention, items) && !isNew(mention)),
  );
  if (naming.length === 0) return false;
  // "Two b36 and no crown" replaces nothing.
  const isAddition = (request: LineRequest) =>
    request.taken.some(count => count > 1) &&
    !verbsOf(request).changes &&
    coming.some(other => isNamed(other, request, items));
  return (
    naming.some(request => verbsOf(request).swaps) ||
    requests.some(isAddition) ||
    coming.some(other => isSwap(latest, sku, other, items))
  );
}
