/*
 * Runs complete app models against a local test service and checks what the catalog, its file on
 * disk and the panel hold after syncs, failures, sign-outs and the demo. Each test begins with a
 * new service of three items and new files. The helpers read these shared variables when they are
 * called, so a second `start` within a test plays the app's next start on the same disk. Tests
 * wait for the app to come to rest before they look, or hold a response back where something has
 * to happen during a request.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import type { Transport } from "../../core/http/transport";
import { NO_ZOHO } from "../../core/plandrel/sentences";
import { JSONNumber, type JSONObject } from "../../core/values/json";
import { fetchTransport } from "../../testing/computer/nodeNetwork";
import type { TestSurroundings } from "../../testing/people/models";
import { ORGANIZATION, signedInFiles, signedInModel } from "../../testing/people/signedIn";
import { INSUFFICIENT_SCOPE } from "../../testing/service/routes";
import { type Service, startService } from "../../testing/service/service";
import { ZOHO, ZohoRecords, zohoItem, zohoKit, zohoSays } from "../../testing/service/zoho/zoho";
import type { AppModel } from "../appModel";
import { clock } from "../http/runtime";
import { panelState } from "../panel/panelState";
import { BOOKS_NOT_CONNECTED, ZOHO_SIGN_IN_AGAIN } from "../plandrel/connectionModel";
import { settingsState } from "../settings/settingsState";
import type { Files } from "../storage/files";

const MINUTE = 60_000;
const OTHER = { booksOrganizationId: "800", booksOrganizationName: "Other" };

let service: Service;
let files: Files;
/**
 * Apps of the running test. They are put into the demo, where they ask Zoho nothing, before the
 * service stops.
 */
const started: AppModel[] = [];
beforeEach(async () => {
  service = await startService();
  service.zoho = cabinets(3);
  files = signedInFiles(await service.connection());
});
afterEach(async () => {
  for (const app of started.splice(0)) app.connection.useDemo();
  vi.restoreAllMocks();
  await service.stop();
});

/**
 * Ids count from 1 in any family: `cabinets(2, "W")` has ids 1 and 2 with SKUs W1 and W2. The same
 * ids with other SKUs show whose data the catalog holds.
 */
function cabinets(count: number, family = "B"): ZohoRecords {
  return new ZohoRecords(Array.from({ length: count }, (_, at) => zohoItem(String(at + 1), `${family}${at + 1}`, 5)));
}

/**
 * Takes `files` as they are now, so a test that needs a failing or slow disk has to replace them
 * first. `surroundings` come last and override the defaults.
 */
function start(surroundings: TestSurroundings = {}): AppModel {
  const platform = { copy: async () => {}, openURL: (address: string) => service.browse(address) };
  const app = signedInModel(files, { service: service.address, transport: fetchTransport, platform, ...surroundings });
  service.openLink = link => app.deliverSignInCallback(link);
  started.push(app);
  return app;
}

/**
 * Polls the flags every 5 ms and returns the app, so that an expectation can be chained. Work that
 * these flags don't cover needs a wait of its own.
 */
async function atRest(app: AppModel): Promise<AppModel> {
  const { payments, catalogSync, itemRefresh } = app;
  const isBusy = () =>
    payments.account.isLoading || catalogSync.isLoading || catalogSync.isSyncing || itemRefresh.isRefreshing;
  await expect.poll(isBusy, { interval: 5 }).toBe(false);
  return app;
}

const panel = (app: AppModel) => panelState(app, "1.0.0", null);
const skus = (app: AppModel) => app.catalog.current.items.map(({ sku }) => sku).join();
const isFirstPage = ({ service, path, page }: JSONObject) =>
  service === "inventory" && path === "items" && page === "1";
/**
 * A sync is counted by its request for page 1 of the item list, so later pages and composite items
 * don't add to the number.
 */
const syncs = () => service.asked.filter(({ query }) => isFirstPage(query)).length;
/**
 * Reads the file, not the app's memory. Also null if the file belongs to an organization other
 * than `id`.
 */
const saved = (app: AppModel, id = ORGANIZATION.id) => app.catalogSync.store.load(id, "com");

/** Delays the response to the next request with these query parameters until `release` is called. */
function holdBack(pairs: string) {
  let release = () => {};
  const before = service.done.length;
  const [name = "", value] = pairs.split("=");
  service.next(`${ZOHO}?${pairs}`, { late: new Promise<void>(resolve => (release = resolve)) });
  // For `path=items/1` this looks for a later request whose `path` is `items/1`. It is found while
  // its response is still held.
  const isAsked = () => service.done.slice(before).some(({ query }) => query[name] === value);
  return { release, asked: () => expect.poll(isAsked).toBe(true) };
}

