/*
 * Drives the whole app against an in-memory Zoho and checks that what the panel shows, copies or
 * writes about money agrees with Zoho while a save is pending or a list is out of date. Most tests
 * build their world with `desk`, which ends with INV-1 open. They then start a save whose response
 * is late, or change records behind the app's back, and act before the app has caught up. The
 * clock is fake, so after each press a test has to let time pass before it looks at the outcome.
 * Where two outcomes are honest, an assertion accepts either the new value or a message that says
 * a save or change is involved.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from "vitest";
import type { InvoicePayments } from "../../core/documents/documentsView";
import type { SearchMode } from "../../core/panel/searchMode";
import { dec } from "../../core/values/decimal";
import type { JSONObject } from "../../core/values/json";
import { inflate } from "../../main/pdf/inflate";
import { deskAt } from "../../testing/people/desk";
import { salesOrderDesk } from "../../testing/people/salesOrderDesk";
import { MemoryService } from "../../testing/service/memoryService";
import { SquareLinks } from "../../testing/service/money/squareLinks";
import { SAVE_CUSTOMER } from "../../testing/service/records/customers";
import { SAVE_ITEM } from "../../testing/service/records/items";
import { SAVE_PAYMENT } from "../../testing/service/records/payments";
import { saveRoute } from "../../testing/service/records/records";
import { ZOHO_WRITE, ZohoRecords, zohoItem } from "../../testing/service/zoho/zoho";
import { Contacts, zohoContact } from "../../testing/service/zoho/zohoCustomers";
import { Documents, zohoDocument, zohoLine } from "../../testing/service/zoho/zohoDocuments";
import { panelState } from "../panel/panelState";

// Has to run before a desk is built, because building one already waits for timers. The real clock
// is put back afterwards, so that no test leaves a stopped clock behind.
beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

/**
 * Takes seconds, not ms. The async variant also lets promises settle between timers, without which
 * chains of requests would stall.
 */
const pass = (seconds: number) => vi.advanceTimersByTimeAsync(seconds * 1_000);
/**
 * The $100 rate is the basis of the sums below: three cabinets make $300.00, and a quote line at
 * $90 differs from the catalog.
 */
const BASE = zohoItem("4001", "B15", 5, { rate: 100 });

/**
 * The share of a payment that one invoice gets. The number is derived from the ID, so `part("1",
 * 100)` belongs to INV-1.
 */
const part = (id: string, amount: number) => ({
  ...{ invoice_id: id, invoice_number: `INV-${id}` },
  amount_applied: amount,
});
/**
 * Nothing checks the sums, so callers have to keep `amount` equal to `unused` plus all parts, such
 * as 700 = 0 + 100 + 600.
 */
const payment = (id: string, amount: number, unused: number, ...invoices: readonly JSONObject[]) =>
  zohoDocument("paymentsReceived", id, { amount, unused_amount: unused, invoices });

