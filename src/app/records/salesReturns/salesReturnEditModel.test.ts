/*
 * Types into a sales return editor and saves it against an in-memory service, then compares three
 * views of the outcome: what the panel shows, what Zoho holds and which saves were sent.
 * `ReturnEditing` opens the return and offers the steps of a person at the editor. Faults are
 * queued with `service.next` before the request that is to meet them. Changes by a colleague are
 * made directly in Zoho's records, after the editor has read its own copy.
 */
import { describe, expect, test } from "vitest";
import { objectArray } from "../../../core/values/json";
import { testModel } from "../../../testing/people/models";
import { annsReturn, ReturnEditing } from "../../../testing/people/returnEditing";
import type { Fault } from "../../../testing/service/faults";
import { MemoryService } from "../../../testing/service/memoryService";
import { READ_RETURN, SAVE_RETURN } from "../../../testing/service/records/salesReturns";
import { INSUFFICIENT_SCOPE, Refusal } from "../../../testing/service/routes";
import { Documents } from "../../../testing/service/zoho/zohoDocuments";

/**
 * The service carries the save out, but the answer never arrives. The receipt test below also
 * compares with this object by identity, to tell its two rows apart.
 */
const LOST = { answer: "dropped", landed: true } as const;
const DOUBT = "Tessan couldn't tell whether the changes were saved. Reopen the sales return, and check its receipts";
const NO_RECEIPTS = "This Plandrel sign-in can't correct return receipts. Sign in to the Plandrel again in Settings";

/**
 * Looks at the service's own record, so that a test can tell what was stored from what the panel
 * merely shows.
 */
const inZoho = ({ service }: ReturnEditing) => service.zoho.of(Documents).find("salesReturns", "501");

describe("a save", () => {
  test("changes the return in Zoho and in the panel, and another can follow", async () => {
    const at = await ReturnEditing.at();
    at.type("reason", "Too wide ");
    await at.save();
    // The trailing space that was typed isn't sent. `receipts` is null because no field of a
    // receipt was changed.
    expect(at.saves).toEqual([expect.objectContaining({ number: "RMA-501", reason: "Too wide", receipts: null })]);
    expect(at.sheet).toMatchObject({
      result: { text: "Saved in Zoho Inventory. Returned lines come to $428.00 · receipts RR-00001." },
      closeLabel: "Done",
    });
    // The return's reason appears as `notes` in the panel's document.
    expect(at.document).toMatchObject({ notes: "Too wide", lines: [{ sku: "B15" }, { sku: "W30" }] });
    at.type("date", "2026-01-06");
    await at.save();
    // The second save changes the date and must leave the reason from the first one in place.
    expect(inZoho(at)).toMatchObject({ reason: "Too wide", date: "2026-01-06" });
  });

  test("that changes what is credited is sent once the person has seen the amounts", async () => {
    const at = await ReturnEditing.at();
    // One B15 fewer at $189.00 takes its line from $378.00 to $189.00. The other line keeps its
    // $50.00, so the total goes from $428.00 to $239.00.
    at.type("quantity.601", "1");
    at.editor.save();
    expect(at.sheet.confirmation).toMatchObject({
      amounts: {
        rows: [{ label: "B15 × 2 → 1", old: "$378.00", new: "$189.00" }],
        total: { old: "$428.00", new: "$239.00" },
      },
      warning: null,
    });
    at.editor.cancelConfirmation();
    // Confirming after a cancel must do nothing, because there is no confirmation left that the
    // person could have agreed to.
    at.editor.confirmSave();
    expect([at.sheet.confirmation, at.sheet.locked, at.saves]).toEqual([null, false, []]);
    await at.save();
    expect(at.saves).toMatchObject([{ amounts: { confirmed: true } }]);
    // The editor now starts from the saved return, so “was” gives the new quantity of 1.
    expect(at.fields).toMatchObject({ lines: [{ was: "was 1 · 1 received" }, {}], value: "$239.00" });
  });

  test("that corrects a receipt warns first, and has it recorded under a new number", async () => {
    const at = await ReturnEditing.at();
    at.type("receipt.801.quantity.602", "1");
    at.editor.save();
    expect(at.sheet.confirmation).toMatchObject({
      amounts: null,
      warning: expect.stringContaining("receipt RR-00001 will be deleted and recorded again"),
    });
    await at.save();
    // The new receipt must also hold what wasn't typed over: the line of B15, and the notes with
    // their trailing space.
    const lines = [{ received: { text: "1" } }, { received: { text: "1" } }];
    expect(at.fields.receipts).toMatchObject([{ label: "RR-00002", notes: { text: "Carton crushed. " }, lines }]);
    expect(at.document.receipts).toMatchObject([{ number: "RR-00002", lines: [{ sku: "B15" }, { sku: "W30" }] }]);
  });
});

