import { expect, onTestFinished, test, vi } from "vitest";
import { catalogOf } from "../../../core/catalog/catalog";
import { type Decimal, dec } from "../../../core/values/decimal";
import { Editing } from "../../../testing/people/editing";
import { lineID, Quoting, type ShopSKU } from "../../../testing/people/quoting";
import { item } from "../../../testing/records/items";
import { PRICE_LIST_IDS, zohoPriceList } from "../../../testing/service/zoho/zohoBooks";
import { replacing } from "../../../testing/states/replaceStates";

const [B30, W3030] = [lineID("B30_WS"), lineID("W3030_WS")];
const CATALOG = catalogOf([
  item({ id: "4001", sku: "B15", rate: dec("100") }),
  item({ id: "4002", sku: "W30", rate: dec("55") }),
]);

async function atTradePrices(...skus: readonly ShopSKU[]): Promise<Quoting> {
  const at = await Quoting.forAnn(...skus);
  at.send.selectPriceList(PRICE_LIST_IDS.trade);
  await at.atRest();
  return at;
}

function pick(at: Editing, target: string | undefined, query: string): void {
  at.send.openRecordPicker(target);
  at.send.setRecordPickerQuery(query);
  at.send.pickRecordItem(null);
}

test("whoever has just saved an item's new rate, and adds the item, sees what it costs by now", async () => {
  const at = await Quoting.with("W3030_WS");
  const { app, send } = at;
  const { item: editor } = app.editors.current;
  app.quote.hide();
  app.search.search("", "items");
  send.selectItem(B30);
  send.editSelected();
  await expect.poll(() => editor.isLoading).toBe(false);
  send.updateItemEdit("rate", "120");
  at.service.delay = () => 150;
  send.saveEdit();
  send.closeEdit();
  send.addSelectedToQuote();
  await expect.poll(() => app.catalog.lineItemFor(B30, "")?.rate, { timeout: 5_000 }).toEqual(dec("120"));
  await at.atRest();
  app.quoteActions.showQuoteComposer();
  expect(at.pane.lines.at(-1)?.otherRate).toBe("Catalog: $120.00");
});

test.each([
  { hand: "slow", waits: 5_000, sees: ["1 B30_WS 120.00", null] },
  { hand: "quick", waits: 0, sees: ["1 B30_WS 100.00", "Catalog: $120.00"] },
])("a $hand hand sees what an item costs by now, whatever it cost when it was added", async ({ waits, sees }) => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const coming = new Quoting().ready();
  await vi.advanceTimersByTimeAsync(5_000);
  const at = await coming;
  at.app.shown();
  await vi.advanceTimersByTimeAsync(60_000);
  at.service.zoho.change(B30, { rate: 120 });
  at.service.delay = () => 300;
  await vi.advanceTimersByTimeAsync(200_000);
  at.app.search.search("b30", "items");
  at.send.selectItem(B30);
  await vi.advanceTimersByTimeAsync(waits);
  at.send.addSelectedToQuote();
  await vi.advanceTimersByTimeAsync(5_000);
  expect(at.app.items.selected?.rate).toEqual(dec("120"));
  at.app.quoteActions.showQuoteComposer();
  await vi.advanceTimersByTimeAsync(5_000);
  expect([at.lines.at(-1), at.pane.lines.at(-1)?.otherRate]).toEqual(sees);
});

test.each([
  { has: { pricebook_name: "Trade" }, asks: "Line 3: enter a rate. This quote has the price list Trade." },
  { has: { currency_code: "CAD" }, asks: "Line 3: enter a rate." },
])(
  "a new line hasn't the catalog's rate in a quote to which a colleague gives $has meanwhile",
  async ({ has, asks }) => {
    const at = await Editing.at("quote");
    at.app.catalog.replace(CATALOG);
    pick(at, "new", "w30");
    at.changeInZoho(has);
    await at.save();
    await at.reopen();
    expect({ rate: at.record.lines[2]?.rate, problem: at.sheet.problem }).toEqual({ rate: "", problem: asks });
  },
);

test("one cabinet isn't sold at the price list's rate for ten", async () => {
  const at = await Quoting.with("B30_WS");
  const rate = (_: object, quantity: Decimal) => (quantity.gte(dec("10")) ? dec("80") : null);
  const forTen = zohoPriceList(PRICE_LIST_IDS.trade, "Trade", rate);
  at.books.priceLists = [forTen];
  at.send.selectPriceList(PRICE_LIST_IDS.trade);
  await at.atRest();
  expect(at.lines).toEqual(["1 B30_WS 100.00"]);
  at.send.setQuantity(B30, "10");
  await at.atRest();
  expect(at.lines).toEqual(["10 B30_WS 80.00"]);
  at.send.setQuantity(B30, "1");
  await at.atRest();
  expect(at.lines).toEqual(["1 B30_WS 100.00"]);
});

test("nobody is told of catalog prices where a line keeps the rate that was agreed with the customer before", async () => {
  const at = await atTradePrices("B30_WS", "W3030_WS");
  at.send.setRate(B30, "75");
  await at.choose("Bill");
  at.send.selectPriceList("");
  await at.atRest();
  const isAtCatalogPrices = at.lines.join() === "1 B30_WS 100.00,1 W3030_WS 50.00";
  expect([at.lines, at.notice?.includes("The lines have catalog prices.")]).toEqual([at.lines, isAtCatalogPrices]);
});

test("Replace doesn't say that the price list sets a rate that stays as it was typed", async () => {
  const at = await atTradePrices("B30_WS", "W3030_WS");
  at.send.setRate(W3030, "40");
  replacing(at, 0, "w3030");
  const saysListSetsIt = at.pane.replace?.summary.includes("The price list Trade then sets the rate.");
  at.send.applyReplace();
  await at.atRest();
  expect([at.lines, saysListSetsIt]).toEqual([["2 W3030_WS 40.00"], false]);
});

test("an item without any rate isn't said to keep its rate", async () => {
  const at = await atTradePrices("B30_WS", "UNPRICED");
  expect([at.lines[1], at.notice]).toEqual(["1 UNPRICED", expect.not.stringContaining("keeps its rate")]);
});

test("a line that gets its own item back after a wrong pick has the rate that the quote has for it", async () => {
  const at = await Editing.beside("quote");
  at.changeInZoho({ pricebook_name: "Trade" });
  at.app.catalog.replace(CATALOG);
  await at.open();
  const [line] = at.record.lines;
  pick(at, line?.key, "w30");
  pick(at, line?.key, "b15");
  expect(at.record.lines[0]).toMatchObject({ sku: "B15", rate: "100.00" });
});
