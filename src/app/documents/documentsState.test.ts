/*
 * Checks what the documents pane and the details of a document show, from demo data, from single
 * records and from a simulated Zoho. The first tests build a pane or details directly and compare
 * labels and figures. The later ones go through `officeOf` and `lookUp`, so that syncing, denied
 * access and filters take part. Several steps within a test build on the state that earlier steps
 * left in the same app, so their order matters. Where a test replaces the clock, it restores it
 * before it goes on to anything that needs the real time.
 */
import { describe, expect, test, vi } from "vitest";
import type { DocumentRecord } from "../../core/documents/document";
import type { DocumentKind } from "../../core/documents/documentKind";
import { dec } from "../../core/values/decimal";
import type { JSONObject } from "../../core/values/json";
import { testModel } from "../../testing/people/models";
import { lookUp, officeModel } from "../../testing/people/office";
import { documentOf } from "../../testing/records/documents";
import { ZohoRecords } from "../../testing/service/zoho/zoho";
import { Documents, zohoDocument } from "../../testing/service/zoho/zohoDocuments";
import type { AppModel } from "../appModel";
import { clock } from "../http/runtime";
import { documentDetail } from "./documentDetailState";
import { documentsPane } from "./documentsState";

const paneOf = (app: AppModel, kind: DocumentKind) => documentsPane(app, app.documents[kind]);

/**
 * Demo data has to be switched on before the search, which then runs on it and selects a row.
 */
function demoPane(kind: DocumentKind) {
  const app = testModel();
  app.connection.useDemo();
  app.search.search("001", kind);
  return paneOf(app, kind);
}

/**
 * Builds details straight from a record that is in no list, so a test can set a state such as
 * `isDetail` without any reading.
 */
function detailOf(kind: DocumentKind, changes: Partial<DocumentRecord>) {
  const app = testModel();
  return documentDetail(app, app.documents[kind], documentOf(kind, changes));
}

/**
 * `denied` is handed on as the same array, not as a copy, so a test can change access later by
 * changing its array.
 */
function officeOf(lists: Partial<Record<DocumentKind, readonly JSONObject[]>>, denied: readonly string[] = []) {
  const zoho = new ZohoRecords();
  for (const [kind, list] of Object.entries(lists)) zoho.of(Documents).set(kind as DocumentKind, list);
  return officeModel(zoho, denied);
}

// A star marks the highlighted figure.
test.each([
  { kind: "quotes", amount: "$1,134.00", metrics: ["*Total $1,134.00"], blocks: ["lines"] },
  {
    kind: "invoices",
    amount: "$1,134.00",
    metrics: ["Total $1,134.00", "*Balance $567.00"],
    blocks: ["lines", "payments"],
  },
  {
    kind: "creditNotes",
    amount: "$1,134.00",
    metrics: ["Credit total $1,134.00", "*Credit remaining $567.00"],
    blocks: ["lines"],
  },
  {
    kind: "paymentsReceived",
    amount: "$567.00",
    metrics: ["*Amount received $567.00", "Unused amount $0.00"],
    blocks: ["applications"],
  },
  { kind: "packages", amount: "Qty 6", metrics: ["*Package quantity 6"], blocks: ["lines"] },
  { kind: "salesReturns", amount: "SO-001", metrics: ["*Return receipts 1"], blocks: ["lines", "receipts"] },
] as const)("one of the $kind shows $metrics", ({ kind, amount, metrics, blocks }) => {
  const { rows, detail } = demoPane(kind);
  // Matching an array also checks its length, so this demands exactly one row, and that it is
  // selected. The amount comes from a different field for some kinds: a package shows its
  // quantity, a return its sales order.
  expect(rows).toMatchObject([{ amount, selected: true }]);
  expect(detail?.metrics.map(({ accent, label, value }) => `${accent ? "*" : ""}${label} ${value}`)).toEqual(metrics);
  // Blocks are tested in this fixed order, so the expected lists in the table must keep to it.
  expect((["lines", "applications", "receipts", "payments"] as const).filter(block => detail?.[block])).toEqual(blocks);
});

