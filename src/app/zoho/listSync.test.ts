/*
 * Plays hours and weeks of use against a simulated Zoho with thousands of rows, to check how soon
 * lists, changes and single records reach the app, and with how many requests. Fake timers set the
 * pace: answers and syncs make progress when a test lets time pass with wait(). shop() provides
 * the service and a start function; the tests then change rows as a colleague would, and look at
 * the app's lists or count the requests. Several waits last 31 minutes, just over the 30 after
 * which a list counts as old.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { dec } from "../../core/values/decimal";
import { memoryFiles } from "../../testing/computer/memoryFiles";
import { signedInFiles, signedInModel } from "../../testing/people/signedIn";
import { MemoryService } from "../../testing/service/memoryService";
import { connectionWith } from "../../testing/service/plandrel";
import { ZOHO, ZohoRecords, zohoItem, zohoKit, zohoSays } from "../../testing/service/zoho/zoho";
import { Contacts, zohoContact } from "../../testing/service/zoho/zohoCustomers";
import { Documents, zohoDocument, zohoLine } from "../../testing/service/zoho/zohoDocuments";

const ANSWERS_AFTER = 300;
/**
 * In seconds, because wait() multiplies by 1,000.
 */
const MINUTE = 60;
/**
 * Newest first: for 4,000 rows the ids run from 104000 down to 100001. A record with id 200000 is
 * therefore newer than all of them.
 */
const many = <Row>(count: number, row: (id: string) => Row) =>
  Array.from({ length: count }, (_, place) => row(String(100_000 + count - place)));

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());
/**
 * The async variant also lets promise callbacks run between the timers, so that one answer can
 * lead to the next request.
 */
const wait = async (seconds: number) => void (await vi.advanceTimersByTimeAsync(seconds * 1_000));

/** Long lists, loaded at the request rate of the installed app. */
function shop() {
  const zoho = new ZohoRecords(many(4_000, id => zohoItem(id, `B${id}`, 5)));
  const documents = zoho.of(Documents);
  zoho.of(Contacts).all = many(2_000, id => zohoContact(id, `Ann ${id}`));
  for (const kind of ["quotes", "invoices", "paymentsReceived"] as const) {
    documents.set(
      kind,
      many(4_000, id => zohoDocument(kind, id, { line_items: [zohoLine("1", zoho.items[0] ?? {})] })),
    );
  }
  const service = new MemoryService(zoho);
  service.delay = () => ANSWERS_AFTER;
  // Shared by all apps that start() creates, so a later one finds the lists that an earlier one
  // saved.
  const files = signedInFiles(connectionWith(), memoryFiles());
  const start = () => signedInModel(files, { transport: service.transport, requestInterval: 750 });
  return { zoho, documents, service, start };
}

test("an app without any lists finds the first items within seconds, and quotes none before all are there", async () => {
  const app = shop().start();
  app.shown();
  await wait(3);
  // Matches each item that has arrived, since their codes run from B100001 to B104000. Results are
  // shown already, but hasCatalog must stay false until the list is complete.
  app.items.query = "B1";
  expect([app.items.results.length, app.catalog.hasCatalog, app.items.isSyncing]).toEqual([100, false, true]);
  await wait(30);
  expect([app.catalog.hasCatalog, app.catalog.current.items.length]).toEqual([true, 4_000]);
});

test("whoever asks for a sync that has begun by itself is told of its end", async () => {
  const app = shop().start();
  const { customers } = app;
  app.shown();
  app.search.switchMode("customers");
  await wait(1);
  expect([customers.isSyncing, customers.asked]).toEqual([true, null]);
  // Doesn't start the running sync anew. It only sets asked to "under way", which the end of that
  // sync turns into "done". Without this call, asked would stay null.
  customers.sync();
  await wait(MINUTE);
  expect([customers.isSyncing, customers.asked]).toEqual([false, "done"]);
});

test("while four lists sync, a record has its lines within a second, and a colleague's new quote is found in three", async () => {
  const { start, documents } = shop();
  const app = start();
  app.shown();
  // Each list gets a minute of its own, so that all four are loaded before they are read again
  // together.
  for (const mode of ["items", "customers", "invoices", "quotes"] as const) {
    app.search.switchMode(mode);
    await wait(MINUTE);
  }
  const lists = [app.catalogSync, app.customers, app.documents.invoices, app.documents.quotes];
  for (const list of lists) list.sync();
  await wait(5);
  for (const id of ["100200", "100300", "100400"]) {
    app.search.search(`QT-${id}`, "quotes");
    await wait(1);
    expect(app.documents.quotes.selected).toMatchObject({ id, lines: [{ id: "1" }] });
  }
  documents.add("quotes", zohoDocument("quotes", "200000"));
  // The search finds no such row and so leads to a request for changes, which runs beside the sync
  // of the list.
  app.search.search("QT-200000", "quotes");
  await wait(3);
  expect(app.documents.quotes.selected?.id).toBe("200000");
  // Still syncing, so the searches above did compete with four complete reads, and ended none of
  // them.
  expect(lists.map(({ isSyncing }) => isSyncing)).toEqual([true, true, true, true]);
});

