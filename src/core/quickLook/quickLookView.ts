import type { ItemDetail } from "../catalog/itemsView";

/** Quick Look dialog: details of the item behind a line of a quote or record. */
export interface QuickLookState extends ItemDetail {
  /** Text for screen readers when the dialog opens. */
  readonly accessibility: string;
  /** SKU by which the item's photo is found. Empty if the item has no SKU. */
  readonly photoSKU: string;
  readonly photoVersion: number;
  /** Whether the dialog has an "Open in Items" button. */
  readonly canOpen: boolean;
  readonly openHelp: string;
  /** True in the demo, whose items have no page in Zoho. */
  readonly zohoDisabled: boolean;
}

/**
 * Actions on the catalog item in a line of a quote or record. `canOpen` adds the option to show the item in Items. It
 * is false in record editors, where the user would leave unsaved changes.
 */
export interface QuickLookIntents {
  quickLook(itemID: string, canOpen: boolean): void;
  closeQuickLook(): void;
  openItem(itemID: string): void;
  openItemInZoho(itemID: string): void;
  showLineItemMenu(itemID: string, canOpen: boolean): void;
}
