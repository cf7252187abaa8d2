/*
 * Drives the quoting app against an in-memory Zoho to check whom it takes a newly typed customer
 * for: an existing CRM account, a contact in Books, an earlier lead or nobody. A test seeds the
 * records, fills in the form with `withPerson`, queues refusals or lost answers, then presses
 * Create or accepts the way out that is offered. `ending` reduces the result to one string, and
 * the counts of leads, deals and quotes show whether anything was made twice. The service and its
 * CRM and contacts are built anew before each test, and an answer has to be queued before the
 * action whose request it is meant for.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { type JSONObject, objectValue } from "../../core/values/json";
import { Quoting, smallShop } from "../../testing/people/quoting";
import { MemoryService } from "../../testing/service/memoryService";
import { ZOHO, ZOHO_WRITE, zohoSays } from "../../testing/service/zoho/zoho";
import { CRM, convert } from "../../testing/service/zoho/zohoCRM";
import { Contacts, zohoContact } from "../../testing/service/zoho/zohoCustomers";
import { Documents } from "../../testing/service/zoho/zohoDocuments";

const LEADS = `${ZOHO_WRITE}?path=Leads`;
/**
 * 7300001 is the ID that the in-memory CRM gives to the first lead the app makes in a test, so
 * this path fits that lead alone.
 */
const CONVERSION = `${ZOHO_WRITE}?path=Leads/7300001/actions/convert`;
const NAMESAKES = `${ZOHO}?path=contacts`;
const IMPORT = `${ZOHO_WRITE}?path=crm/account/55/import`;
const ANN = { firstName: "Ann", lastName: "Lee", email: "ann@lee.example", dealName: "Lee kitchen" };
/**
 * 30 × 86,400,000 ms is 30 days. Both times are taken from the real clock when the module loads,
 * before a test can fake anything.
 */
const LAST_MONTH = new Date(Date.now() - 30 * 86_400_000).toISOString();
const THIS_MORNING = new Date(Date.now() - 3_600_000).toISOString();

let service: MemoryService;
let denied: string[];
let crm: CRM;
let contacts: Contacts;

beforeEach(() => {
  vi.spyOn(console, "error").mockReturnValue();
  // Has to be assigned before the service is built, because the last test pushes a path onto this
  // same array while the app is already running.
  denied = [];
  service = new MemoryService(smallShop(), denied);
  crm = service.zoho.of(CRM);
  contacts = service.zoho.of(Contacts);
});

// Runs after a failed test too, so a faked clock can't leak into the next one.
afterEach(() => void vi.useRealTimers());

/**
 * Merges the given fields over ANN, so `{ email: "" }` empties the email and keeps the rest. The
 * form is complete and has one item when this returns, but Create hasn't been pressed.
 */
async function withPerson(person: Partial<typeof ANN> & { readonly phone?: string } = {}): Promise<Quoting> {
  const at = await new Quoting(service).ready();
  await at.fillIn({ ...ANN, ...person });
  await at.add("B30_WS");
  return at;
}

async function create(at: Quoting): Promise<string> {
  at.send.createOrOpenQuoteDraft();
  return ending(at);
}

async function takeWayOut(at: Quoting): Promise<string> {
  at.send.takeWayOut();
  return ending(at);
}

/** Returns the note on the new customer's card, or the search mode that Create opened. */
async function ending(at: Quoting): Promise<string> {
  // The actions are sent without being awaited, so the app has to settle before its state means
  // anything.
  await at.atRest();
  // While the items are still shown, the result is the note, or "" if there is none. Otherwise it
  // is the mode: "quotes" after a quote was created, "customers" after the way out led to the
  // customer search.
  return at.app.search.mode === "items" ? (at.pane.newCustomer?.recovery?.note ?? "") : at.app.search.mode;
}

/**
 * Queues one refusal for the next request to make a lead. The request after that is answered
 * normally, so a second press of Create can succeed.
 */
function refuseLead(code: string, details: JSONObject): void {
  const data = [{ code, details, message: "No.", status: "error" }];
  service.next(LEADS, { answer: zohoSays(400, { data }) });
}

/**
 * `changes` is spread last and so wins over the defaults: `{ First_Name: "Tom" }` turns Ann's lead
 * of last month into somebody else's.
 */
function lead(changes: JSONObject): JSONObject {
  const person = { First_Name: "Ann", Last_Name: "Lee", Company: "Ann Lee", $converted: false };
  return { id: "99", ...person, Created_Time: LAST_MONTH, ...changes };
}

/**
 * Gives one account ID per deal and keeps duplicates, so ["55", "55"] means two deals in the same
 * account.
 */
const accountsWithDeals = () => crm.deals.map(({ Account_Name }) => objectValue(Account_Name)?.id);
const quotes = () => service.zoho.of(Documents).all("quotes").length;

