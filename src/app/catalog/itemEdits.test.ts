/*
 * Checks that an item edit shows in the app at once, reaches the search index and the disk, and
 * isn't undone by Zoho responses that were already on their way. `office` gives an app at rest on
 * a service in memory, and `edit` plays the user's save. The races come from holding a response
 * back, editing, and then releasing it, with turns of the event loop as the measure of time.
 */
import { setImmediate as nextTurn } from "node:timers/promises";
import { expect, test, vi } from "vitest";
import { itemViewFromInventory } from "../../core/records/items/catalogItem";
import { dec } from "../../core/values/decimal";
import { officeModelAt } from "../../testing/people/office";
import { ORGANIZATION, signedInFiles } from "../../testing/people/signedIn";
import { MemoryService } from "../../testing/service/memoryService";
import { connectionWith } from "../../testing/service/plandrel";
import { ZOHO, ZohoRecords, zohoItem } from "../../testing/service/zoho/zoho";
import type { AppModel } from "../appModel";

const EDIT = { sku: "SINK", name: "Sink base", description: "Oak", rate: dec("9.125") };
/**
 * The same edit as the catalog holds it, where `description` is called `invoiceDescription`.
 */
const SAVED = { sku: "SINK", name: "Sink base", invoiceDescription: "Oak", rate: dec("9.125") };
const LIST = `${ZOHO}?service=inventory&path=items`;

/**
 * Each call makes a new service with the unedited items B30 and W30. Passing the `files` of an
 * earlier office plays the next start on the same disk.
 */
async function office(files = signedInFiles(connectionWith())) {
  const service = new MemoryService(new ZohoRecords([zohoItem("1", "B30", 5), zohoItem("2", "W30", 5)]));
  const app = officeModelAt(service, files);
  await expect.poll(() => app.catalog.hasCatalog).toBe(true);
  await atRest(app);
  return { files, service, app };
}

type Office = Awaited<ReturnType<typeof office>>;

async function atRest({ catalogSync, itemRefresh }: AppModel): Promise<void> {
  await catalogSync.atRest();
  while (itemRefresh.isRefreshing) await nextTurn();
}

/** Changes an item in Zoho, then in the app, as a save does. Pending responses may still contain the old item. */
function edit({ app: { catalog, catalogSync }, service }: Office, changes: object = EDIT): void {
  const item = catalog.lineItemFor("1", "") ?? expect.unreachable();
  service.zoho.change("1", { ...changes });
  catalogSync.applyItemEdit({ ...itemViewFromInventory(item), ...changes });
}

/**
 * Undefined if no catalog can be loaded, as after a sign-out.
 */
const onDisk = async ({ catalogSync }: AppModel) => (await catalogSync.store.load(ORGANIZATION.id, "com"))?.items[0];
const found = ({ catalog }: AppModel, text: string) => catalog.current.index.search(text).map(({ id }) => id);

test("a saved item shows at once where it is, is found by its new texts, and is there at the next start", async () => {
  const at = await office();
  const { app, files } = at;
  // The query keeps matching the old SKU. Right after the edit the index is still the old one, so
  // the result stays in place but already shows the new texts.
  app.items.query = "b30";
  edit(at);
  expect(app.items).toMatchObject({
    results: [{ id: "1" }],
    selected: { ...SAVED, stock: { physicalAvailable: dec("5") } },
  });
  await expect.poll(() => [found(app, "sink"), found(app, "b30")]).toEqual([["1"], []]);
  expect(app.items.selected).toMatchObject(SAVED);
  await expect.poll(() => onDisk(app)).toMatchObject(SAVED);
  const next = await office(files);
  // The new service only knows B30, and its list isn't asked for, so SINK can only come from the
  // file.
  expect([next.app.catalog.current.items[0], next.service.askedOf(LIST)]).toEqual([expect.objectContaining(SAVED), []]);
});

test("an item that the disk doesn't take as it was saved is said to be missing there", async () => {
  const at = await office();
  const full = vi.spyOn(at.files, "writeLarge").mockRejectedValue(new Error("The disk is full."));
  edit(at);
  await expect.poll(() => at.app.catalogSync.notice).toMatch(/could not be saved on this computer.*The disk is full/);
  full.mockRestore();
});

// Indexing a long list takes many turns of the event loop, so an edit can happen in between.
test.each([0, 1, 2, 4, 8])(
  "an item that is saved %i turns after Zoho's last page keeps its edit, in the app and on the disk",
  async turns => {
    const at = await office();
    const { app, service } = at;
    // Ids run from 3 to 6002, so the last item, NEW5999, has id 6002.
    const added = Array.from({ length: 6000 }, (_, place) => zohoItem(`${place + 3}`, `NEW${place}`, 5));
    service.zoho.items = [...service.zoho.items, ...added];
    const release = service.hold(`${ZOHO}?path=compositeitems`);
    app.items.sync();
    // The first such request came from the sync at the start. The second is the one now held.
    await expect.poll(() => service.askedOf(`${ZOHO}?path=compositeitems`).length).toBe(2);
    edit(at, { name: "First" });
    release();
    for (let turn = 0; turn < turns; turn += 1) await nextTurn();
    edit(at);
    // Looks after each turn until the sync ends. A catalog built without the second edit would add
    // B30 to the set, even if it showed only briefly.
    const seen = new Set<string>();
    do {
      await nextTurn();
      seen.add(app.catalog.lineItemFor("1", "")?.sku ?? "");
    } while (app.catalogSync.isSyncing);
    expect([...seen]).toEqual(["SINK"]);
    await expect.poll(() => onDisk(app)).toMatchObject(SAVED);
    expect([found(app, "sink"), found(app, "new5999")]).toEqual([["1"], ["6002"]]);
  },
);

test("the next sync brings what Zoho has then", async () => {
  const at = await office();
  const { app, service } = at;
  edit(at);
  // A new sync forgets the edits kept in the app, so the name comes from Zoho. SINK stays because
  // `edit` changed it there too.
  service.zoho.change("1", { name: "Renamed in Zoho" });
  app.items.sync();
  await atRest(app);
  expect(app.catalog.current.items[0]).toMatchObject({ sku: "SINK", name: "Renamed in Zoho" });
});

test("a read that began before the save doesn't take it back", async () => {
  const at = await office();
  const { app, service } = at;
  const release = service.hold(`${ZOHO}?path=items/1`);
  app.items.refreshSelected();
  await expect.poll(() => service.askedOf(`${ZOHO}?path=items/1`).length).toBe(2);
  edit(at);
  release();
  await atRest(app);
  expect(app.items.selected).toMatchObject(SAVED);
});

test("nothing of a save lands after a sign-out, and an item that the catalog doesn't have is left alone", async () => {
  const at = await office();
  const { app } = at;
  // The view now carries id 3, which isn't in the catalog, so the edit is dropped before anything
  // is stored.
  edit(at, { id: "3" });
  expect(app.catalog.reads.details.has("3")).toBe(false);
  edit(at);
  app.connection.disconnect();
  // Gives the indexing and saving that the edit began time to land, if the sign-out had failed to
  // cancel them.
  for (let turn = 0; turn < 20; turn += 1) await nextTurn();
  expect([app.catalog.current.items, await onDisk(app)]).toEqual([[], undefined]);
});
