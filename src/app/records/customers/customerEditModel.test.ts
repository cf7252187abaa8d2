/*
 * Runs the customer editor against an in-memory service and compares the sheet that the user sees,
 * the customer records in the app, and the contact stored on the Zoho side. A typical test opens
 * the editor for Ann or Bob, types by field name such as "billing.city", awaits the save, and
 * looks at the outcome. Trouble is arranged on the service beforehand: `next` sets the answer to
 * one request, `always` to every later one, and `hold` keeps an answer back until the returned
 * function is called. A clash is made by changing the stored contact once the editor has read it,
 * so that order matters.
 */
import { describe, expect, test } from "vitest";
import { DocumentKind } from "../../../core/documents/documentKind";
import { type JSONObject, objectArray } from "../../../core/values/json";
import { nextTurn } from "../../../testing/computer/timers";
import { annAndBob, CustomerEditing, MAPLE, YARD } from "../../../testing/people/customerEditing";
import { testModel } from "../../../testing/people/models";
import { atRest, lookUp, officeModelAt } from "../../../testing/people/office";
import { signedInFiles } from "../../../testing/people/signedIn";
import { suggestedStreet } from "../../../testing/people/suggestedStreet";
import { MemoryService } from "../../../testing/service/memoryService";
import { connectionWith } from "../../../testing/service/plandrel";
import { ADDRESS } from "../../../testing/service/records/addresses";
import { READ_CUSTOMER, SAVE_CUSTOMER } from "../../../testing/service/records/customers";
import { INSUFFICIENT_SCOPE, Refusal } from "../../../testing/service/routes";
import { ZOHO } from "../../../testing/service/zoho/zoho";
import { CRM } from "../../../testing/service/zoho/zohoCRM";
import { Contacts } from "../../../testing/service/zoho/zohoCustomers";
import { Documents, zohoDocument } from "../../../testing/service/zoho/zohoDocuments";
import type { AppModel } from "../../appModel";

/**
 * Looks the contact up anew on each call, so a test sees what is stored at that moment. 201 is
 * Ann.
 */
const inZoho = ({ zoho }: MemoryService) => zoho.of(Contacts).find("201");
/**
 * Gives the customer in the body of each save request, in the order asked. This shows what the
 * editor sent, not what the service made of it.
 */
const sent = (service: MemoryService) => service.askedOf(SAVE_CUSTOMER).map(({ body }) => body.customer);

/**
 * `changes` are in the form of Zoho's contact, such as `shipping_address`, and are in place before
 * the editor reads Ann.
 */
async function editingAnn(changes: JSONObject = {}) {
  const service = new MemoryService(annAndBob(changes));
  return { service, at: await CustomerEditing.of("Ann", service) };
}

test("a change is saved in Books and in the CRM, and shows in the panel as a read would bring it", async () => {
  const { service, at } = await editingAnn();
  expect(at.sheet).toMatchObject({ title: "Ann Smith", saveDisabled: true, customer: { crmCaption: null } });
  // The spaces around " Jones " are deliberate: the contact name expected below is "Ann Jones", so
  // they must be gone by then.
  at.type({ name: "Ann Jones", lastName: " Jones ", mobile: "380", "shipping.city": "Grove City" });
  await at.save();
  expect(at.sheet).toMatchObject({
    title: "Ann Jones",
    result: { text: "Saved in Zoho Books. The linked Zoho CRM records were updated too.", isPartial: false },
    closeLabel: "Done",
  });
  // The deal was named after the customer, so renaming the customer has to rename it too.
  expect(service.zoho.of(CRM).deals).toMatchObject([{ Deal_Name: "Ann Jones" }]);
  // Kept before the refresh below. It holds what the save alone put into the panel, and the later
  // comparison would prove nothing if it were taken afterwards.
  const shown = at.app.customers.selected;
  expect(shown).toMatchObject({ name: "Ann Jones", contactName: "Ann Jones", mobile: "380" });
  at.app.customers.refreshSelected();
  await atRest(at.app);
  // Only the time of reading may differ. Any other difference would mean that the panel changes
  // under the user at the next refresh.
  expect(at.app.customers.selected).toEqual({ ...shown, fetchedAt: expect.anything() });
  expect(at.app.toast.text).toBe("Customer saved");
});

