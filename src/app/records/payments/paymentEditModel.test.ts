/*
 * Runs the payment editor inside the app model against an in-memory service, and checks what is
 * sent as well as what the sheet and the lists show. PaymentEditing supplies the fixture, either
 * with the sheet already open or beside the lists, and the tests then type, save and wait until
 * requests settle. Colleagues are played by changing records behind inZoho, which the app has to
 * find out by reading. Answers can be held, dropped or refused, so a test fixes the order of a
 * save and the reads around it.
 */
import { describe, expect, onTestFinished, test, vi } from "vitest";
import { dec } from "../../../core/values/decimal";
import { lookUp } from "../../../testing/people/office";
import { annsPayment, PaymentEditing } from "../../../testing/people/paymentEditing";
import { MemoryService } from "../../../testing/service/memoryService";
import { READ_PAYMENT, SAVE_PAYMENT } from "../../../testing/service/records/payments";
import { INSUFFICIENT_SCOPE, Refusal } from "../../../testing/service/routes";
import { ZOHO } from "../../../testing/service/zoho/zoho";
import { Documents, zohoDocument } from "../../../testing/service/zoho/zohoDocuments";

/**
 * Number, balance and status of the invoices at the start. The payment is $300.00, of which
 * $200.00 is applied to INV-501 and $100.00 is unused.
 */
const INVOICES = ["INV-501 0 paid", "INV-502 100 sent", "INV-503 150 overdue"];
/** Invoices after $60 of the payment was moved from the first to the second. */
const MOVED = ["INV-501 60 partially_paid", "INV-502 40 partially_paid", "INV-503 150 overdue"];
/**
 * Amounts applied, by invoice ID. INV-501 drops from 200 to 140 and so owes 60; INV-502 gets 60 of
 * the 100 it owes and is left with 40. The total stays 200, so the unused $100.00 doesn't change.
 */
const MOVE = { 501: "140", 502: "60" };
const readsOf = (id: string) => `${ZOHO}?path=invoices/${id}`;

/** Waits until the app has reloaded everything that a save without a response may have changed. */
async function later(at: PaymentEditing): Promise<void> {
  const { invoices, paymentsReceived } = at.app.documents;
  // Rereads that wait on a timer don't start while the clock stands still, so it is moved by 100
  // ms until neither list is reading. Call stopTimers first, because vitest can't advance timers
  // that aren't faked.
  while (invoices.due.isReading || paymentsReceived.due.isReading) await vi.advanceTimersByTimeAsync(100);
}

/**
 * Syncs the invoices and returns when the sync has ended. This needs stopTimers too. Steps of 1 ms
 * let far less fake time pass than the steps in later, so a test can look at the lists between the
 * sync and the rereads.
 */
async function synced({ app: { documents } }: PaymentEditing): Promise<void> {
  documents.invoices.sync();
  while (documents.invoices.isSyncing) await vi.advanceTimersByTimeAsync(1);
}

function stopTimers(): void {
  // Date isn't in this list, so it goes on telling the real time while timeouts and performance
  // stand still.
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout", "performance"] });
  // Registered right away, so that real timers come back even if the test fails. Otherwise the
  // tests after it would wait on a clock that nobody moves.
  onTestFinished(() => void vi.useRealTimers());
}

test("money that is moved between invoices is confirmed, sent once, and shows in both lists at once", async () => {
  const at = await PaymentEditing.at();
  expect(at.payment).toMatchObject({ invoices: [{ label: "INV-501", note: "was $200.00", applied: "200.00" }] });
  at.apply(MOVE);
  expect(at.payment).toMatchObject({ unused: "$100.00", choices: [{ title: "INV-503 · 2026-01-05 · owes $150.00" }] });
  at.editor.save();
  expect(at.sheet).toMatchObject({ locked: true, confirmation: { amounts: { total: { old: "$200.00" } } } });
  // Asking for confirmation must not send anything yet.
  expect(at.saves).toEqual([]);
  at.editor.confirmSave();
  // A second confirmation, as from a double click, must not send a second save; the length of 1
  // below checks that.
  at.editor.confirmSave();
  await at.settled();
  expect(at.saves).toHaveLength(1);
  expect(at.saves[0]?.body.record).toMatchObject({ amounts: { confirmed: true } });
  // The test asks for no sync, so the new balances have to follow from the save itself.
  expect(at.listed).toEqual(MOVED);
  expect(at.document).toMatchObject({
    balance: dec("100"),
    applications: [{ number: "INV-501" }, { number: "INV-502", date: "2026-01-05", total: dec("100") }],
  });
  expect(at.sheet).toMatchObject({
    closeLabel: "Done",
    result: { text: "Saved in Zoho Books. Amount $300.00 · applied $200.00 · unused $100.00." },
  });
  expect(at.app.toast.text).toBe("Payment saved");
});

