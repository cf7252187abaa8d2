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

/** Who has claimed a Square sale, and for which invoice or quote. */
export interface SaleClaim {
  readonly byName: string;
  /** True if the signed-in user made the claim. */
  readonly byMe: boolean;
  readonly customerID: string;
  readonly target: ClaimTarget;
}

/** Identifies an invoice or quote by kind and ID, because the number may be missing. */
export type TargetID = Pick<ClaimTarget, "kind" | "id">;

export function isSameTarget(one: TargetID, other: TargetID): boolean {
  return one.kind === other.kind && one.id === other.id;
}

/** Zoho records that change when a sale is claimed. A quote is paid through a retainer invoice. */
export function claimInZoho({ kind, id }: ClaimTarget): readonly ChangedDocument[] {
  const retainers = [{ kind: "retainerInvoices", id: null }] as const;
  const [paid, others] = kind === "invoice" ? (["invoices", []] as const) : (["quotes", retainers] as const);
  return [{ kind: paid, id }, { kind: "paymentsReceived", id: null }, ...others];
}

/** "invoice INV-00012" */
export function targetText({ kind, number, id }: ClaimTarget): string {
  return `${kind} ${number || id}`;
}

/** "claimed by Bo Lee for invoice INV-00012" */
export function claimText({ byMe, byName, target }: SaleClaim): string {
  return `claimed by ${byMe ? "you" : byName} for ${targetText(target)}`;
}

/** Reads a claim from the service's response. Null if the claimed document is missing or unreadable. */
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
