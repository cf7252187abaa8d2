import { afterEach, expect, test, vi } from "vitest";
import type { QuoteIntents } from "../../../core/quote/quoteView";
import { type JSONObject, JSONValue, objectArray } from "../../../core/values/json";
import { Chance } from "../../../testing/badDay/chance";
import { goOnInFakeTime } from "../../../testing/computer/fakeTime";
import { lineID, Quoting, type ShopSKU } from "../../../testing/people/quoting";
import { EXEMPTION_IDS, LOCATION_IDS, PRICE_LIST_IDS, TAX_IDS } from "../../../testing/service/zoho/zohoBooks";
import { Documents } from "../../../testing/service/zoho/zohoDocuments";
import { clock } from "../../http/runtime";

const CUSTOMERS = ["Ann Plain", "Bill Ohio", "Carmen Resale", "Dale Untaxed"];
const SKUS: readonly ShopSKU[] = ["B30_WS", "W3030_WS", "TK8_WS", "HINGE_SC"];
/** Ms between key presses. */
const KEY = 333;
const SLOWEST = 900;

afterEach(() => void vi.useRealTimers());

/**
 * Summary of a quote in Books: "Ann Plain: 2 B30_WS, 1 HINGE_SC". A line without an SKU has a name such as "Cabinet
 * HINGE_SC".
 */
function inWords({ customer_name: customer, line_items: rows }: JSONObject): string {
  const line = ({ quantity, sku, name }: JSONObject) =>
    `${JSONValue.number(quantity)} ${String(sku || name).replace(/^.* /, "")}`;
  return `${customer}: ${objectArray(rows)?.map(line).join(", ")}`;
}

type Pick = <Value>(values: readonly Value[]) => Value;

/** Random arguments for each intent. Null for intents that don't change the quote, or that open something over it. */
const WISHES: { readonly [Name in keyof QuoteIntents]: ((of: Pick) => Parameters<QuoteIntents[Name]>) | null } = {
  toggleQuoteComposer: null,
  hideQuoteComposer: null,
  addSelectedToQuote: () => [],
  syncQuoteChoices: null,
  refreshQuoteStock: null,
  clearCustomer: () => [],
  convertQuoteAssembly: of => [of(["assembled", "unassembled"])],
  removeLine: of => [lineID(of(SKUS))],
  moveLine: of => [lineID(of(SKUS)), of([-1, 1])],
  setQuantity: of => [lineID(of(SKUS)), of(["1", "10", "2.5"])],
  setRate: of => [lineID(of(SKUS)), of(["", "70", "x"])],
  selectPriceList: of => [of([PRICE_LIST_IDS.trade, ""])],
  setDiscountKind: of => [of(["amount", "percentage", "none"])],
  setDiscountText: of => [of(["1", "12", "150", ""])],
  setTaxMode: of => [of(["tax", "exempt", "none", "picture"])],
  setPictureTax: of => ["percentageText", of(["5", "6"])],
  selectTax: of => [of([TAX_IDS.massachusetts, TAX_IDS.ohio])],
  selectExemption: () => [EXEMPTION_IDS.resale],
  setShippingText: of => [of(["2", "25", "x"])],
  finishShipping: () => [],
  prepareShipping: null,
  closeShipping: null,
  setShippingDestination: null,
  finishShippingDestination: null,
  calculateShipping: null,
  selectLocation: of => [of(Object.values(LOCATION_IDS))],
  setSheet: of => ["project", of(["Bath", "Kitchen"])],
  takeOfferedDetails: null, // needs a new customer
  refuseFigure: null,
  copyQuoteDraft: () => [],
  copyQuoteSimpleText: () => [],
  requestQuoteImport: null,
  copyCreatedQuoteLink: null,
  openCreatedInZoho: null,
  openQuoteInPlandrel: () => [],
  openDesign: null,
  clearQuote: () => [],
  undoQuote: () => [],
  redoQuote: () => [],
  createOrOpenQuoteDraft: null,
  takeOffInherited: () => [],
  showQuoteBefore: null,
};

/** Intents that wait for prices from Books, chosen more often than the rest. */
const PRICED = ["addSelectedToQuote", "setQuantity", "selectPriceList"];