/** Ann Smith has two quotes of one cabinet for $100, one with a payment link, and two invoices of $1,000. Bob Lee has QT-503. */
async function desk(balance: number, payments: readonly JSONObject[]) {
  const zoho = new ZohoRecords([BASE]);
  const documents = zoho.of(Documents);
  zoho.of(Contacts).all = [
    zohoContact("201", "Ann Smith", { email: "ann@mail.example" }),
    zohoContact("202", "Bob Lee", { email: "bob@mail.example" }),
  ];
  const cabinet = { line_items: [zohoLine("71", BASE)], sub_total: 100, total: 100 };
  const quote = zohoDocument("quotes", "501", cabinet);
  // Overrides the customer, so that a save of this quote concerns somebody other than Ann Smith.
  const bobs = zohoDocument("quotes", "503", { ...cabinet, customer_id: "202", customer_name: "Bob Lee" });
  documents.set("quotes", [quote, zohoDocument("quotes", "502", cabinet), bobs]);
  zoho.of(SquareLinks).make(quote, dec("50"));
  // INV-1 always totals $1,000, and `balance` says how much of that is open. What the balance
  // lacks beyond the payments' parts is money that the panel has to explain otherwise. INV-2 owes
  // $400, which fits the $600 that shared payments apply to it.
  documents.set("invoices", [
    zohoDocument("invoices", "1", { ...cabinet, total: 1000, balance }),
    zohoDocument("invoices", "2", { total: 1000, balance: 400 }),
  ]);
  documents.set("paymentsReceived", payments);
  const service = new MemoryService(zoho);
  service.delay = () => 300;
  const copied: string[] = [];
  const at = await deskAt("paymentsReceived", service, { copied });
  const { app, press } = at;
  const state = () => panelState(app, "1.0.0", null);
  // Reads the state anew at each call, so call it again after time has passed instead of keeping
  // an earlier result.
  const detail = () => {
    const shown = state().documents?.detail;
    if (!shown) throw new Error("No document is in sight.");
    return shown;
  };
  // The 5 s let the search and the reading of the found record finish, because callers go on to
  // use the selection at once.
  const go = async (mode: SearchMode, number: string) => {
    press("switchMode", mode);
    press("setQuery", number);
    await pass(5);
  };
  /** Saves the open editor, and leaves it before the response arrives after `seconds`. */
  const save = async (route: string, seconds: number) => {
    // Has to be set before the presses below, because it applies to the next request on this
    // route.
    service.next(route, { late: seconds * 1_000 });
    press("saveEdit");
    press("confirmEdit");
    await pass(0.5);
    // Proves that the save is really under way. Without this, a test could pass though nothing was
    // pending.
    expect(app.editors.open?.isSaving).toBe(true);
    // About 1 s of the delay is used up when `save` returns, so with 8 s a test has some 7 s left
    // to act in.
    press("leaveEdit");
    await pass(0.5);
  };
  await pass(20);
  // Visits the other lists once, so that the app has read them before a test relies on quotes,
  // items or customers.
  for (const mode of ["quotes", "items", "customers"] as const) await go(mode, "");
  await go("invoices", "INV-1");
  return {
    ...{ ...at, copied, documents, state, detail, go, save },
    // Works only while an invoice is selected, since the detail of other kinds has null here.
    payments(): InvoicePayments {
      const shown = detail().payments;
      if (!shown) throw new Error("No invoice is in sight.");
      return shown;
    },
    /** Keeps the panel open, which refreshes the visible records. */
    async look(minutes: number) {
      // Goes minute by minute instead of in one leap, so that each refresh gets time to finish
      // before the next.
      for (let minute = 0; minute < minutes; minute += 1) {
        app.search.records.refreshVisible();
        await pass(60);
      }
    },
    /** Changes a quote from one cabinet to three, and leaves the editor before the save is confirmed. */
    async makeThree(quote = "501", seconds = 8) {
      // The form's line is needed for its key, so the editor gets 2 s to load before the quantity
      // is typed. The saved total is 3 × $100 = $300.
      await go("quotes", quote);
      press("editSelected");
      await pass(2);
      press("updateRecordLine", app.editors.current.record.form?.lines[0]?.key ?? "", "quantity", "3");
      await save(saveRoute("quote"), seconds);
    },
    /** Applies all of PAY-9 to INV-1, and leaves the editor before the save is confirmed. */
    async applyFirst() {
      // No amount is typed, as the editor proposes one itself. Waiting 2 s lets it load the
      // invoice first.
      press("editInvoicePayment", "9", "1");
      await pass(2);
      await save(SAVE_PAYMENT, 8);
    },
  };
}

test("a package's PDF that is saved while a quote of it is being saved has one total for that quote", async () => {
  const at = await desk(1000, []);
  await at.makeThree();
  at.press("beginPackage");
  at.press("toggleQuoteInPackage", "502");
  // Outlasts the 8 s save, so the PDF is requested after the quote's new total has reached Zoho.
  await pass(15);
  const saved: string[] = [];
  // `push` returns the new length, so this reports success to the app. Latin-1 keeps one character
  // per byte, which lets the pattern below search the PDF as text.
  const save = async (pdf: Uint8Array) => saved.push(Buffer.from(pdf).toString("latin1")) > 0;
  at.app.quotePackage.savePdf({ inflate, save });
  await pass(20);
  // Either the PDF has the new total, or the user is asked to check.
  const [summary] = saved;
  if (summary === undefined) expect(at.app.quotePackage.message).toContain("changed");
  else expect(summary.match(/\$\d+\.\d\d/g)).toContain("$400.00"); // Total of the package. The pages of its quotes say $300.00 and $100.00.
});