test("a note alone is saved without a question, and all else goes back as it was read", async () => {
  const at = await PaymentEditing.at();
  at.send.updatePaymentEdit("notes", "Cash in the drawer");
  at.editor.save();
  await at.settled();
  // The whole record is compared, so the amounts block that a confirmed save carries would fail
  // here. The application to invoice 501 goes back with its 200 although nobody touched it.
  expect(at.saves[0]?.body.record).toEqual({
    ...{ date: "2026-01-05", mode: "Check", reference: "", notes: "Cash in the drawer" },
    applications: [{ invoiceId: "501", applied: expect.objectContaining({ text: "200" }) }],
  });
  expect(at.listed).toEqual(INVOICES);
});

test("an unused payment opens from an invoice with as much as that owes", async () => {
  const at = await PaymentEditing.beside();
  // Payment 901 is already applied to INV-501, so it is listed there and not offered a second
  // time.
  expect(at.paymentsOf("501")).toMatchObject({ applied: [{ id: "901" }], offers: { available: [] } });
  const { available, invoiceID } = at.paymentsOf("502").offers;
  at.send.editInvoicePayment(available[0]?.id, invoiceID);
  await at.settled();
  // INV-502 owes 100 and the payment has 100 unused, so the suggested amount uses up both.
  expect(at.payment.invoices).toMatchObject([{}, { label: "INV-502", note: "owes $100.00", applied: "100.00" }]);
  await at.save();
  // Once saved, the invoice is one of the payment's own applications, so it no longer counts as
  // added.
  expect(at.payment.invoices).toMatchObject([{ isAdded: false }, { isAdded: false, applied: "100.00" }]);
  // 200 + 100 uses up the 300, which leaves nothing to show as unused and nothing to offer.
  expect(at.paymentsOf("502")).toMatchObject({ applied: [{ unused: null }], offers: { available: [] } });
});

test("an unused payment that somebody has left with other changes gets the invoice beside them", async () => {
  const at = await PaymentEditing.at();
  at.send.updatePaymentEdit("notes", "Cash in the drawer");
  // Leaving keeps the typed note. The next call must come back to that edit and add the invoice to
  // it, instead of starting with a fresh form.
  at.send.leaveEdit();
  at.send.editInvoicePayment("901", "502");
  await at.settled();
  expect(at.payment).toMatchObject({ notes: "Cash in the drawer", invoices: [{}, { label: "INV-502" }] });
});

test("an invoice that is paid in part shows no status that Books wouldn't give, and soon Books' own", async () => {
  const at = await PaymentEditing.at();
  // Both rereads are held, so the list first shows what the app works out by itself.
  const reads = ["502", "503"].map(id => at.service.hold(readsOf(id)));
  // The app hasn't read this earlier due date, so after the save it shows 100 − 40 = 60 as
  // partially_paid, and overdue only once the held read is answered. INV-503 was overdue before
  // and stays so at 150 − 30 = 120.
  at.inZoho.change("invoices", "502", { due_date: "2025-01-31" });
  at.apply({ 502: "40", 503: "30" });
  await at.save();
  expect(at.listed).toEqual(["INV-501 0 paid", "INV-502 60 partially_paid", "INV-503 120 overdue"]);
  for (const answer of reads) answer();
  await expect.poll(() => at.listed).toEqual(["INV-501 0 paid", "INV-502 60 overdue", "INV-503 120 overdue"]);
});

