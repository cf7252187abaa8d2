/*
 * Fetches sales price lists and their rates from the company's service through a `PlandrelClient`
 * and turns the replies into checked values. Both requests use one route: a GET returns the price
 * lists, and a POST asks for rates in batches. One unreadable entry fails the whole call with a
 * `PlandrelError`, so a caller gets no partial result. `plandrelPrices` is a separate check, which
 * the rate request doesn't make itself.
 */
import type { PlandrelClient } from "../../plandrel/plandrelClient";
import { PlandrelError } from "../../plandrel/plandrelError";
import { Decimal } from "../../values/decimal";
import { TessanError } from "../../values/errors";
import { type JSONObject, JSONValue, objectArray } from "../../values/json";
import { fieldID, fieldText } from "../../zoho/fields";
import { isID } from "../../zoho/identifiers";
import type { BooksPriceList } from "../books/booksRecords";

const ROUTE = { path: "/api/tessan/price-lists", scope: "priceLists" } as const;
const MAX_PLANDREL_QUANTITY = Decimal.of(100_000);
/**
 * Maximum number of lines in one POST. For example, 301 lines become three requests with 150, 150
 * and 1.
 */
const PRICE_LIST_BATCH = 150;
const UNREADABLE_LISTS = "The Plandrel returned price lists Tessan could not read. Try again.";
const UNREADABLE_RATES = "The Plandrel returned price-list rates Tessan could not read.";

export interface PricedLine {
  /** The item's ID in Books. */
  readonly itemID: string;
  readonly quantity: Decimal;
}

/** Whether the service can price this quantity. Books itself accepts any quantity above zero. */
export function plandrelPrices(quantity: Decimal): boolean {
  // The comparison with the rounded value refuses more than four decimal places: 1.2345 passes and
  // 1.23456 doesn't. 100,000 itself still passes.
  return quantity.gt(Decimal.zero) && quantity.lte(MAX_PLANDREL_QUANTITY) && quantity.rounded(4).eq(quantity);
}

/** Loads the organization's price lists from the company's service, which returns only active ones for sales. */
export async function plandrelPriceLists(
  client: PlandrelClient,
  organizationID: string,
  signal: AbortSignal,
): Promise<readonly BooksPriceList[]> {
  if (!isID(organizationID)) throw TessanError.message("Choose a Books organization before price lists load.");
  const query = [["organizationId", organizationID]] as const;
  const rows = objectArray((await client.send({ ...ROUTE, method: "GET", query, timeout: 30_000 }, signal)).priceLists);
  if (!rows) throw new PlandrelError("unavailable", UNREADABLE_LISTS);
  return rows.map(plandrelPriceList);
}

/**
 * Loads the price list's rates for the items in `lines`, in the same order. A rate is null if the price list has none
 * for that item.
 */
export async function plandrelPriceListRates(
  client: PlandrelClient,
  organizationID: string,
  priceListID: string,
  lines: readonly PricedLine[],
  signal: AbortSignal,
): Promise<readonly (Decimal | null)[]> {
  const all: (Decimal | null)[] = [];
  // Batches run one after the other, so `all` keeps the order of `lines`. Without lines, nothing
  // is sent and the result is empty.
  for (let from = 0; from < lines.length; from += PRICE_LIST_BATCH) {
    const batch = lines.slice(from, from + PRICE_LIST_BATCH);
    const body = {
      organizationId: organizationID,
      priceListId: priceListID,
      lines: batch.map(({ itemID, quantity }) => ({ itemId: itemID, quantity })),
    };
    const { rates } = await client.send({ ...ROUTE, method: "POST", body, timeout: 180_000, onlyAsks: true }, signal);
    // Rates are matched to lines by position alone, so a reply with another length can't be
    // assigned to items.
    if (!Array.isArray(rates) || rates.length !== batch.length)
      throw new PlandrelError("unavailable", UNREADABLE_RATES);
    all.push(...rates.map(plandrelRate));
  }
  return all;
}

function plandrelPriceList(row: JSONObject): BooksPriceList {
  const [id, name] = [fieldID(row.id), fieldText(row.name)];
  const currency = row.currency === null ? null : fieldText(row.currency);
  if (!id || !name || (currency !== null && !/^[a-z]{3}$/i.test(currency))) {
    throw new PlandrelError("unavailable", UNREADABLE_LISTS);
  }
  // The two flags aren't read from the row. They rely on the service returning only active sales
  // lists.
  return { id, name, currencyCode: currency?.toUpperCase() ?? null, isActive: true, isSales: true };
}

function plandrelRate(value: unknown): Decimal | null {
  if (value === null) return null;
  const rate = JSONValue.number(value);
  // A rate of zero is accepted, because `rate` is a `Decimal` object and not a plain number that
  // would count as false.
  if (!rate || rate.isNegative()) throw new PlandrelError("unavailable", UNREADABLE_RATES);
  return rate;
}
