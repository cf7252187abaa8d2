/*
 * Drives the making of a quote for a new customer against an in-memory Zoho service and checks
 * that interruptions neither lose nor double anything. The work runs as a chain of writes: lead,
 * conversion into account, contact and deal, import into Books, then the quote. A test scripts the
 * service's answers first, presses Create through a Quoting, disturbs things, and goes on until
 * the quote exists. The service outlives the app instances of a test, so made() can count what all
 * of them left there, while the files in disk carry an app's progress into the next start.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from "vitest";
import { type JSONObject, JSONValue, objectValue, parseJSONObject, stringifyJSON } from "../../core/values/json";
import { memoryFiles } from "../../testing/computer/memoryFiles";
import { add, Describing } from "../../testing/people/describing";
import { Quoting, smallShop } from "../../testing/people/quoting";
import { signedInFiles } from "../../testing/people/signedIn";
import { MemoryService } from "../../testing/service/memoryService";
import { connectionWith } from "../../testing/service/plandrel";
import { ZOHO, ZOHO_WRITE, zohoSays } from "../../testing/service/zoho/zoho";
import { CRM, convert } from "../../testing/service/zoho/zohoCRM";
import { Contacts, zohoContact } from "../../testing/service/zoho/zohoCustomers";
import { Documents } from "../../testing/service/zoho/zohoDocuments";
import { clock } from "../http/runtime";

/**
 * The wait that the app keeps before it sends a write again whose fate it doesn't know. Tests skip
 * it by advancing the faked performance clock by 30,000 ms.
 */
const HALF_A_MINUTE = 30_000;
/**
 * Also divided for shorter spans: DAY / 24 is one hour (3,600,000 ms) and DAY / 8 is three hours
 * (10,800,000 ms).
 */
const DAY = 86_400_000;
/**
 * A plain refusal: the app gets an answer and knows that nothing was written. The other scripted
 * fates leave it in doubt. "dropped" ends the request without an answer, "never" leaves it
 * pending, and landed: true means that Zoho carried the write out all the same.
 */
const NOT_NOW = { answer: zohoSays(400, { code: 4, message: "Not now." }) };
const ANN = { firstName: "Ann", lastName: "Lee", email: "ann@lee.example", dealName: "Lee kitchen" };
/** Paths with fixed IDs, because the stand-in numbers records the same way each time. */
const WRITES = {
  lead: `${ZOHO_WRITE}?path=Leads`,
  conversion: `${ZOHO_WRITE}?path=Leads/7300001/actions/convert`,
  import: `${ZOHO_WRITE}?path=crm/account/7300002/import`,
  quote: `${ZOHO_WRITE}?path=estimates`,
};
/**
 * Kept out of WRITES, and so out of the tests that run over all writes, because a deal normally
 * comes with the conversion. This path is used when the lead was converted without one.
 */
const MAKE_DEAL = `${ZOHO_WRITE}?path=Deals`;
type Write = keyof typeof WRITES;

/**
 * Both variables are replaced before each test. The fixed IDs in WRITES hold only for a fresh
 * service: the lead takes 7300001, and its conversion then makes account 7300002 and contact
 * 7300003.
 */
let service: MemoryService;
let disk: Map<string, Uint8Array>;

beforeEach(() => {
  vi.spyOn(console, "error").mockReturnValue();
  // Fakes nothing but performance. Timeouts and Date stay real, so expect.poll and the app's own
  // waiting go on as usual, and advanceTimersByTime moves just the clock that the half-minute wait
  // is measured on.
  vi.useFakeTimers({ toFake: ["performance"] });
  service = new MemoryService(smallShop());
  disk = new Map();
  // The sign-in has to be on the disk before the first start(), which copies whatever is there.
  signedInFiles(connectionWith(), memoryFiles(disk));
});
afterEach(() => {
  vi.restoreAllMocks();
  vi.useRealTimers();
});

/** Starts the app after a crash, on a copy of the disk that the crashed app can't write to. */
function start(): Promise<Quoting> {
  // The copy becomes the shared disk, so asEarlierVersion and the next start() work on the files
  // of the app started last. An older Quoting keeps writing to the Map that it was given.
  disk = new Map(disk);
  return new Quoting(service, memoryFiles(disk)).ready();
}

/** Enters the customer before the items, as Help recommends. */
async function withAnn(): Promise<Quoting> {
  const at = await start();
  await typeAnn(at);
  return at;
}

/**
 * Apart from withAnn, so that a test can type the same customer into an app that is already
 * running, as after a sign-out.
 */
async function typeAnn(at: Quoting): Promise<void> {
  await at.fillIn(ANN);
  await at.add("B30_WS");
  await at.add("W3030_WS");
}

/** Rewrites the saved quote as an earlier version did: the deal's amount is in the form, and some progress is missing. */
function asEarlierVersion(amount: string, known: object = { since: undefined, dealAmount: undefined }): void {
  // Needs a quote that was already saved to the current disk, and has to run before start(), which
  // takes its copy from there.
  const name = [...disk.keys()].find(each => each.includes("new-customer-quotes")) ?? "";
  const { made: _, ...file } = parseJSONObject(new TextDecoder().decode(disk.get(name)));
  // The keys of known win over the saved ones. By default since and dealAmount are overwritten
  // with undefined; an empty object leaves the saved progress as it is.
  const progress = { ...objectValue(file.progress), ...known };
  const form = { ...objectValue(file.form), amount };
  disk.set(name, new TextEncoder().encode(stringifyJSON({ ...file, form, progress })));
}

