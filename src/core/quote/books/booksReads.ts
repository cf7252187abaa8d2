import type { QueryItem } from "../../http/query";
import { Decimal } from "../../values/decimal";
import { TessanError } from "../../values/errors";
import { type JSONObject, JSONValue, objectArray } from "../../values/json";
import { fieldID } from "../../zoho/fields";
import { isID } from "../../zoho/identifiers";
import { type Changes, type PagedList, type Reading, readChanges, readPages } from "../../zoho/pagedList";
import type { ZohoRequestOptions } from "../../zoho/zohoClient";
import type { ZohoSource } from "../../zoho/zohoSource";
import {
  type BooksLocation,
  type BooksPriceList,
  type BooksQuoteItem,
  type BooksTax,
  type BooksTaxExemption,
  booksLocation,
  booksPriceList,
  booksQuoteItem,
  booksTax,
  booksTaxExemption,
} from "./booksRecords";

const KEPT = "The quote was kept.";

export interface BooksList {
  readonly path: string;
  /** Property of the response that contains the rows. */
  readonly key: string;
  /** Property of a row that contains its ID. Null for a list without pages. */
  readonly idKey: string | null;
  /** Name of the rows in error messages. */
  readonly label: string;
  readonly query?: readonly QueryItem[];
}

export function askBooks(
  { client, organizationID, signal }: ZohoSource,
  path: string,
  options: Pick<ZohoRequestOptions, "query" | "body" | "allowMissingRecord" | "ignoresPendingSaves" | "urgency"> = {},
): Promise<JSONObject> {
  return client.request(path, { service: "books", organizationID, signal, ...options });
}

/**
 * Reads a whole list, in Zoho's order. Converts each page as soon as it arrives, because the raw rows of a long list
 * would fill the memory.
 */
export async function booksRows<Record>(
  source: ZohoSource,
  list: BooksList,
  record: (row: JSONObject) => Record,
): Promise<readonly Record[]> {
  const { path, key, idKey, label, query = [] } = list;
  if (idKey !== null) return (await readPages(pagesOf(source, { ...list, idKey }, record))).map(each => each.record);
  const rows = objectArray((await askBooks(source, path, { query }))[key]);
  if (!rows) throw TessanError.message(`Zoho Books returned an incomplete ${label} list. Try syncing again.`);
  return rows.map(record);
}

function pagesOf<Record>(
  source: ZohoSource,
  { path, key, idKey, label, query = [] }: BooksList & { readonly idKey: string },
  record: (row: JSONObject) => Record,
): PagedList<{ readonly id: string; readonly record: Record }> {
  const identified = (row: JSONObject) => {
    const id = fieldID(row[idKey]);
    if (!id) throw TessanError.message(`Zoho Books returned ${label} without a valid ID. Try syncing again.`);
    return { id, record: record(row) };
  };
  const urgency = query.some(([name]) => name === "customer_id") ? "asked" : "list"; // The user is waiting for a single customer's list.
  return {
    signal: source.signal,
    page: pairs => askBooks(source, path, { query: [...query, ...pairs], urgency }),
    key,
    records: rows => rows.map(identified),
    incomplete: `Zoho Books returned an incomplete ${label} list. Try syncing again.`,
    unfinished: `Zoho Books ${label} pagination did not finish. Try syncing again later.`,
  };
}

const ITEMS = { path: "items", key: "items", idKey: "item_id", label: "items" };

/**
 * Loads all active items. `begun` gets the time from which `changedBooksItems` can load later changes, or null if Books
 * gives none.
 */
export async function booksItems(
  source: ZohoSource,
  begun: Reading<never>["begun"] = () => {},
): Promise<readonly BooksQuoteItem[]> {
  const whole: readonly QueryItem[] = [
    ["filter_by", "Status.Active"],
    ["sort_column", "name"],
  ];
  const list = { ...pagesOf(source, ITEMS, booksQuoteItem), whole };
  return (await readPages(list, { begun, arrived: async () => {} })).map(each => each.record);
}

/**
 * Items changed after `since`, including inactive items. Null if there are so many that reading the whole list is as
 * fast.
 */
export async function changedBooksItems(
  source: ZohoSource,
  since: number,
  isKnown: (item: BooksQuoteItem) => boolean,
): Promise<Changes<BooksQuoteItem> | null> {
  const changes = await readChanges(pagesOf(source, ITEMS, booksQuoteItem), since, ({ record }) => isKnown(record));
  return changes && { ...changes, rows: changes.rows.map(each => each.record) };
}

/** Loads the active price lists for sales. */
export async function booksPriceLists(source: ZohoSource): Promise<readonly BooksPriceList[]> {
  const list = { path: "pricebooks", key: "pricebooks", idKey: "pricebook_id", label: "price lists" };
  return (await booksRows(source, list, booksPriceList)).filter(({ isActive, isSales }) => isActive && isSales);
}

export function booksTaxes(source: ZohoSource): Promise<readonly BooksTax[]> {
  const list = { path: "settings/taxes", key: "taxes", idKey: "tax_id", label: "taxes" };
  return booksRows(source, list, booksTax);
}

export function booksTaxExemptions(source: ZohoSource): Promise<readonly BooksTaxExemption[]> {
  const list = { path: "settings/taxexemptions", key: "tax_exemptions", idKey: null, label: "tax exemptions" };
  return booksRows(source, list, booksTaxExemption);
}

export function booksLocations(source: ZohoSource): Promise<readonly BooksLocation[]> {
  const list = { path: "locations", key: "locations", idKey: null, label: "locations" };
  return booksRows(source, list, booksLocation);
}

/** Rate as calculated by Books, including quantity discounts. Null if the price list has no rate for the item. */
export async function booksPriceListRate(
  source: ZohoSource,
  priceListID: string,
  itemID: string,
  quantity: Decimal,
): Promise<Decimal | null> {
  if (!isID(priceListID) || !isID(itemID) || quantity.lte(Decimal.zero)) {
    throw TessanError.message("The price list needs a valid Books item and quantity.");
  }
  const query: readonly QueryItem[] = [
    ["pricebook_id", priceListID],
    ["item_ids", itemID],
    ["quantity", quantity.toString()],
  ];
  const rows = objectArray((await askBooks(source, "items/pricebookrate", { query })).items);
  if (!rows) throw TessanError.message(`Books did not return price-list rates. ${KEPT}`);
  if (rows.length > 1 || rows.some(row => fieldID(row.item_id) !== itemID)) {
    throw TessanError.message(`Books answered about a different item. ${KEPT}`);
  }
  const given = rows[0]?.pricebook_rate ?? "";
  if (given === "") return null;
  const rate = JSONValue.number(given);
  if (!rate || rate.isNegative()) {
    throw TessanError.message(`Books returned a price-list rate Tessan can't read. ${KEPT}`);
  }
  return rate;
}
