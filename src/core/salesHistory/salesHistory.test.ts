import { expect, test } from "vitest";
import { checkoutOf } from "../../testing/records/checkouts";
import { drivenClient } from "../../testing/service/plandrelClient";
import { Decimal } from "../values/decimal";
import type { JSONObject } from "../values/json";
import { demoSalesHistory } from "./demoSalesHistory";
import { entryOfCheckout, entryOfRefund } from "./entryOfSale";
import { salesHistoryEntry } from "./salesHistoryEntry";
import { SalesHistoryFilter } from "./salesHistoryFilter";
import { readSalesHistory } from "./salesHistoryRoutes";
import { SalesHistoryTexts, salesHistoryTarget } from "./salesHistoryTexts";

const NOW = new Date(2026, 0, 31, 12).getTime();
const filterOf = (changes: JSONObject) => SalesHistoryFilter.read(changes);

test.each([
  { typed: { text: " \n ", from: "2024-02-30", to: "3/7", kind: "unknown" }, sent: "" },
  { typed: { text: "  Ann   Smith " }, sent: "q=Ann%20Smith" },
  { typed: { text: "\u202aQT-3\u202c" }, sent: "q=QT-3" },
  { typed: { text: `${"a".repeat(99)}🚪` }, sent: `q=${"a".repeat(99)}` },
  { typed: { text: "half a \ud83d" }, sent: "q=half%20a%20%EF%BF%BD" },
  { typed: { kind: "refund", from: "2024-03-01" }, sent: "kind=refund&from=1709269200000" },
  // A day of 23 hours, when the clocks change.
  { typed: { from: "2024-03-10", to: "2024-03-10" }, sent: "from=1710046800000&to=1710129600000" },
])("the history is asked for $typed", async ({ typed, sent }) => {
  const { client, service } = drivenClient();
  service.answer(200, { entries: [] });
  await readSalesHistory(client, "7", filterOf(typed), null);
  expect(service.requests[0]?.url).toMatch(new RegExp(`history\\?organizationId=7${sent && `&${sent}`}$`));
  expect(SalesHistoryFilter.isEmpty(filterOf(typed))).toBe(sent === "");
});

test.each([
  { days: { from: "2024-03-10", to: "2024-03-10" }, problem: null },
  { days: { from: "2024-03-11", to: "2024-03-10" }, problem: "The end date is before the start date." },
])("the days $days have this problem: $problem", ({ days, problem }) => {
  expect(SalesHistoryFilter.problem(filterOf(days))).toBe(problem);
});

test("of pages that bring nothing, five are read at once", async () => {
  const { client, service } = drivenClient();
  for (const next of [90, "80", 70, 60, 50]) service.answer(200, { entries: [], next });
  const page = await readSalesHistory(client, "7", SalesHistoryFilter.everything, null);
  expect(page).toEqual({ rows: [], next: "50", hasCheckouts: false, hasRefunds: false });
  const cursors = service.requests.map(({ url }) => /before=(.*)/.exec(url)?.[1]);
  expect(cursors).toEqual([undefined, "90", "80", "70", "60"]);
  expect(SalesHistoryTexts.notSetUp(page)).toHaveLength(2);
  const empty = (next: string | null, text = "") => SalesHistoryTexts.empty({ ...page, next }, filterOf({ text }));
  expect(empty("50", "Ann")).toContain("Show older");
  expect([empty(null, "Ann"), empty(null, " ")]).toEqual([
    "Nothing matches these filters.",
    "No checkouts, refunds or exchanges yet.",
  ]);
});

test.each([
  { status: 200, answer: {}, says: "could not read" },
  { status: 200, answer: { entries: ["c1"] }, says: "could not read" },
  { status: 200, answer: { entries: [{ id: "c".repeat(65), amount: 1 }] }, says: "could not read" },
  { status: 200, answer: { entries: [{ id: "c1" }] }, says: "could not read" },
  { status: 404, answer: "<p>Not found</p>", says: "Sales history isn't available" },
])("no history is taken from $status $answer", async ({ status, answer, says }) => {
  const { client, service } = drivenClient();
  service.answer(status, answer);
  await expect(readSalesHistory(client, "7", SalesHistoryFilter.everything, null)).rejects.toThrow(says);
});

const SOLD = { kind: "checkout", number: "QT-3", quoteId: "503", invoiceId: "504", invoiceNumber: "INV-3" };
const EXCHANGED = { kind: "exchange", number: "INV-3", invoiceId: "504", invoiceNumber: "INV-3" };

test.each([
  {
    row: { ...SOLD, salesOrderNumber: "SO-3", registerInvoice: "QX-7", receipt: "R7" },
    ...{ opens: "Open quote", id: "503", documents: "INV-3 · SO-3 · Register QX-7 · receipt R7" },
  },
  { row: { ...SOLD, quoteId: " " }, opens: "Open invoice", id: "504", documents: "INV-3" },
  {
    row: { ...EXCHANGED, creditNoteNumber: "CN-3", exchangeInvoiceNumber: "INV-4" },
    ...{ opens: "Open invoice's refunds", id: "504", documents: "CN-3 · exchange INV-4" },
  },
  { row: { kind: "gift", quoteId: "503" }, opens: null, id: undefined, documents: "" },
])("$row opens its document", ({ row, opens, id, documents }) => {
  const entry = salesHistoryEntry({ id: "c1", amount: "189.00", ...row });
  const { openTitle, documents: others } = SalesHistoryTexts;
  expect([openTitle(entry), salesHistoryTarget(entry)?.id, others(entry)]).toEqual([opens, id, documents]);
});

test("the demo's own sales stand among its past ones", () => {
  const payment = { amount: 189, receipt: "R1" };
  const sold = entryOfCheckout(checkoutOf({ createdAt: "2026-01-27T12:00:00.000Z", payment }));
  const exchanged = entryOfRefund({
    ...{ id: "r1", kind: "exchange", state: "completed", stateTitle: "Exchange complete", number: "INV-9" },
    ...{ customerName: "Ann Smith", currency: "USD", amount: Decimal.zero, invoiceID: "", creditNoteNumber: "CN-9" },
    ...{ salesReturnNumber: null, exchangeInvoiceNumber: null, problem: null, ownerName: "You", mine: true },
    createdAt: "soon",
  });
  const found = (changes: JSONObject) =>
    demoSalesHistory([exchanged, sold], filterOf(changes), NOW).rows.map(({ id }) => id.replace("demo-history-", ""));
  expect(found({})).toEqual(["exchange", "c1", "refund", "checkout", "payment", "r1"]);
  expect(found({ text: "DÉMO" })).toEqual(["exchange", "refund", "checkout", "payment"]);
  expect(found({ text: "r1" })).toEqual(["c1"]);
  expect(found({ kind: "exchange" })).toEqual(["exchange", "r1"]);
  expect(found({ from: "2026-01-25", to: "2026-01-27" })).toEqual(["c1", "refund"]);
});

test("nobody is told to hand money back that may be with the customer", () => {
  const row = { id: "r1", amount: 50, kind: "refund", stateTitle: "Waiting for staff to hand the money back" };
  const stateOf = (state: string) => SalesHistoryTexts.state(salesHistoryEntry({ ...row, state }));
  expect(stateOf("awaiting_handoff")).toBe("Hand-back of the money not confirmed yet");
});