// All three kinds get the same values below. The kind alone decides which fields appear: an
// invoice has a sales order number and a carrier here too, but shows neither.
test.each([
  { kind: "invoices", labels: ["Date", "Due date"] },
  { kind: "salesReturns", labels: ["Date", "Due date", "Sales order"] },
  { kind: "packages", labels: ["Date", "Due date", "Sales order", "Carrier"] },
] as const)("$kind have the fields $labels", ({ kind, labels }) => {
  const { fields } = detailOf(kind, { dueDate: "2026-02-04", salesOrderNumber: "SO-1", carrier: "Own truck" });
  expect(fields.map(({ label }) => label)).toEqual(labels);
});

// An empty object in `metrics` stands for a figure that must be there but whose content doesn't
// matter. The last two rows differ only in `isDetail`: the same empty list means "not loaded"
// without it and "none returned" with it.
test.each([
  { kind: "invoices", has: { balance: null }, shown: { metrics: [{}, { value: "—" }] } },
  {
    kind: "quotes",
    has: { number: "", customer: "" },
    shown: { numberEmpty: true, customer: "Customer not provided" },
  },
  { kind: "packages", has: {}, shown: { metrics: [{ value: "Not provided" }] } },
  {
    kind: "salesReturns",
    has: {},
    shown: { metrics: [{ value: "Not provided", caption: "Select or refresh to load" }] },
  },
  { kind: "quotes", has: {}, shown: { lines: { empty: "Select or refresh this record to load its line items." } } },
  { kind: "quotes", has: { isDetail: true }, shown: { lines: { empty: "No line items were returned." } } },
] as const)("what one of the $kind with $has lacks is never shown as zero or none", ({ kind, has, shown }) =>
  expect(detailOf(kind, has)).toMatchObject(shown),
);

test("a line that is only a description is named by it, and a price of nothing is still a price", () => {
  // The rate is null and the total is zero, which must come out differently: "" for the missing
  // rate, but "€0.00" for the total.
  const line = { id: "1", itemID: null, name: "", sku: "", description: "Deposit", unit: "", quantity: null };
  const { lines } = detailOf("retainerInvoices", {
    currency: "EUR",
    lines: [{ ...line, rate: null, total: dec("0") }],
  });
  expect(lines?.rows).toMatchObject([{ name: "Deposit", description: "", quantity: "", rate: "", total: "€0.00" }]);
});

test("nobody owes a void invoice, a rate has all its decimals, and a payment mode is in words", () => {
  // The rate has three decimals so that rounding to cents would be noticed: 8 × 1.125 = 9, shown
  // as "$1.125" and "$9.00".
  const line = { id: "1", itemID: null, name: "Scribe", sku: "", description: "", unit: "ft", quantity: dec("8") };
  const lines = [{ ...line, rate: dec("1.125"), total: dec("9") }];
  // The record still has a balance of 9, yet the only figure expected is the total, which then
  // takes the highlight that the balance of an open invoice has.
  const invoice = detailOf("invoices", { status: "void", balance: dec("9"), total: dec("9"), lines });
  expect(invoice.metrics).toMatchObject([{ label: "Total", value: "$9.00", accent: true }]);
  expect(invoice.lines?.rows).toMatchObject([{ rate: "$1.125", total: "$9.00" }]);
  const { fields } = detailOf("paymentsReceived", { paymentMode: "bankremittance" });
  expect(fields).toContainEqual({ label: "Payment mode", value: "Bank Remittance" });
});

