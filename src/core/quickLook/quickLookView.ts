import type { ItemDetail } from "../catalog/itemsView";

/** The item behind a line, over whatever the panel shows. */
export interface QuickLookState extends ItemDetail {
  /** What assistive technology reads when it opens. */
  readonly accessibility: string;
  /** Empty for an item without a SKU. */
  readonly photoSKU: string;
  readonly photoVersion: number;
  /** It offers to leave for Items. */
  readonly canOpen: boolean;
  readonly openHelp: string;
  /** The demo's items have no page in Zoho. */
  readonly zohoDisabled: boolean;
}

/** Each names a line's item by its ID. `canOpen` is false for a line of an editor, whose edits would be left. */
export interface QuickLookIntents {
  quickLook(itemID: string, canOpen: boolean): void;
  closeQuickLook(): void;
  openItem(itemID: string): void;
  openItemInZoho(itemID: string): void;
  showLineItemMenu(itemID: string, canOpen: boolean): void;
}