describe("a renamed customer's documents are found by the new name", () => {
  /** Computer with one document of Ann and one of Bob for each document kind. */
  async function office() {
    const zoho = annAndBob();
    for (const kind of DocumentKind.allCases) {
      // Bob's documents are there to show that a search for Ann's name doesn't simply return
      // everything.
      const bobs = zohoDocument(kind, "502", { customer_id: "202", customer_name: "Bob Lee" });
      zoho.of(Documents).set(kind, [zohoDocument(kind, "501"), bobs]);
    }
    // The files are returned along with the service, so that a second model can start from what
    // the first one stored.
    const [service, files] = [new MemoryService(zoho), signedInFiles(connectionWith())];
    const app = officeModelAt(service, files);
    for (const kind of DocumentKind.allCases) await lookUp(app, kind, "501");
    return { zoho, service, files, app };
  }
  // Gives one list of IDs for each document kind, in the order of `allCases`, so that it can be
  // compared with `each`.
  const found = (app: AppModel, name: string) =>
    DocumentKind.allCases.map(kind => app.documents[kind].index.search(name, 9).map(({ id }) => id));
  // Repeats the same list for every kind: `each("501")` is [["501"], ["501"], …], and `each()` is
  // an empty list for each kind.
  const each = (...ids: readonly string[]) => DocumentKind.allCases.map(() => ids);

  test("at once, without a request, and at the next start", async () => {
    const { service, files, app } = await office();
    await lookUp(app, "customers", "Ann");
    const at = new CustomerEditing(app);
    await at.open();
    at.type({ name: "Ann Jones" });
    // Counted after the editor has opened, so that the comparison below covers the save alone.
    const asked = service.askedOf(ZOHO).length;
    await at.save();
    expect([found(app, "jones"), found(app, "smith")]).toEqual([each("501"), each()]);
    expect(service.askedOf(ZOHO)).toHaveLength(asked);
    // `flat` turns the one-element lists of `each` into plain names, because here each kind gives
    // a name and not a list.
    expect(DocumentKind.allCases.map(kind => app.documents[kind].selected?.customer)).toEqual(each("Ann Jones").flat());

    await nextTurn();
    // With Zoho offline, the second model can know the new name only from the files that the first
    // one left.
    service.always(ZOHO, { answer: "offline" });
    const next = officeModelAt(service, files);
    for (const kind of DocumentKind.allCases) await next.documents[kind].find("501");
    expect(found(next, "jones")).toEqual(each("501"));
  });

  // The three ways differ in how the new name arrives. None gives a promise to await, hence the
  // polling below.
  test.each<{ how: string; learn: (customers: AppModel["customers"]) => void }>([
    { how: "themselves", learn: customers => customers.refreshSelected() },
    { how: "with the whole list", learn: customers => customers.sync() },
    { how: "with what has changed", learn: customers => customers.createdInZoho("Ann Jones") },
  ])("when a colleague has renamed them, and they are read $how", async ({ learn }) => {
    const { zoho, app } = await office();
    await lookUp(app, "customers", "Ann");
    // Changes the stored contact directly, so the app hears nothing of it until `learn` makes it
    // read.
    zoho.of(Contacts).change("201", { contact_name: "Ann Jones" });
    learn(app.customers);
    await expect.poll(() => app.customers.index.row("201")?.name).toBe("Ann Jones");
    // The customer's own row has the new name by now. The documents get one more turn to follow
    // it.
    await nextTurn();
    expect(found(app, "jones")).toEqual(each("501"));
  });
});

test("nobody is promised a change in the CRM for a customer whom it doesn't have", async () => {
  const { at: ann } = await editingAnn();
  // One matcher is enough for both texts, the note and the title of the save button.
  expect([ann.sheet.note, ann.sheet.saveTitle]).toEqual(Array(2).fill(expect.stringContaining("CRM")));
  const bob = await CustomerEditing.of("Bob");
  expect(bob.customer.crmCaption).toContain("only Zoho Books changes");
  expect([bob.sheet.note, bob.sheet.saveTitle]).toEqual(Array(2).fill(expect.not.stringContaining("CRM")));
});

test("a contact is among the customer's people for as long as they have one", async () => {
  const at = await CustomerEditing.of("Bob");
  // A function, because a save can put another record in the panel, and a value kept from before
  // would be out of date.
  const people = () => at.app.customers.selected?.people;
  at.type({ firstName: "Bob", phone: "614" });
  await at.save();
  expect(people()).toMatchObject([{ name: "Bob", phone: "614", isPrimary: true }]);
  // Empties everything that was typed for the person. With neither name nor phone left, the
  // contact has to disappear and not stay as a blank entry.
  at.type({ firstName: "", phone: "" });
  await at.save();
  expect(people()).toEqual([]);
});

