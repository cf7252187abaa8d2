import { afterEach, expect, test, vi } from "vitest";
import { objectArray } from "../../../core/values/json";
import { BOOKS_ITEMS, lineID, Quoting, smallShop, TAXES } from "../../../testing/people/quoting";
import { signedInFiles } from "../../../testing/people/signedIn";
import { MemoryService } from "../../../testing/service/memoryService";
import { connectionWith } from "../../../testing/service/plandrel";
import { zohoItem } from "../../../testing/service/zoho/zoho";
import {
  booksItemID,
  EXEMPTION_IDS,
  LOCATION_IDS,
  PRICE_LIST_IDS,
  TAX_IDS,
  zohoPriceList,
} from "../../../testing/service/zoho/zohoBooks";
import { Contacts } from "../../../testing/service/zoho/zohoCustomers";
import { CREATE_ESTIMATE } from "../../../testing/service/zoho/zohoEstimates";
import { clock } from "../../http/runtime";
import { quoteDefaults } from "./defaultsState";

const HOUR = 3_600_000;
const NO_TRADE = "Zoho Books no longer has the price list Trade. Choose another one, or none.";
const NO_CABINET = "Zoho Books no longer sells B30_WS. Replace it, or take it off the quote.";

afterEach(() => void vi.restoreAllMocks());

async function atTradePrices(): Promise<Quoting> {
  const at = await Quoting.forAnn("B30_WS");
  at.send.selectPriceList(PRICE_LIST_IDS.trade);
  await at.atRest();
  return at;
}

function later(span: number): void {
  vi.spyOn(clock, "now").mockReturnValue(clock.now() + span);
}

/** A colleague deletes the price list or item in Books, or marks the item as not for sale. */
function remove(at: Quoting, what: "priceLists" | "items" | "sale", id: string): void {
  const { books } = at;
  const unsold = { can_be_sold: false };
  if (what === "items") books.items = books.items.filter(({ item_id }) => item_id !== id);
  else if (what === "sale")
    books.items = books.items.map(item => (item.item_id === id ? { ...item, ...unsold } : item));
  else books.priceLists = books.priceLists.filter(({ row }) => row.pricebook_id !== id);
}

async function create(at: Quoting, then = () => {}): Promise<void> {
  at.send.createOrOpenQuoteDraft();
  await expect.poll(() => at.quote.isBusy, { interval: 1 }).toBe(false);
  then();
  await expect.poll(() => at.quote.choices.isSyncing, { interval: 1 }).toBe(false);
}

const sentItems = (at: Quoting) => objectArray(at.inBooks.at(-1)?.line_items)?.map(({ item_id }) => item_id);

test.each([
  { what: "a new item", sku: "NEW_WS" },
  { what: "a new item that has the SKU of one that was renamed", sku: "W3030_WS" },
])("$what is sold as itself right after the catalog found it", async ({ sku }) => {
  const at = await atTradePrices();
  const { zoho } = at.service;
  later(1_000);
  const renamed = zoho.items.map(item => (item.sku === sku ? { ...item, sku: "W3036_WS" } : item));
  zoho.items = [...renamed, zohoItem("71", sku, 5, { rate: 60 })];
  at.books.items = [...at.books.items, { ...at.books.items[0], item_id: booksItemID("71"), name: sku, sku, rate: 60 }];
  at.app.catalogSync.sync();
  await at.app.catalogSync.atRest();
  at.app.search.search("", "items");
  at.send.selectItem("71");
  at.send.addSelectedToQuote();
  await at.atRest();
  expect(at.lines).toEqual(["1 B30_WS 90.00", `1 ${sku} 54.00`]);
  await create(at);
  expect(sentItems(at)).toEqual([lineID("B30_WS"), "71"]);
});

