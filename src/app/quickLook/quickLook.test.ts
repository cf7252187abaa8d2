import { describe, expect, test } from "vitest";
import { catalogOf } from "../../core/catalog/catalog";
import type { InventoryItem } from "../../core/catalog/inventoryItem";
import { Format } from "../../core/values/format";
import { demoModel, testModel } from "../../testing/people/models";
import { item } from "../../testing/records/items";
import { stockedQuote } from "../../testing/states/quickLookStates";
import type { AppModel } from "../appModel";
import { documentsPane } from "../documents/documentsState";
import { quickLookState } from "./quickLookState";

const BOXED = item({ id: "1", sku: "B30_WS", fetchedAt: 60_000 });
const KIT = item({ id: "2", sku: "B30_WSx", kind: "composite", fetchedAt: 600_000, isDetail: true });

function withItems(...items: readonly InventoryItem[]): AppModel {
  const app = testModel();
  app.catalog.replace(catalogOf(items));
  return app;
}

describe("Quick Look", () => {
  test.each<{ after: string; act: (app: AppModel) => void; isOpen: boolean }>([
    { after: "a sync that keeps its item", act: app => app.catalog.replace(catalogOf([BOXED])), isOpen: true },
    { after: "a sync that drops its item", act: app => app.catalog.replace(catalogOf([KIT])), isOpen: false },
    { after: "a look at an unknown item", act: app => app.quickLook.open("9", true), isOpen: false },
    { after: "a switch to the same mode", act: app => app.search.switchMode("items"), isOpen: true },
    { after: "a switch to another", act: app => app.search.switchMode("quotes"), isOpen: false },
    { after: "a search link", act: app => app.search.openSearch({ query: "w", mode: "items" }), isOpen: false },
    { after: "the demo's start", act: app => app.connection.useDemo(), isOpen: false },
  ])("after $after is open: $isOpen", ({ act, isOpen }) => {
    const app = withItems(BOXED, KIT);
    app.quickLook.open("1", true);
    act(app);
    expect(app.quickLook.isOpen).toBe(isOpen);
  });

  test.each([
    { id: "1", isDetail: true, source: "Checked" },
    { id: "2", isDetail: true, source: "Checked (B30_WS's stock included)" },
    { id: "2", isDetail: false, source: "Catalog snapshot (B30_WS's stock included)" },
  ])("is as old as its oldest figure: $source", ({ id, isDetail, source }) => {
    const app = withItems({ ...BOXED, isDetail }, KIT);
    app.quickLook.open(id, true);
    expect(quickLookState(app)?.freshness).toBe(
      `${source}: ${Format.dateTime(BOXED.fetchedAt)}. Quantities may change after this time.`,
    );
  });

  test("sends to Items for the parts of a kit that weren't read", () => {
    const app = withItems(KIT);
    app.quickLook.open("2", true);
    expect(quickLookState(app)?.components?.message).toBe("Open in Items to load component inventory.");
  });
});

describe("Open in Items", () => {
  const listed = (app: AppModel) => app.items.results.map(({ sku }) => sku);

  test("lists first and selects an item that a filter hides, until something else is typed", () => {
    const app = demoModel();
    app.quoteActions.showQuoteComposer();
    app.quickLook.open("102", true);
    app.lineItems.openItemByID("102");
    expect([app.quickLook.isOpen, app.quote.isPresented]).toEqual([false, false]);
    expect([app.items.query, app.items.selectedID, listed(app)[0]]).toEqual(["B30_WSx", "102", "B30_WSx"]);
    expect(app.toast.text).toBe("B30_WSx · Ctrl+0 returns to the quote");
    app.items.cycleFilter(false, 1);
    expect(listed(app)[0]).toBe("B30_WSx");
    app.items.query = "B30";
    expect(listed(app)).not.toContain("B30_WSx");
  });

  test("from a document lists the item once, selects it though the one before is found too, and hints at no quote", () => {
    const app = demoModel();
    app.items.selectByID("104");
    app.search.switchMode("invoices");
    app.lineItems.openItemByID("101");
    expect([app.search.mode, app.items.selectedID, app.toast.text]).toEqual(["items", "101", null]);
    expect(listed(app)).toEqual(["B30_WS", "SB30_WS"]);
  });
});

test("a document's lines have their items, and their stock while the goods are still to go out", async () => {
  const app = await stockedQuote();
  expect(
    documentsPane(app, app.documents.quotes).detail?.lines?.rows.map(({ itemID, stock }) => [itemID, stock?.label]),
  ).toEqual([
    ["1", "18 available"],
    ["2", "24 available"],
    [null, undefined],
    ["3", "Out of stock"],
    ["4", "Stock unknown"],
    ["5", undefined],
  ]);

  const demo = demoModel();
  demo.search.search("001", "packages");
  const [line] = documentsPane(demo, demo.documents.packages).detail?.lines?.rows ?? [];
  expect(line).toMatchObject({ itemID: "101", stock: null });
});