test("a deposit that can't be applied stays listed, and is offered until its sheet has said so, whatever is read after", async () => {
  const zoho = annsPayment();
  // The retainer invoice is what blocks this payment. The list offers it as usable at first; the
  // block becomes known when the sheet reads the payment itself.
  zoho.of(Documents).change("paymentsReceived", "901", { retainerinvoice_id: "77" });
  const at = await PaymentEditing.beside(new MemoryService(zoho));
  const offered = () => at.paymentsOf("502").offers.available.map(({ isLocked }) => !isLocked);
  expect(offered()).toEqual([true]);
  at.send.editInvoicePayment("901", "502");
  await at.settled();
  expect(at.sheet).toMatchObject({ locked: true, blocked: expect.stringContaining("retainer invoice") });
  at.editor.close();
  expect(offered()).toEqual([false]);
  // The payment is looked up, refreshed and looked up again, and none of this may undo the lock
  // that the sheet has found.
  await lookUp(at.app, "paymentsReceived");
  at.app.documents.paymentsReceived.refreshSelected();
  await lookUp(at.app, "paymentsReceived");
  expect([offered(), at.paymentsOf("502").empty]).toEqual([[false], "No payment received is applied to this invoice."]);

  at.inZoho.change("paymentsReceived", "901", { retainerinvoice_id: "" });
  // Opening the sheet reads the payment again, and that is what lifts the lock.
  await at.open();
  expect(offered()).toEqual([true]);
});

test("a payment that a colleague has used up is offered no more once its sheet has been opened", async () => {
  const at = await PaymentEditing.beside();
  at.inZoho.change("paymentsReceived", "901", { unused_amount: 0 });
  // The list still has the old unused amount, so the offer stands until the sheet reads the
  // payment.
  expect(at.paymentsOf("502").offers.available).toHaveLength(1);
  at.send.editInvoicePayment("901", "502");
  await at.settled();
  at.editor.close();
  // Nothing was saved here. The sheet's reading alone found 0 unused and passed it on to the list.
  expect([at.paymentsOf("502").offers.available, at.document?.balance]).toEqual([[], dec("0")]);
});

// INV-502 is switched to CAD below. The CAD payment matches it and is added; the EUR payment opens
// without the invoice, says why, and is not offered for it afterwards.
test.each([
  { currency_code: "CAD", added: ["INV-502"], message: null, after: ["Unused CA$50.00"] },
  { currency_code: "EUR", added: [], message: expect.stringContaining("is in EUR, and INV-502 is in CAD"), after: [] },
])(
  "a foreign payment is read before any of it is applied: one in $currency_code",
  async ({ currency_code, ...then }) => {
    const zoho = annsPayment();
    const foreign = { currency_code, date: "2025-12-01", amount: 50, unused_amount: 50 };
    const documents = zoho.of(Documents);
    documents.set("paymentsReceived", [
      ...documents.all("paymentsReceived"),
      zohoDocument("paymentsReceived", "902", foreign),
    ]);
    documents.change("invoices", "502", { currency_code: "CAD" });
    const at = await PaymentEditing.beside(new MemoryService(zoho));
    const offeredTo = (id: string) => at.paymentsOf(id).offers.available.map(({ unused }) => unused);
    // The list doesn't know the currency of payment 902 yet, so its amount has no symbol. After
    // the sheet has read it, the CAD case shows CA$50.00.
    expect([offeredTo("502"), offeredTo("503")]).toEqual([["Unused 50.00"], ["Unused $100.00"]]);

    at.send.editInvoicePayment("902", "502");
    await at.settled();
    expect(at.payment.invoices.map(({ label }) => label)).toEqual(then.added);
    expect(at.sheet.message).toEqual(then.message);
    at.editor.close();
    await lookUp(at.app, "paymentsReceived");
    expect([offeredTo("502"), offeredTo("503")]).toEqual([then.after, ["Unused $100.00"]]);
  },
);

