import type {
  FilteredOut,
  NoResults,
  NumberOffer,
  RecordReading,
  Remedy,
  ResultRow,
  Results,
} from "../../core/panel/resultsView";
import { SearchMode } from "../../core/panel/searchMode";
import { joinPresent, trim } from "../../core/values/text";
import type { AppModel } from "../appModel";
import type { CustomerModel } from "../customers/customerModel";
import type { DocumentModel } from "../documents/documentModel";
import type { ListSync } from "../zoho/listSync";
import { MOST_RESULTS, type SearchedRecords } from "./searchedRecords";

/** Line below the results: "3 shown · 17 indexed". */
export function resultsFooter(shown: number, all: string): string {
  return shown === MOST_RESULTS ? `First ${MOST_RESULTS} matches · refine search` : `${shown} shown · ${all}`;
}

/**
 * Returns a message if a filter hides all results, or the record called `name`: "A filter hides B30." Returns null if
 * neither is the case.
 */
export function filteredOut(
  { query, isAllFilteredOut }: Pick<SearchedRecords, "query" | "isAllFilteredOut">,
  plural: string,
  name: string | undefined,
  showAll: string,
): FilteredOut | null {
  if (name === undefined && !isAllFilteredOut) return null;
  const all = query === "" ? `all ${plural}` : `all matching ${plural}`;
  return { text: `A filter hides ${name ?? all}.`, showAll };
}

/**
 * Texts for screen readers, such as the number of results after the user has changed a filter, and why nothing was
 * found.
 */
export function resultsNews(
  { query, results, lastSearch, isRenewed }: SearchedRecords,
  filters: string,
  hidden: FilteredOut | null,
  empty: NoResults | null,
): Pick<Results<ResultRow, NoResults>, "news" | "found"> {
  const count = results.length === MOST_RESULTS ? `first ${MOST_RESULTS}` : results.length || "none";
  const text = empty ? joinPresent([empty.title, whatHelps(empty)], "\n") : (hidden?.text ?? "");
  const news = [lastSearch?.isRefiltered ? `${filters}, ${count} shown` : "", isRenewed ? "Refreshed" : ""];
  return { news, found: { query, text } };
}

const SYNCS = { "under way": "Syncing…", done: "Synced" };

/** Text for screen readers about a sync that the user has requested. Empty for automatic syncs. */
export function syncNews({ asked }: Pick<ListSync, "asked">): string {
  return asked ? SYNCS[asked] : "";
}

function whatHelps({ title, message, numberModes }: NoResults): string {
  if (title.endsWith("…")) return "";
  const offers = numberModes.map(({ mode }) => `${SearchMode.shortcut(mode)} looks in ${SearchMode.title(mode)}`);
  return joinPresent(offers, "\n") || (message ?? "");
}

export function numberOffers({ search }: AppModel): NumberOffer[] {
  const text = trim(search.records.query);
  return search.numberModes(text).map(mode => ({
    mode,
    label: `Search ${SearchMode.title(mode)} for ${text} · ${SearchMode.shortcut(mode)}`,
    symbol: SearchMode.symbol(mode),
  }));
}

type Directory = CustomerModel | DocumentModel;

/** True while the records are being loaded from disk or from Zoho. */
export function isFilling({ isLoading, isSyncing }: Directory): boolean {
  return isLoading || isSyncing;
}

/**
 * Title of an empty list. Says "No matching customers" only after Zoho was searched too, because the user might
 * otherwise create a duplicate.
 */
export function noMatch(
  { isLooking, hasDirectory }: Pick<Directory, "isLooking" | "hasDirectory">,
  plural: string,
): string {
  if (isLooking) return "Looking in Zoho…";
  return hasDirectory ? `No matching ${plural}` : `No ${plural} here yet`;
}

export function noneInZoho(plural: string): string {
  return `Zoho had no ${plural} at the last sync.`;
}

export function remedy(directory: Directory): Remedy {
  if (directory.needsAccess) return "settings";
  return directory.canSync && !isFilling(directory) ? "sync" : null;
}

export function recordReading({ connection }: AppModel, directory: Directory, freshness: string): RecordReading {
  const { zohoAddress, isRefreshing, detailError, selected } = directory;
  return {
    isPartial: isRefreshing && !selected?.isDetail,
    openDisabled: zohoAddress === null,
    refreshing: isRefreshing,
    refreshDisabled: isRefreshing || connection.zoho === null,
    detailError,
    freshness,
  };
}
