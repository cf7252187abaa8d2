import type { InventoryItem } from "../catalog/inventoryItem";
import { lineLabel } from "../quote/quoteLine";
import type { Decimal } from "../values/decimal";
import type { DraftContext, DraftProposal } from "./draft";
import type { AnswerLine } from "./draftAnswer";
import type { Heard } from "./heard";
import { isNamed, namesIn } from "./rules/lineRequests";
import { fewerAsked, isReplaced, removalAsked } from "./rules/removals";
import { ASKED } from "./said/requests";

/** Whether a line may change as the answer has it. */
export interface LineRules {
  readonly takesOff: (sku: string, quantity: Decimal) => boolean;
  /** The same for a line that only the draft has. */
  readonly takesBack: (sku: string) => boolean;
  readonly lowers: (sku: string, quantity: Decimal) => boolean;
  readonly hasPrice: (price: Decimal, sku: string) => boolean;
  readonly wantsUsualPrice: (sku: string) => boolean;
}

/** For the lines of an answer, which changes the draft `before`. */
export function lineRules(
  { items, quote }: DraftContext,
  lines: readonly AnswerLine[],
  before: DraftProposal,
  heard: Heard,
): LineRules {
  const skus = [...new Set([...lines.map(({ sku }) => sku), ...quote.draft.lines.map(lineLabel)])];
  const isOnQuote = (sku: string) => quote.draft.lines.some(line => line.sku === sku);
  // Without anything new in its place, a line that is to change isn't to go.
  const added = lines.filter(({ sku, quantity }) => quantity !== 0 && !isOnQuote(sku)).map(({ sku }) => sku);
  const onTop = lines.filter(({ sku, action }) => action === "add" || added.includes(sku)).map(({ sku }) => sku);
  const startsOver = heard.asked(ASKED.startOver);
  const takesBack =
    heard.takesBack || lines.some(({ sku, quantity }) => quantity !== 0 && isBroughtBack(sku, before, heard, items));
  return {
    takesOff: (sku, quantity) =>
      startsOver || removalAsked(heard.all, sku, items, added.length === 0, quantity.doubleValue()),
    takesBack: sku => takesBack || isReplaced(heard.latest, sku, onTop, items),
    lowers: (sku, quantity) => startsOver || fewerAsked(heard.all, sku, items, quantity.doubleValue()),
    hasPrice: (price, sku) => heard.price(price, sku, skus, items),
    wantsUsualPrice: sku => heard.usualPrice(sku, skus, items),
  };
}

/** "No, keep the b30s": what was to come in their place goes again. */
function isBroughtBack(
  sku: string,
  { changes }: DraftProposal,
  { latest }: Heard,
  items: readonly InventoryItem[],
): boolean {
  const wasToGo = changes.some(change => change.sku === sku && change.lineID !== null && change.after.isZero());
  return wasToGo && latest.some(reading => isNamed(sku, namesIn(reading), items));
}
