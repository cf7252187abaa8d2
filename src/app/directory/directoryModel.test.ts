/*
 * Tests the lists of customers and documents through the whole app model, against a Zoho and a
 * disk that are held in memory. A test starts the app with `start()`, changes Zoho's records
 * behind its back, lets fake time pass with `wait()` and then checks the model and the log of
 * requests. The files outlive an app model, so a second `start()` on the same office stands for
 * opening the app again on the same computer. Requests go by names such as "invoices?1" for a page
 * of a list and "invoices/3" for a single record, and the same names are used to make them fail or
 * come late.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from "vitest";
import { DocumentKind } from "../../core/documents/documentKind";
import { sleep } from "../../core/http/http";
import { SearchMode } from "../../core/panel/searchMode";
import type { JSONObject } from "../../core/values/json";
import { memoryFiles } from "../../testing/computer/memoryFiles";
import { type TestSurroundings, testModel } from "../../testing/people/models";
import { serviceAtHand, signedInFiles, signedInModel } from "../../testing/people/signedIn";
import { company } from "../../testing/service/company/company";
import { connectionWith } from "../../testing/service/plandrel";
import { ZohoRecords } from "../../testing/service/zoho/zoho";
import { relayed } from "../../testing/service/zoho/zohoAnswers";
import { Contacts, zohoContact } from "../../testing/service/zoho/zohoCustomers";
import { Documents, zohoDocument } from "../../testing/service/zoho/zohoDocuments";
import { readZoho } from "../../testing/service/zoho/zohoRelay";
import type { AppModel } from "../appModel";
import { customersPane } from "../customers/customersState";
import { documentsPane } from "../documents/documentsState";

/**
 * In seconds, because `wait` takes seconds: `wait(31 * MINUTE)` lets 31 minutes pass.
 */
const MINUTE = 60;
const COMPANY = company();

// Fake timers replace the clock as well as the timeouts, so the age of a list and the delays
// before requests both follow `wait`.
beforeEach(() => void vi.useFakeTimers());
// Going back to real timers drops whatever a test has left waiting, so a late request can't run
// into the next test.
afterEach(() => void vi.useRealTimers());

/**
 * The async form lets promises settle between timers, so a request, its answer and the request
 * that follows can all happen within one call. The default of 1 s is longer than the 250 ms for
 * which `DetailRead` waits before it reads a selected record. `wait(0)` lets pending promises
 * finish and hardly moves the clock.
 */
const wait = async (seconds = 1) => void (await vi.advanceTimersByTimeAsync(seconds * 1_000));
/**
 * Newest first: `invoices(3)` has the IDs 3, 2 and 1, so the record selected at the start is the
 * one with the highest number. The tests count on 200 records to a page, which makes
 * `invoices(201)` the shortest list with a second page, and that page holds only invoice 1.
 */
const invoices = (count: number, changes: JSONObject = {}) =>
  Array.from({ length: count }, (_, place) => zohoDocument("invoices", String(count - place), changes));

/** Zoho with one customer, three invoices and a payment, and a computer that is signed in. */
function office() {
  const zoho = new ZohoRecords();
  const documents = zoho.of(Documents);
  zoho.of(Contacts).all = [zohoContact("201", "Ann Smith", { billing_address: { address: "1 Main St" } })];
  documents.set("invoices", invoices(3, { notes: "Thank you" }));
  // The payment is applied to invoice 3, which is the first in the list and so the one selected
  // after a start.
  const applied = [{ invoice_id: "3", invoice_number: "INV-3", amount_applied: 50 }];
  documents.set("paymentsReceived", [zohoDocument("paymentsReceived", "9", { invoices: applied })]);
  // Made once per office and handed to each app that `start` creates. What one app has saved is
  // therefore there for the next.
  const files = signedInFiles(connectionWith(), memoryFiles());
  const asked: string[] = [];
  // By request name, what happens before the answer is given. Without an entry the request is
  // answered at once.
  const trouble = new Map<string, () => Promise<unknown>>();
  const transport = serviceAtHand(async query => {
    const name = query.page ? `${query.path}?${query.page}` : String(query.path);
    // The answer is made before any delay. A delayed response thus shows Zoho as it was when the
    // request was sent, which is how the tests get an outdated list to arrive after newer facts.
    const answer = readZoho(zoho, query);
    // Requests for items, settings and locations aren't logged, so tests can compare the whole log
    // with the few list and record requests they expect.
    if (!/items|^settings|^locations/.test(name)) asked.push(name);
    // A failure supplies its own response. A delay resolves to undefined, and the answer made
    // above is used.
    return ((await trouble.get(name)?.()) as JSONObject | undefined) ?? answer;
  });
  return {
    documents,
    contacts: zoho.of(Contacts),
    files,
    asked,
    // Opens the panel in the given mode and waits 1 s, enough for the list and then the details of
    // its first record. The log and the troubles are shared with earlier starts, so a test that
    // compares requests empties the log first.
    async start(mode: SearchMode = "invoices", surroundings: TestSurroundings = {}) {
      const app = signedInModel(files, { transport, ...surroundings });
      app.search.switchMode(mode);
      app.shown();
      await wait();
      return app;
    },
    // Lasts until `mend`. The code and message come back in notices as "Zoho: No. (HTTP 500, code
    // 9)."
    fail: (name: string, status: number) => trouble.set(name, async () => relayed(status, { code: 9, message: "No." })),
    /** Makes requests fail, as if Zoho's daily limit were used up. */
    limit: (name: string) => trouble.set(name, async () => relayed(429, { code: 45, message: "No." })),
    // Ends failures and delays alike. A delay also ends by itself: `trouble.delete` returns true,
    // which counts as 1 and gives 5,000 ms, and the next request of that name finds no entry.
    mend: () => trouble.clear(),
    /** Delays the next response for this path by 5 s. */
    delay: (name: string) => trouble.set(name, () => sleep(5_000 * Number(trouble.delete(name)))),
  };
}

/**
 * Names of the saved directory files, to check what is left on the computer.
 */
const saved = (app: AppModel) => app.options.storage.list("Directories");

