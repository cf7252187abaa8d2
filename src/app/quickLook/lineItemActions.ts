import type { InventoryItem } from "../../core/catalog/inventoryItem";
import { lineLabel } from "../../core/quote/quoteLine";
import type { AppModel } from "../appModel";

export const RETURN_HINT = "Ctrl+0 returns to the quote";

type LineItemSurroundings = Pick<AppModel, "catalog" | "copy" | "items" | "quickLook" | "quote" | "search" | "toast">;

/** What is done with the item that a line sells. An ID that the catalog doesn't have does nothing. */
export class LineItemActions {
  constructor(private readonly app: LineItemSurroundings) {}

  /** Leaves for Items. The hint is said when the composer had to make room. */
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
