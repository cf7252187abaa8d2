/** Files that can't be downloaded again, with their names in warnings. Null if warnings don't mention the file. */
export const KEPT_FILES = {
  "preferences-v1.json": "your settings",
  "appearance-v1.json": "your themes",
  "appearance-draft-v1.json": null,
  "appearance-before-sign-in-v1.json": null,
  "appearance-sync-v1.json": null,
  "appearance-unsent-v1.json": "a colleague's themes",
  "sign-in-v1.json": null,
  "sent-messages.json": null,
  "sent-quotes.json": null,
  "pending-salespeople-v1.json": null,
  "refund-starts-v1.json": null,
  "quote-history.json": null,
  "square-holds-v2.json": null,
  "demo-checkouts-v1.json": null,
  "demo-refunds-v1.json": null,
  "updates.json": null,
  "palette-usage.json": null,
  "panel-frame.json": null,
} as const;

/** Folder for the unfinished quotes of new customers. */
export const NEW_CUSTOMER_QUOTES = "new-customer-quotes";

export type NamedFile = keyof typeof KEPT_FILES;
export type KeptFile = NamedFile | `${typeof NEW_CUSTOMER_QUOTES}/${string}`;

/** Suffix of a backup copy, which exists until the file's new version is safely on the disk. */
export const PREVIOUS = ".prev";
