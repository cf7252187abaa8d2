import type { ShownDetail } from "../../core/chatGPT/shownPanel";
import { DocumentKind } from "../../core/documents/documentKind";
import type { AppModel } from "../appModel";
import { customerTexts } from "./customerTexts";
import { DOCUMENT_TEXTS } from "./documentTexts";
import { itemTexts } from "./itemTexts";
import type { RecordTexts, RowTexts } from "./recordTexts";

/** Results in the panel: items, customers or documents. */
export interface ResultList {
  readonly ids: readonly string[];
  readonly selectedID: string | null;
  readonly detail: ShownDetail | null;
  /** Texts that the panel shows for one result. The first result has the `place` 0. */
  row(place: number): RowTexts;
  select(id: string): void;
}

export function resultList(app: AppModel): ResultList {
  const { items, customers, documents, search } = app;
  const { mode } = search;
  if (DocumentKind.isKind(mode)) {
    const model = documents[mode];
    return listOf(model, DOCUMENT_TEXTS, id => model.selectByID(id));
  }
  return mode === "customers"
    ? listOf(customers, customerTexts(app), id => customers.selectByID(id))
    : listOf(items, itemTexts(app), id => items.selectByID(id));
}

interface Results<Row> {
  readonly results: readonly Row[];
  readonly selected: Row | null;
}

function listOf<Row extends { readonly id: string }>(
  { results, selected }: Results<Row>,
  texts: RecordTexts<Row>,
  select: (id: string) => void,
): ResultList {
  return {
    ids: results.map(({ id }) => id),
    selectedID: selected?.id ?? null,
    detail: selected && { title: texts.detailTitle(selected), lines: texts.detail(selected) },
    row: place => {
      const record = results[place];
      return record ? texts.row(record) : { title: "", subtitle: "", info: "" };
    },
    select,
  };
}
