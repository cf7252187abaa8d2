import type { EditorFrame } from "../editorView";

/** The sheet of an item, plain or composite. */
export interface ItemEditState extends EditorFrame {
  readonly editor: "item";
  /** As the catalog has it, until the item has been read. */
  readonly item: ItemFields;
}

export interface ItemFields {
  readonly name: string;
  readonly sku: string;
  readonly description: string;
  readonly rate: string;
  readonly rateLabel: string;
  /** Null for an item that has none. */
  readonly purchaseRate: string | null;
  /** What another rate or SKU means, while it is one. */
  readonly rateNotice: string | null;
  readonly skuNotice: string | null;
  /** Null for a plain item. */
  readonly components: readonly EditedPart[] | null;
}

/** What a record is made of. It is shown, and never changed here. */
export interface EditedPart {
  readonly key: string;
  readonly sku: string;
  readonly name: string;
  readonly quantity: string;
}

export interface ItemEditIntents {
  /** One of `ITEM_EDIT_FIELDS`. */
  updateItemEdit(field: string, text: string): void;
}