test("a record that was opened by name and is gone from Zoho leaves the list with the next sync", async () => {
  const at = office();
  const { invoices: model } = (await at.start()).documents;
  model.reveal("2");
  await wait();
  at.documents.set(
    "invoices",
    invoices(3).filter(({ invoice_id }) => invoice_id !== "2"),
  );
  // This read finds that invoice 2 is missing, before any list has said so. The sync after it must
  // not bring the record back.
  model.refreshSelected();
  await wait();
  model.sync();
  await wait();
  expect(model.results.map(({ id }) => id)).toEqual(["3", "1"]);
});

test("a directory is synced when it is first shown, and comes from the computer at the next start", async () => {
  const at = office();
  const first = await at.start();
  // `splice(0)` returns the log and empties it, so the next check sees later requests only.
  // Opening costs one list page and one record.
  expect(at.asked.splice(0)).toEqual(["invoices?1", "invoices/3"]);
  first.search.switchMode("customers");
  await wait();
  expect(first.customers.selected?.billingAddress).toBe("1 Main St");

  at.asked.length = 0;
  // Started in a mode that shows neither list, so whatever is here without a request came from the
  // saved files.
  const next = await at.start("items");
  expect([next.customers.count, next.documents.invoices.count]).toEqual([0, 3]); // Saved invoices load first, because they take longest.
  next.search.search("inv-2", "invoices");
  await wait();
  expect([next.customers.count, next.documents.invoices.count]).toEqual([0, 3]);
  expect(next.documents.invoices.selected?.total?.toString()).toBe("189");
  // Just the details of the found invoice are asked for. The saved list is still recent and isn't
  // read again.
  expect(at.asked).toEqual(["invoices/2"]);
});

test("an old directory is synced again, and the selected record keeps its place and its details until it has gone", async () => {
  const at = office();
  const app = await at.start();
  const model = app.documents.invoices;
  model.selectByID("2");
  await wait();
  app.hidden();
  // Longer than the half hour after which a list is synced again.
  await wait(31 * MINUTE);
  at.documents.set("invoices", invoices(4, { notes: "Overdue" }));
  // Holds back the details, so the check below falls between the arrival of the list and that of
  // the record.
  at.delay("invoices/2");
  app.shown();
  await wait();
  // The new list is here with 4 records, but it has no notes. Until the delayed read arrives, the
  // old notes stay instead of going blank.
  expect(model).toMatchObject({ count: 4, isRefreshing: true, selected: { id: "2", notes: "Thank you" } });
  await wait(5);
  expect(model.selected?.notes).toBe("Overdue");
  at.documents.set("invoices", invoices(1));
  model.sync();
  await wait();
  // Invoice 2 is no longer in Zoho. The selection becomes empty and doesn't jump to invoice 1,
  // which somebody could take for the record they had chosen.
  expect(model).toMatchObject({ count: 1, selected: null });
});

test("what was read by itself during a long sync isn't replaced by its older row", async () => {
  const at = office();
  const { invoices: model } = (await at.start()).documents;
  at.documents.set("invoices", invoices(201));
  // Keeps the sync open for 5 s after page 1, with the old row of invoice 3, has been answered.
  at.delay("invoices?2");
  model.sync();
  await wait();
  at.documents.change("invoices", "3", { status: "paid" });
  // Invoice 3 is still selected from the start. Its own read ends as paid while the sync is
  // waiting for page 2. When the sync ends, its older row must lose.
  model.refreshSelected();
  await wait(10);
  model.statusFilter = "paid";
  expect(model).toMatchObject({ count: 201, results: [{ id: "3" }] });
});

test("a record that the disk doesn't take as it was saved is said to be missing there", async () => {
  const { start, files } = office();
  const { invoices } = (await start()).documents;
  const [invoice] = invoices.results;
  if (!invoice) expect.unreachable();
  // Spied on after the start, so the list itself was still saved and just the write of the changed
  // record fails.
  vi.spyOn(files, "writeLarge").mockRejectedValue(new Error("The disk is full."));
  invoices.showSaved({ ...invoice, reference: "Pantry" });
  await wait();
  expect(invoices.notice).toMatch(/could not be saved on this computer.*The disk is full/);
});

test("a record that was saved here is as it was saved at the next start too, before Zoho is asked", async () => {
  const at = office();
  const { invoices } = (await at.start()).documents;
  const invoice = invoices.record("2") ?? expect.unreachable();
  invoices.showSaved({ ...invoice, reference: "Pantry", fetchedAt: Date.now() });
  await wait();
  // "Pantry" was never put into Zoho's records. With the read of invoice 2 failing, it can come
  // from nowhere but the saved file.
  at.fail("invoices/2", 500);
  const next = await at.start();
  // Checked without another wait, so the reference must already be searchable from the saved list.
  next.search.search("pantry", "invoices");
  expect(next.documents.invoices).toMatchObject({ count: 3, results: [{ id: "2", reference: "Pantry" }] });
});

test.each(["customers", ...DocumentKind.allCases] as const)(
  "what the list says of the %s stays when one has been read by itself, and still finds it",
  async mode => {
    const transport = serviceAtHand(async query => readZoho(COMPANY, query));
    const app = signedInModel(signedInFiles(connectionWith()), { transport });
    const model = mode === "customers" ? app.customers : app.documents[mode];
    model.sync();
    await wait();
    // The default value is evaluated only if the list is empty, and then fails the test.
    const [listed = expect.unreachable()] = model.results;
    app.search.switchMode(mode);
    app.shown();
    await wait();
    // Keeps the fields about which the list says something. Null, empty strings and empty lists
    // are dropped, because the details may fill them in. Values without a length, such as
    // booleans, stay, since undefined isn't 0.
    const said = Object.entries(listed).filter(([, value]) => value !== null && value.length !== 0);
    // The details must agree with each field that the list had filled. The time and `isDetail`
    // come last because the read is bound to change them.
    expect(model.selected).toMatchObject({
      ...Object.fromEntries(said),
      fetchedAt: expect.any(Number),
      isDetail: true,
    });
    // Searches for what the list said, to prove that the index still finds the record after its
    // row was replaced by the detailed one.
    model.search("name" in listed ? listed.name : `${listed.number} ${listed.customer}`);
    expect(model.selectedID).toBe(listed.id);
  },
);

