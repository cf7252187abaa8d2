import { afterEach, expect, test, vi } from "vitest";
import { unresolvedLocation, unresolvedTax } from "../../../core/quote/books/booksRecords";
import { dec } from "../../../core/values/decimal";
import { BOOKS_ITEMS, Quoting, smallShop, TAXES } from "../../../testing/people/quoting";
import { signedInFiles } from "../../../testing/people/signedIn";
import { MemoryService } from "../../../testing/service/memoryService";
import { connectionWith } from "../../../testing/service/plandrel";
import { EXEMPTION_IDS, LOCATION_IDS, PRICE_LIST_IDS, TAX_IDS, zohoTax } from "../../../testing/service/zoho/zohoBooks";
import { clock } from "../../http/runtime";
import { WAYS_OUT } from "../out/waysOut";

const MINUTE = 60_000;
const { massachusetts, ohio, inactive } = TAX_IDS;

afterEach(() => void vi.restoreAllMocks());

function later(span: number): void {
  vi.spyOn(clock, "now").mockReturnValue(clock.now() + span);
}

function imported(at: Quoting, percentage: string): void {
  const [tax, location] = [unresolvedTax(" ohio sales tax", dec(percentage)), unresolvedLocation("columbus office")];
  at.quote.edits.edit({ draft: { ...at.quote.draft, tax, location }, preservesImportedChoices: true });
}

test.each([
  { after: 29, asked: 1 },
  { after: 31, asked: 2 },
])(
  "a start $after minutes after a sync has the saved choices, and Books was asked $asked",
  async ({ after, asked }) => {
    const [service, files] = [new MemoryService(smallShop()), signedInFiles(connectionWith())];
    await new Quoting(service, files).ready();
    later(after * MINUTE);
    service.always(TAXES, { answer: "dropped" });
    const at = await new Quoting(service, files).ready();
    await at.add("B30_WS");
    expect(at.pane).toMatchObject({
      lines: [{ linked: true }],
      totals: { tax: "$6.25" },
      locationName: "Columbus Office",
    });
    expect(service.askedOf(TAXES)).toHaveLength(asked);
  },
);

test("a sign-out leaves neither the quote nor the saved choices", async () => {
  const at = await Quoting.with("B30_WS");
  at.app.connection.disconnect();
  expect([at.quote.draft.lines, at.quote.choices.current.taxes, at.quote.isPresented]).toEqual([[], [], false]);
  expect(at.app.options.storage.list("Directories")).toEqual([]);
});

test("what is added before Books' items have come is linked when they do, and can't be created until then", async () => {
  const at = new Quoting();
  const release = at.service.hold(BOOKS_ITEMS);
  at.app.quoteActions.showQuoteComposer();
  await at.app.catalogSync.atRest();
  at.press("B30_WS");
  await expect.poll(() => at.pane.totals.tax, { interval: 1 }).toBe("$6.25");
  expect(at.pane).toMatchObject({
    lines: [{ linked: false }],
    blocker: null,
    priceListDisabled: true,
  });
  at.send.createOrOpenQuoteDraft();
  expect(at.pane.blocker).toBe(WAYS_OUT.create.waits);
  release();
  await at.atRest();
  expect(at.pane).toMatchObject({ lines: [{ linked: true }], priceListDisabled: false, priceListSyncHint: null });
});

test("a list that Books denies leaves the others in use, and is asked for again after a minute", async () => {
  const at = await new Quoting(new MemoryService(smallShop(), ["locations"])).ready();
  expect(at.pane).toMatchObject({ notice: { isProblem: true }, taxID: massachusetts, locationMode: "none" });
  expect(at.pane.referenceSummary).toBe("Zoho Books quote choices have not synced yet.");
  await at.ready();
  expect(at.service.askedOf(TAXES)).toHaveLength(1);
  later(MINUTE);
  await at.ready();
  expect(at.service.askedOf(TAXES)).toHaveLength(2);
});

/** Massachusetts' tax has a new ID, and Ohio's rate is higher. */
const NEW_TAXES = [zohoTax("98", "MA Sales Tax", 6.25), zohoTax(ohio, "Ohio Sales Tax", 8)];