test("a limit that a list's page has met is told to nobody, and stops neither a look nor a write", async () => {
  const { start, service, documents } = shop();
  const app = start();
  app.search.switchMode("invoices");
  app.shown();
  await wait(2 * MINUTE);
  app.hidden();
  await wait(31 * MINUTE);
  documents.add("invoices", zohoDocument("invoices", "200000"));
  // Refuses just the next request for the list of invoices, so a later one succeeds.
  service.next(`${ZOHO}?path=invoices`, { answer: zohoSays(429, { code: 44 }) });
  app.shown();
  await wait(2);
  const { invoices } = app.documents;
  expect(invoices).toMatchObject({ notice: null, detailError: null, selected: { isDetail: true } });
  // No fake time passes during this await, so a gate that made writes wait for a timer would never
  // let this one through.
  await expect(app.connection.zoho?.client.gate.pass({ urgency: "write" }, async () => "went")).resolves.toBe("went");
  await wait(2 * MINUTE);
  // A failed look doesn't move lookedAt, so the list is still due, and the tick asks again without
  // another half hour's wait.
  app.tick();
  await wait(2);
  expect(invoices.record("200000")).not.toBeNull();
});

test("where Zoho doesn't say what has changed, it isn't asked for that again all day", async () => {
  const { start, service } = shop();
  const app = start();
  app.search.switchMode("invoices");
  app.shown();
  await wait(2 * MINUTE);
  const sorted = () => service.asked.filter(({ query }) => query.path === "invoices" && query.sort_column).length;
  for (let hour = 0; hour < 3; hour += 1) {
    // Put in place anew each hour, so that another request for changes would be refused too, and
    // counted below.
    service.next(`${ZOHO}?path=invoices&sort_column=last_modified_time`, { answer: zohoSays(400, { code: 15 }) });
    await wait(60 * MINUTE);
    app.tick();
    await wait(MINUTE);
  }
  // The refusal is remembered in refusedAt for a day, so the second and third hour update the list
  // without this request.
  expect(sorted()).toBe(1);
  expect(app.documents.invoices.count).toBe(4_000);
});

const LONG_AGO = { last_modified_time: "2020-01-01" };
test.each([
  { what: "knows only the day of a change", newest: LONG_AGO, when: (time: string) => time.slice(0, 10) },
  { what: "has a record from the future", newest: { last_modified_time: "2099-01-01T10:00:00Z" }, when: String },
])("a long list that $what misses no change", async ({ newest, when }) => {
  const { start, documents } = shop();
  const [first, ...others] = documents.all("invoices");
  // The first invoice alone decides the latest change time, as the others are from 2020. Reading
  // on from a time in 2099 would skip the changes below, so catchUp starts from the last sync if
  // that is earlier.
  documents.set("invoices", [{ ...first, ...newest }, ...others.map(each => ({ ...each, ...LONG_AGO }))]);
  const app = start();
  app.search.switchMode("invoices");
  app.shown();
  await wait(2 * MINUTE);
  for (const id of ["100200", "100300", "100400"]) {
    // With the day alone, changes made on one day have equal times, so the second one is not later
    // than the latest change already known.
    const last_modified_time = when(new Date().toISOString());
    documents.change("invoices", id, { status: "void", last_modified_time });
    await wait(31 * MINUTE);
    app.tick();
    await wait(2);
    expect(app.documents.invoices.record(id)?.status).toBe("void");
  }
});

