import type { InventoryItem } from "../../core/catalog/inventoryItem";
import { lineLabel } from "../../core/quote/quoteLine";
import type { AppModel } from "../appModel";

export const RETURN_HINT = "Ctrl+0 returns to the quote";

type LineItemSurroundings = Pick<AppModel, "catalog" | "copy" | "items" | "quickLook" | "quote" | "search" | "toast">;

/** Opens the catalog item behind a line of a quote or record, or copies its SKU. */
export class LineItemActions {
  constructor(private readonly app: LineItemSurroundings) {}

  /** Shows the item in Items mode. If the quote composer was open, a toast tells how to get back to the quote. */
  openItem(item: InventoryItem, returnHint: string | null = RETURN_HINT): void {
    const { quickLook, quote, search, items, toast } = this.app;
    const wasComposing = quote.isPresented;
    quickLook.close();
    quote.hide();
    search.switchMode("items");
    items.reveal(item);
    if (wasComposing && returnHint) toast.show(`${lineLabel(item)} · ${returnHint}`);
  }

  openItemByID(id: string): void {
    const item = this.itemOf(id);
    if (item) this.openItem(item);
  }

  openItemInZoho(id: string): void {
    this.app.items.openInZoho(this.itemOf(id));
  }

  copyItemSKU(id: string): void {
    this.app.copy(this.itemOf(id)?.sku ?? "", "SKU");
  }

  private itemOf(id: string): InventoryItem | null {
    return this.app.catalog.lineItemFor(id, "");
  }
}
