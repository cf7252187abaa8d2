/*
 * Builds everything the documents pane shows from the current state of one `DocumentModel`:
 * header, status menu, rows, empty state, footer and details. `documentsPane` first works out
 * whether a filter hides the typed number, because the empty state and the news about the results
 * both depend on it. It reads the model without changing it, so the pane has to be built again
 * after a change.
 */
import { choices } from "../../core/controls/choice";
import { Document, type DocumentRecord, statusTitle } from "../../core/documents/document";
import { DocumentKind } from "../../core/documents/documentKind";
import type { DocumentRow, DocumentsPane, EmptyDocuments } from "../../core/documents/documentsView";
import type { FilteredOut } from "../../core/panel/resultsView";
import { Format } from "../../core/values/format";
import { joinPresent } from "../../core/values/text";
import type { AppModel } from "../appModel";
import {
  filteredOut,
  isFilling,
  noMatch,
  noneInZoho,
  numberOffers,
  remedy,
  resultsFooter,
  resultsNews,
  syncNews,
} from "../panel/resultsState";
import { documentDetail, documentHeading } from "./documentDetailState";
import type { DocumentModel } from "./documentModel";

const ALL_STATUSES = "All statuses";
const SHOW_ALL = "Show all statuses";

export function documentsPane(app: AppModel, documents: DocumentModel): DocumentsPane {
  const { kind, query, statusFilter, statuses, results, selected, selectedID, searchTurn, count } = documents;
  const singular = DocumentKind.singular(kind).toLowerCase();
  const title = DocumentKind.title(kind);
  // Set if the typed number belongs to a document that the chosen status keeps out of the list,
  // such as a sent INV-7 under "paid".
  const hidden = filteredOut(documents, title.toLowerCase(), documents.filteredOut?.number, SHOW_ALL);
  const empty = results.length === 0 ? emptyDocuments(app, documents, hidden) : null;
  const filter = statusFilter === "" ? ALL_STATUSES : statusTitle(statusFilter);
  return {
    title,
    symbol: DocumentKind.symbol(kind),
    header: query === "" ? "Recent" : "Matches",
    statusFilter,
    statusOptions: [{ value: "", title: ALL_STATUSES }, ...choices(statuses, statusTitle)],
    filteredOut: hidden,
    rows: results.map(record => documentRow(record, record.id === selectedID)),
    searchTurn,
    empty,
    ...resultsNews(documents, filter, hidden, empty),
    syncNews: syncNews(documents),
    footer: documents.isLoading ? "" : resultsFooter(results.length, `${count} indexed`),
    syncDisabled: !documents.canSync,
    emptyDetail: `Select ${/^[aeiou]/.test(singular) ? "an" : "a"} ${singular} to see its details`,
    detail: selected && documentDetail(app, documents, selected),
  };
}

function documentRow(record: DocumentRecord, selected: boolean): DocumentRow {
  const heading = documentHeading(record);
  const { number, customer, status } = heading;
  const { date } = record;
  const amount = rowAmount(record);
  return {
    ...heading,
    date,
    amount,
    selected,
    accessibility: joinPresent([number, customer, amount, status, date], ", "),
  };
}

/**
 * Packages and returns show something other than money here. A package without a quantity gets a
 * dash, so that an unknown quantity isn't taken for zero.
 */
function rowAmount(record: DocumentRecord): string {
  if (record.kind === "packages") return record.quantity ? `Qty ${Format.quantity(record.quantity)}` : "Quantity —";
  if (record.kind === "salesReturns") return record.salesOrderNumber;
  return Document.formattedAmount(record, record.total);
}

/**
 * A hidden document takes precedence: its text becomes the title, and the busy state, message and
 * action are dropped, since showing all statuses is what helps.
 */
function emptyDocuments(app: AppModel, documents: DocumentModel, hidden: FilteredOut | null): EmptyDocuments {
  const { kind, statusFilter, needsAccess, hasDirectory } = documents;
  const plural = DocumentKind.title(kind).toLowerCase();
  const isBusy = !hidden && isFilling(documents);
  // Denied access is the title only if no directory has been loaded. With one, the list can still
  // be searched, so the title is about the search instead.
  const whyNone = needsAccess && !hasDirectory ? `No access to ${plural}` : noMatch(documents, plural);
  return {
    isBusy,
    symbol: isBusy ? "arrow.triangle.2.circlepath" : DocumentKind.symbol(kind),
    title: hidden?.text ?? (isBusy ? `Loading ${plural}…` : whyNone),
    message: hidden ? null : emptyMessage(documents, plural),
    action: hidden ? null : remedy(documents),
    syncLabel: `Sync ${plural}`,
    showAll: statusFilter === "" ? null : SHOW_ALL,
    numberModes: numberOffers(app),
  };
}

/**
 * The order of the checks matters. Any indexed documents mean that the search or the status
 * excludes them. With none, loading comes next, and only a loaded directory proves that Zoho had
 * none. What remains has not been synced, either for lack of access or because no sync has been
 * made.
 */
function emptyMessage(documents: DocumentModel, plural: string): string | null {
  if (documents.count > 0) return "Try another number, customer, or status.";
  if (isFilling(documents)) return null;
  if (documents.hasDirectory) return noneInZoho(plural);
  return documents.needsAccess
    ? "Check your connection in Settings, then sync this mode again."
    : "Sync this mode to load its search directory.";
}
