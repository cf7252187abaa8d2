import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { type JSONObject, JSONValue, objectValue } from "../../core/values/json";
import { memoryFiles } from "../../testing/memoryFiles";
import { connectionWith } from "../../testing/plandrel";
import { Quoting, smallShop } from "../../testing/quoting";
import { MemoryService } from "../../testing/service/memoryService";
import { ZOHO_WRITE, zohoSays } from "../../testing/service/zoho";
import { CRM, convert } from "../../testing/service/zohoCRM";
import { Contacts, zohoContact } from "../../testing/service/zohoCustomers";
import { Documents } from "../../testing/service/zohoDocuments";
import { signedInFiles } from "../../testing/signedIn";

const HALF_A_MINUTE = 30_000;
const ANN = { firstName: "Ann", lastName: "Lee", email: "ann@lee.example", dealName: "Lee kitchen" };
/** The stand-in gives each shop the same IDs. */
const WRITES = {
  lead: `${ZOHO_WRITE}?path=Leads`,
  conversion: `${ZOHO_WRITE}?path=Leads/7300001/actions/convert`,
  import: `${ZOHO_WRITE}?path=crm/account/7300002/import`,
  quote: `${ZOHO_WRITE}?path=estimates`,
};
type Write = keyof typeof WRITES;

let service: MemoryService;
let disk: Map<string, Uint8Array>;

beforeEach(() => {
  vi.spyOn(console, "error").mockReturnValue();
  vi.useFakeTimers({ toFake: ["performance"] });
  service = new MemoryService(smallShop());
  disk = new Map();
  signedInFiles(connectionWith(), memoryFiles(disk));
});
afterEach(() => void vi.useRealTimers());

/** The app before has died: it writes no more to the disk that this one finds. */
function start(): Promise<Quoting> {
  disk = new Map(disk);
  return new Quoting(service, memoryFiles(disk)).ready();
}

/** As Help says it: first the customer, then the items. */
async function withAnn(): Promise<Quoting> {
  const at = await start();
  at.send.startNewCustomerQuote();
  await at.atRest();
  at.send.updateNewCustomer(ANN);
  await at.add("B30_WS");
  await at.add("W3030_WS");
  return at;
}

async function create(at: Quoting): Promise<void> {
  at.send.createOrOpenQuoteDraft();
  await at.atRest();
}

const isCreated = (at: Quoting) => at.app.search.mode === "quotes";

/** Somebody who does what the screen offers, and looks in Zoho when it asks them to. */
async function goOn(at: Quoting): Promise<void> {
  for (let presses = 0; !isCreated(at); presses += 1) {
    if (presses > 4) throw new Error(`Stuck at “${at.pane.newCustomer?.recovery?.note}” and “${at.notice}”.`);
    const { button = null, asks = false } = at.pane.newCustomer?.recovery ?? {};
    if (button && !asks) at.send.takeWayOut();
    else if (asks && presses > 1) at.send.retryCheckedStep();
    await at.atRest();
    if (at.app.search.mode === "customers") {
      at.send.addSelectedToQuote();
      at.app.quoteActions.showQuoteComposer();
      await at.atRest();
    }
    if (!isCreated(at)) await create(at);
  }
}

/** What a shop has of Ann at the end. */
function made() {
  const { leads, deals } = service.zoho.of(CRM);
  const isAnn = ({ contact_name }: JSONObject) => String(contact_name).startsWith("Ann Lee");
  return {
    leads: leads.length,
    customers: service.zoho.of(Contacts).all.filter(isAnn).length,
    deals: deals.map(({ Amount }) => JSONValue.string(Amount)),
    quotes: service.zoho.of(Documents).all("quotes").length,
  };
}

const ALL = { leads: 1, customers: 1, deals: ["150"], quotes: 1 };

/** What a colleague does in Zoho with what the app couldn't make. */
const BY_HAND: Record<Write, (at: Quoting) => void | Promise<void>> = {
  lead() {
    const crm = service.zoho.of(CRM);
    const lead = { id: crm.nextID(), First_Name: "ann", Last_Name: "LEE", Company: "Ann Lee", $converted: false };
    crm.leads = [...crm.leads, { ...lead, Created_Time: new Date().toISOString() }];
  },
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
  service.next(WRITES[write], { answer: zohoSays(400, { code: 4, message: "Not now." }) });
  await create(at);
  expect(at.notice).toContain("Not now.");
  await goOn(at);
  expect(made()).toEqual(ALL);
});