test("an empty list says why, and offers what helps", async () => {
  // This array is changed further down: `pop` empties it, and the next lookup is then allowed to
  // read invoices.
  const denied = ["invoices"];
  const app = officeOf({ invoices: [zohoDocument("invoices", "1", { status: "partially_paid" })] }, denied);
  app.search.switchMode("invoices");
  // Checked before anything is awaited, while the first read is still under way. A busy list has
  // no message and offers no action.
  expect(paneOf(app, "invoices")).toMatchObject({
    footer: "",
    empty: { title: "Loading invoices…", message: null, action: null },
  });

  await lookUp(app, "invoices");
  expect(paneOf(app, "invoices").empty).toMatchObject({ title: "No access to invoices", action: "settings" });

  denied.pop();
  // No invoice matches "walnut", although the directory now holds one. So the message suggests
  // another search, and the chosen status adds the offer to show all.
  await lookUp(app, "invoices", "walnut");
  app.documents.invoices.statusFilter = "partially_paid";
  expect(paneOf(app, "invoices")).toMatchObject({
    statusOptions: [{ title: "All statuses" }, { title: "Partially Paid" }],
    emptyDetail: "Select an invoice to see its details",
    empty: { message: "Try another number, customer, or status.", action: "sync", showAll: "Show all statuses" },
  });

  // The simulated Zoho was given no packages. After a successful sync the pane may say so, instead
  // of asking for a sync.
  await lookUp(app, "packages");
  expect(paneOf(app, "packages").empty?.message).toBe("Zoho had no packages at the last sync.");
});

test("where the status hides the number that was typed, no other document is taken for it", async () => {
  // Invoice 70 is the trap: it passes the "paid" filter, and its reference mentions INV-7. It must
  // still not be selected when INV-7 is typed, because the details would then belong to the wrong
  // invoice.
  const list = [
    zohoDocument("invoices", "7", { status: "sent" }),
    zohoDocument("invoices", "70", { status: "paid", reference_number: "After INV-7" }),
  ];
  const app = officeOf({ invoices: list });
  const { invoices } = app.documents;
  await lookUp(app, "invoices");
  invoices.statusFilter = "paid";
  // The number is typed with extra zeros, without its prefix and in lower case. All three mean
  // INV-7.
  for (const typed of ["INV-0007", "7", "inv-7"]) {
    invoices.query = typed;
    expect(paneOf(app, "invoices")).toMatchObject({ filteredOut: { text: "A filter hides INV-7." }, detail: null });
  }
  // The other match stays in the list, so the user can still choose it deliberately.
  invoices.moveSelection(1);
  expect(invoices.selectedID).toBe("70");
  // The query is still "inv-7", so INV-7 becomes the selected document as soon as the filter is
  // gone.
  invoices.showAll();
  expect(paneOf(app, "invoices")).toMatchObject({ filteredOut: null, statusFilter: "", detail: { number: "INV-7" } });

  // No invoice is void, so the list is empty and the hint about the filter becomes the title of
  // the empty list.
  invoices.statusFilter = "void";
  invoices.query = "inv-70";
  expect(paneOf(app, "invoices").empty).toMatchObject({
    title: "A filter hides INV-70.",
    showAll: "Show all statuses",
  });
});