/**
 * The app goes over to its list of quotes once the quote is made, so the search mode serves as the
 * sign of success.
 */
const isCreated = (at: Quoting) => at.app.search.mode === "quotes";

/** Presses the buttons that the app offers until the quote is created, and looks in Zoho when asked to. */
async function goOn(at: Quoting): Promise<void> {
  // A round takes the way out that is offered, if any, and then presses Create. Five rounds may
  // pass without a quote; the sixth check throws with the last note and notice, so a dead end
  // fails with its reason instead of looping for ever.
  for (let presses = 0; !isCreated(at); presses += 1) {
    if (presses > 4) throw new Error(`Stuck at “${at.pane.newCustomer?.recovery?.note}” and “${at.notice}”.`);
    const { button = null, asks = false } = at.pane.newCustomer?.recovery ?? {};
    // A button that asks is a question about what can be seen in Zoho. The first two rounds leave
    // it alone and just press Create, which gives the app the chance to find the step itself; from
    // the third round on, the answer is to try the step again.
    if (button && !asks) at.send.takeWayOut();
    else if (asks && presses > 1) at.send.retryCheckedStep();
    await at.atRest();
    // Some ways out lead to Customers instead of finishing. The customer selected there then has
    // to be put on the quote, and the composer shown again, before Create can be pressed.
    if (at.app.search.mode === "customers") {
      at.send.addSelectedToQuote();
      at.app.quoteActions.showQuoteComposer();
      await at.atRest();
    }
    if (!isCreated(at)) await at.pressCreate();
  }
}

/** Number of leads, customers and quotes made for Ann, and the amounts of her deals. */
function made() {
  // Leads, deals and quotes are counted whoever they belong to, so a stray one made for somebody
  // else shows up as well. Just the customers are filtered by name.
  const { leads, deals } = service.zoho.of(CRM);
  // Compares the beginning of the name, so “Ann Lee-Smith” and “Ann Lee Household” count too,
  // while “Joann Lee” and “Lee Builders” don't.
  const isAnn = ({ contact_name }: JSONObject) => String(contact_name).startsWith("Ann Lee");
  return {
    leads: leads.length,
    customers: service.zoho.of(Contacts).all.filter(isAnn).length,
    deals: deals.map(({ Amount }) => JSONValue.string(Amount)),
    quotes: service.zoho.of(Documents).all("quotes").length,
  };
}

/**
 * The outcome of an undisturbed run: one of each, and a deal over the 150 that the two items of
 * typeAnn come to.
 */
const ALL = { leads: 1, customers: 1, deals: ["150"], quotes: 1 };

/** Creates in Zoho by hand what the app failed to create. */
const BY_HAND: Record<Write, (at: Quoting) => void | Promise<void>> = {
  // The name is in another case than on the form and there is no email address, so the app has to
  // recognise the lead by its name without regard to case.
  lead() {
    const crm = service.zoho.of(CRM);
    const lead = { id: crm.nextID(), First_Name: "ann", Last_Name: "LEE", Company: "Ann Lee", $converted: false };
    crm.leads = [...crm.leads, { ...lead, Created_Time: new Date().toISOString() }];
  },
  // The null stands for no deal: the lead becomes an account and a contact, and the app still has
  // to make the deal itself.
  conversion() {
    const crm = service.zoho.of(CRM);
    convert(crm, objectValue(crm.leads[0]) ?? {}, null);
  },
  import: at => at.landLate(WRITES.import),
  quote: at => at.landLate(WRITES.quote),
};

const writes = Object.keys(WRITES) as Write[];

test.each(writes)("a customer whose %s Zoho refuses is there after the next press", async write => {
  const at = await withAnn();
  service.next(WRITES[write], NOT_NOW);
  await at.pressCreate();
  expect(at.notice).toContain("Not now.");
  await goOn(at);
  expect(made()).toEqual(ALL);
});

// No second press and no goOn here: the app has to look in Zoho by itself after the lost answer,
// find what landed, and carry on to the quote.
test.each(writes)("a customer whose %s has landed without an answer is there with the same press", async write => {
  const at = await withAnn();
  service.next(WRITES[write], { answer: "dropped", landed: true });
  await at.pressCreate();
  expect([at.app.search.mode, made()]).toEqual(["quotes", ALL]);
});

test.each(writes)("a customer whose %s was lost is made all the same, and once", async write => {
  const at = await withAnn();
  service.next(WRITES[write], { answer: "dropped" });
  await at.pressCreate();
  // Without this the lost write would still count as one that may land, and the app would hold
  // back from sending it again.
  vi.advanceTimersByTime(HALF_A_MINUTE);
  await goOn(at);
  expect(made()).toEqual(ALL);
});

// The clock isn't advanced, so a single further press has to succeed by finding the record, not by
// sending the write again.
test.each(writes)("a customer whose lost %s somebody has made by hand isn't made again", async write => {
  const at = await withAnn();
  service.next(WRITES[write], { answer: "dropped" });
  await at.pressCreate();
  await BY_HAND[write](at);
  await at.pressCreate();
  expect([at.app.search.mode, made()]).toEqual(["quotes", ALL]);
});