test.each(writes)("a customer whose %s has landed without an answer is there with the same press", async write => {
  const at = await withAnn();
  service.next(WRITES[write], { answer: "dropped", landed: true });
  await create(at);
  expect([at.app.search.mode, made()]).toEqual(["quotes", ALL]);
});

test.each(writes)("a customer whose %s was lost is made all the same, and once", async write => {
  const at = await withAnn();
  service.next(WRITES[write], { answer: "dropped" });
  await create(at);
  vi.advanceTimersByTime(HALF_A_MINUTE);
  await goOn(at);
  expect(made()).toEqual(ALL);
});

test.each(writes)("a customer whose lost %s somebody has made by hand isn't made again", async write => {
  const at = await withAnn();
  service.next(WRITES[write], { answer: "dropped" });
  await create(at);
  await BY_HAND[write](at);
  await create(at);
  expect([at.app.search.mode, made()]).toEqual(["quotes", ALL]);
});

test.each(writes.flatMap(write => [true, false].map(landed => ({ write, landed }))))(
  "a customer whose $write was out when the app was killed (landed: $landed) is there after a start",
  async ({ write, landed }) => {
    const before = await withAnn();
    service.next(WRITES[write], { answer: "never", landed });
    before.send.createOrOpenQuoteDraft();
    await expect.poll(() => service.askedOf(WRITES[write])).toHaveLength(1);
    const at = await start();
    await goOn(at);
    expect(made()).toEqual(ALL);
  },
);

test.each(writes)("a quit while the %s is out begins nothing more, and the next start goes on", async write => {
  const before = await withAnn();
  const answer = service.hold(WRITES[write]);
  before.send.createOrOpenQuoteDraft();
  await expect.poll(() => service.askedOf(WRITES[write])).toHaveLength(1);
  const asked = service.askedOf(ZOHO_WRITE).length;
  before.quote.ending();
  answer();
  await before.quote.creation.settled;
  expect(service.askedOf(ZOHO_WRITE)).toHaveLength(asked);

  const at = await start();
  expect(at.quote.newCustomer.current?.progress.pendingStep).toBe(null);
  await goOn(at);
  expect(made()).toEqual(ALL);
});

test("somebody whom only the CRM knows is taken from there, with the lead that was made", async () => {
  const crm = service.zoho.of(CRM);
  crm.accounts = [{ id: "55", Account_Name: "Ann Lee" }];
  const at = await withAnn();
  await create(at);
  expect(at.pane.newCustomer?.recovery).toEqual({
    note: "Zoho CRM already has Ann Lee. Use them, or start a different new customer with another name or email.",
    isProblem: true,
    button: "Use that customer",
    asks: false,
  });
  expect(at.pane.notice).toBe(null);
  await goOn(at);
  expect([made(), crm.accounts.length]).toEqual([ALL, 1]);
});

test("somebody who is in Customers already isn't made in the CRM, and takes the quote over", async () => {
  service.zoho.of(Contacts).add(zohoContact("16", "Ann Lee"));
  const at = await start();
  at.app.search.switchMode("customers");
  await vi.waitUntil(() => at.app.customers.hasNamed("ANN  Lee"));
  at.app.quoteActions.showQuoteComposer();
  at.send.startNewCustomerQuote();
  await at.atRest();
  at.send.updateNewCustomer(ANN);
  await at.add("B30_WS");
  await create(at);
  expect(at.pane.newCustomer?.recovery?.note).toContain("Zoho Books already has a customer named Ann Lee.");
  await goOn(at);
  expect(made()).toEqual({ leads: 0, customers: 1, deals: [], quotes: 1 });
});

test("whoever Books has by the same name since takes the quote over", async () => {
  const at = await withAnn();
  service.next(WRITES.lead, { late: 0 });
  service.zoho.of(Contacts).add(zohoContact("16", "Ann Lee"));
  await create(at);
  expect(at.pane.newCustomer?.recovery?.note).toContain("or rename account 7300002 in Zoho CRM");
  await goOn(at);
  expect(made()).toMatchObject({ customers: 1, quotes: 1 });
});

test("a customer who was merged into another before the quote was made gives it to that one", async () => {
  const at = await withAnn();
  service.next(WRITES.quote, { answer: zohoSays(400, { code: 4, message: "Not now." }) });
  await create(at);
  const contacts = service.zoho.of(Contacts);
  contacts.all = contacts.all.filter(({ contact_name }) => contact_name !== "Ann Lee");
  contacts.add(zohoContact("16", "Ann Lee-Smith", { email: ANN.email }));
  await goOn(at);
  expect(made()).toEqual(ALL);
});