describe("a save that fails", () => {
  test("because somebody else changed the payment overwrites nothing, and Reopen keeps what was typed over theirs", async () => {
    const at = await PaymentEditing.at();
    // The change comes after the form was read, so the save is based on a payment that no longer
    // exists in that state.
    at.inZoho.change("paymentsReceived", "901", { payment_mode: "Cash" });
    at.apply(MOVE);
    await at.save();
    expect(at.sheet).toMatchObject({
      locked: true,
      showReopen: true,
      message: expect.stringContaining("changed in Zoho"),
    });
    // No money may have moved, neither in the app's list nor in Zoho, where INV-502 still owes
    // 100.
    expect([at.listed, at.inZoho.find("invoices", "502")?.balance]).toEqual([INVOICES, 100]);
    at.editor.reopen();
    await at.settled();
    // The merge takes Cash from the colleague, and the 140 and the added invoice from the user.
    expect(at.payment).toMatchObject({ mode: "Cash", invoices: [{ applied: "140" }, { isAdded: true }] });
    expect(at.sheet.message).toContain("changed since you began to edit it: the payment mode.");
    await at.save();
    expect(at.inZoho.find("paymentsReceived", "901")).toMatchObject({ payment_mode: "Cash" });
    expect(at.payment.invoices).toMatchObject([{ applied: "140.00" }, { isAdded: false, applied: "60.00" }]);
  });

  test.each([
    ["a colleague's change", (at: PaymentEditing) => at.editor.reopen()],
    [
      "a walk to the demo",
      (at: PaymentEditing) => {
        // The way back has to be fetched before the reset and is called after it.
        const openAgain = at.editor.resumption;
        at.editor.reset();
        openAgain?.();
      },
    ],
  ])("or is broken off leaves the amounts that use up the payment as they are after %s", async (_, comeBack) => {
    const at = await PaymentEditing.at();
    at.apply({ 502: "12.50" });
    // INV-503 is suggested what is left of the payment: 300 − 200 − 12.50 = 87.50, which is less
    // than the 150 it owes.
    at.send.addPaymentInvoice("503");
    at.inZoho.change("paymentsReceived", "901", { payment_mode: "Cash" });
    await at.save();
    comeBack(at);
    await at.settled();
    // The end of this reading can renew suggested amounts, so comparing earlier would miss a
    // change to the 87.50.
    await expect.poll(() => at.editor.isReadingInvoices).toBe(false);
    expect(at.payment.invoices.map(({ applied }) => applied)).toEqual(["200.00", "12.50", "87.50"]);
  });

  test.each([
    { what: "landed", landed: true, lists: MOVED },
    { what: "didn't land", landed: false, lists: INVOICES },
  ])("without an answer marks its records until they say that it $what", async ({ landed, lists }) => {
    const at = await PaymentEditing.at();
    stopTimers();
    // The app gets no answer either way; landed decides whether the service has carried out the
    // save nevertheless.
    at.service.next(SAVE_PAYMENT, { answer: "dropped", landed });
    // The first reread of INV-502 fails as well, so its mark outlasts the first round of reads
    // while INV-503 gets its offer back.
    at.service.next(readsOf("502"), { answer: "dropped" });
    at.apply(MOVE);
    await at.save();
    expect(at.sheet).toMatchObject({
      locked: true,
      showReopen: true,
      message: expect.stringContaining("couldn't tell"),
    });
    expect(at.saves).toHaveLength(1);
    at.editor.close();
    expect(at.paymentsOf("502").offers.unconfirmed).toBe(
      "A payment save may have changed this invoice. Tessan is reading it again before offering payments to apply.",
    );
    // INV-503 had no part in the save, but the payment did. How much of it is unused is uncertain,
    // so it isn't offered here either.
    expect(at.paymentsOf("503")).toMatchObject({
      empty: "No payment received is applied to this invoice.",
      offers: { available: [], unconfirmed: expect.stringContaining("may have changed PAY-901") },
    });
    await later(at);
    expect(at.paymentsOf("502").offers).toMatchObject({
      available: [],
      unconfirmed:
        "A payment save may have changed this invoice. The Plandrel could not be reached. Refresh the invoice to see what it owes.",
    });
    expect(at.paymentsOf("503").offers).toMatchObject({ available: [{ id: "901" }], unconfirmed: null });
    // This time the read of INV-502 is answered, which clears its mark and shows whether the save
    // landed: 60 and 40 owed if it did, the balances from the start if not.
    await at.open();
    await later(at);
    expect(at.paymentsOf("502").offers.unconfirmed).toBeNull();
    expect(at.listed).toEqual(lists);
  });

  test("without an answer isn't a colleague's who took an invoice off the payment", async () => {
    const at = await PaymentEditing.at();
    at.service.next(SAVE_PAYMENT, { answer: "dropped", landed: true });
    // An amount of 0 takes INV-501 off the payment. After reopening, its absence must be
    // recognized as the user's own change and not reported as somebody else's.
    at.apply({ 501: "0" });
    await at.save();
    at.editor.reopen();
    await at.settled();
    expect(at.sheet).toMatchObject({ message: null, result: { text: "Zoho has the changes that you made." } });
  });

  test("without an answer may land after the invoices have been synced", async () => {
    stopTimers(); // Before the first request, or the request limiter would wait for the real clock.
    let hasBegun = false;
    // Starting up waits on the faked timers, so awaiting it directly would hang. The loop moves
    // the clock until the promise settles; finally ends the loop after a failure too, and the
    // await below then throws the error.
    const beginning = PaymentEditing.at().finally(() => {
      hasBegun = true;
    });
    while (!hasBegun) await vi.advanceTimersByTimeAsync(100);
    const at = await beginning;
    at.service.next(SAVE_PAYMENT, { answer: "dropped" });
    at.apply(MOVE);
    await at.save();
    await synced(at);
    expect(at.listed).toEqual(INVOICES);
    // Imitates the save taking effect only after the sync: 100 − 60 = 40. The sync's older balance
    // must not have ended the wait for a reread.
    at.inZoho.change("invoices", "502", { balance: 40, status: "partially_paid" });
    await later(at);
    expect(at.listed).toContain("INV-502 40 partially_paid");
  });

  test("because it was refused can be mended and sent again", async () => {
    const at = await PaymentEditing.at();
    // The app still believes that INV-502 owes 100, so its own check lets the 60 through and the
    // refusal comes from the service.
    at.inZoho.change("invoices", "502", { balance: 20 });
    at.apply(MOVE);
    await at.save();
    expect(at.sheet).toMatchObject({ locked: false, showReopen: false, message: "INV-502 owes less than that." });
    // The refusal leads to a reread, after which the form itself reports that 60 is more than the
    // 20 owed and blocks saving until the amount is lowered.
    await expect.poll(() => at.payment.invoices[1]?.note).toBe("owes $20.00");
    expect(at.sheet).toMatchObject({ saveDisabled: true, problem: expect.stringContaining("INV-502 owes 20.00") });
    at.apply({ 502: "20" });
    await at.save();
    expect(at.sheet.result?.text).toContain("Saved in Zoho Books.");
  });

  test("before it is sent, since a sync says that the invoice was paid, leads back to the form", async () => {
    const at = await PaymentEditing.at();
    at.apply(MOVE);
    at.editor.save();
    // The invoice is paid between the question and the confirmation. Confirming has to check the
    // form again, or 60 would be sent for an invoice that owes nothing.
    at.inZoho.change("invoices", "502", { balance: 0, status: "paid" });
    stopTimers();
    await synced(at);
    at.editor.confirmSave();
    expect(at.sheet).toMatchObject({ confirmation: null, problem: expect.stringContaining("INV-502 owes 0.00") });
    expect(at.saves).toEqual([]);
  });
});

