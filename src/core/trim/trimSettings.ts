import type { InventoryItem } from "../catalog/inventoryItem";
import { withSKU } from "../catalog/itemVersions";
import { differInColour } from "../catalog/sku";
import { Draft, type QuoteDraft } from "../quote/quoteDraft";
import { type Addition, lineLabel } from "../quote/quoteLine";
import { Decimal } from "../values/decimal";
import { Format } from "../values/format";
import { groupedBy, theOnly } from "../values/lists";
import { trim } from "../values/text";
import type { DesignTrimLine } from "./designTrim";
import { planTrimStock } from "./stockPlan";
import { trimEstimateLengths } from "./trimEstimate";
import { trimRoleOf } from "./trimRole";
import { type TrimRow, trimRowPlan } from "./trimRow";

/** Trim that the button "Set on quote" puts on the quote. */
export interface TrimSettings {
  /** New quantity of each item. Zero removes the item from the quote. */
  readonly lines: readonly Addition[];
  /**
   * SKUs of trim that the design needs, but that can't be added to the quote. The catalog either lacks them or has them
   * twice.
   */
  readonly missing: readonly string[];
}

export function trimQuantities(rows: readonly TrimRow[], catalog: readonly InventoryItem[]): TrimSettings {
  const settings = rows.filter(row => row.included).map(row => rowSettings(row, catalog));
  return {
    lines: addedUp(settings.flatMap(each => each.lines)),
    missing: [...new Set(settings.flatMap(each => each.missing))],
  };
}

/** Text such as "3 TK8_WS, no CM4_WS". */
export function trimSummary(settings: readonly Addition[]): string {
  const said = ({ item, quantity }: Addition) =>
    `${quantity.isZero() ? "no" : Format.quantity(quantity)} ${lineLabel(item)}`;
  return settings.map(said).join(", ");
}

/** Says what the button "Set on quote" will change, such as "CM4_WS 4 → 1". `rest` lists trim that stays unchanged. */
export function trimOutcome(
  draft: QuoteDraft,
  settings: readonly Addition[],
): { readonly changes: string; readonly rest: string } {
  const next = settingTrim(draft, settings, () => null);
  const said = (setting: Addition) => {
    const [before, after] = [draft, next.draft].map(each => Draft.quantityOf(each, setting.item));
    if (!before || !after || before.eq(after)) return trimSummary([setting]);
    return `${lineLabel(setting.item)} ${Format.quantity(before)} → ${Format.quantity(after)}`;
  };
  const rest = next.draft.lines
    .filter(({ sourceItemID, sku }) => trimRoleOf(trim(sku)) !== null && !next.lineIDs.includes(sourceItemID))
    .map(line => `${Format.quantity(line.quantity)} ${lineLabel(line)}`);
  return { changes: settings.map(said).join(", "), rest: rest.join(", ") };
}

/**
 * Sets each item to exactly the given quantity, on its existing line or a new line. `lineIDs` are the lines that were
 * set.
 */
export function settingTrim(
  draft: QuoteDraft,
  settings: readonly Addition[],
  booksItemID: (item: InventoryItem) => string | null,
): { readonly draft: QuoteDraft; readonly lineIDs: readonly string[] } {
  const next = settings.reduce((each, setting) => withQuantity(each, setting, booksItemID(setting.item)), draft);
  return { draft: next, lineIDs: settings.flatMap(({ item }) => lineIDsOf(next, item)) };
}

function rowSettings(row: TrimRow, catalog: readonly InventoryItem[]): TrimSettings {
  if (!row.design) {
    const quantity = Decimal.of(trimRowPlan(row).quantity);
    const isSet = !quantity.isZero();
    const others = row.others.filter(other => isSet || !other.quantity.isZero());
    return { lines: [...(isSet ? [{ item: row.item, quantity }] : []), ...others], missing: [] };
  }
  const { quantity } = planTrimStock(trimEstimateLengths(row.estimate));
  const needed = inColours(row.design, [{ item: row.item, quantity: Decimal.of(quantity) }, ...row.others])
    .filter(({ quantity }) => quantity > 0)
    .map(({ sku, quantity }) => ({ sku, item: theOnly(withSKU(sku, catalog)), quantity: Decimal.of(quantity) }));
  const needless = [row, ...row.others].filter(
    ({ item, onQuote }) => !onQuote.isZero() && !needed.some(({ sku }) => sku === item.sku),
  );
  return {
    lines: [
      ...needed.flatMap(({ item, quantity }) => (item ? [{ item, quantity }] : [])),
      ...needless.map(({ item }) => ({ item, quantity: Decimal.zero })),
    ],
    missing: needed.filter(({ item }) => !item).map(({ sku }) => sku),
  };
}

/**
 * Distributes the design's trim among the colors of the quote's cabinets, because the design has each kind of trim in
 * only one color.
 */
function inColours(design: readonly DesignTrimLine[], estimates: readonly Addition[]) {
  const counts = design.map(({ sku, quantity }) => ({ sku, quantity }));
  for (const { item, quantity } of estimates) {
    const shared = counts.find(({ sku }) => differInColour(sku, item.sku));
    if (!shared?.quantity || quantity.isZero() || counts.some(({ sku }) => sku === item.sku)) continue;
    const count = Math.max(1, Math.min(quantity.intValue(), shared.quantity - 1));
    shared.quantity = Math.max(1, shared.quantity - count);
    counts.push({ sku: item.sku, quantity: count });
  }
  return counts;
}

function addedUp(settings: readonly Addition[]): readonly Addition[] {
  return Array.from(
    groupedBy(settings, ({ item }) => item),
    ([item, each]) => ({
      item,
      quantity: Decimal.sum(each.map(({ quantity }) => quantity)),
    }),
  );
}

function withQuantity(draft: QuoteDraft, { item, quantity }: Addition, booksItemID: string | null): QuoteDraft {
  const lineIDs = lineIDsOf(draft, item);
  if (quantity.isZero()) return lineIDs.reduce(Draft.removeLine, draft);
  const [first = "", ...others] = lineIDs;
  const line = Draft.line(draft, first);
  if (!line) return Draft.add(draft, item, booksItemID, quantity);
  return others.reduce(Draft.removeLine, Draft.updateLine(draft, { ...line, quantity }));
}

function lineIDsOf(draft: QuoteDraft, item: InventoryItem): readonly string[] {
  return Draft.linesOf(draft, item).map(line => line.sourceItemID);
}