test("what a read leaves out is as the newest list has it, and what it says is new", async () => {
  const at = office();
  const returns = (count: number) =>
    Array.from({ length: count }, (_, place) => zohoDocument("salesReturns", String(count - place)));
  at.documents.set("salesReturns", returns(201));
  const { salesReturns: model } = (await at.start("salesReturns")).documents;
  const changed = { customer_name: "Ann Jones", salesreturn_status: "closed" };
  at.documents.change("salesReturns", "201", changed);
  model.refreshSelected();
  await wait();
  // The status is new, but the customer's name is still that of the list read at the start: the
  // single read of a sales return doesn't bring the name, so the row's own is kept.
  expect(model.selected).toMatchObject({ customer: "Ann Smith", status: "closed" });

  // With 201 returns there is a second page. While it is held back, the selected record is read by
  // itself and ends before the sync does.
  at.delay("salesreturns?2");
  model.sync();
  await wait();
  model.refreshSelected();
  await wait(10);
  const newest = { customer: "Ann Jones", status: "closed", isDetail: true };
  // Both sources are merged: the name from the new list, the details from the read. Selection,
  // results and index are checked separately, because an update could reach one and miss another.
  expect([model.selected, model.results[0], model.index.row("201")]).toMatchObject([newest, newest, newest]);
});

test("a record that a sync has brought while the panel was hidden is read again as soon as that is back", async () => {
  const at = office();
  const app = await at.start();
  const { invoices: model } = app.documents;
  expect(model.selected?.status).toBe("sent");
  app.hidden();
  at.documents.change("invoices", "3", { status: "paid" });
  // The list is synced while the panel is hidden, so the row of invoice 3 is newer than the
  // details that were read at the start.
  model.sync();
  await wait();
  app.shown();
  await wait();
  expect([model.results[0], model.selected]).toMatchObject([{ status: "paid" }, { status: "paid" }]);
});

test("what was just made is in its list at once, and no list from before takes it out again", async () => {
  const at = office();
  const app = await at.start();
  const model = app.documents.invoices;
  at.documents.set("invoices", invoices(201));
  at.delay("invoices?2");
  model.sync();
  // Page 1 of a list without invoice 202 has been answered by now, and the sync waits for page 2.
  await wait();
  at.documents.set("invoices", invoices(202, { notes: "Thank you" }));
  // The new invoice can't be read by itself, so all that the app knows of it is what the next call
  // passes on.
  at.fail("invoices/202", 500);
  model.changedInZoho("202", { number: "INV-202", customer: "Ann Smith" });
  model.search("202");
  expect(model.selected).toMatchObject({ customer: "Ann Smith", isDetail: false });
  // The sync that began before the invoice existed ends here. Its 201 records and the new one make
  // 202.
  await wait(10);
  model.search("202");
  expect(model).toMatchObject({ count: 202, selected: { customer: "Ann Smith" } });
  at.mend();
  // The tick tries the failed read again, now with success, and the details replace the partial
  // row.
  app.tick();
  await wait();
  expect(model.selected).toMatchObject({ notes: "Thank you", isDetail: true });
  // Two starts, the first in another mode. The record must still be saved with its details after
  // both.
  await at.start("items");
  const next = await at.start();
  expect(next.documents.invoices.record("202")?.notes).toBe("Thank you");
});

test("what was made before the saved list is here joins it, and a record that is there keeps what it had", async () => {
  const at = office();
  await at.start();
  const { invoices: model } = (await at.start("items")).documents;
  // Neither record can be read, so the rows below consist of what was saved and what the calls
  // pass on.
  for (const id of ["3", "4"]) at.fail(`invoices/${id}`, 500);
  model.changedInZoho("3", { status: "paid" });
  model.changedInZoho("4", { number: "INV-4" });
  await wait();
  expect(model.count).toBe(4);
  // The change names the status alone. Customer and number must come from the saved row and not be
  // emptied.
  expect(model.record("3")).toMatchObject({ status: "paid", customer: "Ann Smith", number: "INV-3" });
  const saved = (await at.start()).documents.invoices;
  // Zoho's own record of invoice 3 was never changed to paid, so this status shows that the joined
  // list was saved.
  expect([saved.record("3")?.status, saved.record("4")?.number]).toEqual(["paid", "INV-4"]);
});

test("a panel that stays open syncs its list, and keeps the selected record under the person's hands", async () => {
  const at = office();
  const app = await at.start();
  const model = app.documents.invoices;
  model.statusFilter = "sent";
  model.selectByID("2");
  await wait(31 * MINUTE);
  at.documents.set("invoices", invoices(4));
  at.documents.change("invoices", "2", { status: "paid" });
  app.tick();
  await wait();
  // Invoice 2 is paid and no longer matches the filter "sent", yet it keeps its place because it
  // is selected. Otherwise a sync in the background would take away the record that somebody is
  // working with.
  expect(model.results.map(({ id, status }) => `${id} ${status}`)).toEqual(["4 sent", "3 sent", "2 paid", "1 sent"]);
  expect(model.selected).toMatchObject({ id: "2", status: "paid" });
  // Setting the filter anew builds the results again, and this time the paid invoice drops out.
  model.statusFilter = "paid";
  model.statusFilter = "sent";
  expect(model.results.map(({ id }) => id)).toEqual(["4", "3", "1"]);
});

test("a change that is still under way holds up no other", async () => {
  const at = office();
  const { invoices: model } = (await at.start()).documents;
  // The 10,000 ms given for invoice 1 outlast the 1 s waited below. If changes were handled one
  // after another, invoice 2 would still have its old status at the check.
  model.changedInZoho("1", {}, 10_000);
  at.documents.change("invoices", "2", { status: "paid" });
  model.changedInZoho("2");
  await wait();
  expect(model.record("2")?.status).toBe("paid");
});

test("a record that a colleague has deleted isn't asked for all day", async () => {
  const at = office();
  const app = await at.start();
  // The newest come first, so the first two are invoices 3 and 2, and invoice 1 is gone.
  at.documents.set("invoices", invoices(3).slice(0, 2));
  app.documents.invoices.changedInZoho("1");
  // Ticks once a minute, as an open panel would, and counts how often invoice 1 was asked for in
  // that time.
  const reads = async (minutes: number) => {
    at.asked.length = 0;
    for (let minute = 0; minute < minutes; minute += 1) {
      await wait(MINUTE);
      app.tick();
    }
    return at.asked.filter(name => name === "invoices/1").length;
  };
  expect(await reads(3)).toBeGreaterThan(1); // A new record may be missing in Zoho for a moment, so the app retries at first.
  await reads(5);
  // The attempts must have ended after 3 + 5 = 8 minutes. None may follow in the next 20.
  expect(await reads(20)).toBe(0);
});

