/*
 * Tests how the editor of a record saves: what it sends, what it asks the user to confirm, and
 * what the panel shows afterwards. Editing.at starts with the editor open, while Editing.beside
 * leaves time to change the record in Zoho first and open it then. The service can be told to
 * refuse, drop or hold back the next answer, and the tests compare three places: the editor's
 * sheet, the record in Zoho and the record in the panel. A save whose outcome is unknown locks the
 * editor until it is reopened, and new amounts are sent only once they are confirmed.
 */
import { describe, expect, onTestFinished, test, vi } from "vitest";
import { catalogOf } from "../../../core/catalog/catalog";
import { BY_BOOKS } from "../../../core/records/documents/amountChanges";
import { type EditedKind, RecordKind } from "../../../core/records/recordKind";
import { dec } from "../../../core/values/decimal";
import { type JSONObject, objectArray, objectValue } from "../../../core/values/json";
import { DANA, EDITED, Editing, LEE } from "../../../testing/people/editing";
import { atRest, lookUp } from "../../../testing/people/office";
import { signedInFiles } from "../../../testing/people/signedIn";
import { item } from "../../../testing/records/items";
import { SAM } from "../../../testing/service/account";
import type { Fault } from "../../../testing/service/faults";
import { connectionWith } from "../../../testing/service/plandrel";
import { recordRow } from "../../../testing/service/records/recordRow";
import { readRoute, SALESPEOPLE, saveRoute } from "../../../testing/service/records/records";
import { INSUFFICIENT_SCOPE, Refusal } from "../../../testing/service/routes";
import { ZOHO, ZohoRecords, zohoItem } from "../../../testing/service/zoho/zoho";
import { Books } from "../../../testing/service/zoho/zohoBooks";
import type { AppModel } from "../../appModel";
import { panelState } from "../../panel/panelState";

/**
 * The save reaches Zoho, but its answer gets lost. A dropped answer without landed leaves Zoho as
 * it was. The editor can't tell these two apart.
 */
const LOST = { answer: "dropped", landed: true } as const;
const DOUBT =
  "Tessan couldn't tell whether the changes were saved. Reopen the quote to see what Zoho has before saving again.";

// Until something is typed there is nothing to save, so Save is disabled and the editor closes
// with "Cancel". After the save it is disabled again, and the button says "Done".
test.each(EDITED)("a new reference of a %s is saved at once, and shows in the panel", async kind => {
  const at = await Editing.at(kind);
  expect(at.sheet).toMatchObject({ locked: false, saveDisabled: true, closeLabel: "Cancel" });
  at.type("reference", "Laundry");
  await at.save();
  expect(at.sheet).toMatchObject({
    result: { text: expect.stringMatching(/^Saved in Zoho Books\./) },
    ...{ message: null, saveDisabled: true, closeLabel: "Done" },
  });
  expect([at.saves.length, at.inZoho.reference_number, at.shown?.reference]).toEqual([1, "Laundry", "Laundry"]);
  expect(at.toasts).toEqual([expect.stringMatching(/ saved$/)]);
});

