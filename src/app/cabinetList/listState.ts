import type { QuoteListState } from "../../core/cabinetList/listView";
import type { AppModel } from "../appModel";

export function quoteListState({ quote }: AppModel): QuoteListState {
  return { list: null, listError: null, listAdded: 0, pasteListDisabled: !quote.canEditDraft };
}
