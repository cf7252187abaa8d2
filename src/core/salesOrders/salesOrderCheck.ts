import { isOneOf } from "../values/equal";
import { objectValue } from "../values/json";
import { fieldText } from "../zoho/fields";
import { listOf, shownText, textUpTo, timeOf, unreadableCheck, wholeObject } from "./answerFields";

/** These change the customer in Books. */
export const CONTACT_FIXES = ["email", "phone", "billing", "shipping"] as const;
/** These change only what the sales order will be made with. */
export const CHOICE_FIXES = ["deliveryMethod", "shipmentDate", "shippingCharge", "tax"] as const;
export const FIXES = [...CONTACT_FIXES, ...CHOICE_FIXES];
const LEVELS = ["error", "warning", "pass"] as const;
const NOTES = ["strong", "info"] as const;

export type ContactFix = (typeof CONTACT_FIXES)[number];
export type SalesOrderFix = (typeof FIXES)[number];
export type CheckLevel = (typeof LEVELS)[number];

/** One thing that the service has looked at before a quote becomes a sales order. */
export interface SalesOrderCheck {
  readonly id: string;
  readonly level: CheckLevel;
  readonly title: string;
  readonly summary: string;
  readonly detail: readonly string[];
  /** What can be changed about it here. */
  readonly fix: SalesOrderFix | null;
  /** It passed, and the customer might still be asked about it. */
  readonly note: (typeof NOTES)[number] | null;
  /** An error that some people may pass over. */
  readonly overridable: boolean;
  /** Somebody has. */
  readonly override: SalesOrderOverride | null;
}

interface SalesOrderOverride {
  readonly by: string;
  readonly reason: string;
  readonly at: number | null;
}

/** The customer's email and phone are one check, whichever of them it asks for. */
export function fixesFor({ id, fix }: SalesOrderCheck): readonly SalesOrderFix[] {
  if (id === "contact" && (fix === "email" || fix === "phone")) return ["email", "phone"];
  return fix ? [fix] : [];
}

/** Fails unless all of it can be read: nobody may pass over a check of which they see a part. */
export function salesOrderCheck(value: unknown): SalesOrderCheck {
  const row = wholeObject(value);
  const [id, summary] = [textUpTo(200)(row.id), textUpTo(1000)(row.summary)];
  const level = oneOf(LEVELS, row.level) ?? "error";
  if (id === "" || (summary === "" && level !== "pass")) throw unreadableCheck();
  const override = objectValue(row.override);
  return {
    id,
    level,
    title: shownText(row.title, 200) || "Check",
    summary,
    detail: listOf(textUpTo(10_000))(row.detail).filter(line => line !== ""),
    fix: oneOf(FIXES, row.fix),
    note: level === "pass" ? oneOf(NOTES, row.note) : null,
    overridable: row.overridable === true,
    override: override && {
      by: shownText(override.by, 254),
      reason: shownText(override.reason, 500),
      at: timeOf(override.at),
    },
  };
}

function oneOf<Word extends string>(words: readonly Word[], value: unknown): Word | null {
  const text = fieldText(value);
  return isOneOf(words, text) ? text : null;
}