// Such records hold values that the editor wouldn't accept if they were typed now. They must still
// open, and a save must send them back untouched.
describe("a record that is older than the rules", () => {
  // LONG has 10,000 characters. CONTROLS has a line break, which a reference typed in the editor
  // can't have.
  const [LONG, CONTROLS] = ["Cash only\n".repeat(1000), "PO 7\nPO 8"];
  const item = { item_id: 4001, sku: "B15", name: "Base\n15", unit: " ", description: LONG, quantity: 0.12345678 };
  const tax = { tax_id: 982000000557028, tax_name: "VAT", tax_percentage: 12.5, discount: "3.00%" };
  // The rate is negative and has six decimals, and the line total isn't what the rate and quantity
  // give. If the editor calculated or rounded it again, the comparison with the old lines would
  // fail.
  const amount = { line_item_id: 601, item_id: 4001, rate: -120.123456, item_total: -116.52, ...tax };
  // Builds members that are blank, missing, null, too long or not a date. Kinds whose lines have
  // items also get a header line and a second item line. The others get two plain amounts, the
  // second with a line break in its description.
  const odd = (kind: EditedKind) => ({
    ...{ date: " ", due_date: "soon", expiry_date: undefined, shipment_date: null, notes: undefined, terms: LONG },
    reference_number: CONTROLS,
    billing_address: { address: "Suite 125,\nMcMillan Avenue", state: "CA ".repeat(100), zip: 94134, fax: "+86" },
    shipping_address: undefined,
    ...{ discount: "12.345%", shipping_charge: -5, adjustment: "-0.50", adjustment_description: " " },
    line_items: RecordKind.linesHaveItems(kind)
      ? [
          { line_item_id: 600, line_item_category: "header" },
          { ...amount, ...item },
          { ...item, ...amount, rate: 5 },
        ]
      : [amount, { ...amount, description: CONTROLS }],
  });

  test.each(EDITED)("takes one change of a %s, and keeps all else", async kind => {
    const at = await Editing.beside(kind);
    at.changeInZoho(odd(kind));
    // Taken after the odd values are in place, so it is these that have to be the same after the
    // save.
    const before = at.inZoho;
    await at.open();
    expect(at.sheet).toMatchObject({ locked: false, problem: null, saveDisabled: true });
    at.type("billing.city", "San Francisco");
    await at.save();
    // The city is the one member that is added. The street with its line break, the 300-character
    // state and the fax stay.
    const billing_address = { ...objectValue(before.billing_address), city: "San Francisco" };
    expect([at.sheet.message, at.inZoho]).toEqual([null, { ...before, billing_address }]);
    // Index 1 is a line with an amount for all kinds: where there is a header, it takes index 0.
    at.typeLine(1, "description", "Oak");
    await at.save();
    await at.confirm();
    const line_items = objectArray(before.line_items)?.with(1, {
      ...objectArray(before.line_items)?.[1],
      description: "Oak",
    });
    expect([at.sheet.message, at.inZoho.line_items]).toEqual([null, line_items]);
  });

  test("is held to them where somebody changes it", async () => {
    const at = await Editing.beside("quote");
    at.changeInZoho(odd("quote"));
    await at.open();
    // The old reference has a line break as well and did no harm while untouched. Adding a full
    // stop makes it a changed value, and that is checked.
    at.type("reference", `${CONTROLS}.`);
    expect(at.sheet).toMatchObject({ saveDisabled: true, problem: expect.stringContaining("Reference can't have") });
  });
});

// The first line goes from 1 × $100 to 2 × $100. With the other line's $50, the subtotal goes from
// $150 to $250.
test("new amounts that are owed are sent once the person has seen them, as they were shown", async () => {
  const at = await Editing.at("invoice");
  at.typeLine(0, "quantity", "2");
  await at.save();
  expect(at.sheet.confirmation?.amounts).toEqual({
    rows: [{ label: "Line 1: B15 · Cabinet B15", old: "$100.00", new: "$200.00" }],
    empty: null,
    spoken: "Line 1: B15 · Cabinet B15: from $100.00 to $200.00. Subtotal before tax: from $150.00 to $250.00.",
    total: { label: "Subtotal before tax", old: "$150.00", new: "$250.00" },
  });
  // Typing while the amounts are waiting for confirmation withdraws the question, so confirming
  // now sends nothing. The user has to press Save again and see the amounts anew.
  at.type("notes", "Call first");
  await at.confirm();
  expect([at.sheet.confirmation, at.saves.length]).toEqual([null, 0]);
  await at.save();
  await at.confirm();
  expect(at.saves).toMatchObject([{ body: { record: { amounts: { confirmed: true } } } }]);
  expect(at.sheet.result?.text).toBe("Saved in Zoho Books. Total $250.00 · balance $250.00.");
});