// Four writes, landed or not, make eight cases. An app that starts after the kill can't tell the
// two apart from its files and has to find out in Zoho.
test.each(writes.flatMap(write => [true, false].map(landed => ({ write, landed }))))(
  "a customer whose $write was out when the app was killed (landed: $landed) is there after a start",
  async ({ write, landed }) => {
    const before = await withAnn();
    service.next(WRITES[write], { answer: "never", landed });
    // Sent without waiting, because an answer that never comes would keep pressCreate from
    // returning. The poll below makes sure that the write is out before the next app starts.
    before.send.createOrOpenQuoteDraft();
    await expect.poll(() => service.askedOf(WRITES[write])).toHaveLength(1);
    const at = await start();
    vi.advanceTimersByTime(HALF_A_MINUTE);
    await goOn(at);
    expect(made()).toEqual(ALL);
  },
);

test("a half-made quote that gives way to the next customer's is there after a start", async () => {
  const before = await withAnn();
  service.next(WRITES.import, NOT_NOW);
  await before.pressCreate();
  const on = Describing.at(before);
  await on.say("new quote for bill ohio, a b30", {
    startOver: true,
    lines: [add("B30_WS")],
    customer: { name: "Bill Ohio" },
  });
  await on.apply();
  // The new dictation doesn't throw away the started quote: it moves to leftWork, from where the
  // next start brings it back. The final count of one quote also shows that the second customer's
  // wasn't made on the way.
  expect(before.app.quotes.leftWork).toMatchObject([{ text: expect.stringContaining("The quote for Ann Lee") }]);
  await goOn(await start());
  expect(made()).toEqual(ALL);
});

test.each(writes)("a quit while the %s is out begins nothing more, and the next start goes on", async write => {
  const before = await withAnn();
  // hold keeps the answer back until the returned function is called, so the quit falls exactly
  // between the request and its answer.
  const answer = service.hold(WRITES[write]);
  before.send.createOrOpenQuoteDraft();
  await expect.poll(() => service.askedOf(WRITES[write])).toHaveLength(1);
  const asked = service.askedOf(ZOHO_WRITE).length;
  before.app.quotes.ending();
  answer();
  await before.quote.creation.settled;
  // The count was taken while the write was out. It must stay the same after the answer, as an app
  // that is ending may finish the step under way but not begin the next one.
  expect(service.askedOf(ZOHO_WRITE)).toHaveLength(asked);

  const at = await start();
  // The answer that came during the quit was still saved, so the next start knows how the step
  // ended and has nothing to look up.
  expect(at.quote.newCustomer.current?.progress.pendingStep).toBe(null);
  await goOn(at);
  expect(made()).toEqual(ALL);
});

test.each([
  { search: "finds", leads: 0, otherwise: "change the name" },
  { search: "doesn't show yet", leads: 1, otherwise: "start a different new customer with another name" },
])("somebody whom only the CRM knows, and its search $search, is taken from there", async ({ leads, otherwise }) => {
  const crm = service.zoho.of(CRM);
  crm.accounts = [{ id: "55", Account_Name: "Ann Lee", Phone: "614 555 0100" }];
  // With an empty search result the app makes the lead before the account comes to light, hence
  // one lead after the first press instead of none, and a note that offers another way.
  if (leads > 0) service.always(`${ZOHO}?path=Accounts/search`, { answer: zohoSays(204, {}) });
  const at = await withAnn();
  await at.pressCreate();
  expect(at.pane.newCustomer?.recovery).toEqual({
    note: `Zoho CRM already has Ann Lee (614 555 0100). Use them, or ${otherwise}.`,
    isProblem: true,
    button: "Use that customer",
    asks: false,
  });
  expect([at.pane.notice, crm.leads.length]).toEqual([null, leads]);
  await goOn(at);
  // The account is still the only one, so the lead was converted into it. In both cases there is
  // one lead in the end, though in the first it was made only after the way out was taken.
  expect([made(), crm.accounts.length]).toEqual([ALL, 1]);
});

test("somebody whom a colleague has just put in Books isn't made in the CRM, and takes the quote over", async () => {
  // “Joann Lee” contains “ann Lee”, so a search for part of a name would return this customer too.
  // That the quote ends up with 16 and not 17 shows that the whole name has to match.
  service.zoho.of(Contacts).add(zohoContact("17", "Joann Lee"));
  const at = await withAnn();
  at.app.customers.syncIfStale();
  await expect.poll(() => at.app.customers.hasDirectory).toBe(true); // Loads the customer list before the colleague adds Ann.
  service.zoho.of(Contacts).add(zohoContact("16", "Ann Lee"));
  await at.pressCreate();
  expect(at.pane.newCustomer?.recovery?.note).toContain("Zoho Books already has a customer named Ann Lee.");
  await goOn(at);
  // Books already has the customer, so the CRM is left alone altogether: no lead and no deal, just
  // the quote.
  expect(made()).toEqual({ leads: 0, customers: 1, deals: [], quotes: 1 });
  expect(at.quote.draft.customer?.id).toBe("16");
});

