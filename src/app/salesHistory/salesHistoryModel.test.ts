import { expect, test } from "vitest";
import { demoModel } from "../../testing/people/models";
import { officeModelAt } from "../../testing/people/office";
import { pastSales } from "../../testing/people/pastSales";
import { company } from "../../testing/service/company/company";
import { MemoryService } from "../../testing/service/memoryService";
import { SALES_HISTORY } from "../../testing/service/shop/salesHistory";
import { salesHistoryState } from "./salesHistoryState";

function atCounter() {
  const service = new MemoryService(company());
  const app = officeModelAt(service);
  const asked = () => service.askedOf(SALES_HISTORY).map(({ query: { q, from, before } }) => q ?? from ?? before ?? "");
  return { asked, ...pastSales(app, "salesHistory") };
}

test("a filter is kept when the sheet closes, and one with a problem asks nothing", async () => {
  const { app, asked, act } = atCounter();
  await act(send => send.showSalesHistory());
  await act(send => send.searchSalesHistory({ text: "INV-00283" }));
  expect(salesHistoryState(app)).toMatchObject({ isFiltered: true, rows: [{ amount: expect.any(String) }, {}] });
  await act(send => send.closeSalesHistory());
  await act(send => send.showSalesHistory());
  await act(send => send.searchSalesHistory({ from: "2026-03-07", to: "2026-03-06" }));
  expect(salesHistoryState(app)).toMatchObject({ problem: expect.any(String), empty: null, rows: [], loading: false });
  await act(send => send.searchSalesHistory({}));
  expect(asked()).toEqual(["", "INV-00283", "INV-00283", ""]);
  await act(send => send.moreSalesHistory());
  expect(salesHistoryState(app)?.rows).toHaveLength(50);
});

test("what somebody looks for in the company's sales says nothing of the demo's, and is there again after it", async () => {
  const { app, asked, act } = atCounter();
  const { connection, salesHistory } = app;
  await act(send => send.showSalesHistory());
  await act(send => send.searchSalesHistory({ text: "INV-00283" }));
  await act(() => connection.useDemo());
  expect(salesHistoryState(app)).toMatchObject({ isFiltered: false, rows: { length: 4 } });
  await act(send => send.searchSalesHistory({ text: "Nobody" }));
  await act(() => connection.returnToConnectedCatalog());
  expect([salesHistory.filter.text, asked().at(-1)]).toEqual(["INV-00283", "INV-00283"]);
});

test.each(["refund", "checkout"])("a %s opens its document in the panel", async kind => {
  const { app, act } = atCounter();
  await act(send => send.showSalesHistory());
  await act(send => send.searchSalesHistory({ kind }));
  const [row] = salesHistoryState(app)?.rows ?? [];
  await act(send => send.openSalesHistoryEntry(row?.id));
  expect(salesHistoryState(app)).toBeNull();
  expect(app.activeDocument).toMatchObject({
    kind: kind === "refund" ? "invoices" : "quotes",
    selected: { number: row?.title, customer: row?.customer },
  });
});

test("the demo's own checkout stands above its past sales", async () => {
  const app = demoModel();
  const { act } = pastSales(app, "salesHistory");
  app.search.switchMode("quotes");
  const quote = app.shownQuote;
  await act(send => send.startCheckout(quote?.id));
  await act(send => send.showSalesHistory());
  const { rows = [], notSetUp } = salesHistoryState(app) ?? {};
  expect([rows[0]?.title, rows[0]?.when, rows.length, notSetUp]).toEqual([quote?.number, "just now", 5, []]);
});