// The service's results for two of an item at $100: 10% off 200 is 180, 10 off 200 is 190, and 200
// with 25% tax included is 200 / 1.25 = 160. The editor doesn't calculate these itself but says
// that Books will.
test.each<[what: string, line: JSONObject, record: JSONObject, total: string]>([
  ["a discount of its own", { discount: "10%", discount_amount: 10, item_total: 90 }, {}, "$180.00"],
  ["an amount off", { discount: 10, discount_amount: 10, item_total: 90 }, {}, "$190.00"],
  ["a rate with the tax", { tax_percentage: 25, item_total: 80 }, { is_inclusive_tax: true }, "$160.00"],
])("what Books makes of a line with %s is left to Books", async (_what, line, record, total) => {
  const at = await Editing.beside("invoice");
  const [base] = objectArray(at.inZoho.line_items) ?? [];
  // The invoice is cut down to this one line, so its amount is the subtotal, total and balance as
  // well.
  const amount = line.item_total;
  at.changeInZoho({ ...record, line_items: [{ ...base, ...line }], sub_total: amount, total: amount, balance: amount });
  await at.open();
  at.typeLine(0, "quantity", "2");
  expect(at.record.lines[0]?.amount).toBe("By Books");
  await at.save();
  const old = `$${amount}.00`;
  expect(at.sheet.confirmation?.amounts).toMatchObject({
    rows: [{ old, new: BY_BOOKS }],
    total: { old, new: BY_BOOKS },
  });
  // The user confirms without having seen a new figure. The actual total is known only from the
  // answer to the save.
  await at.confirm();
  expect(at.saves[0]?.body.record).toMatchObject({ amounts: { confirmed: true } });
  expect(at.sheet.result?.text).toBe(`Saved in Zoho Books. Total ${total} · balance ${total}.`);
  expect(at.record.lines[0]?.amount).toBe(total);
});

test.each([
  { kind: "quote", date: "expiry_date", late: "expired" },
  { kind: "invoice", date: "due_date", late: "overdue" },
] as const)(
  "a $kind that gets a later date isn't $late any more, wherever it is shown",
  async ({ kind, date, late }) => {
    const at = await Editing.beside(kind);
    at.changeInZoho({ status: late, [date]: "2020-01-31" });
    // Brings the late status into the list first, so that the test can see it go away.
    at.app.search.records.sync();
    await expect.poll(() => at.shown?.status).toBe(late);
    await at.open();
    at.type("dueDate", "2999-01-31");
    await at.save();
    const list = at.app.documents[RecordKind.documentKind(kind)];
    // Filters the list by each status in turn: the record must be gone from the late ones and be
    // found once among the sent ones.
    const listed = [late, "sent"].map(status => {
      list.statusFilter = status;
      return list.results.length;
    });
    expect([at.sheet.status?.label, at.shown?.status, listed]).toEqual(["Sent", "sent", [0, 1]]);
    // The other way round, a date in the past makes the record late again.
    at.type("dueDate", "2020-01-31");
    await at.save();
    expect(at.shown?.status).toBe(late);
  },
);

test("a section that somebody adds is a heading in the panel, also once Zoho has been asked again", async () => {
  const at = await Editing.at("quote");
  at.send.addRecordSection("header");
  at.typeLine(2, "name", "Kitchen");
  await at.save();
  // A heading has no quantity, rate or total, and offers no stock.
  const heading = { section: "header", name: "Kitchen", quantity: "", rate: "", total: "", mayShowStock: false };
  const rows = (app: AppModel) => panelState(app, "1.0.0", null).documents?.detail?.lines?.rows;
  expect(rows(at.app)).toMatchObject([{ section: null }, { section: null }, heading]);
  // The first check sees what the save left in the panel, this one what is read from Zoho
  // afterwards. Both must give the same rows.
  at.app.search.records.refreshSelected();
  await expect.poll(() => at.app.documents.quotes.isRefreshing).toBe(false);
  expect(rows(at.app)).toMatchObject([{ section: null }, { section: null }, heading]);
});