test("a quote's checks don't stay as they were once the app has saved the quote", async () => {
  const at = await salesOrderDesk();
  // One cabinet at $189 without shipping, so adding $50 of shipping later gives the expected total
  // of 239.
  const cabinet = zohoLine("71", zohoItem("4001", "B15", 5, { rate: 189 }));
  at.service.zoho.of(Documents).change("quotes", "501", { line_items: [cabinet] });
  at.app.documents.quotes.refreshSelected();
  await pass(2);
  at.press("checkSalesOrder");
  await pass(2);
  // Makes sure that the check saw the quote without shipping. Otherwise the edit below couldn't
  // make it outdated.
  expect(at.review.issues.map(({ summary }) => summary)).toContain("The order is delivered for nothing.");
  at.press("editSelected");
  await pass(2);
  at.press("updateRecordCharge", "shipping", "50");
  at.press("saveEdit");
  await pass(3);
  at.press("leaveEdit");
  await pass(10);
  expect(at.toasts).toContain("Quote saved");
  expect(String(at.app.documents.quotes.selected?.total)).toBe("239");
  const { review, notice } = at.section;
  // Either the new total, or a notice that the quote has changed since the check.
  expect(JSON.stringify([review, notice])).toMatch(/\$239\.00|has changed/);
});

test("an invoice with a deposit and a payment says where all of the money came from", async () => {
  const at = await desk(200, [payment("9", 300, 0, part("1", 300))]); // $500 of the invoice was paid with a deposit.
  await at.look(1);
  const { applied, empty, notice } = at.payments();
  expect(applied.map(({ received }) => received)).toEqual(["Received $300.00"]);
  // Either text may carry the explanation, so both are searched together.
  expect(`${empty} ${notice}`).toMatch(/credit|deposit/i);
});

test("an invoice still explains its balance once the payments have been synced again", async () => {
  const at = await desk(800, [payment("9", 700, 0, part("1", 100), part("2", 600))]);
  const explained = () => [at.payments().applied[0]?.details, at.payments().empty];
  // $1,000 − $800 leaves $200 to explain: $100 from PAY-9 and $100 from elsewhere. The $600 that
  // PAY-9 gives to INV-2 mustn't count here.
  const whole = [expect.stringContaining("$100.00 of it here"), expect.stringContaining("$100.00 more was taken off")];
  expect(explained()).toEqual(whole);
  await at.look(90);
  expect(explained()).toEqual(whole);
});

test("a new quote made from an old one says where a cabinet costs more by now", async () => {
  const at = await desk(1000, []);
  // Only the quote's line is cheaper. The catalog stays at $100, so the new quote keeps $90.00 and
  // has to mention the other price.
  const line = { ...zohoLine("71", BASE), rate: 90, item_total: 90 };
  at.documents.change("quotes", "501", { line_items: [line], sub_total: 90, total: 90 });
  await at.go("quotes", "501");
  at.press("addSelectedToQuote");
  await pass(5);
  expect(at.state().quote?.lines).toMatchObject([{ rate: "90.00", otherRate: "Catalog: $100.00" }]);
});

test("a payment for two invoices says how much of it each has", async () => {
  const at = await desk(900, [payment("9", 700, 0, part("1", 100), part("2", 600))]);
  await at.look(1);
  // The total comes first and the balance second: $1,000 less the $100 part, not less the whole
  // $700.
  expect(at.detail().metrics.map(({ value }) => value)).toEqual(["$1,000.00", "$900.00"]);
  expect(JSON.stringify(at.payments().applied)).toContain("$100.00");
});

test("a check that has bounced is gone, also beside a payment for several invoices", async () => {
  const shared = payment("9", 700, 0, part("1", 100), part("2", 600));
  // The app reads a list of this length in full only once a week.
  const others = Array.from({ length: 2_000 }, (_, place) =>
    zohoDocument("paymentsReceived", `${5_000 + place}`, { customer_id: "202", customer_name: "Bob Lee" }),
  );
  const at = await desk(850, [shared, payment("10", 50, 0, part("1", 50)), ...others]);
  expect(at.payments().applied).toHaveLength(2);
  // Undoes PAY-10: the balance rises from $850 by its $50, and the payment disappears from the
  // list. As 45 minutes are far less than a week, its absence has to be noticed without the
  // regular full reading.
  at.documents.change("invoices", "1", { balance: 900 });
  at.documents.set("paymentsReceived", [shared, ...others]);
  await at.look(45);
  expect(at.detail().metrics[1]?.value).toBe("$900.00");
  expect(at.payments().applied.map(({ number }) => number)).toEqual(["PAY-9"]);
});