test("a look that fails while the form is typed doesn't cost the press of Create", async () => {
  const at = await withPerson();
  service.next(NAMESAKES, { answer: "dropped" });
  // The deal name isn't searched for, but this change to the form sets off the look that gets the
  // dropped answer.
  at.send.updateNewCustomer({ dealName: "Lee bath" });
  // The two requests are the dropped look and its repeat. `find` may still join the failing
  // request, which is why it asks once more after a rejection.
  expect([await create(at), service.askedOf(NAMESAKES).length]).toEqual(["quotes", 2]);
});

test("whoever puts the quote together after the form doesn't wait for another look", async () => {
  // Fakes nothing but `performance`, so the age of a kept answer can be moved on while timers and
  // promises run as usual.
  vi.useFakeTimers({ toFake: ["performance"] });
  const at = await withPerson({ firstName: "", lastName: "" });
  at.send.updateNewCustomer({ dealName: "Lee bath" }); // Without a name, the app can't search for existing customers yet.
  at.send.updateNewCustomer({ firstName: "Ann", lastName: "Lee" });
  at.send.updateNewCustomer({ phone: "614 555 0102" });
  await at.atRest();
  // Five minutes are 300,000 ms, half of the 600,000 ms for which an answer is reused. The phone
  // isn't part of the search either, so the one look still counts when Create is pressed.
  vi.advanceTimersByTime(5 * 60_000);
  await at.add("W3030_WS");
  expect([await create(at), service.askedOf(NAMESAKES).length]).toEqual(["quotes", 1]);
});

test.each([{ namesakes: ["55"] }, { namesakes: ["55", "56"] }])(
  "somebody whom the CRM knows by their email gets the deal, not their namesakes $namesakes",
  async ({ namesakes }) => {
    const own = { id: "57", Account_Name: "Lee Builders" };
    crm.accounts = [...namesakes.map(id => ({ id, Account_Name: "Ann Lee" })), own];
    // The contact's name differs from the one typed, so the email alone can lead to it. Its
    // account 57 has to win whether one or two accounts bear the typed name.
    crm.contacts = [{ id: "58", Full_Name: "Ann B. Lee", Email: ANN.email, Account_Name: { id: "57" } }];
    const at = await withPerson();
    expect(await create(at)).toContain("already has Ann B. Lee");
    expect([await takeWayOut(at), accountsWithDeals()]).toEqual(["quotes", ["57"]]);
  },
);

test("whoever was agreed to be somebody in the CRM needn't be agreed to again when that failed", async () => {
  crm.accounts = [{ id: "55", Account_Name: "Ann Lee" }];
  const at = await withPerson();
  await create(at);
  // Queued after the first Create, which stopped to ask about Ann and converted nothing. The
  // refusal therefore meets the conversion that follows the agreement, when the lead exists
  // already.
  service.next(`${ZOHO_WRITE}?path=Leads/7300001/actions/convert`, { answer: zohoSays(400, { message: "No." }) });
  expect(await takeWayOut(at)).toBe("Zoho CRM has the lead. Continue makes the rest.");
  // Create goes straight on to account 55. Had the app asked again, the result would be a note
  // instead of "quotes".
  expect([await create(at), accountsWithDeals()]).toEqual(["quotes", ["55"]]);
});

test("whoever the office has deleted since they were agreed to be the customer is made anew", async () => {
  crm.accounts = [{ id: "55", Account_Name: "Ann Lee" }];
  const at = await withPerson();
  await create(at);
  // Removes the account behind the app's back. The refusal queued below, which names `id`, is how
  // the app learns of it.
  crm.accounts = [];
  const data = [{ code: "INVALID_DATA", details: { api_name: "id" }, status: "error" }];
  service.next(CONVERSION, { answer: zohoSays(400, { data }) });
  expect(await takeWayOut(at)).toBe("Zoho CRM no longer has Ann Lee. Continue to look for them again.");
  // Converted leads stay in `crm.leads`, so a count of 1 shows that the lead from the failed
  // attempt was converted after all and no second one was made.
  expect([await create(at), crm.leads.length, crm.deals.length]).toEqual(["quotes", 1, 1]);
});

test("a phone number that another account has is settled in the CRM, since the lead keeps it", async () => {
  const at = await withPerson({ phone: "614 555 0100" });
  const data = [{ code: "DUPLICATE_DATA", details: { api_name: "Phone", id: "55" }, status: "error" }];
  // Refuses each conversion, not just the next, so the test can pass only if the app notices the
  // conversion made by hand below.
  service.always(CONVERSION, { answer: zohoSays(400, { data }) });
  expect(await create(at)).toBe(
    "Zoho CRM already has somebody with this phone number. Convert lead 7300001 there into the right one, then continue here.",
  );
  // Converts the lead directly in the CRM, past the refusing route. The null means that no deal is
  // made along with it, so the one deal counted afterwards is the app's.
  convert(crm, objectValue(crm.leads[0]) ?? {}, null);
  expect([await create(at), crm.leads.length, crm.deals.length]).toEqual(["quotes", 1, 1]);
});