test("what an editor doesn't read of a quote is as Zoho has it soon after a save", async () => {
  const at = await Editing.beside("quote");
  // Puts both lines under the same header, which the panel shows as one heading above them.
  const cabinets = objectArray(at.inZoho.line_items)?.map(line => ({ ...line, header_name: "Kitchen" }));
  at.changeInZoho({ line_items: cabinets, customer_name: "Bob Jones", project_name: "Attic" });
  await at.open();
  at.typeLine(0, "quantity", "2");
  await at.save();
  // The customer and total are right as soon as the save is done. The project and the heading come
  // with a later read, which is why the next check polls. The lines then add up: 200 + 50 = 250.
  expect(at.shown).toMatchObject({ customer: "Bob Jones", total: dec("250") });
  const lines = [{ category: "header", name: "Kitchen" }, { total: dec("200") }, { total: dec("50") }];
  await expect.poll(() => at.shown).toMatchObject({ project: "Attic", total: dec("250"), lines });
});

test.each(["partially_paid", "overdue"])(
  "a payment that a colleague took meanwhile stands in the pane once the editor has read of it: %s",
  async status => {
    const at = await Editing.beside("invoice");
    if (status === "overdue") at.changeInZoho({ status });
    // Makes the panel read the invoice before the payment, so that it has an old balance to
    // correct.
    at.app.search.records.refreshSelected();
    await atRest(at.app);
    at.changeInZoho({ balance: 50, status });
    await at.open();
    // Opening is refused because of the payment, but what was read on the way must still reach the
    // panel.
    expect(at.sheet.blocked).toContain("has been settled");
    await expect.poll(() => at.shown).toMatchObject({ balance: dec("50"), status });
  },
);

test("a save whose answer was lost shows in the pane, also when nobody opens the record again", async () => {
  const at = await Editing.beside("invoice");
  at.app.search.records.refreshSelected();
  await atRest(at.app);
  await at.open();
  // Time stands still until the test moves it on, so the wait before the next read takes no real
  // time. Only the timers named here are replaced, and they are put back even if the test fails.
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout", "performance"] });
  onTestFinished(() => void vi.useRealTimers());
  at.typeLine(0, "quantity", "2");
  at.service.next(saveRoute("invoice"), LOST);
  await at.save();
  await at.confirm();
  // With the editor closed, nobody presses Reopen, so the new total can come only from a read that
  // the app starts by itself.
  at.send.closeEdit();
  const { invoices } = at.app.documents;
  // Moves on in steps of 100 ms until the list has nothing more to read.
  while (invoices.due.isReading) await vi.advanceTimersByTimeAsync(100);
  expect(at.shown).toMatchObject({ total: dec("250"), balance: dec("250") });
});

// The subtotal and total are shown, but no balance, although the record in Zoho still has one.
test("nobody owes what Zoho leaves a void invoice as its balance", async () => {
  const at = await Editing.beside("invoice");
  at.changeInZoho({ status: "void" });
  await at.open();
  expect(at.record.totals).toBe("Now: subtotal $150.00 · total $150.00.");
});

