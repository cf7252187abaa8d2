import type { EditorFrame } from "../editorView";

/** Dialog for editing an item or a composite item. */
export interface ItemEditState extends EditorFrame {
  readonly editor: "item";
  /** Shows data from the catalog until the item is loaded. */
  readonly item: ItemFields;
}

export interface ItemFields {
  readonly name: string;
  readonly sku: string;
  readonly description: string;
  readonly rate: string;
  readonly rateLabel: string;
  /** Null if the item has no purchase rate, or if it isn't known. */
  readonly purchaseRate: string | null;
  /** Explains what a changed rate or SKU affects. Null while unchanged. */
  readonly rateNotice: string | null;
  readonly skuNotice: string | null;
  /** Null if the item isn't a composite, or while its components are unknown. */
  readonly components: readonly EditedPart[] | null;
}

/** Component of an edited item, or item in an edited package. The editor shows it, but can't change it. */
export interface EditedPart {
  readonly key: string;
  readonly sku: string;
  readonly name: string;
  readonly quantity: string;
}

export interface ItemEditIntents {
  /** `field` is one of `ITEM_EDIT_FIELDS`. */
  updateItemEdit(field: string, text: string): void;
}