test("details that are copied while the quote is being saved are the saved ones, or the person is told", async () => {
  const at = await desk(1000, []);
  await at.makeThree();
  at.press("copySelection");
  // Taken before the wait, because a later toast would take its place.
  const told = at.toasts.at(-1);
  await pass(20);
  expect(`${at.copied.at(-1)} ${told}`).toMatch(/300\.00|sav/);
});

test("the pane of a record that is being saved doesn't pass off what it was as what it is", async () => {
  const at = await desk(1000, []);
  await at.makeThree();
  const { metrics, refreshing, freshness } = at.detail();
  // The old total may stay in sight if the pane is refreshing, or if its freshness text or a
  // waiting message mentions the save.
  const isSaid = refreshing || /sav/i.test(`${freshness} ${at.waiting().join()}`);
  expect(metrics[0]?.value === "$300.00" || isSaid).toBe(true);
});

test("the second of two payments counts with the first, whose save is still under way", async () => {
  const at = await desk(189, [payment("9", 100, 100), payment("10", 150, 150)]);
  await at.applyFirst();
  at.press("editInvoicePayment", "10", "1");
  await pass(15);
  const { form } = at.app.editors.current.payment;
  const { editor } = at.state();
  if (!form || editor?.editor !== "payment") throw new Error("The editor is closed.");
  // $189 − $100 of PAY-9 leaves $89, which also caps what PAY-10 can apply, though it has $150.
  // Ignoring the pending save would give "owes $189.00" and 150.00.
  expect(editor.payment?.invoices).toMatchObject([{ note: "owes $89.00", applied: "89.00" }]);
});

test("an invoice that is opened while a payment of it is being saved isn't opened as unpaid", async () => {
  // The invoice starts out wholly unpaid, so only the pending payment of $100 can block its
  // editor.
  const at = await desk(1000, [payment("9", 100, 100)]);
  await at.applyFirst();
  at.press("editSelected");
  await pass(15);
  // If the editor weren't blocked, the user could type and only Save would fail.
  expect(at.state().editor).toMatchObject({ blocked: expect.stringContaining("has been settled") });
});

// Bob's save takes 40 s, while each test is done well before that. An action that waited for his
// save would therefore miss its deadline and fail.
describe("while Bob Lee's quote is being saved, whatever concerns Ann Smith is as quick as ever:", () => {
  test("her payment link is copied", async () => {
    const at = await desk(900, []);
    await at.makeThree("503", 40);
    await at.go("quotes", "501");
    at.press("copyPaymentLink", at.app.paymentLinks.known.latest("501")?.links[0]?.id ?? "");
    await pass(5); // Takes 1 s if no save is pending.
    expect(at.copied).toEqual([expect.stringContaining("https://")]);
  });

  test("a payment link is made", async () => {
    const at = await desk(900, []);
    await at.makeThree("503", 40);
    await at.go("quotes", "501");
    at.press("beginPaymentRequest");
    at.press("setPaymentAmount", "501", "20");
    at.press("requestPayment", "501");
    await pass(5);
    expect(at.copied).toEqual([expect.stringContaining("https://")]);
  });

  test("her quote is created, though the answer is lost", async () => {
    const at = await desk(900, []);
    await at.makeThree("503", 40);
    await at.go("items", "B15");
    at.press("toggleQuoteComposer");
    at.press("addSelectedToQuote");
    await at.go("customers", "Ann");
    at.press("addSelectedToQuote");
    await pass(2);
    // The estimate is created in Zoho but its response is lost, so the app has to find out by
    // itself that the quote exists, and within 5 s.
    at.service.next(`${ZOHO_WRITE}?path=estimates`, { answer: "dropped", landed: true });
    at.press("createOrOpenQuoteDraft");
    await pass(5);
    expect(at.app.quote.state.createdEstimate).not.toBeNull();
  });

  test("an editor says which invoices her payment can be applied to", async () => {
    const at = await desk(900, [payment("9", 100, 100)]);
    await at.makeThree("503", 40);
    await at.go("invoices", "INV-1");
    at.press("editInvoicePayment", "9", "1");
    await pass(5);
    // PAY-9 isn't applied to anything yet, so the full balance of $900 is still owed.
    expect(at.state().editor).toMatchObject({ payment: { invoices: [{ note: "owes $900.00" }] } });
  });
});