test.each<{ what: string; first: (at: Quoting) => unknown; id: string; tax: string; blocker?: string }>([
  { what: "the default follows", first: () => {}, id: "98", tax: "$6.25" },
  { what: "a customer's own follows", first: at => at.choose("Bill"), id: ohio, tax: "$8.00" },
  { what: "none by hand stays", first: at => at.send.setTaxMode("none"), id: "", tax: "$0.00" },
  {
    what: "one by hand is gone",
    first: at => at.send.selectTax(massachusetts),
    id: "",
    tax: "$0.00",
    blocker: "tax setting",
  },
  {
    what: "an exemption is gone",
    first: at => at.send.selectExemption(EXEMPTION_IDS.nonprofit),
    id: "",
    tax: "$0.00",
    blocker: "tax setting",
  },
  { what: "an imported one is found", first: at => imported(at, "8"), id: ohio, tax: "$8.00" },
  {
    what: "an imported rate stays",
    first: at => imported(at, "7.5"),
    id: "",
    tax: "$7.50",
    blocker: "matching Books tax",
  },
])("when Books' taxes change, $what", async ({ first, id, tax, blocker }) => {
  const at = await Quoting.forAnn("B30_WS");
  await first(at);
  at.books.taxes = NEW_TAXES;
  at.books.exemptions = [];
  await at.sync();
  await at.sync();
  expect(at.pane).toMatchObject({ taxID: id, totals: { tax }, locationID: LOCATION_IDS.office });
  expect(at.pane.blocker).toEqual(blocker ? expect.stringContaining(blocker) : null);
});

test.each<{ when: string; undo(at: Quoting): unknown }>([
  {
    when: "while Books' choices arrive",
    async undo(at) {
      const release = at.service.hold(TAXES);
      at.send.syncQuoteChoices();
      at.send.undoQuote();
      expect(at.lines).toEqual(["1 B30_WS 100.00"]);
      release();
      await at.atRest();
    },
  },
  {
    when: "after Books' choices have changed",
    async undo(at) {
      await at.sync();
      at.send.undoQuote();
    },
  },
])("a quote that was cleared comes back $when, and follows them", async ({ undo }) => {
  const at = await Quoting.with("B30_WS");
  at.send.clearQuote();
  at.books.taxes = NEW_TAXES;
  at.books.items = at.books.items.map(item => (item.sku === "B30_WS" ? { ...item, item_id: "77" } : item));
  await undo(at);
  expect([at.pane.taxID, at.quote.draft.lines.map(({ booksItemID }) => booksItemID)]).toEqual(["98", ["77"]]);
  at.send.redoQuote();
  expect([at.lines, at.pane.taxID]).toEqual([[], "98"]);
});

test("a tax that Books has retired is never picked", async () => {
  const at = await Quoting.with("B30_WS");
  at.books.taxes = at.books.taxes.filter(({ tax_id }) => tax_id !== massachusetts).toReversed();
  await at.sync();
  expect([at.books.taxes[0]?.tax_id, at.pane.needsTaxSelection]).toEqual([inactive, true]);
  at.send.setTaxMode("tax");
  expect(at.pane).toMatchObject({ taxID: ohio, taxOptions: [{ value: ohio }], needsTaxSelection: false });
  at.books.exemptions = [];
  await at.sync();
  at.send.setTaxMode("exempt");
  expect([at.pane.taxID, at.notice]).toEqual([ohio, expect.stringMatching(/^No Zoho Books tax exemptions/)]);
});

test("new defaults move a quote that has the old ones, and no step brings those back", async () => {
  const at = await Quoting.with("B30_WS", "TK8_WS");
  at.quote.tax.setDefaultTax(ohio);
  at.quote.tax.setDefaultLocation(LOCATION_IDS.warehouse);
  expect([at.pane.taxID, at.pane.locationID]).toEqual([ohio, LOCATION_IDS.warehouse]);
  at.send.undoQuote();
  expect([at.pane.taxID, at.pane.locationID, at.lines]).toEqual([ohio, LOCATION_IDS.warehouse, ["1 B30_WS 100.00"]]);
  at.send.selectTax(massachusetts);
  at.send.selectLocation(LOCATION_IDS.office);
  at.quote.tax.setDefaultTax("");
  at.quote.tax.setDefaultLocation(LOCATION_IDS.inactive);
  expect([at.pane.taxID, at.pane.locationID]).toEqual([massachusetts, LOCATION_IDS.office]);
  at.send.clearQuote();
  expect(at.pane).toMatchObject({ taxID: "", needsTaxSelection: false, locationID: LOCATION_IDS.warehouse });
});

test("a quote whose tax has gone follows a default that is set while prices load", async () => {
  const at = await Quoting.forAnn("B30_WS");
  at.books.taxes = at.books.taxes.filter(({ tax_id }) => tax_id !== massachusetts);
  await at.sync();
  at.send.selectPriceList(PRICE_LIST_IDS.trade);
  at.quote.tax.setDefaultTax(ohio);
  await at.atRest();
  expect(at.pane).toMatchObject({ taxID: ohio, blocker: null });
});