test.each<[what: string, fault: Fault, said: string]>([
  ["was lost", LOST, `The Plandrel could not be reached. ${DOUBT}`],
  ["can't be read", { answer: new Refusal(200, {}), landed: true }, `The Plandrel's answer couldn't be read. ${DOUBT}`],
  [
    "tells of somebody else's change",
    { answer: new Refusal(409, { code: "record_changed" }) },
    "This sales return changed in Zoho since you opened it. Reopen it to see the changes",
  ],
])("a save whose answer %s isn't sent again before the return has been reopened", async (_, fault, said) => {
  const at = await ReturnEditing.at();
  at.service.next(SAVE_RETURN, fault);
  at.type("reason", "Too wide");
  await at.save();
  // This save is tried while the sheet is locked. The single entry in `saves` below shows that it
  // wasn't sent.
  await at.save();
  expect(at.sheet).toMatchObject({ message: expect.stringContaining(said), locked: true, showReopen: true });
  expect(at.saves).toHaveLength(1);
  at.editor.reopen();
  await at.settled();
  expect(at.sheet).toMatchObject({ message: null, locked: false });
  // The typed reason is there after reopening in all three cases, whether the save landed or not.
  expect(at.fields.reason).toBe("Too wide");
});

test("somebody else's change is never overwritten", async () => {
  const at = await ReturnEditing.at();
  // Changes the return after the editor has read it, so the save is based on an outdated copy.
  at.service.zoho.of(Documents).change("salesReturns", "501", { date: "2026-02-01" });
  at.type("date", "2026-01-06");
  await at.save();
  expect(inZoho(at)?.date).toBe("2026-02-01");
  expect(at.sheet.showReopen).toBe(true);
});

test("a refused save can be mended and tried again", async () => {
  const at = await ReturnEditing.at();
  // Unlike a lost answer, a plain refusal leaves no doubt about the outcome. The sheet therefore
  // stays unlocked, and the same text can be sent again.
  at.service.next(SAVE_RETURN, { answer: new Refusal(400, { error: "RMA-7 is taken." }) });
  at.type("number", "RMA-7");
  await at.save();
  expect(at.sheet).toMatchObject({ message: "RMA-7 is taken.", locked: false, saveDisabled: false });
  await at.save();
  expect(inZoho(at)?.salesreturn_number).toBe("RMA-7");
});

test("a sign-in that can't correct receipts saves the return itself, and leaves the corrections to another one", async () => {
  const at = await ReturnEditing.at();
  at.service.next(SAVE_RETURN, { answer: INSUFFICIENT_SCOPE });
  at.type("reason", "Too wide");
  at.type("receipt.801.notes", "Both doors split");
  await at.save();
  // The missing permission concerns the receipts alone, so the sheet as a whole has no message and
  // no blocker.
  expect(at.sheet).toMatchObject({ message: null, blocker: null, locked: false });
  const note = expect.stringContaining(NO_RECEIPTS);
  expect(at.fields).toMatchObject({ receiptsNote: note, receiptsSignIn: true, receiptsLocked: true });
  // The receipts are locked by now, so this text is dropped. The last check finds the earlier
  // notes still there.
  at.type("receipt.801.notes", "One door split");
  await at.save();
  expect(at.saves.at(-1)).toMatchObject({ reason: "Too wide", receipts: null });
  expect(at.sheet).toMatchObject({ result: { isPartial: false }, saveDisabled: true });
  // The correction that couldn't be sent still counts as unsaved work, although there is nothing
  // left that this sign-in could save.
  expect(at.app.editors.open?.holdsWork).toBe(true);
  expect(at.receipt.notes.text).toBe("Both doors split");
});