// Two kinds of failure are told apart. If it is certain that nothing was saved, isOver is set and
// the user can go on typing and save again. Otherwise the editor is locked until it is reopened,
// because a second save might repeat or overwrite something.
describe("a save that fails", () => {
  const changed = (at: Editing) => at.changeInZoho({ notes: "Second floor" });
  test.each<{
    what: string;
    fault?: Fault;
    meanwhile?: (at: Editing) => void;
    says: string;
    inZoho: string;
    isOver?: true;
  }>([
    {
      what: "whose connection drops",
      fault: LOST,
      says: `The Plandrel could not be reached. ${DOUBT}`,
      inZoho: "Laundry",
    },
    {
      what: "without a network",
      fault: { answer: "offline" },
      says: "Check your connection and try again.",
      inZoho: "Kitchen",
      isOver: true,
    },
    {
      what: "that a busy service leaves open",
      fault: { answer: new Refusal(503, { error: "Books is busy." }) },
      says: `Books is busy. ${DOUBT}`,
      inZoho: "Kitchen",
    },
    { what: "of a quote that changed meanwhile", meanwhile: changed, says: "changed in Zoho since", inZoho: "Kitchen" },
    {
      what: "that is refused",
      fault: { answer: new Refusal(400, { error: "The quote is locked." }) },
      says: "The quote is locked.",
      inZoho: "Kitchen",
      isOver: true,
    },
  ])("$what says so, and is sent once", async ({ fault, meanwhile, says, inZoho, isOver = false }) => {
    const at = await Editing.at("quote");
    at.type("reference", "Laundry");
    if (fault) at.service.next(saveRoute("quote"), fault);
    meanwhile?.(at);
    await at.save();
    expect(at.sheet).toMatchObject({
      ...{ message: expect.stringContaining(says), result: null },
      ...{ locked: !isOver, saveDisabled: !isOver, showReopen: !isOver },
    });
    // Whatever went wrong, the save was sent once, and no toast claims that it worked.
    expect([at.saves.length, at.inZoho.reference_number, at.toasts]).toEqual([1, inZoho, []]);
    expect(at.record.reference).toBe("Laundry");
    // Typing and saving again tells the two apart: a second request is sent only if the first
    // failure is over. In a locked editor "Pantry" isn't taken, as the reference after reopening
    // shows.
    at.type("reference", "Pantry");
    await at.save();
    expect(at.saves).toHaveLength(isOver ? 2 : 1);
    if (isOver) return;
    // Reopening reads the record again but keeps the "Laundry" that was typed, so it can be saved
    // without typing it anew.
    await at.reopen();
    expect([at.record.reference, at.sheet.locked]).toEqual(["Laundry", false]);
    await at.save();
    expect(at.inZoho.reference_number).toBe("Laundry");
  });
});

test("what is pressed twice or too late doubles and loses nothing", async () => {
  const at = await Editing.at("quote");
  const answer = at.service.hold(saveRoute("quote"));
  at.type("reference", "Laundry");
  // Reopening before the save and during it must not throw away the typed reference, and the
  // second press of Save must not send a second request.
  at.send.reopenEdit();
  at.send.saveEdit();
  at.send.saveEdit();
  at.send.reopenEdit();
  await expect.poll(() => at.saves.length).toBe(1);
  // While the save is under way there is a promise to wait for. It ends only after the answer has
  // come.
  const quit = at.app.editors.settled;
  expect([at.sheet.saving, quit]).toEqual([true, expect.any(Promise)]);
  answer();
  await quit;
  expect([at.saves.length, at.record.reference, at.sheet.result?.text]).toEqual([1, "Laundry", "Saved in Zoho Books."]);
});

test("a letter that came too late for a save that is refused goes with the next", async () => {
  const at = await Editing.at("quote");
  at.service.next(saveRoute("quote"), { answer: new Refusal(400, { error: "Try again." }) });
  at.type("reference", "Laundr");
  at.send.saveEdit();
  // Typed while "Laundr" is already on its way. The refusal must not set the field back, so the
  // next save sends the whole word.
  at.type("reference", "Laundry");
  await at.settled();
  expect(at.sheet.message).toBe("Try again.");
  await at.save();
  expect(at.inZoho.reference_number).toBe("Laundry");
});