test("a record in sight is as new as its row, before it has been read again", async () => {
  const at = office();
  const app = await at.start();
  const { customers, documents } = app;
  app.search.switchMode("customers");
  await wait();
  at.contacts.change("201", { email: "ann@new.example" });
  at.documents.change("invoices", "3", { status: "paid" });
  // Both single reads fail, so the new email address and status can come from the lists alone.
  for (const name of ["contacts/201", "invoices/3"]) at.fail(name, 500);
  customers.sync();
  documents.invoices.sync();
  await wait();
  // Fields of the list are new while the billing address, which was read earlier with the details,
  // stays. `isDetail` must remain true, or the address would count as unknown.
  expect(customers.selected).toMatchObject({ isDetail: true, email: "ann@new.example", billingAddress: "1 Main St" });
  expect(documents.invoices.selected).toMatchObject({ isDetail: true, status: "paid", notes: "Thank you" });
});

test.each<{ what: string; read: (model: AppModel["documents"]["invoices"]) => void }>([
  { what: "is read whole", read: model => model.sync() },
  { what: "is asked for what has changed", read: model => model.createdInZoho("INV-9") },
])("a customer who is renamed while a list $what keeps the new name there, and the list its news", async ({ read }) => {
  const at = office();
  const app = await at.start("customers");
  app.search.switchMode("invoices");
  await wait();
  const { invoices: model } = app.documents;
  at.documents.change("invoices", "2", { status: "paid" });
  // The list is answered with the old customer name but arrives 5 s later, after the customer has
  // been renamed.
  at.delay("invoices?1");
  read(model);
  await wait();
  at.contacts.change("201", { contact_name: "Ann Jones" });
  // Reading the customer is how the app learns of the new name. It then has to reach the invoices,
  // which carry the name in their own rows.
  app.customers.refreshSelected();
  await wait(10);
  // Each source wins where it is newer: the name from the customer's read, the status from the
  // list that was under way.
  expect(model.index.row("2")).toMatchObject({ customer: "Ann Jones", status: "paid" });
  // All three invoices belong to this customer, so the index must find each of them under the new
  // name.
  expect(model.index.search("jones", 9)).toHaveLength(3);
});

test("a record that a colleague has deleted is gone for whoever has met it, and says why until then", async () => {
  const at = office();
  const app = await at.start();
  at.documents.set("invoices", invoices(3).slice(0, 2));
  app.search.search("INV-1", "invoices");
  await wait();
  const { invoices: model } = app.documents;
  // The invoice stays selected with its error message. If it vanished at once, nobody would learn
  // why.
  expect(model).toMatchObject({ selectedID: "1", detailError: expect.stringContaining("does not exist") });
  // Searching for another invoice moves the selection away, and with it the deleted one leaves the
  // list. The second search for it finds nothing.
  for (const text of ["INV-2", "INV-1"]) app.search.search(text, "invoices");
  expect(model.results).toEqual([]);
  expect(model.count).toBe(2);
});

test("something new of which only the number is known takes one request, and no list from before takes it out again", async () => {
  const at = office();
  at.documents.set("invoices", invoices(201));
  const { invoices: model } = (await at.start()).documents;
  at.delay("invoices?2");
  model.sync();
  await wait();
  at.documents.set("invoices", invoices(202));
  at.asked.length = 0;
  // Without an ID the app can't read the record directly, so it asks for the first page, where the
  // newest invoices are.
  model.createdInZoho("INV-202");
  await wait();
  // The sync had sent its request for page 2 before the log was emptied, so the one entry belongs
  // to the new invoice.
  expect(at.asked.filter(name => name.includes("?"))).toEqual(["invoices?1"]);
  expect(model.results.map(({ number }) => number)).toContain("INV-202");
  // The old sync, which knows only 201 invoices, ends in this time and must not remove number 202.
  await wait(10);
  expect(model.record("202")).not.toBeNull();
  at.asked.length = 0;
  // The number is in the list by now, so it costs no further request.
  model.createdInZoho("INV-202");
  await wait();
  expect(at.asked).toEqual([]);
});

test("a list that doesn't have such a record yet is synced when somebody looks at it", async () => {
  const at = office();
  const app = await at.start();
  const { invoices: model } = app.documents;
  model.createdInZoho("INV-4");
  await wait();
  // Zoho doesn't have INV-4 yet. The request has found nothing new, and the app must remember that
  // its list lacks something.
  expect(model.count).toBe(3);
  at.documents.set("invoices", invoices(4));
  // The list is a few seconds old and wouldn't be due for half an hour. It is synced now because
  // of the number it lacked.
  app.tick();
  await wait();
  expect(model.count).toBe(4);
});

test("what a colleague has just made is found by whoever looks for it in vain, for a request now and then", async () => {
  const at = office();
  const app = await at.start("customers");
  await wait(MINUTE);
  at.contacts.add(zohoContact("202", "Zoë Marsh"));
  at.asked.length = 0;
  // Typing with pauses of 0.3 s must not send a request for each text.
  for (const typed of ["z", "zo", "zoe m"]) {
    app.customers.search(typed);
    await wait(0.3);
  }
  await wait(2);
  // "zoe m" finds "Zoë Marsh", so the search ignores accents and case.
  expect(app.customers.selected?.name).toBe("Zoë Marsh");
  app.customers.search("nobody");
  await wait(5);
  // One list page serves all three typed texts, and the second entry reads the customer that was
  // found. The search for "nobody" comes too soon after it to ask again.
  expect(at.asked).toEqual(["contacts?1", "contacts/202"]);
});

test("a colleague's quote from three minutes ago is found by the name of a customer who has older ones", async () => {
  const at = office();
  at.documents.set("quotes", [zohoDocument("quotes", "1", { customer_name: "Ann Smith" })]);
  const app = await at.start("quotes");
  await wait(10 * MINUTE);
  at.documents.add("quotes", zohoDocument("quotes", "2", { customer_name: "Ann Smith" }));
  await wait(3 * MINUTE);
  at.asked.length = 0;
  // Each of these texts matches the older quote, so the search isn't in vain. Zoho must be asked
  // all the same, or the newer quote would stay unnoticed behind the old one.
  for (const text of ["a", "ann", "ann sm"]) app.search.search(text, "quotes");
  await wait(3);
  expect(app.documents.quotes.results.map(({ id }) => id).sort()).toEqual(["1", "2"]);
  for (const text of ["smith", "QT-1", "smi"]) {
    app.search.search(text, "quotes");
    await wait(2);
  }
  // Quotes are called estimates in Zoho's paths. Six searches, all with results, share a single
  // request.
  expect(at.asked.filter(name => name === "estimates?1")).toHaveLength(1);
});