test("whoever shares an email with another customer is made without it", async () => {
  crm.accounts = [{ id: "55", Account_Name: "Ann Lee" }];
  crm.contacts = [{ id: "56", Full_Name: "Ann Lee", Email: ANN.email, Account_Name: { id: "55" } }];
  const at = await withPerson({ firstName: "Bob" });
  expect(await create(at)).toContain("already has Ann Lee");
  at.send.differentNewCustomer();
  // Empties the email, which is all that led to Ann: no record here bears the name Bob Lee.
  at.send.updateNewCustomer({ ...ANN, firstName: "Bob", email: "" });
  expect([await create(at), at.quote.draft.customer?.name]).toEqual(["quotes", "Bob Lee"]);
});

test("a namesake who is typed in right after somebody was made isn't taken for them", async () => {
  const at = await withPerson({ email: "" });
  await create(at);
  at.send.clearQuote();
  // The name is the same as a moment ago, well within the time for which answers are reused. The
  // earlier finding that there was no Ann Lee mustn't decide here, or a second quote would be
  // made.
  await at.fillIn({ ...ANN, email: "", phone: "614 555 0199" });
  await at.add("W3030_WS");
  expect([await create(at), quotes()]).toEqual([expect.stringContaining("already has a customer named Ann Lee"), 1]);
});

test("whoever is typed in again without their email keeps the deal that was made", async () => {
  const at = await withPerson();
  // The lead has been converted into account 7300002 by now, and only bringing that account to
  // Books fails. Typing the same person without the email has to pick up from there, with still
  // one lead and one deal.
  service.next(`${ZOHO_WRITE}?path=crm/account/7300002/import`, { answer: zohoSays(400, { message: "No." }) });
  await create(at);
  at.send.differentNewCustomer();
  at.send.updateNewCustomer({ ...ANN, email: "" });
  expect([await create(at), crm.leads.length, crm.deals.length]).toEqual(["quotes", 1, 1]);
});

// The refusal names the old lead either under `duplicate_record` or directly by `id`, and both
// have to lead to lead 99. Ann's own lead is taken over, which leaves one. Tom's is left alone, so
// Ann's new one makes two.
test.each([
  { whose: "their own", names: { duplicate_record: { id: "99" } }, changes: {}, end: "quotes", leads: 1 },
  { whose: "their own, as it was said before", names: { id: "99" }, changes: {}, end: "quotes", leads: 1 },
  {
    whose: "somebody else's",
    names: { duplicate_record: { id: "99" } },
    changes: { First_Name: "Tom" },
    end: "Zoho CRM already has somebody with this email. Change or remove it, then create the customer again.",
    leads: 2,
  },
])("an email that an old lead has, $whose, is in nobody's way", async ({ names, changes, end, leads }) => {
  crm.leads = [lead({ Email: ANN.email, ...changes })];
  const at = await withPerson();
  refuseLead("DUPLICATE_DATA", { api_name: "Email", ...names });
  expect(await create(at)).toBe(end);
  at.send.updateNewCustomer({ email: "" });
  if (end !== "quotes") expect(await create(at)).toBe("quotes");
  expect([crm.leads.length, quotes()]).toEqual([leads, 1]);
});

test.each([{ email: "", phone: "+1 614-555-0102" }, { email: ANN.email }])(
  "a namesake's lead with another phone isn't taken for one that was refused: %j",
  async typed => {
    // This lead has Ann's name but a phone ending in 0101, whereas the form has one ending in 0102
    // or none at all.
    crm.leads = [lead({ Phone: "614 555 0101", Created_Time: THIS_MORNING })];
    const at = await withPerson(typed);
    refuseLead("INVALID_DATA", { api_name: "Phone" });
    await create(at);
    // The second press makes a new lead beside the seeded one, hence 2. Taking over lead 99 would
    // leave 1.
    expect([await create(at), crm.leads.length]).toEqual(["quotes", 2]);
  },
);

test.each([{ status: "inactive" }, { contact_type: "vendor" }])(
  "a namesake whom no quote can have (%j) isn't looked for in Customers before that is mended",
  async changes => {
    contacts.add(zohoContact("16", "Ann Lee", changes));
    const at = await withPerson();
    expect(await create(at)).toContain("already has Ann Lee, but not as an active customer. Make them one there,");
    contacts.change("16", { status: "active", contact_type: "customer" });
    // The name is unchanged, yet Create has to see the mended contact, so the answer that called
    // it unfit can't be reused.
    expect(await create(at)).toContain("Put them on this quote,");
    expect(await takeWayOut(at)).toBe("customers");
  },
);

