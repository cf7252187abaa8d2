import { deepEqual } from "../values/equal";
import { changedText } from "./typedText";

/** What may be wrong with each value, in the order in which a person mends it. A value without a rule may be anything. */
export type ValueRules<Values> = { readonly [Name in keyof Values]?: (value: Values[Name]) => readonly string[] };

/**
 * What is wrong with what somebody has changed. What was read is never a problem, whatever it is: a company's records
 * are older than these rules, and one odd field mustn't keep the others from being saved. Null for something new, of
 * which all is checked. Rules that concern several fields get them as one value.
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

/** Spaces around a text are no change of it. */
function isChanged(typed: unknown, read: unknown): boolean {
  return typeof typed === "string" && typeof read === "string" ? changedText(typed, read) : !deepEqual(typed, read);
}
