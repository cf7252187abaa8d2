import { fieldText } from "../zoho/fields";

const LABELS = {
  unchecked: "Paid · not checked",
  checking: "Checking",
  blocked: "Blocked",
  ready: "Ready",
  submitting: "Submitting",
  uncertain: "Waiting on Books",
  submitted: "Submitted",
  unknown: "Unknown",
} as const;

/**
 * Progress of a paid quote towards its sales order. `unknown` stands for any state that this version of the app doesn't
 * know.
 */
export type SalesOrderState = keyof typeof LABELS;

export const SalesOrderState = {
  label: (state: SalesOrderState): string => LABELS[state],

  parse(value: unknown): SalesOrderState {
    const text = fieldText(value);
    return Object.hasOwn(LABELS, text) ? (text as SalesOrderState) : "unknown";
  },
};
