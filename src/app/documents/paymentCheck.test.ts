import { afterEach, beforeEach, expect, test, vi } from "vitest";
import type { JSONObject } from "../../core/values/json";
import { deskAt } from "../../testing/people/desk";
import { MemoryService } from "../../testing/service/memoryService";
import { ZOHO, ZohoRecords, zohoSays } from "../../testing/service/zoho/zoho";
import { Documents, zohoDocument } from "../../testing/service/zoho/zohoDocuments";
import { invoicePayments } from "./invoicePaymentsState";

const PAYMENTS = `${ZOHO}?path=customerpayments&customer_id=201`;

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

const pass = (seconds: number) => vi.advanceTimersByTimeAsync(seconds * 1_000);
const payment = (id: string, amount: number, changes: JSONObject = {}) => {
  const invoices = [{ invoice_id: "1", invoice_number: "INV-1", amount_applied: amount }];
  return zohoDocument("paymentsReceived", id, { amount, unused_amount: 0, invoices, ...changes });
};

/** Ann's invoice of $189, open for a minute, with the given payments. */
async function atInvoice(paid: number, ...payments: readonly JSONObject[]) {
  const zoho = new ZohoRecords();
  const documents = zoho.of(Documents);
  documents.set("invoices", [zohoDocument("invoices", "1", { balance: 189 - paid })]);
  documents.set("paymentsReceived", payments);
  const service = new MemoryService(zoho);
  service.delay = () => 300;
  const desk = await deskAt("invoices", service);
  for (const mode of ["paymentsReceived", "invoices"] as const) {
    desk.app.search.switchMode(mode);
    await pass(30);
  }
  const asked = () => service.askedOf(PAYMENTS).length;
  const shown = () => {
    const { selected } = desk.app.documents.invoices;
    if (!selected) throw new Error("No invoice is in sight.");
    const { applied, empty, notice, syncing } = invoicePayments(desk.app, selected);
    return { applied: applied.map(({ received }) => received), empty, notice, syncing };
  };
  /** Changes the invoice's balance and payments in Zoho, then refreshes the invoice. */
  const become = async (balance: number, ...now: readonly JSONObject[]) => {
    documents.change("invoices", "1", { balance });
    documents.set("paymentsReceived", now);
    desk.app.search.records.refreshSelected();
    await pass(0.4);
  };
  return { ...desk, service, documents, asked, shown, become };
}

test("a payment that a colleague has taken is there with the balance that it has changed", async () => {
  const at = await atInvoice(0);
  expect([at.asked(), at.shown().empty]).toEqual([0, expect.stringContaining("No payment received is applied")]);
  await at.become(139, payment("9", 50));
  expect(at.shown()).toMatchObject({ applied: [], empty: "Reading this customer's payments…", syncing: true });
  await pass(1);
  expect([at.shown(), at.asked()]).toEqual([
    { applied: ["Received $50.00"], empty: null, notice: null, syncing: false },
    1,
  ]);
});

test("a check that has bounced is gone, each time", async () => {
  const at = await atInvoice(50, payment("9", 50));
  for (const id of ["10", "11"]) {
    await at.become(189);
    await pass(1);
    expect(at.shown().applied).toEqual([]);
    await at.become(139, payment(id, 50));
    await pass(1);
    expect(at.shown().applied).toEqual(["Received $50.00"]);
  }
});

test("what a credit has lowered is asked about once, if the payments are older, and said", async () => {
  const at = await atInvoice(50);
  expect(at.asked()).toBe(0);
  await at.become(100);
  await pass(300);
  expect(at.asked()).toBe(1);
  expect(at.shown().empty).toBe(
    "No payment received is applied to this invoice, and this customer has no unused payment. A credit, a deposit or a write-off has lowered what it owes.",
  );
});

test("the payments' Refresh doesn't wait for the whole list", async () => {
  const at = await atInvoice(0);
  at.documents.set("paymentsReceived", [payment("9", 50)]);
  at.service.next(PAYMENTS, { late: 100 });
  at.service.next(`${ZOHO}?path=customerpayments`, { late: 60_000 });
  at.press("syncPayments");
  await pass(1);
  expect(at.shown()).toMatchObject({ applied: ["Received $50.00"], syncing: true });
});

test("payments that can't be read are no payments that aren't there", async () => {
  const at = await atInvoice(0);
  at.service.next(PAYMENTS, { answer: zohoSays(500, { code: 1, message: "Down." }) });
  await at.become(139, payment("9", 50));
  await pass(1);
  const notice = expect.stringMatching(/^Could not read this customer's payments\. /);
  expect(at.shown()).toEqual({ applied: [], empty: null, notice, syncing: false });
  await pass(65);
  expect(at.shown()).toMatchObject({ applied: ["Received $50.00"], notice: null });
});

test("a payment that now pays another invoice too is read by itself", async () => {
  const at = await atInvoice(100, payment("9", 100));
  const invoices = [
    { invoice_id: "1", invoice_number: "INV-1", amount_applied: 40 },
    { invoice_id: "2", invoice_number: "INV-2", amount_applied: 60 },
  ];
  await at.become(149, payment("9", 100, { invoices }));
  await pass(2);
  expect(at.app.documents.paymentsReceived.record("9")?.applications).toHaveLength(2);
});
