/*
 * Checks that the editors of quotes, invoices and customers neither lose what was typed nor
 * misreport what was saved. Each test types into an editor that works against an in-memory
 * service, then disturbs it with a colleague's change, a failed or delayed answer, or a switch to
 * the demo. Faults and holds are set up before the request that they affect, and apply to the
 * route given. After settling or reopening, the tests compare the sheet with the records in the
 * simulated Zoho, because a correct message alone wouldn't prove a correct save.
 */
import { expect, test } from "vitest";
import type { JSONObject } from "../../core/values/json";
import { annAndBob, CustomerEditing, MAPLE } from "../../testing/people/customerEditing";
import { annsRecords, Editing, LEE } from "../../testing/people/editing";
import { suggestedStreet } from "../../testing/people/suggestedStreet";
import type { Fault } from "../../testing/service/faults";
import { MemoryService } from "../../testing/service/memoryService";
import { CHANGE_DEAL, crmDeal, Deals } from "../../testing/service/records/quoteDeals";
import { readRoute, saveRoute } from "../../testing/service/records/records";
import { INSUFFICIENT_SCOPE, Refusal } from "../../testing/service/routes";
import { Contacts } from "../../testing/service/zoho/zohoCustomers";
import { Documents, zohoLine } from "../../testing/service/zoho/zohoDocuments";

/**
 * The service carries out the request, but its answer is lost. Without `landed`, the same dropped
 * answer leaves Zoho as it was.
 */
const LOST: Fault = { answer: "dropped", landed: true };

/**
 * Goes to the demo and back, which closes the editor in between. `meanwhile` runs while the editor
 * is closed, so its changes are in Zoho before the record is read again.
 */
async function afterTheDemo({ app }: Editing | CustomerEditing, settled: () => Promise<void>, meanwhile = () => {}) {
  app.connection.useDemo();
  meanwhile();
  expect(app.editors.open).toBeNull();
  app.connection.returnToConnectedCatalog();
  await settled();
}

// `said` is part of the expected message, or null if there must be none. `saved` lists what Zoho
// must hold besides the typed reference. In the third case both sides changed the reference: the
// colleague's is named, but the typed one is saved. In the fourth both typed the same, which is no
// conflict.
test.each<{ what: string; changes: JSONObject; said: string | null; saved: JSONObject }>([
  { what: "as it was", changes: {}, said: null, saved: {} },
  {
    what: "that has other notes by now",
    changes: { notes: "Second floor" },
    said: "This record has changed since you began to edit it: the notes. Check it before you save.",
    saved: { notes: "Second floor" },
  },
  {
    what: "that somebody has given another reference",
    changes: { reference_number: "Attic" },
    said: "it: the reference (now “Attic”).",
    saved: {},
  },
  {
    what: "that somebody has changed in the same way",
    changes: { reference_number: "Laundry" },
    said: null,
    saved: {},
  },
])("what was typed comes back over a record $what, and can be saved", async ({ changes, said, saved }) => {
  const at = await Editing.at("quote");
  at.type("reference", "Laundry");
  await afterTheDemo(
    at,
    () => at.settled(),
    () => at.changeInZoho(changes),
  );
  // A null `said` stays null here, so those cases require that there is no message at all.
  expect([at.record.reference, at.sheet.message]).toEqual(["Laundry", said && expect.stringContaining(said)]);
  await at.save();
  // In the second case this also shows that saving the reference leaves the colleague's notes
  // alone.
  expect(at.inZoho).toMatchObject({ reference_number: "Laundry", ...saved });
});

test("a save of nothing says so in the sheet until something is typed, and not once it has saved", async () => {
  const at = await Editing.at("quote");
  await at.save();
  expect(at.sheet.message).toBe("There is nothing to save.");
  at.type("reference", "Laundry");
  expect(at.sheet.message).toBeNull();
  await at.save();
  // The second save has nothing to send, but must keep the result of the first instead of saying
  // that there is nothing to save.
  await at.save();
  expect(at.sheet).toMatchObject({ message: null, result: { isPartial: false } });
});

