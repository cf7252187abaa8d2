import { type InventoryItem, itemIsActive } from "../catalog/inventoryItem";
import { isAccessory, skuCore } from "../catalog/sku";
import { TessanError } from "../values/errors";
import { theOnly } from "../values/lists";
import { firstOf } from "../values/text";
import { Draft, type QuoteDraft } from "./quoteDraft";
import { lineFromItem, type QuoteLine } from "./quoteLine";

export type QuoteAssemblyMode = "assembled" | "unassembled";

/**
 * Matches a SKU that ends in its product line, such as "B36_WS". A final "x" for "assembled" doesn't match, even if
 * mistyped as "X".
 */
const IN_LINE = /(?:_[A-Z]*[A-WYZ]|WS)$/;

export const QuoteAssemblyMode = {
  allCases: ["assembled", "unassembled"] as readonly QuoteAssemblyMode[],
  /** SKU of a cabinet's assembled or unassembled version. Null if there is nothing to replace. */
  replacementSKU(mode: QuoteAssemblyMode, sku: string): string | null {
    if (mode === "unassembled") return sku.endsWith("x") && IN_LINE.test(sku.slice(0, -1)) ? sku.slice(0, -1) : null;
    return IN_LINE.test(sku) && !isAccessory(skuCore(sku)) ? `${sku}x` : null;
  },
};

export function replacementSKUs({ lines }: QuoteDraft, mode: QuoteAssemblyMode): readonly string[] {
  return lines.flatMap(({ sku }) => QuoteAssemblyMode.replacementSKU(mode, sku) ?? []);
}

/** Replaces every cabinet with its assembled or unassembled version. Throws if the catalog lacks one of these. */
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

/**
 * Returns the quote's line for the item, or a new line. Lines with an older SKU aren't reused, because they would keep
 * it.
 */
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
