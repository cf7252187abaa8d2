/*
 * Connects the generic editor to items: it reads an item, turns it into a form, checks what was
 * typed, writes it and spreads the result to the catalog and the open quote. In demo mode, reading
 * and writing use local data; otherwise both go through `access.ask` with the "catalog" grant. A
 * save counts as settled only when the catalog has been stored too.
 */
import type { InventoryItem } from "../../../core/catalog/inventoryItem";
import { inventoryItemWithEdit, itemViewFromInventory } from "../../../core/records/items/catalogItem";
import { checkedItem, type ItemEditForm, itemFormFromView } from "../../../core/records/items/itemForm";
import { ITEM_EDIT_FIELDS, type ItemInput } from "../../../core/records/items/itemInput";
import { itemForEditing, saveItem } from "../../../core/records/items/itemRequests";
import { CatalogItemKind, type ItemEditView } from "../../../core/records/items/itemView";
import { isOneOf } from "../../../core/values/equal";
import type { CheckedForm } from "../editorModel";
import { InventoryEditModel } from "../inventoryEditModel";

export class ItemEditModel extends InventoryEditModel<InventoryItem, ItemEditForm, ItemInput> {
  /** Resolves when the item is saved in Zoho and in the catalog file on this computer. Null if nothing is being saved. */
  override get settled(): Promise<void> | null {
    const { catalogSync } = this.app;
    // `catalogSync.settled` is read inside the callback, after the save has ended, because `saved`
    // starts the catalog change. Read any earlier, it could be null, and a quit would not wait for
    // the file.
    const landed = async () => void (await catalogSync.settled);
    return super.settled?.then(landed) ?? catalogSync.settled;
  }

  update(field: string, text: string): void {
    // Names outside ITEM_EDIT_FIELDS are ignored, so a stray field name can't add a property to
    // the form.
    if (isOneOf(ITEM_EDIT_FIELDS, field)) this.edit(form => ({ ...form, [field]: text }));
  }

  protected nameOf({ sku, name, id }: InventoryItem) {
    return { what: "Item", name: sku || name, id };
  }

  protected async read(item: InventoryItem, signal: AbortSignal): Promise<ItemEditView> {
    if (this.isDemo) return itemViewFromInventory(this.app.catalog.preferredDetail(item));
    return this.access.ask("catalog", ({ client, zoho }) =>
      itemForEditing(client, zoho.organizationID, item.id, CatalogItemKind.of(item), signal),
    );
  }

  protected formOf(read: ItemEditView): ItemEditForm {
    return itemFormFromView(read);
  }

  protected check(form: ItemEditForm): CheckedForm<ItemInput> {
    return checkedItem(form);
  }

  protected async write(_item: InventoryItem, { read }: ItemEditForm, input: ItemInput): Promise<ItemEditView> {
    // The input is laid over what was read, so fields that it doesn't contain keep their values.
    if (this.isDemo) return { ...read, ...input };
    return this.access.ask("catalog", ({ client, zoho }) => saveItem(client, zoho.organizationID, read, input));
  }

  /** Reads the item again if it's selected. Other items are read when the user selects them. */
  protected override outdated({ id }: InventoryItem): void {
    const { mode, records } = this.app.search;
    if (mode === "items" && records.selectedID === id) records.refreshSelected();
  }

  protected saved({ id }: InventoryItem, saved: ItemEditView): void {
    const { catalog, catalogSync, quote } = this.app;
    // Looked up before `applyItemEdit`, because the quote has to be told which line item the edit
    // replaces. If the catalog has none, the quote isn't told anything.
    const before = catalog.lineItemFor(id, "");
    catalogSync.applyItemEdit(saved);
    if (before) {
      // SKU and description are taken from the item as the catalog would hold it after the edit,
      // and replace those of `saved`, so that the quote's choices match the catalog.
      const { sku, invoiceDescription: description } = inventoryItemWithEdit(before, saved);
      quote.choices.itemSaved(before, { ...saved, sku, description });
    }
  }
}
