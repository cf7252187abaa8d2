import { MAX_LIST_QUANTITY } from "../cabinetList/listLimits";
import type { InventoryItem } from "../catalog/inventoryItem";
import { withSKU } from "../catalog/itemVersions";
import { lineFromItem, type QuoteLine } from "../quote/quoteLine";
import type { Decimal } from "../values/decimal";
import { objectValue } from "../values/json";
import { groupedBy } from "../values/lists";
import { onceForEach } from "../values/once";
import { normalize } from "../values/text";
import { QuoteHandOffLimits } from "./quoteHandOff";
import { ToolArgument, ToolError } from "./toolArguments";

type Items = readonly InventoryItem[];

export interface QuotedLine {
  readonly line: QuoteLine;
  /** True if the user stated the price. False for the catalog's price. */
  readonly isStated: boolean;
}

/** Line of the assistant's request, with all catalog items that match its SKU. */
interface AskedLine {
  readonly sku: string;
  readonly quantity: Decimal;
  /** Null if the catalog's price applies. */
  readonly unitPrice: Decimal | null;
  readonly items: Items;
}

/**
 * Converts the assistant's lines to quote lines. Throws a `ToolError` if a SKU doesn't match exactly one item, or if a
 * line has no price.
 */
export function quotedLines(given: unknown, items: Items): readonly QuotedLine[] {
  if (!Array.isArray(given) || given.length === 0) {
    throw new ToolError("lines must list at least one SKU and quantity.");
  }
  if (given.length > QuoteHandOffLimits.lines) {
    throw new ToolError(`A quote holds at most ${QuoteHandOffLimits.lines} lines.`);
  }
  const asked = given.map((entry, place) => askedLine(entry, `lines[${place}]`, items));
  refuse(
    asked.filter(line => line.items.length === 0),
    skus => `Not in the catalog: ${skus}. Use match_cabinet_list or search_catalog to find the catalog SKU.`,
  );
  refuse(
    asked.filter(line => line.items.length > 1),
    skus =>
      `More than one catalog item has the SKU ${skus}, so the estimate can't tell which to price. Quote it in Tessan's Paste a list, where the person can pick the right item.`,
  );
  const lines = asked.flatMap(({ items, quantity, unitPrice }) =>
    items.map(item => {
      const line = lineFromItem(item, null, quantity);
      return { line: { ...line, rate: unitPrice ?? line.rate }, isStated: unitPrice !== null };
    }),
  );
  refuse(
    lines.filter(({ line }) => !line.rate).map(({ line }) => line),
    skus => `No catalog price for ${skus}. Ask the person for the price and pass it as unitPrice.`,
  );
  return lines;
}

function askedLine(entry: unknown, name: string, items: Items): AskedLine {
  const given = objectValue(entry);
  if (!given) throw new ToolError(`${name} must have a sku and a quantity.`);
  const sku = ToolArgument.requiredWords(given, "sku");
  return {
    sku,
    quantity: ToolArgument.requiredNumber(given.quantity, `${name}.quantity`, { above: 0, most: MAX_LIST_QUANTITY }),
    unitPrice: ToolArgument.number(given.unitPrice, `${name}.unitPrice`, { least: 0 }),
    items: itemsFor(sku, items),
  };
}

/** Finds items with exactly this SKU. If there are none, ignores case and punctuation. */
function itemsFor(sku: string, items: Items): Items {
  const exact = withSKU(sku, items);
  const plain = normalize(sku);
  return exact.length > 0 || plain === "" ? exact : (byPlainSKU(items).get(plain) ?? []);
}

const byPlainSKU = onceForEach((items: Items) => groupedBy(items, ({ sku }) => normalize(sku)));

function refuse(lines: readonly { readonly sku: string }[], sentence: (skus: string) => string): void {
  if (lines.length > 0) throw new ToolError(sentence([...new Set(lines.map(({ sku }) => sku))].join(", ")));
}
