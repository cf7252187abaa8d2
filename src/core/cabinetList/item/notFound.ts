import { onceForEach } from "../../values/once";
import { normalize } from "../../values/text";
import { groupFor } from "../catalog/listCatalog";
import { type Groups, preferLine, rank } from "./candidates";
import { CHOICE_LIMIT, type ListContext, type ListReading, listReading } from "./listReading";

/** Each search goes through the whole catalog, and a text that is no list at all would take thousands. */
const SEARCHES_FOR_A_LIST = 300;

/** Of a code that was read in part. */
const LONGEST_CODE = 12;

const searchesOf = onceForEach((_: ListContext) => ({ left: SEARCHES_FOR_A_LIST }));

/** Suggests what a search finds. `code` is a stray code beside something that was read. */
export function notFound(
  text: string,
  context: ListContext,
  quantity: number | null,
  code: string | null = null,
): ListReading {
  const suggested = searchesOf(context).left-- > 0 ? suggestions(text, context) : [];
  const fact = code === null ? "Not in the catalog." : `“${code.toUpperCase()}” isn't in the catalog.`;
  const advice = suggested.length > 0 ? "Pick the closest item, or search." : "Search for the item.";
  return { ...listReading("unmatched", suggested, `${fact} ${advice}`), quantity };
}

/** A "?" stands for what somebody couldn't read: "w30?6". What it may be is offered, and never sure. */
export function unread(written: string, context: ListContext): ListReading {
  const parts = written.split("?").map(normalize);
  const meant = new RegExp(`^${parts.join(".{0,2}")}$`);
  const canSearch = written.length <= LONGEST_CODE && searchesOf(context).left-- > 0;
  const offered = canSearch ? context.catalog.groups.filter(({ key }) => meant.test(key)) : [];
  const note = `“${written.toUpperCase()}” has a part that couldn't be read.`;
  if (offered.length === 0) return listReading("unmatched", [], `${note} Search for the item.`);
  return listReading("choose", rank(preferLine(offered, context.productLine), context), `${note} Pick the item.`);
}

function suggestions(text: string, { catalog }: ListContext): Groups {
  return catalog.search.result.search(text, CHOICE_LIMIT).flatMap(item => groupFor(catalog, item) ?? []);
}
