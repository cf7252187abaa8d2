import type { AddressFields } from "../records/addressFields";
import type { JSONObject } from "../values/json";
import { withID } from "../values/lists";
import { isOverrideReason, OVERRIDE_REASON_MESSAGE, overrideReason } from "./overrideReason";
import { isSettled, isSubmitted, whoOverrides } from "./reviewRules";
import type { ContactFix } from "./salesOrderCheck";
import type { SalesOrderChoices, SalesOrderView } from "./salesOrderView";

/** What a person does about a quote's checks. */
export type SalesOrderChange =
  /** All four of them. */
  | { readonly kind: "choices"; readonly choices: SalesOrderChoices }
  /** The IDs of all warnings that somebody has taken note of. */
  | { readonly kind: "acknowledged"; readonly checkIDs: readonly string[] }
  /** Changes the customer in Books. */
  | { readonly kind: "contact"; readonly field: ContactFix; readonly value: string | AddressFields }
  | { readonly kind: "override"; readonly checkID: string; readonly reason: string }
  /** Makes the sales order, unless the service now finds something to do first. */
  | { readonly kind: "submit" };

/** What a person has typed, or asked for. Both are null for what can't be done, and isn't offered. */
export interface CheckedChange {
  readonly change: SalesOrderChange | null;
  /** What has to be mended first. */
  readonly problem: string | null;
}

export const NOTHING: CheckedChange = { change: null, problem: null };

/** Takes note of a warning, or takes that back. */
export function acknowledgement(view: SalesOrderView, checkID: string, isOn: boolean): CheckedChange {
  const check = withID(view.checks, checkID);
  if (isSubmitted(view) || check?.level !== "warning" || isSettled(view, check) === isOn) return NOTHING;
  const others = view.acknowledged.filter(id => id !== checkID);
  return { change: { kind: "acknowledged", checkIDs: isOn ? [...others, checkID] : others }, problem: null };
}

export function checkedOverride(view: SalesOrderView, checkID: string, typed: string): CheckedChange {
  const check = withID(view.checks, checkID);
  if (!check || whoOverrides(view, check) !== "person") return NOTHING;
  if (!isOverrideReason(typed)) return { change: null, problem: OVERRIDE_REASON_MESSAGE };
  return { change: { kind: "override", checkID, reason: overrideReason(typed) }, problem: null };
}

/** As the service takes it. */
export function changeJSON(change: SalesOrderChange, { customer }: SalesOrderView): JSONObject {
  switch (change.kind) {
    case "choices": {
      const { taxID: taxId, ...choices } = change.choices;
      return { action: "check", choices: { ...choices, taxId } };
    }
    case "acknowledged":
      return { action: "check", acknowledged: change.checkIDs };
    case "contact":
      return { action: "contact", field: change.field, value: change.value, version: customer?.version ?? null };
    case "override":
      return { action: "override", checkId: change.checkID, reason: change.reason };
    case "submit":
      return { action: "submit" };
  }
}
