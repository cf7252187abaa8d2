import { isReadyToAdd, type ListEstimate, ListReview } from "../../core/cabinetList/listReview";
import type { ListMark, ListPaneRow, ListPaneState, QuoteListState } from "../../core/cabinetList/listView";
import { Format } from "../../core/values/format";
import { joinPresent } from "../../core/values/text";
import type { AppModel } from "../appModel";
import type { QuoteModel } from "../quote/quoteModel";
import type { ListModel } from "./listModel";
import { rowStates, searchState } from "./listRowState";

export function quoteListState({ list, quote }: AppModel): QuoteListState {
  return {
    list: listPaneState(list, quote),
    listError: list.error,
    listAdded: list.adding.listsAdded,
    pasteListDisabled: !quote.canEditDraft,
  };
}

function listPaneState(list: ListModel, quote: QuoteModel): ListPaneState | null {
  const { open } = list;
  if (!open) return null;
  const { review, opening } = open;
  const rows = rowStates(review, quote);
  const estimate = ListReview.estimate(review);
  const adding = list.adding.isUnderWay;
  return {
    opening,
    text: review.text,
    revision: list.revision,
    rows,
    ignored: review.match.ignored,
    assembled: review.assembled,
    productLines: review.match.productLines,
    productLine: review.match.productLine ?? "",
    subtotal: quote.price(estimate.subtotal),
    summary: summary(estimate),
    counts: counts(rows),
    addTitle: adding ? "Adding…" : addTitle(estimate, list.replacesLines),
    addDisabled: adding || !isReadyToAdd(estimate) || !quote.canEditDraft,
    adding,
    error: list.error,
    quoteLineCount: quote.draft.lines.length,
    replacing: list.replacesLines,
    search: searchState(open, quote),
  };
}

function summary({ priced, unresolved, unpriced, excluded }: ListEstimate): string {
  const some = (count: number, words: string) => (count > 0 ? `${count} ${words}` : "");
  const others = [some(unresolved, "to pick"), some(unpriced, "without a price"), some(excluded, "left out")];
  return joinPresent([`${Format.counted(priced, "line")} priced`, ...others], " · ");
}

function counts(rows: readonly ListPaneRow[]): Record<ListMark, number> {
  const counted = { exact: 0, likely: 0, choose: 0, unmatched: 0, picked: 0 };
  for (const { mark } of rows) counted[mark] += 1;
  return counted;
}

function addTitle({ priced, unpriced, unresolved }: ListEstimate, replacing: boolean): string {
  if (unresolved > 0) return `Pick or leave out ${Format.counted(unresolved, "line")}`;
  if (priced + unpriced === 0) return "Pick items to add";
  const items = Format.counted(priced + unpriced, "item");
  return replacing ? `Replace with ${items}` : `Add ${items} to the quote`;
}