test("what wasn't touched goes back as it was read", async () => {
  const { service, at } = await editingAnn();
  // Taken before anything is typed, as the expected request is built from it.
  const { fields } = at.customer;
  // None of these counts as a change: the company differs by a space at its end, and the form has
  // no field called "nickname" or "billing.planet".
  at.type({ company: "Smith Interiors ", nickname: "Annie", "billing.planet": "Earth" });
  expect(at.sheet.saveDisabled).toBe(true);
  at.type({ phone: "614" });
  await at.save();
  // The company goes back without the typed space, and the unknown fields aren't sent at all.
  expect(sent(service)).toEqual([{ ...fields, phone: "614" }]);
});

test("a picked street leaves the unit of the old one behind, and is saved with its town", async () => {
  const { service, at } = await editingAnn();
  const place = { address: "9 Oak Avenue", city: "Columbus", state: "OH", zip: "43215" };
  const pick = await suggestedStreet(at.app, "9 oak");
  // Keeps the rest of the address from arriving, so that the test can look at the time between the
  // pick and its answer.
  const answer = service.hold(ADDRESS);
  // Not awaited here: the promise can't be fulfilled before `answer` is called, and awaiting it
  // would hang the test.
  const picking = pick("shipping");
  expect(at.sheet.saveDisabled).toBe(true);
  // Saving is asked for although the button is disabled. The editor must answer with a message and
  // send nothing.
  await at.save();
  expect(at.sheet.message).toContain("still finding the rest of the address");
  answer();
  await picking;
  expect(at.sheet.message).toBeNull();
  await at.save();
  // The attention line belongs to the customer and stays. The second street line belonged to the
  // old street, and would be wrong beside "9 Oak Avenue".
  const saved = { ...place, attention: YARD.attention, street2: "", country: "USA" };
  expect(inZoho(service)?.shipping_address).toMatchObject(saved);
});

describe("the shipping address", () => {
  // Two equal addresses count as "same as billing", but two empty ones don't. In the first case a
  // new billing city must reach the shipping address, in the others it must not.
  test.each([
    { what: "the same", addresses: { shipping_address: MAPLE }, isSame: true },
    { what: "another one", addresses: {}, isSame: false },
    { what: "none, like the billing address", addresses: { billing_address: {}, shipping_address: {} }, isSame: false },
  ])("$what", async ({ addresses, isSame }) => {
    const { at } = await editingAnn(addresses);
    expect(at.customer.shippingSameAsBilling).toBe(isSame);
    at.type({ "billing.city": "Dayton" });
    await at.save();
    expect(at.customer.fields.shipping.city === "Dayton").toBe(isSame);
  });

  test("comes back when it is to be another one after all", async () => {
    const { service, at } = await editingAnn();
    at.send.setCustomerShippingSame(true);
    // Choosing "same" is a change in itself, since Ann's shipping address differs from her billing
    // address. Taking it back leaves nothing to save.
    expect(at.sheet.saveDisabled).toBe(false);
    at.send.setCustomerShippingSame(false);
    expect(at.sheet.saveDisabled).toBe(true);
    expect(at.customer.fields.shipping).toMatchObject(YARD);
    at.send.setCustomerShippingSame(true);
    await at.save();
    expect(inZoho(service)).toMatchObject({ shipping_address: MAPLE });
  });
});

test("a name that is taken leaves the fields open for another", async () => {
  const { at, service } = await editingAnn();
  // Differs from "Bob Lee" only in its capitals, which is enough for the name to count as taken.
  at.type({ name: "bob lee" });
  await at.save();
  const message = "Another customer is already called that. Choose another display name.";
  // Nothing was saved, so what the editor has read still holds: the fields stay open, and there is
  // no need to read the customer again.
  expect(at.sheet).toMatchObject({ message, locked: false, showReopen: false });
  at.type({ name: "Ann Lee" });
  await at.save();
  expect(inZoho(service)).toMatchObject({ contact_name: "Ann Lee" });
});

test("somebody else's change is never overwritten", async () => {
  const { at, service } = await editingAnn();
  // Comes after the editor has read Ann and before it saves, so the save rests on an old version.
  service.zoho.of(Contacts).change("201", { company_name: "Smith & Co" });
  at.type({ company: "Mine" });
  await at.save();
  expect(at.sheet).toMatchObject({ message: expect.stringContaining("changed in Zoho"), locked: true });
  expect(inZoho(service)).toMatchObject({ company_name: "Smith & Co" });
  // Reading again keeps what the user typed in the field, and the message tells what Zoho has
  // there now. The user decides by saving or not.
  await at.reopen();
  expect(at.sheet).toMatchObject({
    ...{ locked: false, customer: { fields: { company: "Mine" } } },
    message: expect.stringContaining("the company (now “Smith & Co”)"),
  });
});