/** Sends 40 random intents to a quote. `press` passes the time between them. */
async function work(seed: number, press: (at: Quoting) => Promise<unknown>, delay: () => number) {
  const at = await Quoting.with("B30_WS", "W3030_WS");
  at.send.selectPriceList(PRICE_LIST_IDS.trade);
  await at.atRest();
  goOnInFakeTime(1_800_000_000_000);
  vi.spyOn(clock, "now").mockReturnValue(1_800_000_000_000); // Undo merges steps by their time, so the clock must stand still.
  at.service.delay = delay;
  const chance = new Chance(seed);
  const of: Pick = values => chance.one(values);
  const wishes = Object.entries(WISHES).flatMap(([name, args]) => (args ? [[name, args] as const] : []));
  const priced = wishes.filter(([name]) => PRICED.includes(name));
  for (let count = 0; count < 40; count++) {
    const [name, args] = of([...wishes, ...priced, ...priced, ...priced, ...priced]);
    if (name === "addSelectedToQuote") at.press(of(SKUS));
    else (at.send[name as keyof QuoteIntents] as (...args: readonly unknown[]) => void)(...args(of));
    await press(at);
    if (name !== "clearQuote") continue;
    at.send.selectPriceList(PRICE_LIST_IDS.trade);
    await press(at);
  }
  await vi.advanceTimersByTimeAsync(20_000);
  vi.useRealTimers();
  vi.restoreAllMocks();
  const { quote, service } = at;
  return { state: quote.state, made: service.zoho.of(Documents).all("quotes"), steps: quote.edits.undoTitle };
}

test.each(Array.from({ length: 8 }, (_, seed) => seed + 1))(
  "whatever is asked of a quote while Zoho is slow ends as it would at leisure: seed %i",
  async seed => {
    const delays = new Chance(seed + 100);
    const hurried = await work(
      seed,
      () => vi.advanceTimersByTimeAsync(KEY),
      () => delays.below(SLOWEST),
    );
    const atLeisure = await work(
      seed,
      () => vi.advanceTimersByTimeAsync(3_000),
      () => 0,
    );
    expect(hurried).toEqual(atLeisure);
  },
);

/** Composes a random quote for each customer and returns them as text. Fails if a late response switches the search mode. */
async function workFor(customers: number, at: Quoting, chance: Chance) {
  const asked: string[] = [];
  const press = async (key: () => void) => {
    key();
    const { mode } = at.app.search;
    await vi.advanceTimersByTimeAsync(KEY);
    expect(at.app.search.mode).toBe(mode);
  };
  for (let count = 0; count < customers; count++) {
    const customer = chance.one(CUSTOMERS);
    const quantities = new Map<ShopSKU, number>();
    await press(() => at.app.search.search(customer, "customers"));
    await press(() => at.send.addSelectedToQuote());
    await press(() => at.send.toggleQuoteComposer());
    if (chance.below(3) > 0) await press(() => at.send.selectPriceList(PRICE_LIST_IDS.trade));
    for (let items = 1 + chance.below(3); items > 0; items--) {
      const sku = chance.one(SKUS);
      await press(() => at.send.setQuery(sku));
      for (let times = 1 + chance.below(5); times > 0; times--) {
        await press(() => at.send.addSelectedToQuote());
        quantities.set(sku, (quantities.get(sku) ?? 0) + 1);
      }
      if (chance.below(3) > 0) continue;
      quantities.set(sku, 2 + chance.below(20));
      await press(() => at.send.setQuantity(lineID(sku), String(quantities.get(sku))));
    }
    at.send.createOrOpenQuoteDraft();
    await vi.advanceTimersByTimeAsync(KEY);
    await press(() => at.send.clearQuote());
    asked.push(`${customer}: ${Array.from(quantities, ([sku, quantity]) => `${quantity} ${sku}`).join(", ")}`);
  }
  return asked;
}

test.each([1, 2])("a day of thirty customers, with Zoho up to 900 ms late, makes their quotes: seed %i", async seed => {
  const at = await Quoting.forAnn(); // Loads the customer list.
  at.send.clearQuote();
  goOnInFakeTime();
  const random = new Chance(seed);
  at.service.delay = () => random.below(SLOWEST);
  const asked = await workFor(30, at, random);
  await vi.advanceTimersByTimeAsync(5 * SLOWEST);
  const made = at.inBooks.map(inWords);
  expect(made.reverse()).toEqual(asked);
  expect(at.quote.draft.lines).toEqual([]);
});