test("a customer whose phone number is being saved can be chosen for a quote at once", async () => {
  const at = await desk(900, []);
  await at.go("customers", "Ann");
  at.press("editSelected");
  await pass(2);
  at.press("updateCustomerEdit", "phone", "614 555 0199");
  await at.save(SAVE_CUSTOMER, 40);
  at.press("addSelectedToQuote");
  await pass(5);
  expect(at.app.quote.draft.customer?.name).toBe("Ann Smith");
});

test("a check that a colleague has just entered isn't called a credit once the invoices have been synced", async () => {
  const at = await desk(900, []); // $100 of the invoice was paid with a deposit.
  await pass(60);
  at.documents.change("invoices", "1", { balance: 300 });
  at.documents.add("paymentsReceived", payment("9", 600, 0, part("1", 600)));
  // The selected list is that of the invoices, so the payments aren't what is synced here. The app
  // has to notice by itself that the new balance needs PAY-9: $900 − $600 = $300.
  at.press("syncActiveMode");
  for (let minute = 0; minute < 10; minute += 1) {
    at.app.tick();
    await pass(60);
  }
  expect(at.state().documents?.detail?.metrics[1]?.value).toBe("$300.00");
  expect(at.payments().applied.map(({ number }) => number)).toEqual(["PAY-9"]);
});

test("a payment that the office has divided otherwise says what the invoice has of it by now", async () => {
  const at = await desk(900, [payment("9", 700, 0, part("1", 100), part("2", 600))]);
  expect(at.payments().applied[0]?.details).toContain("$100.00 of it here");
  at.documents.change("invoices", "1", { balance: 700 });
  at.documents.change("invoices", "2", { balance: 600 });
  // The payment still adds up to $700, but INV-1 now has $300 of it and INV-2 $400. The balances
  // changed above match: $700 and $600.
  at.documents.change("paymentsReceived", "9", { invoices: [part("1", 300), part("2", 400)] });
  at.press("refreshSelected");
  for (let minute = 0; minute < 10; minute += 1) {
    at.app.tick();
    await pass(60);
  }
  expect(at.state().documents?.detail?.metrics[1]?.value).toBe("$700.00");
  // Outdated payments would give "$100.00 of it here" and "$200.00 more was taken off by a credit, a deposit or a
  // write-off."
  const { applied, empty } = at.payments();
  // The $300 from PAY-9 explains the whole difference between $1,000 and $700, so `empty` has to
  // be null.
  expect([applied[0]?.details, empty]).toEqual([expect.stringContaining("$300.00 of it here"), null]);
});

// `is` is both what is typed into the field and what the copied text has to contain after the
// save. It mustn't occur in the old record, or the check made during the save would fail.
test.each([
  {
    mode: "items",
    named: "B15",
    edit: "updateItemEdit",
    field: "rate",
    route: SAVE_ITEM,
    copy: "copyAll",
    is: "120.00",
  },
  {
    mode: "customers",
    named: "Ann",
    edit: "updateCustomerEdit",
    field: "email",
    route: SAVE_CUSTOMER,
    copy: "copyIdentifier",
    is: "120.00@mail.example",
  },
] as const)("what is copied of $mode during a save says so, and is copied again after it", async each => {
  const at = await desk(900, []);
  await at.go(each.mode, each.named);
  at.press("editSelected");
  await pass(2);
  at.press(each.edit, each.field, each.is);
  await at.save(each.route, 8);
  at.press(each.copy);
  await pass(0.5);
  expect([at.toasts.at(-1), at.copied.at(-1)]).toEqual([
    expect.stringContaining("from before your save"),
    expect.not.stringContaining(each.is),
  ]);
  // Nothing is pressed again: once the save is through, the app has to replace the copied text on
  // its own.
  await pass(20);
  expect(at.copied.at(-1)).toContain(each.is);
});

test("after a save that was refused, nobody is told that the quote's details are copied now", async () => {
  const at = await desk(900, []);
  await at.makeThree("501", 8);
  at.press("copySelection");
  await pass(0.5);
  expect(at.toasts.at(-1)).toBe("Quote details from before your save copied");
  // A colleague's change during the save is what gets it refused. The $100.00 that was copied
  // therefore stays right, and a second toast would wrongly suggest that the new details were
  // copied.
  at.documents.change("quotes", "501", { reference_number: "by a colleague" });
  await pass(20);
  expect(at.waiting()).toEqual(["Your changes to QT-501 weren't saved."]);
  expect(at.copied.at(-1)).toContain("$100.00");
  expect(at.toasts.at(-1)).not.toBe("Quote details copied");
});