describe("what an invoice owes is right after a save", () => {
  test("during which it was read", async () => {
    const at = await PaymentEditing.at();
    // The save stays unanswered while INV-503 is refreshed below. Whatever that read brings, the
    // 30 must be taken off once: 150 − 30 = 120.
    const answer = at.service.hold(SAVE_PAYMENT);
    at.apply({ 503: "30" });
    at.editor.save();
    at.editor.confirmSave();
    await expect.poll(() => at.saves).toHaveLength(1);
    at.app.documents.invoices.selectByID("503");
    at.app.documents.invoices.refreshSelected();
    answer();
    await at.settled();
    expect(at.listed).toContain("INV-503 120 overdue");
  });

  test("when somebody else had paid some of it since it was in sight", async () => {
    const at = await PaymentEditing.beside();
    await lookUp(at.app, "invoices", "502");
    await lookUp(at.app, "paymentsReceived");
    // The app had the invoice at 100 before this. The save has to be reckoned from the synced
    // balance, 40 − 10 = 30, and not from the older one.
    at.inZoho.change("invoices", "502", { balance: 40, status: "partially_paid" });
    stopTimers();
    await synced(at);
    await at.open();
    at.apply({ 502: "10" });
    await at.save();
    expect(at.listed).toContain("INV-502 30 partially_paid");
  });

  test("that ends before the first sync that brings it", async () => {
    const zoho = annsPayment();
    const invoices = zoho.of(Documents).all("invoices");
    // The app starts without invoices, so the save concerns one that its list doesn't have yet.
    zoho.of(Documents).set("invoices", []);
    const at = await PaymentEditing.beside(new MemoryService(zoho));
    at.inZoho.set("invoices", invoices);
    // The first page is held until the save is over. INV-501 must then appear with the 200 − 140 =
    // 60 that the save left open.
    const page = at.service.hold(`${ZOHO}?path=invoices`);
    at.app.documents.invoices.sync();
    await at.open();
    at.apply({ 501: "140" });
    await at.save();
    page();
    await expect.poll(() => at.listed).toContain("INV-501 60 partially_paid");
  });
});

