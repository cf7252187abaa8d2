import type { FamilyPhrase } from "../../language/familyPhrases";

/** Sold by itself, and for a cabinet. */
export const ADDITIONS: ReadonlySet<string> = new Set("ROLLOUT WG WDCG BF WF TK BEP WEP CM LRM".split(" "));
export const ADDITION_NOTE = "What it comes with may be an item of its own. Pick one, and add the other.";

export function isAddition(phrase: FamilyPhrase | null): boolean {
  return phrase?.families.every(family => ADDITIONS.has(family)) ?? false;
}