test("one's own change is nobody else's, and in the panel as soon as the editor has read it", async () => {
  const { at, service } = await editingAnn({ shipping_address: MAPLE });
  // The save takes effect but its answer is lost, so the editor can't tell what happened until it
  // reads the customer again.
  service.next(SAVE_CUSTOMER, { answer: "dropped", landed: true });
  // Shipping follows billing here, so this one change alters both addresses. The changed shipping
  // address mustn't be reported as somebody else's work.
  at.type({ "billing.address": "9 Mill Road" });
  await at.save();
  await at.reopen();
  expect(at.sheet).toMatchObject({ message: null, result: { text: "Zoho has the changes that you made." } });
  expect(at.app.customers.selected).toMatchObject({ shippingAddress: expect.stringContaining("9 Mill Road") });
});

test("what was typed for a person isn't given to whoever is the primary contact by now", async () => {
  const service = new MemoryService(annAndBob());
  const contacts = service.zoho.of(Contacts);
  const at = await CustomerEditing.of("Ann", service);
  at.type({ phone: "380 555 0199", email: "" });
  const people = objectArray(contacts.find("201")?.contact_persons) ?? [];
  // Makes Joe the primary contact and takes that away from everybody else, so that there is
  // exactly one if one person is called Joe.
  const isJoe = (person: JSONObject) => ({ ...person, is_primary_contact: person.first_name === "Joe" });
  contacts.change("201", { contact_persons: people.map(isJoe) });
  await at.save();
  await at.reopen();
  expect(at.customer.fields).toMatchObject({ firstName: "Joe", phone: "(614) 555-0102" });
  // The bracket opens with the phone number: the email that was merely emptied isn't listed, as no
  // typed text is lost with it.
  expect(at.sheet.message).toContain("(“380 555 0199” was typed for Ann Smith, and is left out");
});

test("who may not edit customers is told so once, and isn't asked again", async () => {
  const service = new MemoryService(annAndBob());
  service.always(READ_CUSTOMER, { answer: INSUFFICIENT_SCOPE });
  const at = await CustomerEditing.of("Ann", service);
  // Closing and opening again would ask a second time if the refusal weren't remembered. The count
  // below stays at one.
  at.send.closeEdit();
  await at.open();
  const blocker = expect.stringContaining("This sign-in doesn't allow that.");
  expect(at.sheet).toMatchObject({ blocker, message: null, locked: true, showReopen: false });
  expect(service.askedOf(READ_CUSTOMER)).toHaveLength(1);
});

test.each([
  { crm: { status: "partial", message: "The deal is locked." }, text: "The deal is locked.", isPartial: true },
  { crm: { status: "skipped" }, text: "Zoho CRM wasn't changed.", isPartial: false },
])("says what became of the CRM: $text", async ({ crm, text, isPartial }) => {
  const { at, service } = await editingAnn();
  // `Refusal` is used here with status 200, just to give the answer a body of the test's choosing.
  // The save counts as successful.
  service.next(SAVE_CUSTOMER, { answer: new Refusal(200, { customer: { id: "201", name: "Ann" }, crm }) });
  at.type({ name: "Ann" });
  await at.save();
  expect(at.sheet.result).toEqual({ text: `Saved in Zoho Books. ${text}`, isPartial });
});

test("the demo keeps all that was saved there", async () => {
  const app = testModel();
  app.connection.useDemo();
  // The editor opens the customer shown in the app, so the customers have to be on screen first.
  app.search.switchMode("customers");
  const at = new CustomerEditing(app);
  await at.open();
  // The new display name is what the search further down looks for, and the other two must come
  // back exactly as typed.
  at.type({ name: "Alder Kitchens", firstName: "Mary Ann", "billing.address": "Old Mill" });
  await at.save();
  const { fields } = at.customer;
  expect(fields).toMatchObject({ firstName: "Mary Ann", billing: { address: "Old Mill" } });
  expect(at.sheet).toMatchObject({ note: null, result: { text: expect.stringContaining("in the demo only") } });
  at.send.closeEdit();
  app.customers.query = "alder kitchens";
  await at.open();
  // Compares all fields, including those that a demo customer lacks, so the edited data must have
  // been kept in full.
  expect(at.customer.fields).toEqual(fields);
});