test("somebody whom a colleague has typed into Books after a lost import takes the quote over", async () => {
  const at = await withAnn();
  service.next(WRITES.import, { answer: "dropped" });
  await at.pressCreate();
  service.zoho.of(Contacts).add(zohoContact("16", "Ann Lee"));
  await at.pressCreate();
  expect(at.pane.newCustomer?.recovery?.note).toContain("Zoho Books already has a customer named Ann Lee.");
  await goOn(at);
  expect([made(), at.quote.draft.customer?.id]).toEqual([ALL, "16"]);
});

test("only Books itself refuses somebody who has a vendor's name", async () => {
  const at = await withAnn();
  service.zoho.of(Contacts).add(zohoContact("16", "Ann Lee", { contact_type: "vendor" }));
  await at.pressCreate();
  // The note names account 7300002, which exists only after the conversion. So the look beforehand
  // let the vendor's name pass, and the refusal came with the import.
  expect(at.pane.newCustomer?.recovery?.note).toContain("or rename account 7300002 in Zoho CRM");
});

test("a name that Books has is no problem any more once another was typed", async () => {
  const at = await withAnn();
  service.zoho.of(Contacts).add(zohoContact("16", "Ann Lee"));
  await at.pressCreate();
  at.send.updateNewCustomer({ lastName: "Lee-Smith" });
  // The complaint was about the old name, so it has to go as soon as the name changes, without
  // another press.
  expect([at.pane.newCustomer?.recovery, at.pane.notice]).toEqual([null, null]);
  await at.pressCreate();
  // Two customers, because both “Ann Lee” from Books and the new “Ann Lee-Smith” begin with the
  // name that made() looks for.
  expect(made()).toEqual({ ...ALL, customers: 2 });
});

test("whoever presses Create while the CRM's pipelines are still read needn't press again", async () => {
  const at = await withAnn();
  const release = service.hold(`${ZOHO}?path=settings/layouts`);
  at.send.refreshPipelines();
  // Create is pressed while the layouts are still held back. The app has to remember the press and
  // go on once they are there.
  at.send.createOrOpenQuoteDraft();
  release();
  await at.atRest();
  expect([at.app.search.mode, made()]).toEqual(["quotes", ALL]);
});

test("pipelines that couldn't be read are read again with the next press of Create", async () => {
  const at = await withAnn();
  service.next(`${ZOHO}?path=settings/layouts`, { answer: "dropped" });
  at.send.refreshPipelines();
  await at.quote.newCustomer.dealChoices.atRest();
  // The blocker is shown but the button stays enabled, since pressing it is what reads the
  // pipelines again.
  expect([at.pane.blocker, at.pane.createDisabled]).toEqual([expect.stringContaining("could not be reached"), false]);
  await at.pressCreate();
  expect([at.app.search.mode, made()]).toEqual(["quotes", ALL]);
});

test("whoever Books has by the same name since takes the quote over", async () => {
  const at = await withAnn();
  const release = service.hold(WRITES.lead);
  at.send.createOrOpenQuoteDraft();
  await expect.poll(() => service.askedOf(WRITES.lead)).toHaveLength(1);
  // The same name turns up after the app has looked in Books but before it imports. The clash
  // therefore shows only at the import, when account 7300002 has been made.
  service.zoho.of(Contacts).add(zohoContact("16", "Ann Lee"));
  release();
  await at.atRest();
  expect(at.pane.newCustomer?.recovery?.note).toContain("or rename account 7300002 in Zoho CRM");
  await goOn(at);
  expect(made()).toMatchObject({ customers: 1, quotes: 1 });
});

test("a customer who was merged into another before the quote was made gives it to that one", async () => {
  const at = await withAnn();
  service.next(WRITES.quote, NOT_NOW);
  await at.pressCreate();
  const contacts = service.zoho.of(Contacts);
  contacts.all = contacts.all.filter(({ contact_name }) => contact_name !== "Ann Lee");
  // The remaining customer has another name but the same email address, which is what the app can
  // know them by.
  contacts.add(zohoContact("16", "Ann Lee-Smith", { email: ANN.email }));
  await goOn(at);
  expect(made()).toEqual(ALL);
});

test("a customer who was merged into one of another name is no longer found in Customers", async () => {
  const at = await withAnn();
  at.app.customers.syncIfStale();
  await expect.poll(() => at.app.customers.hasDirectory).toBe(true);
  service.next(WRITES.quote, NOT_NOW);
  await at.pressCreate();
  const contacts = service.zoho.of(Contacts);
  contacts.all = contacts.all.filter(({ contact_name }) => contact_name !== "Ann Lee");
  // The second press must end like the first: the app may not fall back on the customer list that
  // it loaded earlier, nor offer the vanished customer from it again.
  for (const _ of ["first press", "second press"]) {
    await at.pressCreate();
    expect(at.quote.newCustomer.attempts.needsPerson?.message).toContain("Zoho Books no longer has Ann Lee.");
    at.app.search.search("Ann Lee", "customers");
    await expect.poll(() => at.app.customers.results).toEqual([]);
  }
});