// The numbers in asked are the reads of the composite items in each round. Round one leaves the
// price at 10, round two raises it to 20. Kits marked in the list of items show there whether
// something has changed, so round one needs no read. Unmarked ones have to be read in both rounds.
test.each([
  { what: "with", isMarked: true, asked: [0, 1] },
  { what: "without", isMarked: false, asked: [1, 1] },
])("a kit's new price is there within half an hour, be Zoho's list of all items $what kits", async options => {
  const { isMarked, asked } = options;
  const { zoho, service, start } = shop();
  // Kept apart, so that the second call of kitFor replaces the kit's row instead of adding
  // another.
  const others = zoho.items;
  const kitFor = (rate: number) => {
    zoho.compositeItems = [zohoKit("7", "KIT", [], { rate })];
    zoho.items = isMarked ? [...others, zohoItem("7", "KIT", 0, { rate, is_combo_product: true })] : others;
  };
  kitFor(10);
  const app = start();
  app.shown();
  await wait(2 * MINUTE);
  const looks: number[] = [];
  for (const rate of [10, 20]) {
    kitFor(rate);
    const before = service.asked.length;
    await wait(31 * MINUTE);
    app.tick();
    await wait(5);
    looks.push(service.asked.slice(before).filter(({ query }) => query.path === "compositeitems").length);
    expect(String(app.catalog.lineItemFor("7", "")?.rate)).toBe(String(rate));
  }
  expect(looks).toEqual(asked);
});

test("the item in sight is read once, also while the list's news come", async () => {
  const { zoho, service, start } = shop();
  const app = start();
  app.shown();
  await wait(2 * MINUTE);
  app.hidden();
  await wait(31 * MINUTE);
  const { selectedID } = app.items;
  // Changes the selected item and one that isn't in sight. The price of the latter shows that the
  // list's news arrived too.
  for (const id of ["100200", String(selectedID)]) zoho.change(id, { rate: 20 });
  const before = service.asked.length;
  app.shown();
  await wait(5);
  const asked = service.asked.slice(before).map(({ query }) => query.path);
  expect(asked.filter(path => path === `items/${selectedID}`)).toHaveLength(1);
  expect(app.items.selected).toMatchObject({ isDetail: true, rate: dec("20") });
  expect(String(app.catalog.lineItemFor("100200", "")?.rate)).toBe("20");
});

test("where Zoho doesn't say when rows were changed, a colleague's new one is found by its number all the same", async () => {
  const { start, documents } = shop();
  // Without times, changedAt is null and changes can't be requested. catchUp then passes null for
  // since, which reads only the newest records.
  const undated = (id: string) => zohoDocument("paymentsReceived", id, { last_modified_time: null });
  documents.set("paymentsReceived", many(4_000, undated));
  const app = start();
  app.search.switchMode("paymentsReceived");
  app.shown();
  await wait(2 * MINUTE);
  documents.add("paymentsReceived", undated("200000"));
  const { paymentsReceived } = app.documents;
  app.search.search(String(undated("200000").payment_number), "paymentsReceived");
  await wait(3);
  expect(paymentsReceived.selected?.id).toBe("200000");
});

test("whoever comes back after weeks has the news at once, before all of the list is read again", async () => {
  const { start, documents } = shop();
  const app = start();
  app.search.switchMode("invoices");
  app.shown();
  await wait(2 * MINUTE);
  app.hidden();
  // 20 × 24 × 60 × 60 × 1,000 = 1,728,000,000 ms, or 20 days. Only the date moves; no timer fires.
  // A complete read is due after 7 days, yet the changes come first, because reading a long list
  // takes far longer than the 3 seconds below.
  vi.setSystemTime(Date.now() + 20 * 24 * 60 * MINUTE * 1_000);
  documents.change("invoices", "100200", { status: "void" });
  app.shown();
  await wait(3);
  expect(app.documents.invoices.record("100200")?.status).toBe("void");
});

test("an invoice that a colleague has deleted is gone after weeks, however often the app was started since", async () => {
  const { start, documents } = shop();
  // Each round starts another app on the same files. Its first look reads the changes, which say
  // nothing of deletions, and must keep the old wholeAt. Otherwise the list would count as just
  // read completely, and the deleted row would stay. The tick then starts the complete read, which
  // the last five minutes leave time for.
  const weeksLater = async () => {
    vi.setSystemTime(Date.now() + 20 * 24 * 60 * MINUTE * 1_000);
    const app = start();
    app.shown();
    await wait(MINUTE);
    app.search.switchMode("invoices");
    await wait(MINUTE);
    app.tick();
    await wait(5 * MINUTE);
    const { count } = app.documents.invoices;
    app.connection.useDemo();
    return count;
  };
  const counts = [await weeksLater()];
  for (let deleted = 0; deleted < 2; deleted += 1) {
    // Removes the oldest invoice: 100001 in the first round, 100002 in the second.
    documents.set("invoices", documents.all("invoices").slice(0, -1));
    counts.push(await weeksLater());
  }
  expect(counts).toEqual([4_000, 3_999, 3_998]);
});
