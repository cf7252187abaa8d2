import { isOneOf } from "../values/equal";
import { objectValue } from "../values/json";
import { fieldText } from "../zoho/fields";
import { listOf, shownText, textUpTo, timeOf, unreadableCheck, wholeObject } from "./answerFields";

/** Corrections that change the customer in Books. */
export const CONTACT_FIXES = ["email", "phone", "billing", "shipping"] as const;
/** Corrections that are saved in the sales order, and don't change the customer in Books. */
export const CHOICE_FIXES = ["deliveryMethod", "shipmentDate", "shippingCharge", "tax"] as const;
export const FIXES = [...CONTACT_FIXES, ...CHOICE_FIXES];
const LEVELS = ["error", "warning", "pass"] as const;
const NOTES = ["strong", "info"] as const;

export type ContactFix = (typeof CONTACT_FIXES)[number];
export type SalesOrderFix = (typeof FIXES)[number];
export type CheckLevel = (typeof LEVELS)[number];

/** Result of a check that the service runs before a quote becomes a sales order. */
export interface SalesOrderCheck {
  readonly id: string;
  readonly level: CheckLevel;
  readonly title: string;
  readonly summary: string;
  readonly detail: readonly string[];
  /** Correction that the user can make in the app. Null if there is none. */
  readonly fix: SalesOrderFix | null;
  /**
   * Importance of the note on a passed check. "strong" means that the user should ask the customer about it. Null
   * without a note.
   */
  readonly note: (typeof NOTES)[number] | null;
  /** True for an error that some users may override. */
  readonly overridable: boolean;
  /** Null unless the error was overridden. */
  readonly override: SalesOrderOverride | null;
}

interface SalesOrderOverride {
  readonly by: string;
  readonly reason: string;
  readonly at: number | null;
}

/** Corrections to offer for a check. If the check "contact" asks for email or phone, both are offered. */
export function fixesFor({ id, fix }: SalesOrderCheck): readonly SalesOrderFix[] {
  if (id === "contact" && (fix === "email" || fix === "phone")) return ["email", "phone"];
  return fix ? [fix] : [];
}

/**
 * Reads one check. Throws if its summary or details are unreadable, so that the user never overrides an error without
 * seeing all of it.
 */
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