test("the next start has the catalog with exact prices, and asks Zoho nothing", async () => {
  // 2^53 + 1 and a fraction. A double would round it, so the test fails if the price becomes a
  // JavaScript number on its way.
  const rate = new JSONNumber("9007199254740993.015");
  // Id 2 is in both lists, and the composite takes the item's place. The result is Z, B′, C, which
  // is Zoho's order and not the alphabet's.
  service.zoho = new ZohoRecords(
    [zohoItem("1", "Z", 1, { rate }), zohoItem("2", "B", 1)],
    [zohoKit("2", "B′", []), zohoKit("3", "C", [])],
  );
  const first = await atRest(start());
  expect(skus(first)).toBe("Z,B′,C");

  const next = start();
  expect(panel(next).items?.empty).toMatchObject({ title: "Loading your catalog…", message: null, showSync: false });
  await atRest(next);
  expect(next.catalog.current.items).toEqual(first.catalog.current.items);
  expect(String(next.items.results.at(-1)?.rate)).toBe(rate.text);
  expect(syncs()).toBe(1);
});

// 29 and 31 minutes lie on either side of the age at which a catalog is synced again. At -60 the
// last sync lies an hour ahead of the clock, which leads to a new sync too.
test.each([
  { minutes: 29, synced: 1 },
  { minutes: 31, synced: 2 },
  { minutes: -60, synced: 2 },
])("a panel that opens at a start $minutes minutes after a sync makes it $synced", async ({ minutes, synced }) => {
  await atRest(start());
  vi.spyOn(clock, "now").mockImplementation(() => Date.now() + minutes * MINUTE);
  const app = start();
  app.shown();
  await atRest(app);
  expect(syncs()).toBe(synced);
});

// 5,000 items make 25 pages of 200. With one request per 750 ms, the first leaves at 0 and the
// last at 24 × 750 = 18,000 ms.
test("25 pages take 25 requests in 18 seconds, while the panel says so", async () => {
  service.zoho = cabinets(5_000);
  let time = 0;
  const sent: string[] = [];
  const transport: Transport = (request, signal) => {
    if (request.url.includes("service=inventory")) sent.push(`${time} ${panel(app).footer.right}`);
    return fetchTransport(request, signal);
  };
  // Waiting only advances `time`, so the test doesn't take the 18 seconds.
  const slotWait = async (span: number) => {
    time += span;
  };
  const app = start({ transport, requestInterval: 750, slotClock: () => time, slotWait });
  // Begins a sync without composite items. The next call falls into that sync and is ignored, so
  // the file says `false` and no composite request adds to the 25.
  app.catalogSync.setIncludeComposite(false);
  app.catalogSync.setIncludeComposite(true);
  await atRest(app);
  expect(sent).toEqual(Array.from({ length: 25 }, (_, page) => `${page * 750} Syncing items…`));
  expect(await saved(app)).toMatchObject({ items: { length: 5_000 }, includesComposite: false });
});

// 1,500 items make eight pages, so six have been read when page 7 fails. The catalog is replaced
// only once the whole list is there, so the three old items stay.
test("a failure in page 7 leaves the catalog, and Sync works again", async () => {
  const app = await atRest(start());
  service.zoho = cabinets(1_500, "W");
  service.next(`${ZOHO}?service=inventory&page=7`, { answer: zohoSays(400, { code: 4, message: "No." }) });
  app.items.sync();
  expect(panel(await atRest(app))).toMatchObject({
    banners: [{ text: "Zoho: No. (HTTP 400, code 4)." }],
    items: { footer: "3 shown · 3 indexed", syncDisabled: false },
  });
  app.items.sync();
  expect(panel(await atRest(app)).banners).toEqual([]);
  expect(app.catalog.current.items).toHaveLength(1_500);
});

// Page 1 is answered with items 1 to 200, then item 1 is deleted. Item 201 moves up to page 1 and
// page 2 begins with 202, so no page brings 201. The sync reads it separately, which makes 401
// with the deleted item still among them. The next sync finds the 400 that are left.
test("an item that slips to a page that has been read, as another is deleted, stays in the catalog", async () => {
  service.zoho = cabinets(401);
  const app = await atRest(start());
  const page = holdBack("page=1");
  app.items.sync();
  await page.asked();
  service.zoho = new ZohoRecords(cabinets(401).items.slice(1));
  page.release();
  expect((await atRest(app)).catalog.current.items).toHaveLength(401);
  app.items.sync();
  expect((await atRest(app)).catalog.current.items).toHaveLength(400);
  expect(app.catalog.lineItemFor("1", "")).toBeNull();
});