describe.each(DocumentKind.allCases)("a number of the %s that only dates have by chance", kind => {
  const begin = async () => {
    const at = office();
    // The search for "404" matches this record through its date: the month and day 04-04 contain
    // the digits 4, 0, 4 once the dash is left out. Its number ends in 12.
    at.documents.set(kind, [zohoDocument(kind, "12", { date: "2026-04-04" })]);
    const app = await at.start(kind);
    const model = app.documents[kind];
    await wait(MINUTE);
    app.search.search("404", kind);
    await wait(0.5);
    expect(model.selectedID).toBe("12");
    // Added after the chance match has been selected, so the record with the number itself arrives
    // as a late, better result.
    at.documents.add(kind, zohoDocument(kind, "404", { date: "2026-04-03" }));
    return { app, model };
  };

  test("is looked for at once, and selected when it comes", async () => {
    const { model } = await begin();
    await wait(2);
    // Nobody has touched the selection, so it moves from the chance match to the record with that
    // number.
    expect(model.selectedID).toBe("404");
  });

  test("takes no selection that somebody has chosen or used", async () => {
    const { model } = await begin();
    // Marks the selection as chosen by a person. The better match still goes to the top of the
    // list, but the selection stays on 12.
    model.holdSelection();
    await wait(2);
    expect(model).toMatchObject({ selectedID: "12", results: [{ id: "404" }, { id: "12" }] });
  });
});

test("an invoice of the same number in another series isn't taken for one that has gone", async () => {
  const at = office();
  const other = zohoDocument("invoices", "9", { invoice_number: "OLD-2", date: "2025-01-05" });
  at.documents.set("invoices", [...invoices(3), other]);
  const { invoices: model } = (await at.start()).documents;
  model.search("2");
  // Both INV-2 and OLD-2 match the text "2" at this point.
  expect(model.selectedID).toBe("2");
  at.documents.set("invoices", [other]);
  model.sync();
  await wait();
  // OLD-2 remains as a result but isn't selected. Moving on to it would put a different invoice
  // with the same digits in the place of the one that has gone.
  expect(model).toMatchObject({ results: [{ id: "9" }], selected: null });
});

test("somebody new is found even for whoever typed the name and went on to another mode at once", async () => {
  const at = office();
  const app = await at.start("customers");
  await wait(MINUTE);
  at.contacts.add(zohoContact("202", "Zoë Marsh"));
  app.customers.search("zoe");
  // No time passes between typing and leaving, so the request hasn't been sent yet. Changing the
  // mode must not cancel it.
  app.search.switchMode("invoices");
  await wait(5);
  expect(app.customers.record("202")?.name).toBe("Zoë Marsh");
});

test("what was changed here isn't as before again because somebody looks for something else in vain", async () => {
  const at = office();
  const { invoices: model } = (await at.start()).documents;
  await wait(MINUTE);
  model.search("zoe");
  at.delay("invoices?1");
  // By now the search has asked for page 1, and that answer, made with the old status, is on its
  // way.
  await wait(2);
  // Zoho's records still have the old status, so this call is the only source of "paid". Its
  // 10,000 ms are not over when the old list arrives.
  model.changedInZoho("2", { status: "paid" }, 10_000);
  await wait(5);
  expect(model.record("2")?.status).toBe("paid");
});

test("a text that finds nothing and stands in an open panel all night leaves Zoho's daily allowance alone", async () => {
  const at = office();
  const app = await at.start("customers");
  app.customers.search("zoe");
  // Ticks every half minute and counts all logged requests, whether for lists or for single
  // records.
  const asked = async (minutes: number) => {
    at.asked.length = 0;
    for (let half = 0; half < 2 * minutes; half += 1) {
      await wait(30);
      app.tick();
    }
    return at.asked.length;
  };
  expect(await asked(5)).toBeGreaterThan(5); // At first the app keeps searching Zoho, because a colleague may be adding the customer.
  // Twelve hours are 1,440 ticks. A request at each would use up the allowance, while a sync each
  // half hour takes 24 and fits the bound.
  expect(await asked(12 * 60)).toBeLessThan(50);
  at.contacts.add(zohoContact("202", "Zoë Marsh"));
  // Opening the panel again counts as somebody looking, so the search that had become rare is
  // tried again soon.
  app.hidden();
  app.shown();
  await asked(1);
  expect(app.customers.selected?.name).toBe("Zoë Marsh");
});

test("a quote's customer who isn't on this computer yet is chosen as soon as Zoho has found them", async () => {
  const at = office();
  const app = await at.start("customers");
  await wait(MINUTE);
  at.contacts.add(zohoContact("202", "Zoë Marsh"));
  app.search.search("Zoë Marsh", "customers");
  // Asked for before the customer is found. The app must keep the wish and carry it out when the
  // answer comes, because nothing below asks again.
  app.quoteActions.addSelectedToQuote();
  expect(app.toast.text).toBe("The customers are still being read.");
  await wait(5);
  expect(app.quote.draft.customer?.name).toBe("Zoë Marsh");
});

test.each(["customers", "invoices"] as const)("no %s are said to be missing while Zoho is still asked", async mode => {
  const at = office();
  const app = await at.start(mode);
  // Title of the empty pane, which is undefined when there are results.
  const title = () =>
    (mode === "customers" ? customersPane(app) : documentsPane(app, app.documents[mode])).empty?.title;
  await wait(MINUTE);
  at.delay(mode === "customers" ? "contacts?1" : "invoices?1");
  app.search.search("nobody", mode);
  const said: unknown[] = [title()];
  // The checks fall at once, after 2 s and after 7 s. The answer is held back for 5 s, so the
  // first two come before it and the last one after it.
  for (const seconds of [2, 5]) {
    await wait(seconds);
    said.push(title());
  }
  expect(said).toEqual(["Looking in Zoho…", "Looking in Zoho…", `No matching ${mode}`]);
  app.search.search("nobody else", mode);
  expect(title()).toBe(`No matching ${mode}`); // Zoho isn't searched again so soon.
});