test("what others have changed is said until the record is saved, also to whoever goes on typing", async () => {
  const at = await Editing.at("quote");
  at.type("notes", "Call first");
  at.type("salespersonID", LEE.id);
  // Changes both fields that were typed into, so the save that follows meets two conflicts.
  at.changeInZoho({ notes: "Ring twice", salesperson_id: "73", salesperson_name: "Kim Tran" });
  await at.save();
  await at.reopen();
  // Typing clears some messages, such as the one about an empty save. This one has to stay, since
  // the conflict still exists until the record is saved.
  at.type("notes", "Call Ann first");
  expect(at.sheet.message).toContain("the notes (now “Ring twice”), the salesperson. Check it");
  await at.save();
  expect([at.sheet.message, at.inZoho.notes]).toEqual([null, "Call Ann first"]);
});

test("a save whose answer was lost isn't taken for somebody else's change when it gave the lines other IDs", async () => {
  const at = await Editing.at("quote");
  at.service.next(saveRoute("quote"), LOST);
  at.type("notes", "Call first");
  await at.save();
  // Writes the same items back under IDs from 701 on. The lost save can be recognized only by
  // comparing what the lines contain, not their IDs.
  at.changeInZoho({ line_items: at.service.zoho.items.map((item, place) => zohoLine(`${701 + place}`, item)) });
  await at.reopen();
  expect(at.sheet).toMatchObject({ message: null, result: { text: "Zoho has the changes that you made." } });
});

test("a save whose answer was lost isn't somebody else's change when the record writes a figure in another way", async () => {
  const at = await Editing.at("quote");
  at.service.next(saveRoute("quote"), { answer: "dropped", landed: true });
  // The typed rate and the trailing space in the notes may read differently once they are in the
  // record. A comparison of the bare texts would report a change that nobody made.
  at.typeLine(0, "rate", "77");
  at.type("notes", "Call first ");
  await at.save();
  await at.reopen();
  expect(at.sheet).toMatchObject({ message: null, result: { text: "Zoho has the changes that you made." } });
});

test("a save that never reached Zoho isn't taken for one that did", async () => {
  const at = await Editing.at("quote");
  // Nothing lands here, so the record read on reopening is still the old one. The editor must ask
  // for another save instead of reporting success.
  at.service.next(saveRoute("quote"), { answer: "dropped" });
  at.type("notes", "Call first");
  await at.save();
  await at.reopen();
  expect(at.sheet).toMatchObject({ result: null, message: "Zoho doesn't have your changes yet. Save them again." });
  await at.save();
  expect([at.sheet.message, at.inZoho.notes]).toEqual([null, "Call first"]);
});

test("a figure that a colleague has changed is told to whoever has typed over it", async () => {
  const at = await Editing.at("quote");
  at.typeLine(0, "quantity", "4");
  const [base = {}, wall = {}] = at.service.zoho.items;
  at.changeInZoho({ line_items: [zohoLine("601", base, 7), zohoLine("602", wall)] });
  await at.save();
  await at.reopen();
  expect([at.record.lines[0]?.quantity, at.sheet.message]).toEqual([
    "4",
    "This record has changed since you began to edit it: the quantity of line 1, B15 (now “7”). Check it before you save.",
  ]);
});

test("an address that two people have changed is the whole place of one of them", async () => {
  const at = await Editing.at("quote");
  for (const [line, text] of Object.entries({ address: "9 Mill Road", city: "Akron", zip: "44301" })) {
    at.type(`billing.${line}`, text);
  }
  at.changeInZoho({
    billing_address: { attention: "Dock", address: "1 Oak St", city: "Dayton", state: "KY", zip: "41074" },
  });
  await at.save();
  await at.reopen();
  // Street, city, state and ZIP code go together: the state stays empty, because the colleague's
  // KY would be wrong beside Akron. The attention line isn't part of the place, so "Dock" is kept.
  const typed = { attention: "Dock", address: "9 Mill Road", city: "Akron", state: "", zip: "44301" };
  expect(at.record.billing).toMatchObject(typed);
  expect(at.sheet.message).toContain("the billing address (now “1 Oak St, Dayton, KY, 41074”)");
});

