import { onceForEach } from "../../values/once";
import { groupFor } from "../catalog/listCatalog";
import type { Groups } from "./candidates";
import { CHOICE_LIMIT, type ListContext, type ListReading, listReading } from "./listReading";

/**
 * Maximum number of catalog searches for one `ListContext`. Each search is slow, and a long text that isn't a list
 * would need thousands.
 */
const SEARCHES_FOR_A_LIST = 300;

const SENTENCE_NOTE = [
  "This names no item.",
  "Change the lines that it's about, then leave it out, or search for an item.",
];

const searchesOf = onceForEach((_: ListContext) => ({ left: SEARCHES_FOR_A_LIST }));

/**
 * Result for text that matches no catalog item, with similar items as suggestions. If `code` is given, the message to
 * the user names it.
 */
export function notFound(text: string, context: ListContext, code: string | null = null): ListReading {
  const isSentence = code === null && /(?:[a-z']+\W+){4}[a-z]/.test(text);
  const suggested = searchesOf(context).left-- > 0 ? suggestions(text, context) : [];
  if (isSentence && suggested.length === 0) return listReading("unmatched", [], ...SENTENCE_NOTE);
  const fact = code === null ? "Not in the catalog." : `“${code.toUpperCase()}” isn't in the catalog.`;
  const advice = suggested.length > 0 ? "Pick the closest item, or search." : "Search for the item.";
  return listReading("unmatched", suggested, fact, advice);
}

function suggestions(text: string, { catalog }: ListContext): Groups {
  return catalog.search.result.search(text, CHOICE_LIMIT).flatMap(item => groupFor(catalog, item) ?? []);
}