/**
 * For each case, `all` has one entry per text put on the clipboard and tells whether it contained
 * the full details. If nothing else happened, the partial copy is replaced by a full one. After a
 * link was copied, replacing it would destroy what the person wants to paste, so the toast only
 * says that the details are ready. After a change of mode there is neither a second copy nor a
 * message.
 */
const COPIED_SINCE: readonly { what: string; act: (app: AppModel) => void; all: boolean[]; said: string | null }[] = [
  { what: "nothing", act: () => {}, all: [false, true], said: "Customer details copied" },
  {
    what: "a link",
    act: app => app.copy("link", "Link"),
    all: [false, false],
    said: "Customer details can be copied now",
  },
  { what: "nothing, but elsewhere", act: app => app.search.switchMode("invoices"), all: [false], said: null },
];
test.each(COPIED_SINCE)(
  "a customer who is copied before Zoho has answered, and then $what",
  async ({ act, all, said }) => {
    const copied: string[] = [];
    const platform = { copy: async (text: string) => void copied.push(text) };
    const app = await office().start("items", { platform });
    app.search.search("", "customers");
    // Shorter than the 250 ms for which `DetailRead` waits, so the list is here but the details
    // haven't been asked for.
    await wait(0.1);
    app.customers.copySelection();
    await wait(0);
    expect(app.toast.text).toBe("Only part of the customer details copied");
    act(app);
    await wait(1);
    // The address is part of the details alone, which makes it the sign of a full copy.
    expect(copied.map(text => text.includes("1 Main St"))).toEqual(all);
    expect(app.toast.text).toBe(said);
  },
);

test("a list that couldn't be read when the panel opened comes by itself", async () => {
  const at = office();
  at.fail("invoices?1", 500);
  const app = await at.start();
  expect(app.documents.invoices.notice).not.toBeNull();
  at.mend();
  // The failed list isn't asked for at once. The tick after this minute tries again without any
  // action by a person.
  await wait(MINUTE);
  app.tick();
  await wait();
  expect(app.documents.invoices).toMatchObject({ notice: null, count: 3 });
});

test("a step from a record that a colleague has deleted goes on from its place", async () => {
  const at = office();
  const { invoices: model } = (await at.start()).documents;
  // Syncs with six invoices, less the given one. "none" matches no ID and so brings all six back
  // between the two rounds.
  const syncedWithout = async (gone: string) => {
    const left = invoices(6).filter(({ invoice_id }) => invoice_id !== gone);
    at.documents.set("invoices", left);
    model.sync();
    await wait();
  };
  // With 4 gone, the list reads 6, 5, 3, 2, 1. A step down from its old place lands on 3 and a
  // step up on 5. Starting from the top instead would lose the person's position.
  for (const { rows, id } of [
    { rows: 1, id: "3" },
    { rows: -1, id: "5" },
  ]) {
    await syncedWithout("none");
    model.selectByID("4");
    await syncedWithout("4");
    expect(model.selectedID).toBeNull();
    model.moveSelection(rows);
    expect(model.selectedID).toBe(id);
  }
});

test("a sync that fails half-way keeps the directory before it, also on the computer", async () => {
  const at = office();
  const { invoices: model } = (await at.start()).documents;
  at.documents.set("invoices", invoices(300));
  at.fail("invoices?2", 400);
  model.sync();
  await wait();
  // Page 1 brought 200 invoices, but an incomplete list would make the others look deleted, so the
  // 3 from before stay. Status 400 isn't a matter of access, hence `needsAccess` is false.
  expect(model).toMatchObject({ count: 3, needsAccess: false, notice: "Zoho: No. (HTTP 400, code 9)." });
  // The second page still fails, so these 3 come from the file, which the broken sync must not
  // have overwritten.
  expect((await at.start()).documents.invoices.count).toBe(3);
});

test("a limit that somebody's refresh has met isn't told again in other words while that lasts", async () => {
  const at = office();
  const { invoices: model } = (await at.start()).documents;
  at.fail("invoices/3", 429);
  model.refreshSelected();
  await wait();
  const { detailError: said } = model;
  expect(said).toMatch(/^Could not refresh\. Zoho is limiting API requests\./);
  // With false this counts as an automatic retry. It is stopped by the pause after the limit, and
  // `DetailRead` then keeps the message that is already there.
  model.refreshSelected(false);
  await wait();
  expect(model.detailError).toBe(said);
});

test("a record that slips to a page that has been read, as another is deleted, stays in the list", async () => {
  const at = office();
  at.documents.set("invoices", invoices(401));
  const { invoices: model } = (await at.start()).documents;
  // Page 1 is answered at once with invoices 401 to 202 but arrives late, so a record can be
  // deleted in between.
  at.delay("invoices?1");
  model.sync();
  await wait();
  // Without 401, page 1 would hold 400 to 201 and page 2 begins with 200. Invoice 201 has slipped
  // to the page already answered, so the sync meets it on neither.
  at.documents.set("invoices", invoices(400));
  at.limit("invoices/201"); // A request limit doesn't mean that the record was deleted.
  await wait(10);
  // The check of the record itself was stopped by the limit and proves nothing. While in doubt,
  // the app keeps the record.
  expect(model.record("201")?.number).toBe("INV-201");
  at.mend();
  await wait(2 * MINUTE);
  model.sync();
  await wait();
  // A complete sync then settles it: 201 is among the 400, and 401, which was really deleted, is
  // gone.
  expect([model.count, model.record("401")]).toEqual([400, null]);
});

test("a long list that the panel had when it opened without a network loses that notice by itself", async () => {
  const at = office();
  at.documents.set("invoices", invoices(3_000));
  const app = await at.start();
  // The list is now older than half an hour, so showing the panel again asks Zoho and meets the
  // failure.
  await wait(40 * MINUTE);
  at.fail("invoices?1", 503);
  app.hidden();
  app.shown();
  await wait();
  expect(app.documents.invoices.notice).not.toBeNull();
  at.mend();
  await wait(MINUTE);
  app.tick();
  await wait();
  expect(app.documents.invoices.notice).toBeNull();
});

