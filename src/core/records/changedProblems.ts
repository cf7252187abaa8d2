import { deepEqual } from "../values/equal";
import { changedText } from "./typedText";

/** Validation rules by field, in the order in which errors are shown. Fields without a rule are always valid. */
export type ValueRules<Values> = { readonly [Name in keyof Values]?: (value: Values[Name]) => readonly string[] };

/**
 * Validates only changed fields, so that old records can be edited even if they break newer rules. If `read` is null,
 * validates all.
 */
export function changedProblems<Values extends object>(
  rules: ValueRules<Values>,
  typed: NoInfer<Values>,
  read: NoInfer<Values> | null,
): readonly string[] {
  const names = Object.keys(rules) as (keyof Values)[];
  return names
    .filter(name => !read || isChanged(typed[name], read[name]))
    .flatMap(name => rules[name]?.(typed[name]) ?? []);
}

/** Compares two values, ignoring spaces at the start and end of texts. */
function isChanged(typed: unknown, read: unknown): boolean {
  return typeof typed === "string" && typeof read === "string" ? changedText(typed, read) : !deepEqual(typed, read);
}
