/*
 * Offers the price lists of Books that are for sales, and prices lines with one of them. Both
 * routes answer 404 while the service has no price lists. Lines are priced all together or not at
 * all, and the rates come back in the order of the lines, with null for an item that Books doesn't
 * have.
 */
import { Decimal } from "../../../core/values/decimal";
import { type JSONObject, JSONValue, objectArray } from "../../../core/values/json";
import { type Answer, Refusal, type Route, type Routes } from "../routes";
import { Books, isForSales } from "../zoho/zohoBooks";

export const PRICE_LISTS = "GET /api/tessan/price-lists";
export const PRICE_LIST_RATES = "POST /api/tessan/price-lists";

const MOST_LINES = 150;
const LARGEST_QUANTITY = Decimal.of(100_000);

export const priceListRoutes: Routes = {
  [PRICE_LISTS]: ifOffered(books => ({
    priceLists: books.priceLists
      .filter(isForSales)
      .map(({ row }) => ({ id: row.pricebook_id, name: row.name, currency: row.currency_code || null })),
  })),
  [PRICE_LIST_RATES]: ifOffered(rates),
};

function ifOffered(answer: (books: Books, body: JSONObject) => Answer): Route {
  return {
    scope: "payments",
    // Looked up at each request, so a change of the setting applies to the next one.
    answer: ({ zoho, body }) => (zoho.of(Books).serviceHasPriceLists ? answer(zoho.of(Books), body) : new Refusal(404)),
  };
}

function rates(books: Books, body: JSONObject): Answer {
  const list = books.priceList(body.priceListId);
  if (!list || !isForSales(list)) {
    return new Refusal(404, { error: "Books doesn't have that price list any more.", code: "not_found" });
  }
  const sent = objectArray(body.lines) ?? [];
  // Leaves out lines with an unusable quantity. The comparison of lengths below then refuses the
  // request: of three lines with one zero quantity, two remain.
  const lines = sent.flatMap(line => {
    const quantity = JSONValue.number(line.quantity);
    return quantity && isPriceable(quantity) ? { item: books.item(line.itemId), quantity } : [];
  });
  if (lines.length === 0 || lines.length > MOST_LINES || lines.length < sent.length) {
    return new Refusal(400, { error: "These lines can't be priced.", code: "invalid_request" });
  }
  return { rates: lines.map(({ item, quantity }) => (item ? list.rate(item, quantity) : null)) };
}

function isPriceable(quantity: Decimal): boolean {
  // Allows 2.5 and 100000, but not -1, 0 or 2.12345.
  return /^\d+(\.\d{1,4})?$/.test(quantity.toString()) && !quantity.isZero() && quantity.lte(LARGEST_QUANTITY);
}