test("an open panel says why a long list can't be read, and doesn't begin it anew each minute", async () => {
  const at = office();
  at.documents.set("invoices", invoices(300));
  at.delay("invoices?1");
  at.fail("invoices?2", 400);
  const app = await at.start();
  // Page 1 arrives 5 s after it was asked for, and page 2 fails right after it.
  await wait(5);
  at.asked.length = 0;
  await wait(2 * MINUTE);
  app.tick();
  await wait();
  expect(app.documents.invoices).toMatchObject({ isSyncing: false, notice: "Zoho: No. (HTTP 400, code 9)." });
  // Two minutes and a tick later no page has been asked for again. Starting over would fetch page
  // 1 each time, just to fail at page 2.
  expect(at.asked.filter(name => name.includes("?"))).toEqual([]);
  at.mend();
  // Hiding and showing the panel is a new look at the list, and that does start another attempt.
  app.hidden();
  app.shown();
  await wait();
  expect(app.documents.invoices).toMatchObject({ count: 300, notice: null });
});

test("a long list of which Zoho can't give one page isn't read anew all day", async () => {
  const at = office();
  at.documents.set("invoices", invoices(3_000));
  const app = await at.start();
  // Gives the first sync time to read all 15 pages, before page 10 begins to fail.
  await wait(20);
  at.fail("invoices?10", 500);
  app.documents.invoices.sync();
  at.asked.length = 0;
  for (let half = 0; half < 120; half += 1) {
    await wait(30);
    app.tick();
  }
  // An attempt from the beginning takes 10 requests to reach the failing page. Fewer than 50 in
  // this hour means fewer than five such attempts, although the app ticks 120 times.
  expect(at.asked.filter(name => name.includes("?")).length).toBeLessThan(50);
  expect(app.documents.invoices).toMatchObject({ isSyncing: false, notice: "Zoho: No. (HTTP 500, code 9)." });
});

test("a list that only the disk doesn't take isn't read again each time", async () => {
  const at = office();
  const app = await at.start();
  const { invoices: model } = app.documents;
  vi.spyOn(at.files, "writeLarge").mockRejectedValue(new Error("The disk is full."));
  at.documents.set("invoices", invoices(4));
  // Zoho has four invoices, so INV-5 isn't found and the list counts as lacking something. That
  // makes it due when the panel is next shown.
  model.createdInZoho("INV-5");
  await wait();
  at.asked.length = 0;
  for (let times = 0; times < 5; times += 1) {
    app.hidden();
    await wait(2 * MINUTE);
    app.shown();
    await wait();
  }
  // The panel is shown five times but the list is read once. A failed write must not make the list
  // in memory count as outdated.
  expect(at.asked.filter(name => name === "invoices?1")).toHaveLength(1);
  expect(model.notice).toMatch(/could not be saved on this computer/);
});

test("when Zoho denies one kind, that mode says so until a sync works, and the others go on", async () => {
  const at = office();
  at.fail("invoices?1", 403);
  const app = await at.start();
  // Status 403 is taken as missing access to this kind of record, so the notice names the
  // invoices.
  expect(app.documents.invoices).toMatchObject({ needsAccess: true, notice: expect.stringContaining("invoices") });
  app.search.switchMode("customers");
  await wait();
  expect(app.customers).toMatchObject({ needsAccess: false, notice: null, count: 1 });
  at.mend();
  app.documents.invoices.sync();
  await wait();
  expect(app.documents.invoices).toMatchObject({ needsAccess: false, notice: null, count: 3 });
});

test("only the record at which one rests is read, and an answer for the one before changes nothing", async () => {
  const at = office();
  const { invoices: model } = (await at.start()).documents;
  at.asked.length = 0;
  at.delay("invoices/1");
  // Two quick steps from 3 over 2 to 1. Each step cancels the delayed read before it, so invoice 2
  // is never asked for.
  for (const rows of [1, 1]) model.moveSelection(rows);
  await wait();
  // Goes back to invoice 3 while the answer for invoice 1 is held back. Invoice 3 was read less
  // than 30 s ago and needs no new request.
  model.moveSelection(-2);
  await wait(10);
  expect(at.asked).toEqual(["invoices/1"]);
  expect(model).toMatchObject({ selectedID: "3", isRefreshing: false });
  // Invoice 1 has no details although its answer did arrive, because the read was cancelled when
  // the selection moved on.
  expect(model.results.map(({ isDetail }) => isDetail)).toEqual([true, false, false]);
});

test("a record is kept fresh while its mode is in sight, and a click tries a failed read again", async () => {
  const at = office();
  const app = await at.start();
  const model = app.documents.invoices;
  // The 90 s are longer than the 30 s for which details count as recent, so the tick finds the
  // record due. The last wait lets the read finish.
  const tick = () =>
    wait(90)
      .then(() => app.tick())
      .then(() => wait());
  at.fail("invoices/3", 500);
  await tick();
  expect(model).toMatchObject({ detailError: "Could not refresh. Zoho: No. (HTTP 500, code 9).", selectedID: "3" });
  await wait(30);
  app.tick();
  expect(model).toMatchObject({ isRefreshing: true, detailError: expect.any(String) }); // The error stays during the retry, or screen readers would announce it again.
  await wait();
  at.mend();
  // The record is selected already. Choosing it again must still start a read, since that is how a
  // person tries again.
  model.selectByID("3");
  await wait();
  expect(model.detailError).toBeNull();

  app.search.switchMode("items");
  at.asked.length = 0;
  await tick();
  // With another mode in sight, the tick leaves the invoice alone even though it is due.
  expect(at.asked).toEqual([]);
});

test.each([
  { what: "Sign out", leave: (app: AppModel) => app.connection.disconnect(), customers: [], files: 0 },
  { what: "the demo", leave: (app: AppModel) => app.connection.useDemo(), customers: ["Demo"], files: 4 },
])("nothing that is under way lands after $what", async ({ leave, customers, files }) => {
  const at = office();
  const app = await at.start();
  app.search.search("alder", "customers");
  await wait();
  app.search.switchMode("invoices");
  // Holds back a list and a single record, so one answer of each sort is still on its way when the
  // person leaves.
  for (const name of ["customerpayments?1", "invoices/3"]) at.delay(name);
  app.documents.paymentsReceived.sync();
  app.documents.invoices.refreshSelected();
  await wait();
  leave(app);
  // Long enough for both delayed answers to arrive, which must then be ignored.
  await wait(10);
  // The last four letters of each name, without repeats. After signing out no customers are left,
  // and in the demo the names end in "Demo".
  expect([...new Set(app.customers.results.map(({ name }) => name.slice(-4)))]).toEqual(customers);
  expect(app.documents.invoices.selected?.customer).not.toBe("Ann Smith");
  expect(app.documents.paymentsReceived.results.map(({ id }) => id)).not.toContain("9");
  // Signing out deletes the saved directories, while the demo leaves them for the real connection.
  expect(saved(app)).toHaveLength(files);
});