test("after a failed sync the panel tries again, but not within a minute", async () => {
  service.next(ZOHO, { answer: "dropped" });
  const app = await atRest(start());
  app.shown();
  expect(panel(await atRest(app)).items?.empty).toMatchObject({ message: "Use Sync catalog to load your items." });
  vi.spyOn(clock, "now").mockImplementation(() => Date.now() + MINUTE);
  app.shown();
  expect(skus(await atRest(app))).toBe("B1,B2,B3");
});

test("a catalog that can't be saved is used, and the panel says so", async () => {
  // The sync puts the new catalog into use before it writes the file, so a failed write costs only
  // the copy on disk.
  files = { ...files, writeLarge: () => Promise.reject(new Error("The disk is full.")) };
  const app = await atRest(start());
  expect(skus(app)).toBe("B1,B2,B3");
  expect(panel(app).banners[0]?.text).toMatch(/could not be saved.*The disk is full\./);
});

test("a sync that ends before the saved catalog is loaded wins", async () => {
  await atRest(start());
  service.zoho = cabinets(1, "W");
  let release = () => {};
  const { readLarge } = files;
  const held = new Promise<void>(resolve => (release = resolve));
  // The file is read, but its content reaches the app only after `release`.
  files = { ...files, readLarge: path => readLarge(path).finally(() => held) };
  const app = start();
  app.items.sync();
  // Returns although the file's content is still held, because a sync that ends also stops the
  // loading.
  await atRest(app);
  release();
  await saved(app);
  await saved(app); // Leaves time for the saved catalog to load.
  expect(skus(app)).toBe("W1");
});

test("a limit that the selected item's read meets stops every request for as long as Zoho asks", async () => {
  let time = 0;
  const app = await atRest(start({ slotClock: () => time }));
  // The prepared answer goes to the next Zoho request, whatever it is for, so no other read may be
  // under way.
  await expect.poll(() => app.quote.choices.isReading).toBe(false);
  service.next(ZOHO, { answer: zohoSays(429, { code: 44 }, 120) });
  app.shown();
  expect(panel(await atRest(app)).items?.detail?.detailError).toMatch(/^Could not refresh\. Zoho is limiting/);
  time += 119_999;
  app.items.sync();
  expect((await atRest(app)).items.notice).toMatch(/^Zoho has limited requests/);
  time += 1;
  app.items.sync();
  // The two syncs are the one at the start and this one. The attempt at 119,999 ms sent no request
  // for the list.
  expect([(await atRest(app)).items.notice, syncs()]).toEqual([null, 2]);
});

const WORK = [
  { during: "a sync", pairs: "path=compositeitems", begin: (app: AppModel) => app.items.sync() },
  { during: "an item's read", pairs: "path=items/1", begin: (app: AppModel) => app.items.refreshSelected() },
];

test.each(WORK)("after a sign-out during $during nothing of Zoho is left", async ({ pairs, begin }) => {
  const app = await atRest(start());
  const held = holdBack(pairs);
  begin(app);
  await held.asked();
  app.connection.disconnect();
  held.release();
  await app.payments.savePendingSignIn();
  expect(panel(app)).toMatchObject({ items: null, banners: [], activeSyncing: false, organizationName: null });
  expect([skus(app), app.catalog.reads.details.size, await saved(app)]).toEqual(["", 0, null]);
});

test.each(WORK)("nothing of $during lands in the next organization", async ({ pairs, begin }) => {
  const app = await atRest(start());
  const held = holdBack(pairs);
  begin(app);
  await held.asked();
  service.person = OTHER;
  // The new organization has ids 1 and 2 as well, so a late answer about B1 would match an item in
  // its catalog.
  service.zoho = cabinets(2, "W");
  app.payments.refreshAccount();
  await expect.poll(() => app.connection.organization?.name).toBe("Other");
  held.release();
  await atRest(app);
  expect([skus(app), app.items.selected?.sku, app.items.notice]).toEqual(["W1,W2", "W1", null]);
  // There is one catalog file. It now names organization 800, so loading it for the first
  // organization gives null.
  expect([await saved(app), (await saved(app, "800"))?.items.length]).toEqual([null, 2]);
});

test("a new sign-in shows the saved catalog only once its account names the same organization", async () => {
  const app = await atRest(start());
  await app.payments.signIn();
  // The account hasn't been read yet, so the app can't tell whether the saved catalog belongs to
  // this sign-in.
  expect([app.connection.canSearch, skus(app)]).toEqual([false, ""]);
  expect([skus(await atRest(app)), syncs()]).toEqual(["B1,B2,B3", 1]);
  expect(app.preferences.current).toMatchObject({ organization: ORGANIZATION, replacedOrganization: null });
});

