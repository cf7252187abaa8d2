import { PlandrelError } from "../plandrel/plandrelError";
import { serviceTime } from "../shop/serviceTime";
import { Decimal } from "../values/decimal";
import { JSONValue, objectValue } from "../values/json";
import { prefixFittingUTF16 } from "../values/text";
import { fieldText } from "../zoho/fields";
import { isLinkID } from "../zoho/identifiers";

const LONGEST_NOTE = 1_000;

const PAYMENT_STATES = ["recorded", "manual", "waiting", "review", "unseen"] as const;
const REFUND_STATES = ["recorded", "review", "unseen"] as const;

/**
 * Order of the online store, and the status of its payments in Zoho Books. Read-only, because the service does the
 * bookkeeping.
 */
export interface ShopifyOrder {
  readonly id: string;
  /** Order number in the online store, such as "#2003". */
  readonly name: string;
  readonly createdAt: number | null;
  readonly currency: string;
  readonly total: Decimal;
  readonly refunded: Decimal;
  /** Shopify's status code, such as "PARTIALLY_REFUNDED". Null if missing or unreadable. */
  readonly financialStatus: string | null;
  readonly fulfillmentStatus: string | null;
  readonly isCancelled: boolean | null;
  /** Matching record in Books. Null until the service has found it. */
  readonly customer: BooksLink | null;
  readonly salesOrder: BooksLink | null;
  readonly invoice: BooksLink | null;
  readonly payments: readonly ShopifyPayment[];
  readonly refunds: readonly ShopifyRefund[];
}

export interface BooksLink {
  readonly id: string;
  /** Customer's name or document number. May be empty. */
  readonly label: string;
}

export interface ShopifyPayment {
  readonly id: string;
  /** Shopify's code for the payment method, such as "gift_card". May be empty. */
  readonly gateway: string;
  readonly amount: Decimal;
  readonly processedAt: number | null;
  /**
   * Status of the payment in Books. `manual` means that an employee entered it. `unseen` means that the service hasn't
   * processed it yet.
   */
  readonly state: (typeof PAYMENT_STATES)[number];
  readonly note: string | null;
}

export interface ShopifyRefund {
  readonly id: string;
  readonly amount: Decimal;
  readonly createdAt: number | null;
  readonly state: (typeof REFUND_STATES)[number];
  readonly note: string | null;
}

/**
 * Throws if an important value is unreadable, such as an amount or a link to Books. An incomplete order would be
 * misleading.
 */
export function shopifyOrder(json: unknown): ShopifyOrder {
  const row = needed(objectValue(json));
  return {
    id: needed(shopifyID(row.id)),
    name: needed(JSONValue.string(row.name)),
    createdAt: serviceTime(row.createdAt),
    currency: needed(matching(row.currency, /^[A-Z]{3}$/)),
    total: needed(amount(row.total)),
    refunded: needed(amount(row.refunded)),
    financialStatus: status(row.financialStatus),
    fulfillmentStatus: status(row.fulfillmentStatus),
    isCancelled: typeof row.cancelled === "boolean" ? row.cancelled : null,
    customer: booksLink(row.customer, "name"),
    salesOrder: booksLink(row.salesOrder, "number"),
    invoice: booksLink(row.invoice, "number"),
    payments: rows(row.payments).map(payment),
    refunds: rows(row.refunds).map(refund),
  };
}

export function unreadableOrders(): PlandrelError {
  return new PlandrelError("unavailable", "The Plandrel returned Shopify orders Tessan could not read. Try again.");
}

function payment(json: unknown): ShopifyPayment {
  const row = needed(objectValue(json));
  return {
    id: needed(shopifyID(row.id)),
    gateway: (JSONValue.string(row.gateway) ?? "").toLowerCase(),
    amount: needed(amount(row.amount)),
    processedAt: serviceTime(row.processedAt),
    state: needed(PAYMENT_STATES.find(state => state === row.state)),
    note: note(row.note),
  };
}

function refund(json: unknown): ShopifyRefund {
  const row = needed(objectValue(json));
  return {
    id: needed(shopifyID(row.id)),
    amount: needed(amount(row.amount)),
    createdAt: serviceTime(row.createdAt),
    state: needed(REFUND_STATES.find(state => state === row.state)),
    note: note(row.note),
  };
}

/** Reads which record in Zoho Books belongs to an order, such as its invoice. Null until the service has found it. */
function booksLink(json: unknown, label: "name" | "number"): BooksLink | null {
  if (json === null || json === undefined) return null;
  const row = needed(objectValue(json));
  return { id: needed(shopifyID(row.id)), label: fieldText(row[label]) };
}

function needed<Value>(value: Value | null | undefined): Value {
  if (value === null || value === undefined) throw unreadableOrders();
  return value;
}

function rows(json: unknown): readonly unknown[] {
  return needed(Array.isArray(json) ? json : null);
}

function shopifyID(json: unknown): string | null {
  const id = JSONValue.string(json);
  return isLinkID(id) ? id : null;
}

/** Accepts amounts only as text, because a JSON number may have lost digits. */
function amount(json: unknown): Decimal | null {
  const text = matching(json, /^\d{1,12}(\.\d{1,4})?$/);
  return text === null ? null : Decimal.parse(text);
}

function status(json: unknown): string | null {
  return matching(json, /^(?=_*[a-z])[a-z_]{1,40}$/i)?.toUpperCase() ?? null;
}

function matching(json: unknown, pattern: RegExp): string | null {
  return typeof json === "string" && pattern.test(json) ? json : null;
}

function note(json: unknown): string | null {
  return prefixFittingUTF16(fieldText(json), LONGEST_NOTE) || null;
}
