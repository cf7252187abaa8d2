import { type InventoryItem, itemIsActive } from "../catalog/inventoryItem";
import { isAccessory, skuCore } from "../catalog/sku";
import { TessanError } from "../values/errors";
import { theOnly } from "../values/lists";
import { firstOf } from "../values/text";
import { Draft, type QuoteDraft } from "./quoteDraft";
import { lineFromItem, type QuoteLine } from "./quoteLine";

export type QuoteAssemblyMode = "assembled" | "unassembled";

/** The end of a SKU that has a product line. A capital X would be no mark of assembly, but a slip. */
const IN_LINE = /(?:_[A-Z]*[A-WYZ]|WS)$/;

export const QuoteAssemblyMode = {
  allCases: ["assembled", "unassembled"] as readonly QuoteAssemblyMode[],
  /** Of the same cabinet in that assembly. Null for one that is so already, and for what is no cabinet. */
  replacementSKU(mode: QuoteAssemblyMode, sku: string): string | null {
    if (mode === "unassembled") return sku.endsWith("x") && IN_LINE.test(sku.slice(0, -1)) ? sku.slice(0, -1) : null;
    return IN_LINE.test(sku) && !isAccessory(skuCore(sku)) ? `${sku}x` : null;
  },
};

export function replacementSKUs({ lines }: QuoteDraft, mode: QuoteAssemblyMode): readonly string[] {
  return lines.flatMap(({ sku }) => QuoteAssemblyMode.replacementSKU(mode, sku) ?? []);
}

/**
 * Every cabinet becomes its counterpart, at that one's price, or this fails with a sentence. Where the counterpart has a
 * line already, that line takes the quantity and keeps its rate.
 */
export function convertAssembly(
  draft: QuoteDraft,
  mode: QuoteAssemblyMode,
  items: readonly InventoryItem[],
  booksItemID: (item: InventoryItem) => string | null,
): QuoteDraft {
  const counterparts = activeItems(replacementSKUs(draft, mode), items);
  const lines = new Map<string, QuoteLine>();
  const put = (line: QuoteLine, quantity = line.quantity) => {
    const before = lines.get(line.sourceItemID);
    lines.set(line.sourceItemID, { ...line, quantity: before?.quantity.plus(quantity) ?? quantity });
  };
  for (const line of draft.lines) {
    const item = counterparts.get(QuoteAssemblyMode.replacementSKU(mode, line.sku) ?? "");
    if (!item) put(line);
    else put(lineFor(item, draft, booksItemID(item)), line.quantity);
  }
  return { ...draft, lines: [...lines.values()] };
}

/** A line from before the item got its SKU isn't kept: it would leave the cabinet as it was. */
function lineFor(item: InventoryItem, draft: QuoteDraft, booksItemID: string | null): QuoteLine {
  const [line] = Draft.linesOf(draft, item);
  return line?.sku === item.sku ? line : lineFromItem(item, booksItemID);
}

function activeItems(skus: readonly string[], items: readonly InventoryItem[]): ReadonlyMap<string, InventoryItem> {
  const found = new Map<string, InventoryItem>();
  for (const sku of skus) {
    const item = theOnly(items.filter(each => each.sku === sku));
    if (item && itemIsActive(item)) found.set(sku, item);
  }
  const missing = [...new Set(skus)].filter(sku => !found.has(sku));
  if (missing.length === 0) return found;
  throw TessanError.message(
    `Nothing was converted: the catalog has no single active item for ${firstOf(missing)}. Sync the catalog and try again.`,
  );
}