test("a shipping address that somebody typed isn't hidden by a colleague's copy of the billing address", async () => {
  const service = new MemoryService(annAndBob());
  const at = await CustomerEditing.of("Ann", service);
  at.type({ "shipping.address": "9 Mill Road" });
  // Replaces the stored contacts, so that the customer now has a shipping address that equals the
  // billing address. Read alone, that would mark the two as the same and hide the typed street.
  service.zoho.of(Contacts).all = annAndBob({ shipping_address: MAPLE }).of(Contacts).all;
  await afterTheDemo(at, () => at.settled());
  expect(at.customer).toMatchObject({
    shippingSameAsBilling: false,
    fields: { shipping: { address: "9 Mill Road", city: "Dublin" } },
  });
  expect(at.sheet).toMatchObject({ saveDisabled: false });
  expect(at.app.editors.open?.holdsWork).toBe(true);
});

// The unit is that of the discount when editing began, not the colleague's. A typed 100 that
// replaces 50 stays an amount although the record now has 10%, and a typed 10 that replaces 5% is
// saved as 10% although the record now has 50.
test.each([
  { before: "50", typed: "60", theirs: "", saved: "60" },
  { before: "50", typed: "100", theirs: "10%", saved: "100" },
  { before: "5%", typed: "10", theirs: "50", saved: "10%" },
])("a discount of $before that is now $typed keeps its unit when a colleague makes it “$theirs”", async discount => {
  const at = await Editing.beside("quote");
  // Has to happen before the editor opens, so that this discount is the one that editing starts
  // from.
  at.changeInZoho({ discount: discount.before });
  await at.open();
  at.send.updateRecordCharge("discount", discount.typed);
  at.changeInZoho({ discount: discount.theirs });
  await at.save();
  // Reads the record with the colleague's discount. The save after it shows that the typed unit
  // survives this, too.
  await at.reopen();
  await at.save();
  expect(at.inZoho.discount).toBe(discount.saved);
});

test("an edit whose record can't be read at once after the demo isn't lost", async () => {
  const at = await Editing.at("quote");
  at.type("reference", "Laundry");
  // The second round starts from an editor that couldn't read its record. What was typed must be
  // kept again, although there is no freshly read form to take it from.
  for (const _ of [1, 2]) {
    at.service.next(readRoute("quote"), { answer: "offline" });
    await afterTheDemo(at, () => at.settled());
    expect(at.sheet).toMatchObject({ showReopen: true });
    expect(at.app.editors.open?.holdsWork).toBe(true);
  }
  await at.reopen();
  expect(at.record.reference).toBe("Laundry");
});

test("what was typed into a quote that is gone by now can still be read", async () => {
  const at = await Editing.at("quote");
  at.type("reference", "Laundry");
  // The quote disappears during the demo, so there is nothing left to save to. The typed text
  // stays readable in a locked sheet.
  await afterTheDemo(
    at,
    () => at.settled(),
    () => at.service.zoho.of(Documents).set("quotes", []),
  );
  expect(at.record.reference).toBe("Laundry");
  expect(at.sheet).toMatchObject({ locked: true, showReopen: true });
});

test("what was typed into a quote that is invoiced by now stays in sight", async () => {
  const at = await Editing.at("quote");
  at.type("reference", "Laundry");
  // An invoiced quote can't take the changes any more. They still count as work, so leaving
  // doesn't drop them unnoticed.
  await afterTheDemo(
    at,
    () => at.settled(),
    () => at.changeInZoho({ status: "invoiced" }),
  );
  expect(at.record.reference).toBe("Laundry");
  expect(at.sheet).toMatchObject({ message: "What you typed can't be saved any more." });
  expect(at.app.editors.open?.holdsWork).toBe(true);
});

test("what was being saved when the demo began isn't somebody else's change, and what was typed since stays", async () => {
  const at = await Editing.at("quote");
  // The change lands, but its answer never comes, so the save is still under way when the demo
  // begins.
  at.service.next(saveRoute("quote"), { answer: "never", landed: true });
  at.type("reference", "Laund");
  at.send.saveEdit();
  // Waits until the first text is in Zoho. Otherwise the typing that follows could come before the
  // save has landed.
  await expect.poll(() => at.inZoho.reference_number).toBe("Laund");
  at.type("reference", "Laundry");
  await afterTheDemo(at, () => at.settled());
  expect(at.record.reference).toBe("Laundry");
  // Zoho's "Laund" is the user's own save, so there is no message about others. The result is
  // partial, because "Laundry" still has to be saved.
  expect(at.sheet).toMatchObject({ message: null, result: { isPartial: true }, saveDisabled: false });
});