describe("a chosen salesperson", () => {
  // A Refusal with status 200 is simply a fixed answer. It has the quote as it was before the
  // save, so the save looks successful, but the old salesperson is still there.
  const unchanged = (at: Editing) => ({ answer: new Refusal(200, { record: recordRow("quote", at.inZoho) }) });
  test.each<[what: string, fault: (at: Editing) => Fault, says: string, note: string | null]>([
    ["whom Books has, though no answer came", () => LOST, DOUBT, null],
    [
      "whom Books never heard of",
      () => ({ answer: "dropped" }),
      DOUBT,
      "Zoho Books has Dana Whitfield, not Lee Nakamura as you chose. Choose again, or check it in Zoho Books.",
    ],
    [
      "whom Books doesn't take",
      unchanged,
      "The quote was saved, but Zoho Books doesn't show the salesperson you chose.",
      "Zoho Books has Dana Whitfield, not Lee Nakamura as you chose. Choose again, or check it in Zoho Books.",
    ],
  ])("%s is known after a restart", async (_what, fault, says, note) => {
    // Both editors below use the same files. The second one is a new app that knows only what the
    // first one stored, as after a restart.
    const files = signedInFiles(connectionWith());
    const at = await Editing.at("quote", undefined, files);
    at.type("salespersonID", LEE.id);
    at.service.next(saveRoute("quote"), fault(at));
    await at.save();
    expect(at.sheet.message).toContain(says);
    const later = await Editing.at("quote", at.service, files);
    // If Books has the chosen person after all, the warning disappears. If it still has Dana, the
    // note names both, so that the user can choose again.
    expect(later.record.salesperson).toMatchObject({ value: note ? DANA.id : LEE.id, note });
  });

  test("stays as it is when nobody can be asked who there is", async () => {
    const at = await Editing.beside("quote");
    // Drops the answer to the question of who the salespeople are. The quote's own salesperson
    // must remain as the one option, and a save must not clear it.
    at.service.next(SALESPEOPLE, { answer: "dropped" });
    await at.open();
    expect(at.record.salesperson).toMatchObject({
      ...{ value: DANA.id, options: [{ name: DANA.name }] },
      note: expect.stringMatching(/^Tessan couldn't read the salespeople, so the quote's is kept\. The Plandrel could/),
    });
    at.type("reference", "Laundry");
    await at.save();
    expect(at.inZoho).toMatchObject({ reference_number: "Laundry", salesperson_id: DANA.id });
    // By now the list has been read, so Lee can be chosen too and the note is gone.
    expect(at.record.salesperson).toMatchObject({ options: [{ name: DANA.name }, { name: LEE.name }], note: null });
  });
});

test.each<[what: string, leave: (at: Editing) => void]>([
  ["the person signs out", at => at.app.connection.disconnect()],
  ["the demo begins", at => at.app.connection.useDemo()],
  [
    "another organization is theirs",
    at => {
      // The same person now belongs to another organization with a Zoho of its own. Refreshing the
      // account is what lets the app find out.
      at.service.person = { ...SAM, booksOrganizationId: "70012345" };
      at.service.zoho = new ZohoRecords();
      at.app.payments.refreshAccount();
    },
  ],
])("a save that is answered after %s shows nowhere, and the person is told to look it up", async (_what, leave) => {
  const at = await Editing.at("quote");
  const answer = at.service.hold(saveRoute("quote"));
  at.type("reference", "Laundry");
  at.send.saveEdit();
  // The request must have been sent before the person leaves, or there would be no answer to come
  // too late.
  await expect.poll(() => at.saves.length).toBe(1);
  leave(at);
  await expect.poll(() => at.editor).toBeNull();
  answer();
  await at.settled();
  const said = "Reopen the quote to see what Zoho has before saving again.";
  expect(at.editor).toBeNull();
  // The advice may stand in a toast or in the list of left work, so both are searched.
  expect([at.toast, ...at.state.leftWork.map(({ text }) => text)].join()).toContain(said);
  expect(at.app.documents.quotes.records.map(({ reference }) => reference)).not.toContain("Laundry");
});

