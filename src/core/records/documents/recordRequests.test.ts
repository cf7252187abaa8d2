/*
 * Tests how records are read for editing and saved, with a client whose transport leads to a
 * service in memory. `office` sets up that service with one document of each kind and returns
 * helpers that ask for a record, save it and look at what Zoho then holds. A test can queue a
 * fault for a route, which replaces the answer to the next request there. Much of the code is
 * about the outcome of a save: it was refused and changed nothing, it conflicts with another
 * change, or nobody can tell whether it went through.
 */
import { expect, test } from "vitest";
import { inputOf, recordAnswer, recordOf } from "../../../testing/records/records";
import type { Fault } from "../../../testing/service/faults";
import { MemoryService } from "../../../testing/service/memoryService";
import { drivenClient } from "../../../testing/service/plandrelClient";
import { Salespeople } from "../../../testing/service/records/recordChanges";
import { readRoute, SALESPEOPLE, saveRoute } from "../../../testing/service/records/records";
import { Refusal } from "../../../testing/service/routes";
import { ZohoRecords, zohoItem } from "../../../testing/service/zoho/zoho";
import { Documents, zohoDocument, zohoLine } from "../../../testing/service/zoho/zohoDocuments";
import { readZoho } from "../../../testing/service/zoho/zohoRelay";
import { DocumentKind } from "../../documents/documentKind";
import { documentRecord } from "../../documents/documentReader";
import { MAKER } from "../../maker";
import type { PlandrelConnection } from "../../plandrel/plandrelConnection";
import { PlandrelError } from "../../plandrel/plandrelError";
import { dec } from "../../values/decimal";
import { TessanError } from "../../values/errors";
import { type JSONObject, objectValue } from "../../values/json";
import { AddressFields } from "../addressFields";
import { type EditedKind, RecordKind } from "../recordKind";
import { RecordEditError } from "../recordWrite";
import { recordAmountChanges } from "./amountChanges";
import { RecordCharges } from "./recordCharges";
import type { RecordInput } from "./recordInput";
import { type AskedRecord, recordForEditing, recordSalespeople, saveRecord } from "./recordRequests";

/**
 * `office` creates a document for each of these kinds, and the first test runs once for each.
 */
const EDITED: readonly EditedKind[] = ["quote", "salesOrder", "invoice", "retainerInvoice", "creditNote"];
/**
 * The saves choose items by these SKUs. The rates differ, so a subtotal shows which rate was used.
 */
const ITEMS = [zohoItem("4001", "B15", 5, { rate: 100 }), zohoItem("4002", "W30", 5, { rate: 50 })];
const DANA = { id: "460002", name: "Dana Whitfield", email: "dana@quorvel.example" };
/**
 * Ends before the name of the record's kind, so that a case can add " quote" or " invoice", or
 * leave it out.
 */
const DOUBT = "Tessan couldn't tell whether the changes were saved. Reopen the";

/** Service with one document of each kind: two cabinets for 100 each, or a deposit of 200. */
function office(signIn: Partial<PlandrelConnection> = {}) {
  // Each call builds its own data, so a fault or change in one test can't affect another.
  const zoho = new ZohoRecords(ITEMS);
  for (const kind of EDITED) {
    const deposit = { line_item_id: "601", description: "Deposit", rate: 200, item_total: 200 };
    // A retainer invoice's line has no item, just an amount. The other kinds get 2 × 100, so that
    // the subtotal of 200 below fits all of them.
    const line_items = [kind === "retainerInvoice" ? deposit : zohoLine("601", ITEMS[0] ?? {}, 2)];
    const documentKind = RecordKind.documentKind(kind);
    const money = { line_items, sub_total: 200, tax_total: 15, total: 215, balance: 215, status: "sent" };
    // The documents share the ID 501 and differ in their kind.
    zoho.of(Documents).add(documentKind, zohoDocument(documentKind, "501", money));
  }
  zoho.of(Salespeople).active = [DANA];
  const service = new MemoryService(zoho);
  const { client } = drivenClient(signIn, { transport: service.transport });
  const asked = (kind: EditedKind, changes: Partial<AskedRecord> = {}): AskedRecord => {
    // Joins the kind's first standard prefix to the ID. A number that differs from the document's
    // makes the record count as another one.
    const number = `${DocumentKind.standardPrefixes(RecordKind.documentKind(kind))[0]}-501`;
    return { kind, organizationID: MAKER.organizationID, id: "501", number, ...changes };
  };
  /** Reads the document as the panel does. */
  const document = (kind: EditedKind) => {
    const documentKind = RecordKind.documentKind(kind);
    const path = `${DocumentKind.endpoint(documentKind)}/501`;
    // Asks the Zoho data directly and not through the client. The result is independent of the
    // answer to a save, and the request isn't among those that the service counts.
    const { body } = objectValue(readZoho(zoho, { service: "books", path }).zoho) ?? {};
    const row = objectValue(objectValue(body)?.[DocumentKind.bodyKey(documentKind)]) ?? {};
    return documentRecord(row, documentKind, 0, true);
  };
  // Reads the record first and builds the input from it, as the editor has to. The default notes
  // make sure that a save changes something. `signal` is passed to the save but not to the read,
  // so aborting it can't stop the preparation.
  const save = async (kind: EditedKind, changes: Partial<RecordInput> = {}, signal?: AbortSignal) => {
    const record = await recordForEditing(client, asked(kind));
    return saveRecord(client, asked(kind), inputOf(record, { notes: "Call first", ...changes }), signal);
  };
  return { zoho, service, client, asked, document, save };
}