test.each([
  { what: "an inactive customer", linked: [{ status: "inactive" }], says: "must be an active customer", button: null },
  { what: "several", linked: [{}, {}], says: "more than one active customer", button: "Find in Customers" },
])("an account that has $what in Books gets no further one", async ({ linked, says, button }) => {
  crm.accounts = [{ id: "55", Account_Name: "Ann Lee" }];
  for (const [place, changes] of linked.entries()) {
    // The contacts are called "Lee 0" and "Lee 1" and get the IDs 16 and 17. No name matches
    // Ann's, so the link to account 55 is what finds them.
    contacts.add(zohoContact(`${16 + place}`, `Lee ${place}`, { zcrm_account_id: "55", ...changes }));
  }
  const at = await withPerson();
  await create(at);
  expect(await takeWayOut(at)).toContain(says);
  expect(at.pane.newCustomer?.recovery?.button).toBe(button);
  expect(service.askedOf(IMPORT)).toEqual([]);
  // In both rows, 16 is now the one active customer of the account, so Create can use it without
  // importing anything.
  contacts.change("16", { status: "active" });
  contacts.change("17", { status: "inactive" });
  expect([await create(at), at.quote.draft.customer?.id]).toEqual(["quotes", "16"]);
});

test("a lead that was converted by hand into an older account gets a deal of its own there", async () => {
  const account = { id: "55", Account_Name: "Lee Builders" };
  crm.accounts = [account];
  // Somebody else's deal in the same account, and a recent one. The app has to add its own beside
  // it, which gives "55" twice, and mustn't put the quote on 77.
  crm.deals = [{ id: "77", Deal_Name: "Smith bath", Account_Name: { id: "55" }, Created_Time: THIS_MORNING }];
  const at = await withPerson();
  service.next(`${ZOHO_WRITE}?path=Leads/7300001/actions/convert`, { answer: zohoSays(400, { message: "No." }) });
  await create(at);
  convert(crm, objectValue(crm.leads[0]) ?? {}, null, { account });
  expect([await create(at), accountsWithDeals()]).toEqual(["quotes", ["55", "55"]]);
  expect(at.quote.draft.crmDealID).not.toBe("77");
});

test("whoever a colleague has brought to Books in the meantime isn't brought there again", async () => {
  const at = await withPerson();
  // The lead reaches the CRM, but its answer is held back. That leaves a gap in which a colleague
  // can convert the lead before the app goes on.
  const answer = service.hold(LEADS);
  at.send.createOrOpenQuoteDraft();
  await expect.poll(() => crm.leads).toHaveLength(1);
  // This time a deal is made along with the conversion. One deal at the end shows that the app
  // took this one, and customer 16 that it used the colleague's contact.
  convert(crm, objectValue(crm.leads[0]) ?? {}, { Deal_Name: "Lee kitchen", Amount: "100" });
  contacts.add(zohoContact("16", "Ann Lee", { zcrm_account_id: crm.accounts[0]?.id }));
  answer();
  expect([await ending(at), at.quote.draft.customer?.id, crm.deals.length]).toEqual(["quotes", "16", 1]);
});

test("a lead that somebody has seen in Zoho is their own, not a namesake's newer one", async () => {
  const at = await withPerson();
  // The lead is written but its answer is lost, and so is the look for it below. The app can't
  // tell whether the lead exists until the user says they have seen it.
  service.next(LEADS, { answer: "dropped", landed: true });
  service.next(`${ZOHO}?path=Leads`, { answer: "dropped" });
  await create(at);
  // Same name, created later, but with another email. The contact that results has to carry Ann's
  // email, which proves that the older lead was converted.
  crm.leads = [...crm.leads, lead({ Email: "other@lee.example", Created_Time: new Date().toISOString() })];
  at.send.findSeenStep();
  expect([await ending(at), crm.contacts]).toEqual(["quotes", [expect.objectContaining({ Email: ANN.email })]]);
});

test("whoever has seen in Zoho what the app may not read can finish the customer there", async () => {
  const at = await withPerson();
  // From here on the app may not read the lead, so it can't find out what the conversion made,
  // although that has landed.
  denied.push("Leads/7300001");
  service.next(`${ZOHO_WRITE}?path=Leads/7300001/actions/convert`, { answer: "dropped", landed: true });
  await create(at);
  at.send.findSeenStep();
  expect(await ending(at)).toContain("Finish the customer there, then put them on this quote.");
});