test.each(EDITED)("a demo's %s is changed on this computer only", async kind => {
  const at = await Editing.beside(kind);
  at.app.connection.useDemo();
  at.app.search.search("", RecordKind.documentKind(kind));
  // Counted after the demo has begun. The same count at the end shows that opening, saving and
  // reopening sent no request.
  const asked = at.service.asked.length;
  await at.open();
  at.type("billing.city", "Bend");
  // A retainer invoice is changed by its rate, the other kinds by their quantity.
  at.typeLine(0, kind === "retainerInvoice" ? "rate" : "quantity", "2");
  await at.save();
  await at.confirm();
  expect(at.sheet).toMatchObject({
    caption: expect.stringContaining("nothing is sent"),
    result: { text: expect.stringMatching(/^Saved in the demo only\./) },
  });
  // Remembered from the saved editor and compared after reopening, which shows that the demo has
  // kept the change.
  const { amount } = at.record.lines[0] ?? {};
  at.send.closeEdit();
  await at.open();
  expect(at.record).toMatchObject({ billing: { city: "Bend" }, lines: [{ amount }] });
  expect(at.service.asked).toHaveLength(asked);
});

test("what was paid on a demo's invoice stays paid, whatever is changed in it", async () => {
  const at = await Editing.beside("invoice");
  at.app.connection.useDemo();
  at.app.search.search("INV-001", "invoices");
  const figures = () => [at.shown?.total, at.shown?.balance].map(String);
  // Of 1134, 567 is still owed, so 567 has been paid. When the total rises to 1323, the balance
  // has to be 1323 − 567 = 756.
  expect(figures()).toEqual(["1134", "567"]);
  await at.open();
  at.type("reference", "Laundry");
  await at.save();
  expect(figures()).toEqual(["1134", "567"]);
  at.typeLine(0, "quantity", "7");
  await at.save();
  await at.confirm();
  expect(figures()).toEqual(["1323", "756"]);
});

test("a save while the list is synced stays in the list", async () => {
  const at = await Editing.at("quote");
  // The list is asked for before the save and arrives after it, so it can still have the old
  // reference. It must not replace the newer record.
  const answer = at.service.hold(`${ZOHO}?path=estimates`);
  at.app.search.records.sync();
  await expect.poll(() => at.service.done.at(-1)?.query.path).toBe("estimates");
  at.type("reference", "Laundry");
  await at.save();
  answer();
  await expect.poll(() => at.app.search.records.isSyncing).toBe(false);
  expect(at.app.documents.quotes.records).toMatchObject([{ reference: "Laundry" }]);
});

test("a sign-in that may not edit is told so, and leads to Settings", async () => {
  const at = await Editing.beside("invoice");
  at.service.next(readRoute("invoice"), { answer: INSUFFICIENT_SCOPE });
  await at.open();
  expect(at.sheet).toMatchObject({ blocker: "This sign-in doesn't allow that.", message: null, showReopen: false });
  at.send.editSettings();
  expect([at.editor, at.asked]).toEqual([null, ["opens Settings"]]);
  await at.open();
  // Opening it a second time doesn't ask the service again, since the refusal is already known.
  expect(at.service.askedOf(readRoute("invoice"))).toHaveLength(1);
});

test("a refusal of invoices isn't shown at a credit note", async () => {
  const at = await Editing.beside("invoice");
  at.service.next(readRoute("invoice"), { answer: INSUFFICIENT_SCOPE });
  await at.open();
  at.send.closeEdit();
  // The refusal was for reading invoices. Another kind of record has to be asked about on its own
  // and must not take over the blocker.
  await lookUp(at.app, "creditNotes", "501");
  at.app.editors.editSelected();
  await expect.poll(() => at.app.editors.current.record.isLoading).toBe(false);
  expect(at.app.editors.current.record).toMatchObject({ blocker: null, message: null, notEditable: null });
});