test("a deal that a colleague has made by hand is taken, and its amount is told", async () => {
  const at = await withAnn();
  service.next(WRITES.conversion, { answer: "dropped" });
  await at.pressCreate();
  const crm = service.zoho.of(CRM);
  convert(crm, objectValue(crm.leads[0]) ?? {}, { Deal_Name: "Lee", Amount: "100" });
  await at.pressCreate();
  // The app takes the deal that it finds instead of making a second one, puts its 100.00 on the
  // form, and stops once to tell that the quote comes to 150.00. The next press makes the quote
  // and leaves the deal at 100.
  expect(at.pane.newCustomer).toMatchObject({
    typed: { amount: "100.00" },
    recovery: { note: expect.stringContaining("over $100.00. If it should be $150.00, change it in Zoho CRM.") },
  });
  await at.pressCreate();
  expect(made()).toEqual({ ...ALL, deals: ["100"] });
});

test("a deal that somebody has deleted before the quote was made is made again", async () => {
  const at = await withAnn();
  service.next(WRITES.quote, NOT_NOW);
  await at.pressCreate();
  service.zoho.of(CRM).deals = [];
  await at.pressCreate();
  expect(at.pane.newCustomer?.recovery?.note).toBe("Zoho CRM no longer has the deal. Continue to make it again.");
  await at.pressCreate();
  expect(made()).toEqual(ALL);
});

test("what the CRM wants to know beyond the form is done there by hand, step by step, and found", async () => {
  const at = await withAnn();
  const data = [{ code: "MANDATORY_NOT_FOUND", details: { api_name: "Sales_Territory" }, status: "error" }];
  // Refused each time, not just once, so the app can get past these steps only by finding what was
  // made by hand.
  for (const write of [WRITES.lead, WRITES.conversion, MAKE_DEAL]) {
    service.always(write, { answer: zohoSays(400, { data }) });
  }
  const crm = service.zoho.of(CRM);
  const way = async () => {
    await at.pressCreate();
    // Picks the instruction between the last fitting comma and “in Zoho CRM.” out of the note. If
    // the note reads otherwise the result is undefined, and the comparison fails.
    return /Zoho CRM wants “Sales Territory” as well.*, (.*) in Zoho CRM\./.exec(
      at.pane.newCustomer?.recovery?.note ?? "",
    )?.[1];
  };
  expect(await way()).toBe("create the lead Ann Lee");
  await BY_HAND.lead(at);
  expect(await way()).toBe("convert lead 7300001 with a deal");
  await BY_HAND.conversion(at);
  expect(await way()).toBe("create the deal “Lee kitchen” for account 7300002");
  const Created_Time = new Date().toISOString();
  crm.deals = [{ id: "88", Deal_Name: "Lee kitchen", Amount: "150", Account_Name: { id: "7300002" }, Created_Time }];
  await at.pressCreate();
  expect([at.app.search.mode, made()]).toEqual(["quotes", ALL]);
});

test("whoever was left halfway on another computer keeps the deal that it made", async () => {
  service.next(WRITES.import, NOT_NOW);
  await (await withAnn()).pressCreate();
  // An empty disk is another computer: it knows nothing of the earlier attempt and needs a sign-in
  // of its own. All it can go by is what Zoho holds.
  disk = new Map();
  signedInFiles(connectionWith(), memoryFiles(disk));
  const at = await withAnn();
  await at.pressCreate();
  expect(at.pane.newCustomer?.recovery?.button).toBe("Use that customer");
  await goOn(at);
  expect(made()).toEqual(ALL);
});

/** Puts the computer to sleep while a write is pending. Returns a function that wakes it an hour later. */
async function sleepDuring(write: Write, at: Quoting): Promise<() => void> {
  const answer = service.hold(WRITES[write]);
  at.send.createOrOpenQuoteDraft();
  await expect.poll(() => service.askedOf(WRITES[write]).length, { interval: 1 }).toBe(1);
  return () => {
    // The clock jumps before the answer is let through, so the app receives it an hour late by its
    // own time. The spy lasts until restoreAllMocks.
    vi.spyOn(clock, "now").mockImplementation(() => Date.now() + DAY / 24);
    answer();
  };
}

test.each<{ what: string; leave: (at: Quoting) => Promise<() => void> }>([
  { what: "has slept", leave: at => sleepDuring("conversion", at) },
  { what: "has slept once they were in Books", leave: at => sleepDuring("import", at) },
  {
    what: "was refused a step",
    async leave(at) {
      service.next(WRITES.import, NOT_NOW);
      await at.pressCreate();
      return () => {};
    },
  },
])("a customer whom a colleague has finished gets no second quote from a computer that $what", async ({ leave }) => {
  const [at, colleague] = [await withAnn(), await withAnn()];
  const wake = await leave(at);
  await goOn(colleague);
  expect(made()).toEqual(ALL);
  wake();
  await at.atRest();
  await goOn(at);
  expect(made()).toEqual(ALL);
  // One quote in Books isn't enough. The computer that comes back has to point to the colleague's
  // quote as the one created.
  expect(at.quote.state.createdEstimate?.id).toBe(colleague.quote.state.createdEstimate?.id);
});

