import { normalize } from "../../values/text";
import type { CatalogGroup, ListCatalog } from "../catalog/listCatalog";
import type { IsSKU } from "../text/tokens";
import { LINES_NOTE, preferLine, rank, sameItemNote } from "./candidates";
import { type ListContext, type ListReading, listReading } from "./listReading";

interface CatalogHit {
  /** Matching catalog items, at least one. */
  readonly groups: readonly CatalogGroup[];
  /** Product line named in the text. Null if it names none. */
  readonly line: string | null;
}

/** Finds catalog items by SKU, with or without the product line: "B30_WS", "b30", "b30x". Ignores case and punctuation. */
export function exactHit(text: string, catalog: ListCatalog): CatalogHit | null {
  const key = /^[a-z0-9]*$/.test(text) ? text : normalize(text); // fast path, as a list calls this very often
  if (key === "") return null;
  const entries = catalog.byFull.get(key);
  if (entries) return { groups: entries.map(entry => entry.group), line: entries[0]?.group.line || null };
  const groups = catalog.byCore.get(key) ?? (key.endsWith("x") ? catalog.byCore.get(key.slice(0, -1)) : null);
  return groups ? { groups, line: null } : null;
}

export function catalogTest(catalog: ListCatalog): IsSKU {
  return text => exactHit(text, catalog) !== null;
}

/** Creates the result for items found by their SKU. With a `note`, the match is "likely" instead of "exact". */
export function fromHit(hit: CatalogHit, context: ListContext, note: string | null = null): ListReading {
  const groups = preferLine(hit.groups, hit.line ?? context.productLine);
  if (groups.length > 1) return listReading("choose", rank(groups, context), ...(sameItemNote(groups) ?? LINES_NOTE));
  return {
    ...listReading(note === null ? "exact" : "likely", groups, ...(note === null ? [] : [note])),
    lined: hit.line !== null,
  };
}

export function readAsNote(typed: string, [first]: readonly CatalogGroup[]): string {
  return `Read “${typed.toUpperCase()}” as ${first?.core}.`;
}