test("a new item is sold as itself at the next start too, when Books' items are still those from before", async () => {
  const service = new MemoryService(smallShop());
  const { zoho } = service;
  const files = signedInFiles(connectionWith());
  const first = await new Quoting(service, files).ready();
  zoho.items = [...zoho.items, zohoItem("71", "NEW_WS", 5, { rate: 60 })];
  first.app.catalogSync.sync();
  await first.app.catalogSync.atRest();
  const at = await new Quoting(service, files).ready();
  at.app.search.search("", "items");
  at.send.selectItem("71");
  at.send.addSelectedToQuote();
  await at.atRest();
  await at.add("HINGE_SC");
  expect(at.pane.lines.map(({ linked }) => linked)).toEqual([true, false]);
  expect(service.askedOf(BOOKS_ITEMS)).toHaveLength(1);
});

test.each<{ order: readonly ("catalog" | "choices" | "add")[] }>([
  { order: ["choices", "catalog", "add"] },
  { order: ["catalog", "add", "choices"] },
  { order: ["add", "choices", "catalog"] },
])("an item that only the catalog has can be sold after $order", async ({ order }) => {
  const at = await Quoting.forAnn("B30_WS");
  const steps = {
    catalog: async () => {
      at.app.catalogSync.sync();
      await at.app.catalogSync.atRest();
    },
    choices: () => at.sync(),
    add: () => at.add("HINGE_SC"),
  };
  for (const step of order) {
    later(1_000);
    await steps[step]();
  }
  expect([at.pane.blocker, at.pane.lines.map(({ linked }) => linked)]).toEqual([null, [true, false]]);
  await create(at);
  expect(sentItems(at)).toEqual([lineID("B30_WS"), undefined]);
});

test("a new item that turns out to be only in the catalog is refused once, and then sold", async () => {
  const at = await Quoting.forAnn("B30_WS");
  const { zoho } = at.service;
  zoho.items = [...zoho.items, zohoItem("71", "NEW_WS", 5, { rate: 60 })];
  later(1_000);
  at.app.catalogSync.sync();
  await at.app.catalogSync.atRest();
  at.app.search.search("", "items");
  at.send.selectItem("71");
  at.send.addSelectedToQuote();
  await at.atRest();
  later(1_000);
  await create(at);
  expect([at.inBooks.length, at.pane.blocker]).toEqual([0, null]);
  await create(at);
  expect(sentItems(at)).toEqual([lineID("B30_WS"), undefined]);
});

test("a default that Books offers no more is named as what keeps a quote from being created", async () => {
  const at = await Quoting.with("B30_WS");
  const { tax, choices } = at.app.quote;
  tax.setDefaultTax(TAX_IDS.ohio);
  tax.setDefaultLocation(LOCATION_IDS.warehouse);
  const [taxes, locations] = [at.books.taxes, at.books.locations];
  at.books.taxes = taxes.filter(({ tax_id }) => tax_id !== TAX_IDS.ohio);
  await at.sync();
  expect(at.pane.blocker).toContain("the default tax rate in Settings → Quote defaults");
  at.books.taxes = taxes;
  at.books.locations = locations.filter(({ location_id }) => location_id !== LOCATION_IDS.warehouse);
  await at.sync();
  await at.choose("Ann");
  expect(at.pane.blocker).toContain("the default location in Settings → Quote defaults");
  expect(quoteDefaults(choices, at.app.connection).warnings).toHaveLength(1);
});

test("an item that was renamed in Zoho stays the item that it is", async () => {
  const at = await Quoting.forAnn("B30_WS");
  at.books.items = at.books.items.map(item => (item.sku === "B30_WS" ? { ...item, name: "B33", sku: "B33_WS" } : item));
  await at.sync();
  await at.add("TK8_WS");
  await create(at);
  expect(sentItems(at)).toEqual([lineID("B30_WS"), lineID("TK8_WS")]);
});