test("an account of another name, which Books has already, leaves a way on", async () => {
  const crm = service.zoho.of(CRM);
  crm.accounts = [{ id: "55", Account_Name: "Lee Builders" }];
  // The contact shares the email address but belongs to an account of another name, so the
  // customer to look for in Books is now “Lee Builders”.
  crm.contacts = [{ id: "56", Full_Name: "Ann B. Lee", Email: ANN.email, Account_Name: { id: "55" } }];
  service.zoho.of(Contacts).add(zohoContact("16", "Lee Builders"));
  const at = await withAnn();
  await at.pressCreate();
  at.send.takeWayOut();
  await at.atRest();
  expect(at.pane.newCustomer?.recovery?.note).toContain("Zoho Books already has a customer named Lee Builders.");
  await goOn(at);
  expect(at.quote.draft.customer?.id).toBe("16");
});

test("a converted lead that the CRM doesn't show any more leaves a way on", async () => {
  service.always(`${ZOHO}?path=Leads/7300001`, { answer: zohoSays(204, {}) });
  const at = await withAnn();
  service.next(WRITES.conversion, { answer: "dropped", landed: true });
  await at.pressCreate();
  expect(at.pane.newCustomer?.recovery?.note).toContain("doesn't say what has become of lead 7300001.");
  // Gives up the attempt that can't be cleared up. The form has to be filled in again, and the
  // leads aren't checked at the end because the first one stays.
  at.send.differentNewCustomer();
  at.send.updateNewCustomer(ANN);
  await goOn(at);
  expect(made()).toMatchObject({ customers: 1, quotes: 1 });
});

test.each([
  {
    what: "whose account somebody has deleted",
    refused: WRITES.import,
    spoil(crm: CRM) {
      crm.accounts = [];
    },
    says: "Zoho CRM no longer has the account of Ann Lee.",
  },
  {
    what: "whose lead somebody has converted without an account",
    refused: WRITES.conversion,
    spoil(crm: CRM) {
      crm.leads = crm.leads.map(lead => ({ ...lead, $converted: true }));
    },
    says: "but has no account there.",
  },
])("a customer $what can be typed in again", async ({ refused, spoil, says }) => {
  const at = await withAnn();
  service.next(refused, NOT_NOW);
  await at.pressCreate();
  spoil(service.zoho.of(CRM));
  await at.pressCreate();
  expect(at.pane.newCustomer?.recovery).toMatchObject({
    note: expect.stringContaining(says),
    button: "Find in Customers",
  });
  at.send.differentNewCustomer();
  await at.atRest();
  at.send.updateNewCustomer(ANN);
  await goOn(at);
  expect(made()).toMatchObject({ customers: 1, quotes: 1 });
});

test.each(["lead", "quote"] as const)("a late %s isn't made again for whoever has looked too early", async write => {
  const at = await withAnn();
  service.next(WRITES[write], { answer: "dropped" });
  await at.pressCreate();
  // Nothing has landed and no time has passed, so the app must decline to send the write again,
  // even when told that it isn't there.
  at.send.retryCheckedStep();
  await at.atRest();
  expect(at.notice).toContain("Look there again in half a minute");
  await at.pressCreate();
  await at.landLate(WRITES[write]);
  await goOn(at);
  expect(made()).toEqual(ALL);
});

test("nobody waits for a look for what can't be there yet", async () => {
  const at = await withAnn();
  service.next(WRITES.conversion, NOT_NOW);
  await at.pressCreate();
  await at.pressCreate();
  // The conversion was refused, so account 7300002 is new in this press and can't have a customer
  // in Books yet. Looking for one would be a request for nothing.
  expect([made(), service.askedOf(`${ZOHO}?service=books&path=contacts&zcrm_account_id=7300002`)]).toEqual([ALL, []]);
});

test("a deal whose conversion was lost is over what the quote comes to by the time it is made", async () => {
  const at = await withAnn();
  service.next(WRITES.conversion, { answer: "dropped" });
  await at.pressCreate();
  await at.add("TK8_WS");
  await at.pressCreate();
  // The conversion is sent again with the quote as it is now: 150 plus 20 for the added item, not
  // the 150 of the first try.
  expect(made()).toEqual({ ...ALL, deals: ["170"] });
});

test("a deal that the CRM refuses after a conversion by hand can be changed", async () => {
  const at = await withAnn();
  service.next(WRITES.conversion, NOT_NOW);
  await at.pressCreate();
  await BY_HAND.conversion(at);
  service.next(MAKE_DEAL, { answer: zohoSays(400, { code: 4, message: "Unknown stage." }) });
  await at.pressCreate();
  expect(at.pane.newCustomer?.converted).toMatch(/contact\s7300003$/);
  at.send.updateNewCustomer({ stage: "Quoted" });
  await at.pressCreate();
  expect([made(), service.zoho.of(CRM).deals[0]?.Stage]).toEqual([ALL, "Quoted"]);
});

test("a way out that has to wait for the form keeps its sentence, and is taken with Create", async () => {
  service.zoho.of(CRM).accounts = [{ id: "55", Account_Name: "Ann Lee" }];
  const at = await withAnn();
  await at.pressCreate();
  const { recovery } = at.pane.newCustomer ?? {};
  at.send.updateNewCustomer({ dealName: "" });
  at.send.takeWayOut();
  await at.atRest();
  // The way out isn't used up by the incomplete form: the same recovery stays on the pane next to
  // the notice, and Create takes it once the deal has a name.
  expect([at.notice, at.pane.newCustomer?.recovery]).toEqual(["Enter a name for the new deal.", recovery]);
  at.send.updateNewCustomer({ dealName: "Lee kitchen" });
  await at.pressCreate();
  expect(made()).toEqual(ALL);
});