test.each(EDITED)("a change of a %s is saved and shows in the panel", async kind => {
  const { client, asked, document } = office();
  // The number in lower case has to find the record too.
  const record = await recordForEditing(client, asked(kind, { number: asked(kind).number.toLowerCase() }));
  const hasItems = RecordKind.linesHaveItems(kind);
  // Three items at 100 make 300. A retainer invoice's line has a quantity of 1, so a rate of 3
  // makes 3.
  const lines = inputOf(record).lines.map(line => ({ ...line, [hasItems ? "quantity" : "rate"]: dec("3") }));
  const input = inputOf(record, { date: "2026-01-06", notes: " Call first ", lines });
  const total = hasItems ? dec("300") : dec("3");
  // Kinds that count as money are saved with the new total that `recordAmountChanges` calculates,
  // as if the user had confirmed it. The others need no confirmation and pass null.
  const confirmedSubtotal = RecordKind.isMoney(kind) ? (recordAmountChanges(input)?.newTotal ?? null) : null;
  const saved = await saveRecord(client, asked(kind), { ...input, confirmedSubtotal });
  expect(saved).toMatchObject({ date: "2026-01-06", notes: "Call first", subtotal: total });
  expect(document(kind)).toMatchObject({
    date: "2026-01-06",
    notes: "Call first",
    lines: [{ total }],
    total: saved.total,
  });
  // Reading the record again has to give exactly what the save returned, so the editor could
  // continue with that result.
  expect(await recordForEditing(client, asked(kind))).toEqual(saved);
});

test("a quote gets another item, a section, a salesperson, charges and an address", async () => {
  const { client, asked, save, document } = office();
  const record = await recordForEditing(client, asked("quote"));
  const [line] = inputOf(record).lines;
  // Also narrows the type: after this check the compiler knows that the line exists and isn't a
  // section, which the spreads below need.
  if (line?.category !== null) throw new Error("The quote has no line.");
  const changes: Partial<RecordInput> = {
    lines: [
      { category: "header", read: null, name: "Kitchen", description: "" },
      { ...line, read: null, itemID: null, sku: "B15", rate: dec("12.3456") },
      { ...line, itemID: null, sku: "W30" },
    ],
    charges: {
      ...RecordCharges.none,
      ...{ discount: { value: dec("10"), percent: true }, shipping: dec("75"), adjustment: dec("-0.5") },
      adjustmentDescription: "Rounding",
    },
    ...{ salespersonID: DANA.id, dueDate: "2026-02-05", shipping: { ...AddressFields.empty, city: "Columbus" } },
  };
  // The new line is 2 × 12.3456 = 24.6912, rounded to 24.69. The changed line keeps its quantity
  // of 2 and its rate of 100, not the 50 of the new item, which gives 200. Together they make
  // 224.69, before discount, shipping and adjustment.
  expect(await save("quote", changes)).toMatchObject({
    lines: [
      { name: "Kitchen" },
      { sku: "B15", rate: dec("12.3456"), total: dec("24.69") },
      { lineID: "601", sku: "W30" },
    ],
    ...{ subtotal: dec("224.69"), charges: changes.charges, dueDate: "2026-02-05", shipping: { city: "Columbus" } },
  });
  // A quote's due date appears as its expiry date in the panel.
  expect(document("quote")).toMatchObject({ salesperson: DANA.name, salespersonID: DANA.id, expiryDate: "2026-02-05" });
});

const LOST = { answer: "dropped", landed: true } as const;
/**
 * Without `landed`, the request is answered with this status and the documents stay as they are.
 * The test of refused saves depends on that.
 */