test("a sign-in that loses Zoho has nothing to search, and the panel and Settings say why", async () => {
  const app = await atRest(start());
  service.next(ZOHO, { answer: INSUFFICIENT_SCOPE });
  app.items.sync();
  await expect.poll(() => panel(app)).toMatchObject({ items: null, welcome: { message: NO_ZOHO } });
  expect(settingsState(app)).toMatchObject({ signIn: { zohoNote: ZOHO_SIGN_IN_AGAIN }, sync: null });
});

// `note` is null where the sign-in itself is gone, and explains the missing organization where
// only that is lacking.
test.each([
  { what: "the sign-in ends", happen: () => service.revokeAll(), note: null },
  {
    what: "the account names no organization",
    happen: () => (service.person = { email: "sam@quorvel.example" }),
    note: BOOKS_NOT_CONNECTED,
  },
])("the demo ends when $what", async ({ happen, note }) => {
  const app = await atRest(start());
  app.connection.useDemo();
  happen();
  app.payments.refreshAccount();
  await expect.poll(() => panel(app).items).toBeNull();
  expect(settingsState(app).signIn.organizationNote).toEqual(note);
});

test("the demo asks Zoho nothing, and whoever leaves it gets the company's catalog", async () => {
  await atRest(start());
  const app = start();
  app.connection.useDemo();
  app.shown();
  app.items.sync();
  app.items.refreshSelected();
  await atRest(app);
  expect([app.items.selected?.sku, app.items.zohoAddress, syncs()]).toEqual(["B30_WS", null, 1]);
  app.connection.returnToConnectedCatalog();
  expect([skus(await atRest(app)), panel(app).banners]).toEqual(["B1,B2,B3", []]);
});

test.each([
  { what: "a fresh catalog", minutes: 29, removes: false, synced: 1 },
  { what: "an old one", minutes: 31, removes: false, synced: 2 },
  { what: "none", minutes: 0, removes: true, synced: 2 },
])("whoever leaves the demo and has $what on the disk has it at once, after $synced syncs", async options => {
  const app = await atRest(start());
  app.shown();
  app.connection.useDemo();
  vi.spyOn(clock, "now").mockImplementation(() => Date.now() + options.minutes * MINUTE);
  if (options.removes) app.catalogSync.store.clear();
  // Held before the return, so that what shows once `loaded` resolves comes from the file and not
  // from a sync.
  const { release } = holdBack("path=items");
  app.connection.returnToConnectedCatalog();
  await app.catalogSync.loaded;
  expect(skus(app)).toBe(options.removes ? "" : "B1,B2,B3");
  release();
  expect(skus(await atRest(app))).toBe("B1,B2,B3");
  expect(syncs()).toBe(options.synced);
});

test.each([
  { file: "catalog-v1.jsonl", what: "The saved catalog" },
  { file: "sent-quotes.json", what: "Some of what was saved" },
])("a sign-out says that it could not remove $file, until it is removed after all", async ({ file, what }) => {
  const app = await atRest(start());
  // A removal can only be seen to fail for a file that exists, so a missing one is created empty.
  if (!files.exists(file)) files.replace(file, new Uint8Array());
  // While mocked, `remove` throws for this file and does nothing for others.
  const held = vi.spyOn(files, "remove").mockImplementation(path => {
    if (path === file) throw new Error("It is in use.");
  });
  const message = () => settingsState(app).signIn.message;
  app.connection.disconnect();
  expect([message(), files.exists(file)]).toEqual([
    `${what} could not be removed from this computer. It is in use.`,
    true,
  ]);
  held.mockRestore();
  app.tick();
  expect([message(), files.exists(file)]).toEqual([null, false]);
});

test.each([
  { brings: "the same items", changes: {}, isOther: false },
  { brings: "other stock", changes: { available_stock: 1, actual_available_stock: 1 }, isOther: false },
  { brings: "another rate", changes: { rate: 999 }, isOther: true },
])("a sync that brings $brings makes the catalog another for sheets: $isOther", async ({ changes, isOther }) => {
  const app = await atRest(start());
  const { revision, listedItems, current } = app.catalog;
  service.zoho.change("2", changes);
  app.catalogSync.sync();
  await atRest(app);
  // The sync has replaced the catalog in each case, so an unchanged revision doesn't just mean
  // that nothing arrived.
  expect(app.catalog.current).not.toBe(current);
  expect([app.catalog.revision !== revision, app.catalog.listedItems !== listedItems]).toEqual([isOther, isOther]);
});
