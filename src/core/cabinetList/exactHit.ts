import { normalize } from "../values/text";
import type { CatalogGroup, ListCatalog } from "./listCatalog";

export interface CatalogHit {
  /** At least one. */
  readonly groups: readonly CatalogGroup[];
  /** The product line that the text itself named. */
  readonly line: string | null;
}

/** What a text names as a whole SKU, as a core, or as a core with the assembled mark. Case and signs don't count. */
export function exactHit(text: string, catalog: ListCatalog): CatalogHit | null {
  const key = normalize(text);
  if (key === "") return null;
  const entries = catalog.byFull.get(key);
  if (entries) return { groups: entries.map(entry => entry.group), line: entries[0]?.line || null };
  const groups = catalog.byCore.get(key) ?? (key.endsWith("x") ? catalog.byCore.get(key.slice(0, -1)) : null);
  return groups ? { groups, line: null } : null;
}