const answering = (status: number, body?: JSONObject, headers = {}): Fault => ({
  answer: new Refusal(status, body, headers),
});
/**
 * Standard header for a sign-in that is valid but lacks a permission. It has to lead to a message
 * about the sign-in instead of a general failure.
 */
const FORBIDDEN = { "WWW-Authenticate": 'Bearer error="insufficient_scope"' };
/**
 * Used with several statuses. For 503 and 429 the user sees the service's own words, for 500 a
 * general message.
 */
const BUSY = { error: "Books is busy. Try again in a minute." };

// A lost answer, a timeout, a server error and an unreadable success have one thing in common: the
// change may already be in Books. If Tessan called them failures, the user might enter the change
// twice.
test.each<[kind: EditedKind, fault: Fault, said: string]>([
  ["quote", LOST, `The Plandrel could not be reached. ${DOUBT} quote`],
  ["invoice", answering(503, BUSY), `Books is busy. ${DOUBT} invoice`],
  ["quote", answering(500, BUSY), `The Plandrel is not answering right now. ${DOUBT} quote`],
  ["quote", answering(408), DOUBT],
  [
    "quote",
    { answer: new Refusal(200), landed: true },
    `The Plandrel returned an answer Tessan could not read. ${DOUBT}`,
  ],
  ["quote", { answer: new Refusal(200, {}), landed: true }, `The Plandrel's answer couldn't be read. ${DOUBT} quote`],
])("a save of a %s that may have landed isn't called failed: %j", async (kind, fault, said) => {
  const { service, save } = office();
  // The fault is tied to the save's route, so the read that comes before it still works.
  service.next(saveRoute(kind), fault);
  // Turns the rejection into a value that can be checked several times. If the save succeeded,
  // `failure` would be the record and the next check would fail.
  const failure = await save(kind).catch(error => error);
  expect(failure).toBeInstanceOf(RecordEditError);
  expect(failure).toMatchObject({ kind: "uncertain", message: expect.stringContaining(said), saved: null });
  // The save must not be repeated automatically, because the first attempt may have gone through.
  expect(service.askedOf(saveRoute(kind))).toHaveLength(1);
});

// These statuses do mean that nothing was saved, so the message gives the reason without any
// doubt. The two cases of 404 differ in their body: with a JSON object the service knows the
// request but can't read the invoice, without one it can't edit invoices yet.
test.each<[kind: EditedKind, fault: Fault, said: string]>([
  ["quote", answering(429, BUSY), "Books is busy."],
  ["quote", answering(400, { error: "The line has no tax." }), "The line has no tax."],
  ["quote", answering(403, {}, FORBIDDEN), "This Plandrel sign-in can't edit quotes or sales orders."],
  ["creditNote", answering(403, {}, FORBIDDEN), "This Plandrel sign-in can't edit credit notes."],
  ["invoice", answering(404, {}), "The Plandrel can't read this invoice with your Zoho Books connection."],
  ["invoice", answering(404), "The Plandrel can't edit invoices for Tessan yet."],
])("a refused save of a %s changed nothing and says why: %j", async (kind, fault, said) => {
  const { service, save, document } = office();
  service.next(saveRoute(kind), fault);
  const failure = await save(kind).catch(error => error);
  expect(failure).toBeInstanceOf(PlandrelError);
  expect(failure.message).toContain(said);
  // The save would have set the notes to "Call first", so empty notes show that the document is
  // unchanged.
  expect(document(kind).notes).toBe("");
});

test("somebody else's change is never overwritten", async () => {
  const { zoho, client, asked, document } = office();
  const record = await recordForEditing(client, asked("quote"));
  // Happens between reading and saving, so the input is based on a version of the quote that Zoho
  // no longer has.
  zoho.of(Documents).change("quotes", "501", { notes: "Changed in Zoho" });
  const saving = saveRecord(client, asked("quote"), inputOf(record, { notes: "Mine" }));
  await expect(saving).rejects.toMatchObject({
    name: "RecordEditError",
    kind: "conflict",
    message: expect.stringContaining("This record changed in Zoho since you opened it."),
  });
  expect(document("quote").notes).toBe("Changed in Zoho");
});

test("a cancelled save may have landed once it is under way", async () => {
  const { service, save } = office();
  // The signal is aborted before the save starts, so this is a plain cancellation and no save is
  // sent.
  await expect(save("quote", {}, AbortSignal.abort())).rejects.toMatchObject({ name: "CancellationError" });
  expect(service.askedOf(saveRoute("quote"))).toEqual([]);
  const work = new AbortController();
  service.hold(saveRoute("quote"));
  // The handler is attached at once. Otherwise the rejection could count as unhandled while the
  // test waits for the service.
  const saving = save("quote", {}, work.signal).catch(error => error);
  // The reads of both saves and the second save itself make three requests. Aborting earlier would
  // test the plain cancellation again.
  await expect.poll(() => service.done.length).toBe(3);
  work.abort();
  // From here on an abort can't undo the request, so the result is uncertain instead of cancelled.
  expect(await saving).toMatchObject({ name: "RecordEditError", kind: "uncertain" });
});

