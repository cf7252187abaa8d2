import type { ChangedDocument } from "../../documents/zohoWork";
import { isOneOf } from "../../values/equal";
import { objectValue } from "../../values/json";
import { fieldText } from "../../zoho/fields";
import { isBooksID } from "../sale/squareFields";

export const TARGET_KINDS = ["invoice", "quote"] as const;

/** What a Square sale is claimed for, in Zoho Books. */
export interface ClaimTarget {
  readonly kind: (typeof TARGET_KINDS)[number];
  readonly id: string;
  /** May be empty. */
  readonly number: string;
}

/** Whose claim a sale has. */
export interface SaleClaim {
  readonly byName: string;
  /** The person who is signed in has made it. */
  readonly byMe: boolean;
  readonly customerID: string;
  readonly target: ClaimTarget;
}

/** Without the number, which may have been missing. */
export type TargetID = Pick<ClaimTarget, "kind" | "id">;

export function isSameTarget(one: TargetID, other: TargetID): boolean {
  return one.kind === other.kind && one.id === other.id;
}

/** The payment, which a quote gets by a retainer invoice. */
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

/** Null without a target that can be read. */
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