test("a lead that an earlier version of the app has lost days ago isn't made again", async () => {
  const before = await withAnn();
  service.next(WRITES.lead, { answer: "never", landed: true });
  before.send.createOrOpenQuoteDraft();
  await expect.poll(() => service.askedOf(WRITES.lead)).toHaveLength(1);
  const crm = service.zoho.of(CRM);
  // Three days old, and the rewritten file doesn't say since when the step has been pending. The
  // app still has to recognise the lead as its own.
  crm.leads = crm.leads.map(lead => ({ ...lead, Created_Time: new Date(Date.now() - 3 * DAY).toISOString() }));
  asEarlierVersion("0.00");
  await (await start()).pressCreate();
  expect(made()).toEqual(ALL);
});

test.each([
  { amount: "0.00", refused: "conversion", deal: "150", shown: "150.00" },
  { amount: "99.00", refused: "conversion", deal: "99", shown: "99.00" },
  { amount: "0.00", refused: "import", deal: "150", shown: "0.00" },
] as const)(
  "a quote that an earlier version left at its $refused, with $amount on the form, shows a deal over $shown",
  async ({ amount, refused, deal, shown }) => {
    const before = await withAnn();
    service.next(WRITES[refused], NOT_NOW);
    await before.pressCreate();
    asEarlierVersion(amount);
    const at = await start();
    expect(at.pane.newCustomer?.typed.amount).toBe(shown);
    await at.pressCreate();
    expect(made()).toEqual({ ...ALL, deals: [deal] });
  },
);

test.each([{}, { dealAmount: "" }])(
  "a quote that went back a version and forward again goes on, with %o in its file",
  async known => {
    const before = await withAnn();
    service.next(WRITES.conversion, { answer: "never" });
    before.send.createOrOpenQuoteDraft();
    await expect.poll(() => service.askedOf(WRITES.conversion)).toHaveLength(1);
    asEarlierVersion("", known);
    const at = await start();
    expect(at.pane.newCustomer?.typed.amount).toBe("150.00");
    await goOn(at);
    expect(made()).toEqual(ALL);
  },
);

test("a quote that may be in Books is found there, though what Books offers isn't on this computer any more", async () => {
  const before = await withAnn();
  service.next(WRITES.quote, { answer: "never", landed: true });
  before.send.createOrOpenQuoteDraft();
  await expect.poll(() => service.askedOf(WRITES.quote)).toHaveLength(1);
  // Done before start(), so that the new app begins without these files. Deleting from a Map while
  // going through its keys is allowed.
  for (const name of disk.keys()) if (name.includes("quoteChoices")) disk.delete(name);
  const at = await start();
  await at.pressCreate();
  expect([at.app.search.mode, made()]).toEqual(["quotes", ALL]);
});

test.each(["lead", "conversion"] as const)(
  "whoever was left at their %s by a sign-out isn't made again",
  async write => {
    const at = await withAnn();
    const answer = service.hold(WRITES[write]);
    at.send.createOrOpenQuoteDraft();
    await expect.poll(() => service.askedOf(WRITES[write])).toHaveLength(1);
    // The app forgets the quote before the answer arrives, so nobody records how the write ended.
    // The same customer typed in again has to be matched with what Zoho holds.
    at.app.quotes.reset();
    at.app.quotes.forget();
    answer();
    await at.ready();
    await typeAnn(at);
    await at.pressCreate();
    expect([at.app.search.mode, made()]).toEqual(["quotes", ALL]);
  },
);

test("a lead that may still land isn't sent again right after a start", async () => {
  const before = await withAnn();
  service.next(WRITES.lead, { answer: "never" });
  before.send.createOrOpenQuoteDraft();
  await expect.poll(() => service.askedOf(WRITES.lead)).toHaveLength(1);
  const at = await start();
  // Pressed without advancing the clock: a start doesn't shorten the half minute, since the write
  // of the previous app may still arrive, as it does here with landLate.
  await at.pressCreate();
  expect(at.notice).toContain("isn't sent again for half a minute");
  await before.landLate(WRITES.lead);
  await at.pressCreate();
  expect(made()).toEqual(ALL);
});

test("a quote that Books shows late isn't made again", async () => {
  const at = await withAnn();
  const gone = zohoSays(404, { code: 1002, message: "Estimate does not exist." });
  // Books answers once that the quote just made doesn't exist. The second press has to find it
  // there and not make another.
  service.next(`${ZOHO}?path=estimates/6000001`, { answer: gone });
  await at.pressCreate();
  await at.pressCreate();
  expect(made()).toEqual(ALL);
});

test("whoever sees the customer's first quote in Books gets the changed one all the same", async () => {
  const before = await withAnn();
  await before.pressCreate();
  before.app.quoteActions.showQuoteComposer();
  await before.add("TK8_WS");
  service.next(WRITES.quote, { answer: "dropped" });
  await before.pressCreate();
  const at = await start();
  vi.advanceTimersByTime(HALF_A_MINUTE);
  // The user says that they see the quote, but what Books has is the first one, over 150 and
  // without the added item. The app must not take it for the changed one, so the next press makes
  // a second quote, while the deal keeps its 150.
  at.send.findSeenStep();
  await at.atRest();
  expect(at.pane.newCustomer?.recovery?.note).toContain("Tessan doesn't find the quote in Zoho Books.");
  await at.pressCreate();
  expect([at.notice, made().quotes]).toEqual([
    "Draft QT-00002 created in Zoho Books. Its deal in Zoho CRM was made over $150.00.",
    2,
  ]);
});