test("what is typed after a save comes back, too", async () => {
  const at = await CustomerEditing.of("Ann", new MemoryService(annAndBob()));
  at.type({ company: "Smith & Co" });
  await at.save();
  // Typed after the save, so only the phone is unsaved when the demo begins. The company that was
  // saved before mustn't be reported as somebody else's change.
  at.type({ phone: "380" });
  await afterTheDemo(at, () => at.settled());
  expect(at.sheet).toMatchObject({ message: null, customer: { fields: { company: "Smith & Co", phone: "380" } } });
});

test.each<[what: string, fault: Fault]>([
  ["has landed", LOST],
  ["hasn't", { answer: "dropped" }],
])("a new line whose save %s is there once, whatever became of the answer", async (_, fault) => {
  const at = await Editing.at("quote");
  at.service.next(saveRoute("quote"), fault);
  at.send.addRecordSection("header");
  at.typeLine(2, "name", "Kitchen");
  at.typeLine(0, "quantity", "3");
  await at.save();
  await at.reopen();
  // An empty object matches any line, but the number of lines must be equal, so a second "Kitchen"
  // would fail here.
  expect(at.record.lines).toMatchObject([{ quantity: "3" }, {}, { name: "Kitchen" }]);
  const result = { text: "Zoho has the changes that you made.", isPartial: false };
  expect(at.sheet.result).toEqual("landed" in fault ? result : null);
  // If the first save landed, this one mustn't add the section again. If it didn't, this is the
  // save that adds it.
  await at.save();
  expect(at.inZoho.line_items).toMatchObject([{}, {}, { name: "Kitchen" }]);
});

test("lines that two people have changed have what both did", async () => {
  const at = await Editing.at("quote");
  const [base, wall] = at.service.zoho.items;
  at.typeLine(0, "quantity", "3");
  at.send.moveRecordLine("602", -1);
  at.changeInZoho({
    line_items: [{ ...zohoLine("601", base ?? {}), description: "Oak" }, zohoLine("603", wall ?? {}, 7)],
  });
  await at.save();
  await at.reopen();
  expect(at.sheet.message).toContain(
    "line 2, W30 (removed), the description of line 1, B15 (now “Oak”), line 2, W30 (new). Check it",
  );
  // The first line combines the typed quantity with the colleague's description. The second is the
  // colleague's new line, with its quantity of 7.
  expect(at.record.lines).toMatchObject([{ quantity: "3", description: "Oak" }, { quantity: "7" }]);
});

test.each<[what: string, fault: Fault]>([
  ["came", { late: 1 }],
  ["was lost", LOST],
])("what was typed after a save whose answer %s is neither lost nor called saved", async (_, fault) => {
  const at = await Editing.at("quote");
  at.service.next(saveRoute("quote"), fault);
  at.type("reference", "Laund");
  at.send.addRecordSection("header");
  at.typeLine(2, "name", "Kitch");
  // Isn't awaited, so the typing that follows happens while the save is under way.
  at.send.saveEdit();
  at.type("reference", "Laundry");
  at.typeLine(2, "name", "Kitchen");
  await at.settled();
  // A late answer arrives without help, but after a lost one the record has to be read again to
  // learn what was saved.
  if (fault === LOST) await at.reopen();
  // Zoho has the section as "Kitch". It must be matched with the line still being typed, or the
  // record would show both.
  expect(at.record).toMatchObject({ reference: "Laundry", lines: [{}, {}, { name: "Kitchen" }] });
  expect(at.sheet).toMatchObject({ result: { isPartial: true }, message: null, saveDisabled: false });
  await at.save();
  expect(at.inZoho).toMatchObject({ reference_number: "Laundry", line_items: [{}, {}, { name: "Kitchen" }] });
});

test("a picked street doesn't come back without its town", async () => {
  const at = await CustomerEditing.of("Ann");
  at.type({ "billing.address": "9 mil" });
  // Picks the suggestion without waiting, so the demo begins before the town is known. The editor
  // must go back to the typed "9 mil" with the old city, not pair the new street with Columbus.
  void (await suggestedStreet(at.app, "9 mill"))("billing");
  await afterTheDemo(at, () => at.settled());
  expect(at.customer.fields.billing).toMatchObject({ address: "9 mil", city: "Columbus" });
  expect(at.sheet.message).toContain("couldn't find out where 9 Mill Road is");
});