test.each<{ what: string; gone: Parameters<typeof remove>[1]; id: string; blocker: string }>([
  { what: "a price list", gone: "priceLists", id: PRICE_LIST_IDS.trade, blocker: NO_TRADE },
  { what: "an item", gone: "items", id: lineID("B30_WS"), blocker: NO_CABINET },
  { what: "the sale of an item", gone: "sale", id: lineID("B30_WS"), blocker: NO_CABINET },
])(
  "$what that is gone from Books is named, and blocks, also after Undo and while the composer stays open",
  async test => {
    const at = await atTradePrices();
    at.books.priceLists = [...at.books.priceLists, zohoPriceList("2499", "Retail", () => null)];
    remove(at, test.gone, test.id);
    at.send.clearQuote();
    later(HOUR);
    at.app.tick();
    await expect.poll(() => at.quote.choices.isSyncing, { interval: 1 }).toBe(false);
    at.send.undoQuote();
    expect(at.pane.blocker).toBe(test.blocker);
    await create(at);
    expect(at.service.askedOf(CREATE_ESTIMATE)).toHaveLength(0);
    if (test.gone === "priceLists") at.send.selectPriceList("");
    else at.send.removeLine(lineID("B30_WS"));
    await at.add("TK8_WS");
    await create(at);
    expect(at.inBooks).toHaveLength(1);
  },
);

test("an empty list of price lists proves nothing, but Books' refusal does", async () => {
  const at = await atTradePrices();
  at.books.priceLists = [];
  await at.sync();
  expect(at.pane.blocker).toBeNull();
  await create(at);
  expect([at.notice, at.pane.blocker]).toEqual([
    `Zoho Books didn't take the quote, so it wasn't created. ${NO_TRADE}`,
    NO_TRADE,
  ]);
  await at.add("TK8_WS");
  expect(at.lines).toEqual(["1 B30_WS 90.00", "1 TK8_WS 20.00"]);
});

test.each<{
  what: string;
  first?: (at: Quoting) => unknown;
  change: (at: Quoting) => void;
  said: string;
  next: string | null;
}>([
  {
    what: "a tax",
    first: at => at.send.selectTax(TAX_IDS.ohio),
    change: at => {
      at.books.taxes = at.books.taxes.map(tax => (tax.tax_id === TAX_IDS.ohio ? { ...tax, status: "Inactive" } : tax));
    },
    said: "no longer has the tax Ohio Sales Tax. Choose another one.",
    next: "tax setting is not available",
  },
  {
    what: "an exemption",
    first: at => at.send.selectExemption(EXEMPTION_IDS.resale),
    change: at => {
      at.books.exemptions = at.books.exemptions.slice(1);
    },
    said: "no longer has the tax exemption RESALE. Choose another one.",
    next: "tax setting is not available",
  },
  {
    what: "a location",
    first: at => at.send.selectLocation(LOCATION_IDS.warehouse),
    change: at => {
      at.books.locations = at.books.locations.slice(1);
    },
    said: "no longer has the location Foundry Road warehouse. Choose another one.",
    next: null,
  },
  {
    what: "a customer",
    change: at => {
      at.service.zoho.of(Contacts).all = at.service.zoho.of(Contacts).all.slice(1);
    },
    said: "no longer takes quotes for Ann Plain. Choose the customer again.",
    next: null,
  },
  { what: "an item", change: at => remove(at, "items", lineID("B30_WS")), said: "one of its items", next: NO_CABINET },
])("Books' refusal of $what is explained, and what it offers is read again at once", async test => {
  const at = await Quoting.forAnn("B30_WS");
  test.first?.(at);
  test.change(at);
  await create(at);
  expect(at.notice).toMatch(/^Zoho Books didn't take the quote, so it wasn't created\. Zoho Books /);
  expect(at.notice).toContain(test.said);
  expect(at.pane.blocker).toEqual(test.next && expect.stringContaining(test.next));
  expect(at.service.askedOf(TAXES)).toHaveLength(2);
});