test("the invoices to choose from are the customer's of this moment, not of the last sync", async () => {
  const at = await PaymentEditing.beside();
  at.inZoho.change("invoices", "502", { balance: 40, status: "partially_paid" });
  at.inZoho.add("invoices", zohoDocument("invoices", "504", { total: 900, balance: 900, status: "sent" }));
  // Holding the customer's invoices shows the sheet in between: the payment can be edited, the
  // amount rests on the 100 from the panel, and there are no choices yet.
  const invoices = at.service.hold(`${ZOHO}?path=invoices`);
  at.send.editInvoicePayment("901", "502");
  await at.settled();
  expect(at.sheet.locked).toBe(false);
  expect(at.payment).toMatchObject({
    ...{ invoices: [{}, { note: "added", applied: "100.00" }] },
    ...{ choices: [], choicesNote: "Reading the invoices…" },
  });
  invoices();
  // With the answer, the suggestion falls from 100.00 to the 40.00 that INV-502 really owes.
  await expect.poll(() => at.payment.invoices[1]).toMatchObject({ note: "owes $40.00", applied: "40.00" });
  // Taking the invoice off puts it back among the choices, next to INV-504, which the panel's last
  // sync didn't have.
  at.send.removePaymentInvoice("502");
  await expect
    .poll(() => at.payment.choices.map(({ title }) => title))
    .toEqual([
      expect.stringMatching(/INV-504.*owes \$900.00/),
      expect.stringMatching(/INV-503.*owes \$150.00/),
      expect.stringMatching(/INV-502.*owes \$40.00/),
    ]);
});

test("marks of one organization never reach the demo", async () => {
  const at = await PaymentEditing.at();
  at.service.next(SAVE_PAYMENT, { answer: "dropped" });
  // Keeps the reread of the payment under way while the app switches to the demo, so its answer
  // arrives when other records are on show.
  const answer = at.service.hold(`${ZOHO}?path=customerpayments/901`);
  at.apply(MOVE);
  at.editor.save();
  at.editor.confirmSave();
  await expect.poll(() => at.app.documents.paymentsReceived.due.isReading).toBe(true);
  at.editor.reset();
  at.app.connection.useDemo();
  answer();
  await at.settled();
  const { records } = at.app.documents.invoices;
  // Neither the unanswered save nor the late answer may mark a demo invoice as unconfirmed.
  expect(records.map(({ id }) => at.paymentsOf(id).offers.unconfirmed)).toEqual([null, null, null]);
});

test("whoever may not edit payments is told so once", async () => {
  const at = await PaymentEditing.beside();
  at.service.always(READ_PAYMENT, { answer: new Refusal(403, {}, INSUFFICIENT_SCOPE.headers) });
  await at.open();
  const why = "This Plandrel sign-in can't edit payments.";
  expect(at.sheet).toMatchObject({ blocker: expect.stringContaining(why), message: null, showReopen: false });
  at.editor.close();
  await at.open();
  // The second opening must rely on the refusal already received instead of asking again.
  expect(at.service.askedOf(READ_PAYMENT)).toHaveLength(1);
});

test("in the demo a payment is moved on this computer alone", async () => {
  const at = await PaymentEditing.beside();
  at.app.connection.useDemo();
  // Counted after the switch to the demo and compared at the end, so that any request in between
  // fails the test.
  const asked = at.service.asked.length;
  at.app.search.search("003", "paymentsReceived");
  await at.open();
  expect(at.payment.choices).toEqual([]);
  // The part after the dot is the invoice ID. 600 is more than the payment of 298.50, so the save
  // stops at the form's own check.
  at.send.updatePaymentEdit("applied.503", "600");
  await at.save();
  expect(at.sheet.problem).toBe("The amounts applied add up to more than the payment.");
  at.send.updatePaymentEdit("applied.503", "298.50");
  await at.save();
  expect(at.sheet.result?.text).toContain("Nothing was sent to Zoho Books. Amount $298.50 · applied $298.50");
  at.editor.close();
  await at.open();
  // The demo's save is kept in the app's own list, where reopening finds it.
  expect(at.payment).toMatchObject({ invoices: [{ applied: "298.50" }], unused: "$0.00" });
  expect(at.listed).toContainEqual(expect.stringMatching(/^INV-003 250 /));
  expect(at.service.asked).toHaveLength(asked);
});
