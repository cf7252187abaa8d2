import type { InventoryItem } from "../catalog/inventoryItem";
import type { Decimal } from "../values/decimal";
import { Format } from "../values/format";

/** What assistants quote from. */
export interface QuotingCatalog {
  /** Only active ones. */
  readonly items: readonly InventoryItem[];
  /** Null for the demo's. */
  readonly syncedAt: number | null;
  /** Its name. */
  readonly organization: string;
  /** May be empty. */
  readonly currencyCode: string;
}

/** The parts that all tools' results are built from. */
export const ToolResult = {
  catalog: ({ organization, currencyCode, syncedAt, items }: QuotingCatalog) => ({
    organization,
    currency: currencyCode,
    syncedAt: syncedAt === null ? null : Format.iso8601(syncedAt),
    items: items.length,
  }),

  /** A text, so that no reader makes an inexact number of it. */
  money: (amount: Decimal | null): string | null => amount && Format.amountText(amount),

  item: ({ sku, name, rate }: InventoryItem) => ({ sku, name, unitPrice: ToolResult.money(rate) }),
};