test.each<[what: string, fault: Fault]>([
  ["came", { late: 1 }],
  ["was lost", LOST],
])(
  "what was typed into a receipt after a save whose answer %s is in the one that was recorded in its place",
  async (_, fault) => {
    const at = await ReturnEditing.at();
    at.service.next(SAVE_RETURN, fault);
    at.type("receipt.801.notes", "Both doors");
    at.editor.save();
    at.editor.confirmSave();
    // Typed after the save was sent, under the key of receipt 801. That receipt is replaced by
    // RR-00002, and the text has to move along to it.
    at.type("receipt.801.notes", "Both doors split");
    await at.settled();
    if (fault === LOST) await at.reopen();
    expect([at.receipt.label, at.receipt.notes.text]).toEqual(["RR-00002", "Both doors split"]);
  },
);

test("a corrected receipt, which a save records anew, isn't taken for somebody else's when no answer came", async () => {
  const at = await ReturnEditing.at();
  at.service.next(SAVE_RETURN, { answer: "dropped", landed: true });
  at.type("receipt.801.quantity.601", "2");
  at.type("receipt.801.notes", "Both doors split ");
  await at.save();
  at.editor.reopen();
  await at.settled();
  // The receipt in Zoho differs from the one that was read, but only through this person's own
  // save. That calls for a result, not for a warning.
  expect(at.receipt.notes.text).toBe("Both doors split");
  expect(at.sheet).toMatchObject({ message: null, result: { text: "Zoho has the changes that you made." } });
});

test("a quantity that a colleague has changed is named to whoever has typed over it", async () => {
  const at = await ReturnEditing.at();
  const [base, wall] = objectArray(inZoho(at)?.line_items) ?? [];
  at.type("quantity.602", "4");
  // `line_items` is replaced as a whole, so the unchanged line has to be passed along with the
  // changed one.
  at.service.zoho.of(Documents).change("salesReturns", "501", { line_items: [base, { ...wall, quantity: 3 }] });
  await at.save();
  at.editor.reopen();
  await at.settled();
  // The person typed 4 and the colleague saved 3. The message gives the colleague's number, which
  // the typed one would overwrite.
  expect(at.sheet.message).toContain("began to edit it: the quantity of W30 (now “3”). Check it before you save.");
});

test("a sign-in that can't edit returns is told so once, and isn't asked for again", async () => {
  const service = new MemoryService(annsReturn());
  service.next(READ_RETURN, { answer: new Refusal(403, {}, INSUFFICIENT_SCOPE.headers) });
  const at = await ReturnEditing.at(service);
  const blocker = expect.stringContaining("This Plandrel sign-in can't edit sales returns.");
  expect(at.sheet).toMatchObject({ blocker, message: null, showReopen: false });
  at.editor.close();
  await at.open();
  // The return was opened twice, but the refusal of the first reading is remembered, so there is
  // only one request.
  expect(service.askedOf(READ_RETURN)).toHaveLength(1);
});

test.each([
  { what: "the return can't be changed", changes: { salesreturn_status: "closed" }, blocked: true, note: null },
  {
    what: "nothing has come back",
    changes: { salesreturnreceives: [] },
    blocked: false,
    note: "Nothing has come back",
  },
])("receipts can't be corrected while $what", async ({ changes, blocked, note }) => {
  const at = await ReturnEditing.at(new MemoryService(annsReturn(changes)));
  expect(at.sheet.blocked !== null).toBe(blocked);
  // A null `note` stays null here, so the first row expects no note at all about the receipts.
  const receiptsNote = note && expect.stringContaining(note);
  expect(at.fields).toMatchObject({ receiptsLocked: true, receiptsNote, receiptsSignIn: false });
});

test("the demo's returns are saved on this computer", async () => {
  // A request to the service would be rejected, so the save can succeed only if the demo does
  // without one.
  const app = testModel({ transport: () => Promise.reject(new Error("The demo asks nobody.")) });
  app.connection.useDemo();
  app.search.search("RMA-001", "salesReturns");
  const at = await ReturnEditing.inDemo(app);
  expect(at.fields).toMatchObject({ value: "$189.00", lines: [{ label: "B30_WS", was: "was 1 · 1 received" }] });
  at.type("quantity.701", "3");
  at.type("receipt.801.quantity.701", "2");
  await at.save();
  expect(at.sheet.result?.text).toContain("Saved in the demo only.");
  at.editor.close();
  await at.open();
  // Three at $189.00 make $567.00. Closing and opening again shows that the demo keeps the saved
  // quantities beyond the life of one editor.
  expect(at.fields).toMatchObject({ value: "$567.00", lines: [{ was: "was 3 · 2 received" }] });
});