describe("an item from the catalog", () => {
  // Item 9 has the SKU B15, the same as the item on the record's first line, but another ID. A
  // mix-up by SKU would therefore go unnoticed without the tests that look at the ID or the
  // refusal.
  const CATALOG = catalogOf([item({ id: "4002", sku: "W30", rate: dec("55") }), item({ id: "9", sku: "B15" })]);

  test("goes on a new line, and not on one that the service would give another item", async () => {
    const at = await Editing.at("invoice");
    at.app.catalog.replace(CATALOG);
    at.send.openRecordPicker("new");
    at.send.setRecordPickerQuery("w30");
    at.send.pickRecordItem("4002");
    at.send.openRecordPicker(at.record.lines[0]?.key);
    at.send.pickRecordItem("9");
    // The new line takes the catalog's item, but an existing line of an invoice keeps its own,
    // even though the SKU is the same.
    expect(at.sheet.message).toContain("can't change which item this line uses on an invoice");
    at.send.saveEdit();
    at.send.openRecordPicker(at.record.lines[0]?.key);
    expect(at.record.picker).toBeNull(); // Save is waiting for the user to confirm the amounts.
    await at.confirm();
    // The two old lines are unchanged, and the added one comes last with the catalog's rate of 55.
    expect(at.inZoho.line_items).toMatchObject([{ sku: "B15" }, { sku: "W30" }, { sku: "W30", rate: dec("55") }]);
  });

  // The catalog's rate doesn't hold for a quote with a price list or in another currency, so the
  // rate stays empty until the user enters one.
  test.each([
    {
      has: { pricebook_name: "Trade" },
      why: /has the price list Trade/,
      asks: "enter a rate. This quote has the price list Trade.",
    },
    { has: { currency_code: "CAD" }, why: /is in CAD/, asks: "enter a rate." },
  ])("has the catalog's rate nowhere in a quote that $has, and Save waits for its own", async ({ has, why, asks }) => {
    const at = await Editing.beside("quote");
    at.changeInZoho(has);
    at.app.catalog.replace(CATALOG);
    await at.open();
    // Tries both a new line and the first existing one. The new line is added at the end, so the
    // untouched second line, with its rate of 50.00, ends up between the two.
    for (const target of ["new", at.record.lines[0]?.key]) {
      at.send.openRecordPicker(target);
      at.send.setRecordPickerQuery("w30");
      expect(at.record.picker?.note).toMatch(why);
      at.send.pickRecordItem(null);
    }
    expect(at.record.lines.map(({ sku, rate }) => [sku, rate])).toEqual([
      ["W30", ""],
      ["W30", "50.00"],
      ["W30", ""],
    ]);
    expect(at.sheet).toMatchObject({ problem: `Line 1: ${asks}`, saveDisabled: true });
    at.typeLine(0, "rate", "49.50");
    at.typeLine(2, "rate", "49.50");
    await at.save();
    expect(at.inZoho.line_items).toMatchObject([{ rate: dec("49.5") }, {}, { rate: dec("49.5") }]);
  });

  test("is the one that is saved, also when the item before had its SKU", async () => {
    const at = await Editing.at("quote");
    // Zoho gets a second item with the SKU of the line's present item. The saved line must have
    // the ID 9, so the choice has to be sent by ID and not recognized by its SKU.
    at.service.zoho.of(Books).items = [zohoItem("9", "B15", 5), ...at.service.zoho.of(Books).items];
    at.app.catalog.replace(CATALOG);
    at.send.openRecordPicker(at.record.lines[0]?.key);
    at.send.pickRecordItem("9");
    at.typeLine(0, "rate", "95");
    await at.save();
    const lines = [{ item_id: "9", sku: "B15", rate: dec("95") }, { item_id: "4002" }];
    expect([at.sheet.message, at.inZoho.line_items]).toMatchObject([null, lines]);
  });
});
