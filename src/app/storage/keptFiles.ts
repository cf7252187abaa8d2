/**
 * The files that no sync brings back, each with what it is to people, for when it can't be read or written. Null: its
 * feature says so itself, or nobody would miss it. Only these can be read with `FileStorage.read`.
 */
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
  "square-holds-v2.json": null,
  "demo-checkouts-v1.json": null,
  "demo-refunds-v1.json": null,
  "updates.json": null,
  "palette-usage.json": null,
  "panel-frame.json": null,
} as const;

/** The quotes of new customers have a file for each organization. */
export const NEW_CUSTOMER_QUOTES = "new-customer-quotes";

export type NamedFile = keyof typeof KEPT_FILES;
export type KeptFile = NamedFile | `${typeof NEW_CUSTOMER_QUOTES}/${string}`;

/** Ends the name under which a file stays as it was until a flushed write of it is known to hold. */
export const PREVIOUS = ".prev";
