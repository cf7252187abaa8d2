import type { InventoryItem } from "../../core/catalog/inventoryItem";
import type { CatalogModel } from "../catalog/catalogModel";

/** Which item is looked at from a line. It reads nothing from Zoho, and leaves Items' selection alone. */
export class QuickLookModel {
  private look: { readonly itemID: string; readonly canOpen: boolean } | null = null;

  constructor(
    private readonly catalog: CatalogModel,
    private readonly notify: () => void,
  ) {}

  get isOpen(): boolean {
    return this.look !== null;
  }

  /** As it was last read. */
  get item(): InventoryItem | null {
    return this.look && this.catalog.lineItemFor(this.look.itemID, "");
  }

  get canOpen(): boolean {
    return this.look?.canOpen ?? false;
  }

  /** An item that the catalog doesn't have closes it. */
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
