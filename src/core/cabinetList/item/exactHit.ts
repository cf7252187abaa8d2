import { normalize } from "../../values/text";
import type { CatalogGroup, ListCatalog } from "../catalog/listCatalog";
import type { IsSKU } from "../text/tokens";
import { LINES_NOTE, preferLine, rank, sameItemNote } from "./candidates";
import { type ListContext, type ListReading, listReading } from "./listReading";

interface CatalogHit {
  /** At least one. */
  readonly groups: readonly CatalogGroup[];
  /** The product line that the text itself named. */
  readonly line: string | null;
}

/** What a text names as a whole SKU, as a core, or as a core with the assembled mark. Case and signs don't count. */
export function exactHit(text: string, catalog: ListCatalog): CatalogHit | null {
  const key = /^[a-z0-9]*$/.test(text) ? text : normalize(text); // a list asks this for every run of its tokens
  if (key === "") return null;
  const entries = catalog.byFull.get(key);
  if (entries) return { groups: entries.map(entry => entry.group), line: entries[0]?.group.line || null };
  const groups = catalog.byCore.get(key) ?? (key.endsWith("x") ? catalog.byCore.get(key.slice(0, -1)) : null);
  return groups ? { groups, line: null } : null;
}

export function catalogTest(catalog: ListCatalog): IsSKU {
  return text => exactHit(text, catalog) !== null;
}

/** A note says that it took a rule to get to the hit, which is then only likely. */
export function fromHit(hit: CatalogHit, context: ListContext, note: string | null = null): ListReading {
  const groups = preferLine(hit.groups, hit.line ?? context.productLine);
  if (groups.length > 1) return listReading("choose", rank(groups, context), sameItemNote(groups) ?? LINES_NOTE);
  return { ...listReading(note === null ? "exact" : "likely", groups, note), lined: hit.line !== null };
}

export function readAsNote(typed: string, [first]: readonly CatalogGroup[]): string {
  return `Read “${typed.toUpperCase()}” as ${first?.core}.`;
}