describe("an invoice's payments", () => {
  // The figures agree with the payments below: 189 less two applied amounts of 50 leaves 89.
  // Invoice 2 has no payment applied to it.
  const invoices = [zohoDocument("invoices", "1", { total: 189, balance: 89 }), zohoDocument("invoices", "2")];
  const applied = [{ invoice_id: "1", invoice_number: "INV-1", amount_applied: 50 }];
  // `changes` comes last, so a test can override the applied invoices and the payment mode too.
  const payment = (id: string, changes: JSONObject) =>
    zohoDocument("paymentsReceived", id, { invoices: applied, payment_mode: "Check", ...changes });
  const paymentsOf = async (app: AppModel, number: string) =>
    paneOf(await lookUp(app, "invoices", number), "invoices").detail?.payments;

  test("are said to be none only once the payments have been read", async () => {
    const paymentsReceived = [
      payment("8", { amount: 50, unused_amount: 0 }),
      payment("9", { amount: 80, unused_amount: 30, date: "2026-02-01", reference_number: "1042" }),
    ];
    const app = officeOf({ invoices, paymentsReceived });
    const unread = expect.stringMatching(/^Tessan hasn't read payments received yet/);
    expect((await paymentsOf(app, "INV-1"))?.empty).toEqual(unread);
    // Reading one payment fills in a row but doesn't sync the list. The note that payments are
    // unread must stay beside it, since others may exist.
    await app.documents.paymentsReceived.ask("8", new AbortController().signal); // As a refund does.
    expect(await paymentsOf(app, "INV-1")).toMatchObject({ applied: [{ received: "Received $50.00" }], empty: unread });

    // After the full sync the note goes away. Of the 80 received with PAY-9, 50 is applied and 30
    // unused. PAY-8 is used up, so its zero is left out.
    await lookUp(app, "paymentsReceived");
    expect(await paymentsOf(app, "INV-1")).toMatchObject({
      empty: null,
      applied: [
        { number: "PAY-9", details: "2026-02-01 · Check · 1042", received: "Received $80.00", unused: "Unused $30.00" },
        { number: "PAY-8", unused: null },
      ],
    });
    // "None" is now a fact, because the payments have been read and none of them names this
    // invoice.
    expect((await paymentsOf(app, "INV-2"))?.empty).toBe("No payment received is applied to this invoice.");
  });

  test("are read with the invoice's own Refresh, which their empty list names", async () => {
    const app = officeOf({ invoices, paymentsReceived: [payment("8", { amount: 50 })] });
    await paymentsOf(app, "INV-1");
    // Payments have no directory yet, so refreshing the invoice also syncs them. That sync isn't
    // returned to the caller, which is why the test polls for the row.
    app.search.records.refreshSelected();
    await vi.waitFor(() => expect(paneOf(app, "invoices").detail?.payments?.applied).toHaveLength(1));
  });

  test("say how old the list is that they come from", async () => {
    const app = officeOf({ invoices });
    expect((await paymentsOf(app, "INV-1"))?.asOf).toBeNull();
    // The month counts from 0, so this is January 5. The payments sync takes its time from this
    // clock, and `finally` restores it even if the lookup fails.
    const then = vi.spyOn(clock, "now").mockReturnValue(new Date(2025, 0, 5, 15, 4).getTime());
    await lookUp(app, "paymentsReceived");
    const payments = await paymentsOf(app, "INV-1").finally(() => then.mockRestore());
    expect(payments?.asOf).toMatch(/^As of Jan 5, 2025/);
  });

  test("are read again while the invoice stays in sight, since colleagues take them too", async () => {
    const app = officeOf({ invoices, paymentsReceived: [] });
    // The clock stands an hour back during the sync and the lookup. Restoring it makes the
    // payments an hour old at once. INV-1 still has a balance, so the longer limit for paid
    // invoices doesn't apply.
    const then = vi.spyOn(clock, "now").mockReturnValue(Date.now() - 3_600_000);
    await lookUp(app, "paymentsReceived");
    expect((await paymentsOf(app, "INV-1"))?.applied).toEqual([]);
    then.mockRestore();
    // Without this check, a sync that was already running could pass for the one that
    // `refreshVisible` starts.
    expect(app.documents.paymentsReceived.isSyncing).toBe(false);
    app.search.records.refreshVisible();
    expect(app.documents.paymentsReceived.isSyncing).toBe(true);
  });

  test("say why they could not be read", async () => {
    // Access is denied by the name `customerpayments`, which differs from the document kind
    // `paymentsReceived`.
    const app = await lookUp(officeOf({ invoices }, ["customerpayments"]), "paymentsReceived");
    expect((await paymentsOf(app, "INV-1"))?.notice).toContain("denied access to payments received");
  });
});