test.each([
  { what: "are gone", isGone: true },
  { what: "are newer than the lists here", isGone: false },
])("a quote is loaded whose price list and item $what", async ({ isGone }) => {
  const at = await atTradePrices();
  const { priceLists, items } = at.books;
  await create(at);
  at.app.quoteActions.showQuoteComposer();
  at.send.clearQuote();
  at.books.priceLists = [zohoPriceList("2499", "Retail", () => null)];
  remove(at, "items", lineID("B30_WS"));
  await at.sync();
  if (!isGone) Object.assign(at.books, { priceLists, items });
  at.app.search.search("", "quotes");
  await expect.poll(() => at.app.documents.quotes.selected, { interval: 1 }).not.toBeNull();
  at.send.addSelectedToQuote();
  await at.atRest();
  await expect.poll(() => at.quote.choices.isSyncing, { interval: 1 }).toBe(false);
  expect(at.pane.blocker).toBeNull(); // Books has exactly this quote, so nothing is blocked.
  at.send.setShippingText("25");
  expect(at.pane.blocker).toBe(isGone ? NO_TRADE : null);
  at.send.selectPriceList("");
  expect(at.pane.blocker).toBe(isGone ? NO_CABINET : null);
});

test("who comes back after an hour creates the quote at once, with the lists that are there", async () => {
  const at = await Quoting.forAnn("B30_WS");
  later(HOUR);
  const release = at.service.hold(BOOKS_ITEMS);
  at.app.shown();
  expect(at.quote.choices.isSyncing).toBe(true);
  await create(at, release);
  expect(at.inBooks).toHaveLength(1);
});

test.each([
  { kept: 1, next: "Columbus Office" },
  { kept: 3, next: "" },
])("a quote says so when its location is gone and it gets another, or none: $next", async ({ kept, next }) => {
  const at = await Quoting.forAnn("B30_WS");
  at.send.selectLocation(LOCATION_IDS.warehouse);
  at.books.locations = at.books.locations.slice(kept);
  await at.sync();
  expect([at.pane.locationName, at.notice]).toEqual([
    next,
    `Zoho Books no longer has the location Foundry Road warehouse. The quote is for ${next || "no location"} now.`,
  ]);
});

test("a tax that a sync finds gone is named, and blocks until another is chosen", async () => {
  const at = await Quoting.forAnn("B30_WS");
  at.send.selectTax(TAX_IDS.ohio);
  at.books.taxes = at.books.taxes.filter(({ tax_id }) => tax_id !== TAX_IDS.ohio);
  await at.sync();
  expect(at.notice).toBe("Zoho Books no longer has the tax Ohio Sales Tax. Choose another one.");
  expect(at.pane.blocker).toContain("select a tax treatment");
  at.send.setTaxMode("none");
  expect(at.pane.blocker).toBeNull();
});

test("a sync that nobody asked for keeps nobody from composing, and says nothing of its own", async () => {
  const at = await Quoting.forAnn("B30_WS");
  at.quote.tell("Read this.", { isProblem: true });
  later(HOUR);
  const release = at.service.hold(BOOKS_ITEMS);
  at.service.next(TAXES, { answer: "dropped" });
  at.app.tick();
  expect([at.quote.choices.isSyncing, at.pane.blocker, at.notice]).toEqual([true, null, "Read this."]);
  at.press("TK8_WS");
  await create(at, release);
  expect([at.inBooks.length, at.quote.creation.inBooks()]).toEqual([1, "yes"]);
  expect(at.notice).toBe("Draft QT-00001 created in Zoho Books.");
});

test("a price list that is gone keeps no item off the quote for long", async () => {
  const at = await atTradePrices();
  at.books.priceLists = [zohoPriceList("2499", "Retail", () => null)];
  await at.add("TK8_WS");
  expect(at.notice).toMatch(/^Price-list rates could not be applied\. .* doesn't have that price list any more\./);
  await expect.poll(() => at.pane.blocker, { interval: 1 }).toBe(NO_TRADE);
  await at.add("TK8_WS");
  expect(at.lines).toEqual(["1 B30_WS 90.00", "1 TK8_WS 20.00"]);
});
