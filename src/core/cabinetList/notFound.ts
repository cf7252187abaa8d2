import { groupFor } from "./listCatalog";
import { CHOICE_LIMIT, type ListContext, type ListReading, listReading } from "./listReading";

/** Suggests what a search finds. `code` is a stray code beside something that was read. */
export function notFound(
  text: string,
  { catalog }: ListContext,
  quantity: number | null,
  code: string | null = null,
): ListReading {
  const suggestions = catalog.search.search(text, CHOICE_LIMIT).flatMap(item => groupFor(catalog, item) ?? []);
  const fact = code === null ? "Not in the catalog." : `“${code.toUpperCase()}” isn't in the catalog.`;
  const advice = suggestions.length > 0 ? "Pick the closest item, or search." : "Search for the item.";
  return { ...listReading("unmatched", suggestions, `${fact} ${advice}`), quantity };
}
