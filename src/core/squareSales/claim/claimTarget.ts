import type { ChangedDocument } from "../../documents/zohoWork";
import { isOneOf } from "../../values/equal";
import { objectValue } from "../../values/json";
import { fieldText } from "../../zoho/fields";
import { isBooksID } from "../sale/squareFields";

export const TARGET_KINDS = ["invoice", "quote"] as const;

/** Invoice or quote in Zoho Books that a Square sale pays. */
export interface ClaimTarget {
  readonly kind: (typeof TARGET_KINDS)[number];
  readonly id: string;
  /** Number such as "INV-00012". May be empty. */
  readonly number: string;
}

/** Claim of a Square sale: an employee's request to record the sale as the payment of an invoice or quote. */
export interface SaleClaim {
  readonly byName: string;
  /** True if it was the signed-in user who assigned the Square sale to the invoice or quote. */
  readonly byMe: boolean;
  readonly customerID: string;
  readonly target: ClaimTarget;
}

/** Identifies an invoice or quote by kind and ID, because the number may be missing. */
export type TargetID = Pick<ClaimTarget, "kind" | "id">;

export function isSameTarget(one: TargetID, other: TargetID): boolean {
  return one.kind === other.kind && one.id === other.id;
}

/**
 * Records that change in Zoho when a Square sale is recorded as the payment of an invoice or quote. A quote is paid
 * through a retainer invoice.
 */
export function claimInZoho({ kind, id }: ClaimTarget): readonly ChangedDocument[] {
  const retainers = [{ kind: "retainerInvoices", id: null }] as const;
  const [paid, others] = kind === "invoice" ? (["invoices", []] as const) : (["quotes", retainers] as const);
  return [{ kind: paid, id }, { kind: "paymentsReceived", id: null }, ...others];
}

/** Names an invoice or quote within a sentence, such as "invoice INV-00012". */
export function targetText({ kind, number, id }: ClaimTarget): string {
  return `${kind} ${number || id}`;
}

/** Says who assigned a Square sale to an invoice or quote as its payment: "claimed by Bo Lee for invoice INV-00012". */
export function claimText({ byMe, byName, target }: SaleClaim): string {
  return `claimed by ${byMe ? "you" : byName} for ${targetText(target)}`;
}

/**
 * Reads from a response who assigned a Square sale to which invoice or quote. Null if the invoice or quote is missing
 * or unreadable.
 */
export function saleClaim(value: unknown): SaleClaim | null {
  const row = objectValue(value);
  const target = claimTarget(row?.target);
  return row && target
    ? { byName: fieldText(row.byName), byMe: row.byMe === true, customerID: fieldText(row.customerId), target }
    : null;
}

function claimTarget(value: unknown): ClaimTarget | null {
  const { kind, id, number } = objectValue(value) ?? {};
  if (!isOneOf(TARGET_KINDS, kind) || !isBooksID(fieldText(id))) return null;
  return { kind, id: fieldText(id), number: fieldText(number) };
}
