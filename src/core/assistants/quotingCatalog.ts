import type { InventoryItem } from "../catalog/inventoryItem";
import type { Decimal } from "../values/decimal";
import { Format } from "../values/format";

/** Saved catalog from which AI assistants make quotes. */
export interface QuotingCatalog {
  /** Active items only. */
  readonly items: readonly InventoryItem[];
  /** Null for the demo catalog. */
  readonly syncedAt: number | null;
  /** Name of the organization in Zoho. */
  readonly organization: string;
  /** Code such as "USD". May be empty. */
  readonly currencyCode: string;
}

/** Builds the parts that the results of several tools share. */
export const ToolResult = {
  catalog: ({ organization, currencyCode, syncedAt, items }: QuotingCatalog) => ({
    organization,
    currency: currencyCode,
    syncedAt: syncedAt === null ? null : Format.iso8601(syncedAt),
    items: items.length,
  }),

  /** Writes an amount as text, because programs may round a JSON number. */
  money: (amount: Decimal | null): string | null => amount && Format.amountText(amount),

  item: ({ sku, name, rate }: InventoryItem) => ({ sku, name, unitPrice: ToolResult.money(rate) }),
};