test("a quote that somebody has seen in Books is the one that was sent, not a colleague's newer one", async () => {
  const at = await withAnn();
  service.next(WRITES.quote, { answer: "dropped", landed: true });
  // The look that follows a lost answer fails as well; otherwise the app would find the quote at
  // once and there would be nothing to ask.
  service.next(`${ZOHO}?path=estimates`, { answer: "dropped" });
  await at.pressCreate();
  const documents = service.zoho.of(Documents);
  const own = documents.all("quotes")[0];
  // The colleague's quote comes first in the list but has no items and no deal, so taking the
  // first one for the same customer would be wrong.
  documents.set("quotes", [{ ...own, estimate_id: "6000009", line_items: [], zcrm_potential_id: "" }, { ...own }]);
  at.send.findSeenStep();
  await at.atRest();
  expect([at.app.search.mode, at.quote.state.createdEstimate?.id]).toEqual(["quotes", "6000001"]);
});

test("another person of the same name gets a lead of their own", async () => {
  const at = await withAnn();
  at.send.updateNewCustomer({ email: "", phone: "614 555 0123" });
  service.next(WRITES.conversion, NOT_NOW);
  await at.pressCreate();
  at.send.differentNewCustomer();
  await at.atRest();
  at.send.updateNewCustomer({ ...ANN, phone: "614 555 0199" });
  await at.pressCreate();
  // Exactly one contact, with the second person's data. Had the first lead been converted, its
  // phone number ending in 0123 would be here.
  expect(service.zoho.of(CRM).contacts).toMatchObject([{ Email: ANN.email, Phone: "614 555 0199" }]);
});

describe("a customer whom the CRM and Books have under two names", () => {
  const ACCOUNT = { id: "55", Account_Name: "Ann Lee" };

  beforeEach(() => {
    service.zoho.of(CRM).accounts = [ACCOUNT];
    // The link is the account's ID, 55, because the names differ. The contact still counts as one
    // customer in made(), so an import on top of it would show as two.
    service.zoho.of(Contacts).add(zohoContact("16", "Ann Lee Household", { zcrm_account_id: "55" }));
  });

  test("isn't imported again when the look for them fails", async () => {
    const at = await withAnn();
    await at.pressCreate();
    service.next(`${ZOHO}?service=books&path=contacts`, { answer: "dropped" });
    at.send.takeWayOut();
    await at.atRest();
    await goOn(at);
    expect(made()).toEqual(ALL);
  });

  test("gets a new quote after a refusal, though Books has an old one like it", async () => {
    const before = await start();
    await before.add("B30_WS");
    await before.add("W3030_WS");
    await before.choose("Ann Lee Household");
    await before.pressCreate();
    // Sets the old quote apart by its date alone; customer and items are the same as in the one to
    // come.
    service.zoho.of(Documents).change("quotes", "6000001", { date: "2026-01-05" });
    const at = await withAnn();
    await at.pressCreate();
    service.next(WRITES.quote, NOT_NOW);
    at.send.takeWayOut();
    await at.atRest();
    await goOn(at);
    expect(made()).toEqual({ ...ALL, quotes: 2 });
  });

  test.each([false, true])(
    "gets each of two colleagues' quotes, though they are alike (seen in Books: %s)",
    async isSeen => {
      const [at, colleague] = [await withAnn(), await withAnn()];
      for (const each of [colleague, at]) {
        await each.pressCreate();
        // Set between the two steps, because the first press gets no further than the offer and it
        // is takeWayOut that sends the quote. The colleague's goes through; this one is lost and
        // has to be made, though a look in Books shows one just like it.
        if (each === at) service.next(WRITES.quote, { answer: "dropped" });
        each.send.takeWayOut();
        await each.atRest();
      }
      vi.advanceTimersByTime(HALF_A_MINUTE);
      if (isSeen) at.send.findSeenStep();
      await at.atRest();
      await at.pressCreate();
      const [own, theirs] = [at, colleague].map(({ quote }) => quote.state.createdEstimate?.id);
      expect([isCreated(at), own === theirs, made().quotes]).toEqual([true, false, 2]);
    },
  );

  test("keeps the deal that a colleague has made for something else", async () => {
    const crm = service.zoho.of(CRM);
    const Created_Time = new Date(Date.now() - DAY / 8).toISOString();
    crm.deals = [{ id: "88", Deal_Name: "Lee bathroom", Amount: "9000", Account_Name: { id: "55" }, Created_Time }];
    const at = await withAnn();
    await at.pressCreate();
    service.next(WRITES.conversion, NOT_NOW);
    at.send.takeWayOut();
    await at.atRest();
    // Converted by hand into the existing account and without a deal. The deal that the account
    // has had for three hours is for something else, so the app has to make its own next to it.
    convert(crm, objectValue(crm.leads[0]) ?? {}, null, { account: ACCOUNT });
    await at.pressCreate();
    expect(made()).toEqual({ ...ALL, deals: ["9000", "150"] });
  });
});
