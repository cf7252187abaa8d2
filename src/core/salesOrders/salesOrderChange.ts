import type { AddressFields } from "../records/addressFields";
import type { JSONObject } from "../values/json";
import { withID } from "../values/lists";
import { isOverrideReason, OVERRIDE_REASON_MESSAGE, overrideReason } from "./overrideReason";
import { isSettled, isSubmitted, whoOverrides } from "./reviewRules";
import type { ContactFix } from "./salesOrderCheck";
import type { SalesOrderChoices, SalesOrderView } from "./salesOrderView";

/** User's action on a quote's sales order, which is sent to the service. */
export type SalesOrderChange =
  /**
   * Values that the user has chosen for the sales order, such as the delivery method. All are sent, even the unchanged
   * ones.
   */
  | { readonly kind: "choices"; readonly choices: SalesOrderChoices }
  /** IDs of all acknowledged warnings, not only of new ones. */
  | { readonly kind: "acknowledged"; readonly checkIDs: readonly string[] }
  /** Corrects the customer's email, phone number or address in Zoho Books. */
  | { readonly kind: "contact"; readonly field: ContactFix; readonly value: string | AddressFields }
  | { readonly kind: "override"; readonly checkID: string; readonly reason: string }
  /** Creates the sales order, unless the service finds new problems. */
  | { readonly kind: "submit" };

/** Result of validating an entry: a change to send, or a problem to show. Both are null if there is nothing to do. */
export interface CheckedChange {
  readonly change: SalesOrderChange | null;
  readonly problem: string | null;
}

export const NOTHING: CheckedChange = { change: null, problem: null };

/** Acknowledges a warning, or undoes this if `isOn` is false. */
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

/** Body of the request to the service. */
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
