/*
 * Turns the item editor into what its sheet shows. Until the item has been read, a form made from
 * the catalog's copy stands in, so the sheet has content at once. From then on, the editor's own
 * form supplies the typed texts, while its `read` part supplies what can't be edited, such as the
 * kind, the status and the components.
 */
import type { InventoryItem } from "../../../core/catalog/inventoryItem";
import { itemViewFromInventory } from "../../../core/records/items/catalogItem";
import type { ItemEditState, ItemFields } from "../../../core/records/items/itemEditView";
import { type ItemEditForm, itemFormFromView, rateChanged, skuChanged } from "../../../core/records/items/itemForm";
import { CatalogItemKind } from "../../../core/records/items/itemView";
import { Format } from "../../../core/values/format";
import { capitalized, joinPresent } from "../../../core/values/text";
import type { AppModel } from "../../appModel";
import { editorFrame, SAVED_IN_INVENTORY } from "../editorState";
import type { ItemEditModel } from "./itemEditModel";

const ITEM_RATE_NOTICE =
  "A new rate is used for quotes made from now on. Existing quotes and sales orders keep their rates.";
const ITEM_SKU_NOTICE =
  "Quotes, the Plandrel's catalog and WS/WSx pairing find items by SKU. Changing it can leave them unmatched.";

export function itemEditState({ catalog, connection }: AppModel, editor: ItemEditModel): ItemEditState | null {
  const { target } = editor;
  if (!target) return null;
  const form = editor.form ?? formBeforeRead(catalog.preferredDetail(target));
  // Taken from `read`, not from the typed fields, so the title, such as "DOOR · Cabinet DOOR ·
  // Active", stays the same while the user types.
  const { kind, sku, name, status } = form.read;
  const frame = editorFrame(editor, {
    heading: `Edit ${CatalogItemKind.title(kind).toLowerCase()}`,
    title: joinPresent([sku, name, capitalized(status)], " · "),
    caption: "Fictional demo item. Changes stay in Tessan on this device; nothing is sent to Zoho.",
    note: SAVED_IN_INVENTORY,
    saveTitle: "Save in Zoho Inventory through the Plandrel · Ctrl+Enter",
    confirmation: null,
  });
  return { editor: "item", ...frame, item: itemFields(form, connection.currency, editor.form !== null) };
}

/**
 * Form shown until the item has been read from Zoho. Leaves the rate empty if the catalog has none, instead of showing
 * 0.
 */
function formBeforeRead(item: InventoryItem): ItemEditForm {
  // For an item without a rate, the rate text from the view is replaced by an empty one. With a
  // rate of 189, the form is used as it is and shows "189.00".
  const form = itemFormFromView(itemViewFromInventory(item));
  return item.rate ? form : { ...form, rate: "" };
}

function itemFields(form: ItemEditForm, currency: string, isRead: boolean): ItemFields {
  const { name, sku, description, rate, purchaseRate, read } = form;
  // The place is part of the key because the same item can occur twice among the components: item
  // 7 in the first two places gives "0:7" and "1:7".
  const components = read.components.map(({ itemID, quantity, ...texts }, place) => ({
    ...texts,
    key: `${place}:${itemID}`,
    quantity: quantity ? `× ${Format.quantity(quantity)}` : "",
  }));
  // A purchase rate of zero still shows as "0.00", since a decimal is an object and therefore
  // truthy. Null is for items that have no purchase rate at all, such as the kit in the tests.
  return {
    name,
    sku,
    description,
    rate,
    rateLabel: currency ? `Rate (${currency})` : "Rate",
    purchaseRate: read.purchaseRate ? purchaseRate : null,
    rateNotice: rateChanged(form) ? ITEM_RATE_NOTICE : null,
    skuNotice: skuChanged(form) ? ITEM_SKU_NOTICE : null,
    // The catalog may lack the components, so an empty list means nothing until the item has been read from Zoho.
    components: read.kind === "composite" && (isRead || components.length > 0) ? components : null,
  };
}