test.each<[what: string, kind: EditedKind, changes: Partial<AskedRecord>, said: string]>([
  ["an ID", "quote", { id: "12a" }, "Invalid Books quote or organization ID."],
  ["an organization", "invoice", { organizationID: "1".repeat(31) }, "Invalid Books invoice or organization ID."],
  ["a number", "salesOrder", { number: " " }, "Tessan doesn't have this sales order's number"],
])("without %s nothing is sent", async (_, kind, changes, said) => {
  const { service, client, asked } = office();
  const record = await recordForEditing(client, asked(kind));
  await expect(recordForEditing(client, asked(kind, changes))).rejects.toThrow(said);
  await expect(saveRecord(client, asked(kind, changes), inputOf(record))).rejects.toThrow(said);
  // The one request is the valid read above. Neither of the two refused calls reached the service.
  expect(service.asked).toHaveLength(1);
});

test("a save with a mistake, or without the grant, isn't sent", async () => {
  const { service, save } = office();
  // The message is the one from the validation of the input, which has to run before the request.
  await expect(save("quote", { lines: [] })).rejects.toThrow(TessanError.message("Keep at least one line."));
  expect(service.askedOf(saveRoute("quote"))).toEqual([]);
  // This connection lacks the `payments` grant. Even reading is refused, and without asking the
  // service.
  const { client, asked, service: other } = office({ payments: false });
  await expect(recordForEditing(client, asked("quote"))).rejects.toMatchObject({ kind: "signedOut" });
  expect(other.asked).toEqual([]);
});

test("another record of the same ID is neither opened nor taken for saved", async () => {
  const { client, asked } = office();
  // Has the ID of the existing sales order but another number, so the ID alone must not be enough
  // to accept a record.
  const other = asked("salesOrder", { number: "SO-00013" });
  const said = "This sales order isn't in your Books organization.";
  await expect(recordForEditing(client, other)).rejects.toThrow(TessanError.message(said));
  const record = await recordForEditing(client, asked("salesOrder"));
  const saving = saveRecord(client, other, inputOf(record));
  // Reading the wrong record is a plain error. For a save the same mismatch leaves open what was
  // changed, so the message adds that doubt.
  await expect(saving).rejects.toMatchObject({
    kind: "uncertain",
    message: expect.stringContaining(`${said} ${DOUBT}`),
  });
});

test("a record that can't be read isn't opened", async () => {
  const { service, client, asked } = office();
  // The status is a success, but the record has nothing except its kind. It must not open as an
  // empty invoice.
  service.next(readRoute("invoice"), answering(200, { record: { kind: "invoice" } }));
  const said = "The Plandrel returned an invoice Tessan could not read. Try again.";
  await expect(recordForEditing(client, asked("invoice"))).rejects.toMatchObject({
    kind: "unavailable",
    message: said,
  });
});

test("a save that Books doesn't show whole hands over what it does show", async () => {
  const { service, save } = office();
  // The answer is a complete quote that lacks the chosen salesperson, as if Books had ignored that
  // part of the save.
  service.next(saveRoute("quote"), answering(200, { record: recordAnswer("quote") }));
  // `saved` holds the record from the answer, unlike in the cases above where no record could be
  // read. The caller gets the current state along with the error.
  await expect(save("quote", { salespersonID: DANA.id })).rejects.toMatchObject({
    ...{ name: "RecordEditError", kind: "uncertain", saved: recordOf("quote") },
    message: expect.stringContaining("The quote was saved, but Zoho Books doesn't show the salesperson you chose."),
  });
});

test("the salespeople are read, or it is said why not", async () => {
  const { service, client } = office();
  expect(await recordSalespeople(client, MAKER.organizationID)).toEqual([DANA]);
  // As with a save, 404 without a body is reported as something that the service can't do yet.
  service.next(SALESPEOPLE, answering(404));
  await expect(recordSalespeople(client, MAKER.organizationID)).rejects.toThrow(
    "can't list salespeople for Tessan yet",
  );
  // An entry with just a name is refused with an error and not left out, so an incomplete answer
  // can't pass for an empty list.
  service.next(SALESPEOPLE, answering(200, { salespeople: [{ name: "Sam" }] }));
  await expect(recordSalespeople(client, MAKER.organizationID)).rejects.toThrow("salespeople Tessan could not read");
});
