import type { InventoryItem } from "../../core/catalog/inventoryItem";
import type { CatalogModel } from "../catalog/catalogModel";

/** Tracks which item the Quick Look dialog shows. Never reads from Zoho, and leaves the selection in Items unchanged. */
export class QuickLookModel {
  private look: { readonly itemID: string; readonly canOpen: boolean } | null = null;

  constructor(
    private readonly catalog: CatalogModel,
    private readonly notify: () => void,
  ) {}

  get isOpen(): boolean {
    return this.look !== null;
  }

  /** Catalog item that Quick Look shows. Null if Quick Look is closed or the catalog lacks the item. */
  get item(): InventoryItem | null {
    return this.look && this.catalog.lineItemFor(this.look.itemID, "");
  }

  get canOpen(): boolean {
    return this.look?.canOpen ?? false;
  }

  /** Opens Quick Look for an item, or closes it if the catalog lacks the item. */
  open(itemID: string, canOpen: boolean): void {
    this.look = this.catalog.lineItemFor(itemID, "") && { itemID, canOpen };
    this.notify();
  }

  close(): void {
    if (!this.look) return;
    this.look = null;
    this.notify();
  }

  catalogReplaced(): void {
    if (!this.item) this.close();
  }
}