test("leaving holds work from the first letter until that is saved", async () => {
  const at = await Editing.at("invoice");
  const holdsWork = () => at.app.editors.open?.holdsWork;
  expect(holdsWork()).toBe(false);
  // Can't be saved as a quantity, but is still something that the user would lose by leaving.
  at.typeLine(0, "quantity", "many");
  expect(holdsWork()).toBe(true);
  // Equal in value to the quantity in the record, so nothing would be lost although the text
  // differs.
  at.typeLine(0, "quantity", "1.0");
  expect(holdsWork()).toBe(false);
  at.typeLine(0, "quantity", "2");
  at.send.saveEdit();
  // Can be set after `saveEdit`, because an invoice with changed amounts is sent only once they
  // are confirmed.
  at.service.next(saveRoute("invoice"), { answer: new Refusal(400, { error: "The invoice is locked." }) });
  await at.confirm();
  expect(holdsWork()).toBe(true);
  await at.save();
  // The refused save has used up its confirmation, so the next one asks again.
  await at.confirm();
  expect(holdsWork()).toBe(false);
});

test("whoever goes to Settings for a grant finds again what they have typed", async () => {
  const at = await Editing.at("quote");
  at.service.next(saveRoute("quote"), { answer: INSUFFICIENT_SCOPE });
  at.type("reference", "Laundry");
  await at.save();
  // The refusal becomes a blocker of further saves, but must not close the editor or discard its
  // text.
  expect(at.sheet).toMatchObject({ blocker: "This sign-in doesn't allow that." });
  expect(at.app.editors.open?.holdsWork).toBe(true);
  at.send.editSettings();
  expect([at.asked, at.record.reference]).toEqual([["opens Settings"], "Laundry"]);
});

test("a quote can be saved after its deal was changed beside it, but not by what overlaps", async () => {
  const zoho = annsRecords();
  zoho.of(Deals).all = [crmDeal("81", "201", "Kitchen"), crmDeal("82", "201", "Bath")];
  const at = await Editing.at("quote", new MemoryService(zoho));
  await expect.poll(() => at.sheet.deal?.picker?.linkDisabled).toBe(false);
  at.type("notes", "Call first");
  const linked = at.service.hold(CHANGE_DEAL);
  at.send.linkQuoteDeal();
  // A deal change and a save of the quote exclude each other: while either is under way, the other
  // is disabled. The deal change is held first, then the save.
  expect(at.sheet.saveDisabled).toBe(true);
  linked();
  await expect.poll(() => at.sheet.saveDisabled).toBe(false);
  const saved = at.service.hold(saveRoute("quote"));
  at.send.saveEdit();
  expect(at.sheet.deal?.picker?.disabled).toBe(true);
  saved();
  await at.settled();
  // Linking the deal may have changed the quote in Zoho, but that was the user's own doing and
  // mustn't be reported as a conflict.
  expect([at.sheet.message, at.inZoho.notes]).toEqual([null, "Call first"]);

  at.type("notes", "Call later");
  // Now the answer to the deal change is lost. The deal has to be looked up again, and after that
  // the notes must still save without a message.
  at.service.next(CHANGE_DEAL, LOST);
  at.send.chooseQuoteDeal("82");
  at.send.linkQuoteDeal();
  await expect.poll(() => at.sheet.deal?.showReopen).toBe(true);
  at.send.reopenQuoteDeal();
  await expect.poll(() => at.sheet.deal?.linked?.name).toBe("Bath");
  await at.save();
  expect([at.sheet.message, at.inZoho.notes]).toEqual([null, "Call later"]);
});

test("a deal that was being linked when the sign-in changed is to be looked up", async () => {
  const zoho = annsRecords();
  zoho.of(Deals).all = [crmDeal("81", "201", "Kitchen")];
  const at = await Editing.at("quote", new MemoryService(zoho));
  await expect.poll(() => at.sheet.deal?.picker?.linkDisabled).toBe(false);
  // The hold is never released, so the outcome is still unknown when the connection switches. The
  // work left behind must therefore ask the user to look, instead of claiming success or failure.
  at.service.hold(CHANGE_DEAL);
  at.send.linkQuoteDeal();
  at.app.connection.useDemo();
  expect(at.state.leftWork).toMatchObject([{ text: expect.stringContaining("to see what Zoho has") }]);
});
