/*
 * Runs price-list requests from a signed-in app model to an in-memory service, so that sending,
 * reading the answer and turning failures into messages are tested together. `office` builds the
 * pair, and a test then replaces an answer or changes the sign-in before it asks. Three outcomes
 * are kept apart: a usable answer, null when Books has to be read instead, and a rejection with a
 * sentence for the user.
 */
import { expect, test } from "vitest";
import { plandrelPrices } from "../../core/quote/plandrel/plandrelPriceLists";
import { dec } from "../../core/values/decimal";
import { testModel } from "../../testing/people/models";
import { ORGANIZATION, signedInFiles, signedInModel } from "../../testing/people/signedIn";
import { MemoryService } from "../../testing/service/memoryService";
import { connectionWith } from "../../testing/service/plandrel";
import { PRICE_LIST_RATES, PRICE_LISTS } from "../../testing/service/quote/priceLists";
import { Refusal } from "../../testing/service/routes";
import { ZohoRecords, zohoItem } from "../../testing/service/zoho/zoho";
import { Books, booksItemID, PRICE_LIST_IDS } from "../../testing/service/zoho/zohoBooks";

/**
 * The controller isn't kept, so this shared signal can't abort and no test ends by cancellation.
 */
const { signal } = new AbortController();
const priced = (id: string, quantity = "1") => ({ itemID: booksItemID(id), quantity: dec(quantity) });

/**
 * Each call makes a new service and model, so a replaced answer, the demo or a sign-out in one
 * test can't reach another.
 */
function office() {
  const service = new MemoryService(new ZohoRecords([zohoItem("1", "B30_WS", 1), zohoItem("2", "TK8_WS", 1)]));
  const app = signedInModel(signedInFiles(connectionWith()), { transport: service.transport });
  const { priceLists } = app.payments;
  return {
    app,
    service,
    all: (organizationID = ORGANIZATION.id) => priceLists.all(organizationID, signal),
    rates: (lines = [priced("1")]) => priceLists.rates(ORGANIZATION.id, PRICE_LIST_IDS.trade, lines, signal),
  };
}

test("the lists for sales come with their currencies, or for any", async () => {
  const { service, all } = office();
  expect(await all()).toMatchObject([
    { id: PRICE_LIST_IDS.trade, name: "Trade", currencyCode: "USD", isActive: true, isSales: true },
    { name: "Canadian dealers", currencyCode: "CAD" },
  ]);
  // Covers what reading changes: the number 7 becomes the text "7", spaces around names go, and "
  // eur " becomes "EUR". A null currency stays null.
  const priceLists = [
    { id: 7, name: " Any ", currency: null },
    { id: "8", name: "Euro", currency: " eur " },
  ];
  service.always(PRICE_LISTS, { answer: new Refusal(200, { priceLists }) });
  expect(await all()).toMatchObject([{ id: "7", name: "Any", currencyCode: null }, { currencyCode: "EUR" }]);
});

// A missing currency is an error, although null is allowed. The other rows have a two-letter
// currency, a blank name, a letter in the ID, and text in place of an object.
test.each([
  { id: "7", name: "No currency" },
  { id: "7", name: "Trade", currency: "US" },
  { id: "7", name: " ", currency: null },
  { id: "7a", name: "Trade", currency: null },
  "Trade",
])("one row like %o makes all lists unreadable", async row => {
  const { service, all } = office();
  // The good row comes first to show that the readable part isn't returned when a later row fails.
  const priceLists = [{ id: "1", name: "Good", currency: null }, row];
  service.always(PRICE_LISTS, { answer: new Refusal(200, { priceLists }) });
  await expect(all()).rejects.toThrow("returned price lists Tessan could not read");
});

test("each line of a long quote gets its own rate, or none", async () => {
  const { rates } = office();
  // 201 lines, of which 199 are the same. The last repeats item 1 with quantity 10 and gets 151.2
  // instead of 170.1, so a rate can't be reused by item alone. Item 2 gets null but keeps its
  // place.
  const lines = [...Array(199).fill(priced("1")), priced("2"), priced("1", "10")];
  expect((await rates(lines))?.map(String)).toEqual([...Array(199).fill("170.1"), "null", "151.2"]);
});

// One line was asked for, so exactly one rate has to come back, and it can't be negative or text.
test.each([{ rates: [] }, { rates: [1, 2] }, { rates: [-1] }, { rates: ["free"] }, {}])(
  "%o is no answer for one line",
  async answer => {
    const { service, rates } = office();
    service.next(PRICE_LIST_RATES, { answer: new Refusal(200, answer) });
    await expect(rates()).rejects.toThrow("returned price-list rates Tessan could not read");
  },
);

// The limits are 100000 inclusive and four decimal places. Zeros at the end don't count, so
// 2.123400 passes and 2.12345 doesn't.
test.each([
  { quantity: "100000", isPriced: true },
  { quantity: "2.123400", isPriced: true },
  { quantity: "2.12345", isPriced: false },
  { quantity: "100000.0001", isPriced: false },
  { quantity: "0", isPriced: false },
])("the app and the service agree whether $quantity can be priced", async ({ quantity, isPriced }) => {
  // `allSettled` turns a rejection into a status, which can be compared with the app's own check.
  const [answer] = await Promise.allSettled([office().rates([priced("1", quantity)])]);
  expect([plandrelPrices(dec(quantity)), answer.status === "fulfilled"]).toEqual([isPriced, isPriced]);
});

test("Books is to be read directly while signed out, in the demo, and with a service that has no price lists", async () => {
  expect(await testModel().payments.priceLists.all(ORGANIZATION.id, signal)).toBeNull();
  const [demo, older] = [office(), office()];
  demo.app.connection.useDemo();
  older.service.zoho.of(Books).serviceHasPriceLists = false;
  for (const { all, rates } of [demo, older]) expect([await all(), await rates()]).toEqual([null, null]);
});

// Only an "unsupported" error becomes null. Others have to reach the caller, or the app would turn
// to Books and hide the reason.
test("any other refusal is told", async () => {
  const { service, all, rates } = office();
  await expect(all("1")).rejects.toThrow("another organization");
  await expect(all("demo")).rejects.toThrow("Choose a Books organization before price lists load.");
  service.zoho.of(Books).priceLists = [];
  await expect(rates()).rejects.toThrow("doesn't have that price list any more");
});

test("rates that come for a sign-in that has gone are not used", async () => {
  const { app, service, rates } = office();
  const release = service.hold(PRICE_LIST_RATES);
  const asked = rates();
  // The request has to reach the service before the sign-out, and the answer has to be released
  // after it. Otherwise the rates wouldn't arrive for a sign-in that has gone.
  await expect.poll(() => service.askedOf(PRICE_LIST_RATES)).toHaveLength(1);
  app.connection.disconnect();
  release();
  await expect(asked).rejects.toThrow("The Plandrel sign-in changed while the price list loaded.");
});
