import type { SymbolName } from "../../core/bridge/symbols";
import type { ListMark } from "../../core/cabinetList/review/listView";

export const LIST_STATUS_ICONS: Readonly<Record<ListMark, SymbolName>> = {
  exact: "checkmark.circle.fill",
  likely: "exclamationmark.circle.fill",
  choose: "questionmark.circle.fill",
  unmatched: "xmark.circle.fill",
  picked: "checkmark.circle.fill",
  suggested: "sparkles",
};

/** Labels of the row counts, such as "matched" in "12 matched". In display order. */
export const COUNT_WORDS: readonly (readonly [ListMark, string])[] = [
  ["exact", "matched"],
  ["likely", "to check"],
  ["choose", "to pick"],
  ["unmatched", "not found"],
  ["suggested", "suggested"],
  ["picked", "picked"],
];