// The first case keeps just the first line of the file, without its line break being lost. The
// second puts another organization in the place of the one signed in.
test.each([
  { what: "cut short", change: (text: string) => text.slice(0, text.indexOf("\n") + 1) },
  { what: "of another organization", change: (text: string) => text.replace("700000001", "800") },
])("a saved directory that is $what is synced anew", async ({ change }) => {
  const at = office();
  const { storage } = (await at.start()).options;
  const name = "Directories/invoices-v1.jsonl";
  const text = new TextDecoder().decode(storage.readBytes(name) ?? undefined);
  storage.writeBytes(name, new TextEncoder().encode(change(text)));
  // The file was saved with 3 invoices. A count of 5 therefore proves that it was turned down and
  // Zoho asked, although the list is still recent.
  at.documents.set("invoices", invoices(5));
  expect((await at.start()).documents.invoices.count).toBe(5);
});

test("an invoice is shown with the payments that are saved", async () => {
  const at = office();
  // This start saves the payments. The next one opens the invoices and has to find them on the
  // computer.
  await at.start("paymentsReceived");
  const { invoices, paymentsReceived } = (await at.start()).documents;
  expect(invoices.selected && paymentsReceived.appliedTo(invoices.selected)).toMatchObject([{ id: "9" }]);
});

test("a number is offered to the mode whose numbers begin so, without reading its directory", async () => {
  const at = office();
  at.documents.set("salesOrders", [zohoDocument("salesOrders", "1", { salesorder_number: "RE-17", status: "paid" })]);
  // The first start reads the sales orders and saves how their numbers begin, which is what the
  // second start relies on.
  await at.start("salesOrders");
  const { search, documents } = await at.start("customers");
  // Spaces, dashes and case don't matter, so " re 17" fits RE-17. "SO-1" fits no mode, since the
  // saved orders begin with RE. Quotes are recognized by QT although their list was never read
  // here.
  expect([search.numberModes(" re 17"), search.numberModes("SO-1"), search.numberModes("QT-1")]).toEqual([
    ["salesOrders"],
    [],
    ["quotes"],
  ]);
  expect(documents.salesOrders.hasDirectory).toBe(false);

  // The order is paid, so this filter would hide it. Going to a number has to find the record all
  // the same.
  documents.salesOrders.statusFilter = "sent";
  search.records.query = " RE-17 ";
  // RE isn't how quotes begin, so the mode stays as it was.
  search.searchNumberIn("quotes");
  expect(search.mode).toBe("customers");
  search.searchNumberIn("salesOrders");
  await wait();
  expect(search.records).toMatchObject({ query: "RE-17", selectedID: "1" });
});

test("in the demo each mode keeps its own text, filter and selection, and copies its own record", async () => {
  const copied: string[] = [];
  const app = testModel({ copied });
  const { search, documents, customers, toast } = app;
  app.connection.useDemo();
  app.shown();
  for (const mode of SearchMode.allCases) {
    search.switchMode(mode);
    expect(search.records.selectedID).not.toBeNull();
  }
  search.search("kitchen", "invoices");
  // Two steps back and one forward make one step back in all, which leaves the filter on "sent".
  for (const offset of [-1, -1, 1] as const) search.cycleFilter(false, offset);
  search.records.moveSelection(1);
  search.records.copyIdentifier();
  await wait(0);
  expect(toast.text).toBe("Invoice number copied");
  search.search("smith 555", "customers");
  // Searching takes away the message about the earlier copy, which would otherwise seem to belong
  // to the customer now shown.
  expect(toast.text).toBeNull();
  search.records.copyIdentifier();
  await wait(0);
  expect(copied).toEqual(["INV-002", "jordan@demo.example"]);
  // Checked after the mode has changed to customers: the invoices still have their own text,
  // filter and selection.
  expect(documents.invoices).toMatchObject({ query: "kitchen", statusFilter: "sent", selectedID: "502" });
  expect(customers.results).toHaveLength(1);
});

test("of a long list only what is new is asked for each half hour, and the whole seldom", async () => {
  const at = office();
  const contacts = (count: number) =>
    Array.from({ length: count }, (_, place) => zohoContact(`9${place}`, `Ann ${place}`));
  const app = await at.start("customers");
  at.documents.set("invoices", invoices(3_000));
  at.contacts.all = contacts(3_000);
  // Ticks every half minute and counts pages of lists. Reads of single records have no "?" in
  // their names and are left out.
  const pages = async (minutes: number) => {
    at.asked.length = 0;
    for (let half = 0; half < 2 * minutes; half += 1) {
      await wait(30);
      app.tick();
    }
    return at.asked.filter(name => name.includes("?")).length;
  };
  for (const mode of ["customers", "invoices"] as const) {
    app.search.switchMode(mode);
    app.search.records.sync();
    await wait(20);
    at.documents.set("invoices", invoices(3_001));
    at.contacts.add(zohoContact("77", "Zoë New"));
    // The request for what is new fails during the next 31 minutes. The failure must not lead to
    // the whole list being read once Zoho answers again.
    at.fail(`${mode === "customers" ? "contacts" : "invoices"}?1`, 503);
    expect(await pages(31)).toBeGreaterThan(0);
    at.mend();
    // A single page brings the new record to a list of 3,000.
    expect(await pages(4)).toBe(1);
    app.search.records.search(mode === "customers" ? "zoe new" : "INV-3001");
    expect(app.search.records.results).toMatchObject([{ id: mode === "customers" ? "77" : "3001" }]);
    expect(await pages(35)).toBe(1);
    // Moves the clock by two weeks without running the timers in between, so the list is old
    // enough to be read whole.
    vi.setSystemTime(Date.now() + 14 * 24 * 60 * 60_000);
    // At 200 to a page, 3,001 records take 16 pages, and one more list request comes on top.
    expect(await pages(2)).toBe(1 + 16);
  }
});
