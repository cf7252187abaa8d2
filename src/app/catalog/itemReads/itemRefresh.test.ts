/*
 * Runs the refresh of the selected item through the signed-in app against simulated Zoho records,
 * on fake timers. The catalog is loaded first and the records are changed afterwards, so the
 * available stock tells whether a figure comes from the list or from a later read. Each case
 * performs its steps, waits for late responses, and then compares the requested IDs, the figures
 * and errors on the page, and the locks, which must all be released.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { sleep } from "../../../core/http/http";
import type { JSONObject } from "../../../core/values/json";
import { serviceAtHand, signedInFiles, signedInModel } from "../../../testing/people/signedIn";
import { connectionWith } from "../../../testing/service/plandrel";
import { ZohoRecords, zohoItem, zohoKit, zohoSays, zohoStock } from "../../../testing/service/zoho/zoho";
import { readZoho } from "../../../testing/service/zoho/zohoRelay";
import { itemsPane } from "../itemsState";

const IDS = { B30_WS: "1", HINGE: "2", W30_WS: "3", W30_WSx: "4", B30_WSx: "8", SET: "9" };
const BROKEN = "Zoho: Broken. (HTTP 500, code 9).";

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

/** Opens the panel with a saved stock of 10 for each item, while Zoho has 7, and 3 of each kit. */
async function counter() {
  const stocked = (count: number) =>
    Object.entries(IDS)
      .map(([sku, id]) => zohoItem(id, sku, count))
      .slice(0, 4);
  // The kits are built from these two items: B30_WSx has the box and the hinge as parts, SET only
  // the hinge.
  const [box = {}, hinge = {}] = stocked(10);
  const kits = (changes: JSONObject) => [
    zohoKit("8", "B30_WSx", [box, hinge], changes),
    zohoKit("9", "SET", [hinge], changes),
  ];
  const zoho = new ZohoRecords(stocked(10), kits(zohoStock(10)));
  const asked: string[] = [];
  // Overrides by item ID. A returned value replaces the answer, and undefined lets it through.
  // `answer` and `fail` stay in force, while `delay` removes its own entry when called, so only
  // one response is late.
  const trouble = new Map<string, () => Promise<unknown>>();
  const transport = serviceAtHand(async query => {
    const [, id] = query.path?.split("/") ?? [];
    // The answer is read before any delay, so a late response carries the stock from the time of
    // the request. Cases that call `sell` during a delay rely on this to tell the old answer (7)
    // from the new one (6).
    const answer = readZoho(zoho, query);
    if (!id || query.service !== "inventory") return answer;
    asked.push(id);
    return ((await trouble.get(id)?.()) as JSONObject | undefined) ?? answer;
  });
  const app = signedInModel(signedInFiles(connectionWith()), { transport });
  const wait = async (seconds: number) => void (await vi.advanceTimersByTimeAsync(seconds * 1_000));
  // The catalog has to load before the records change below, or the list would already show the
  // new stock.
  await wait(1);
  zoho.items = stocked(7);
  zoho.compositeItems = kits(zohoStock(3));
  app.items.query = "nothing yet";
  app.shown();

  const select = (sku: keyof typeof IDS) => {
    app.items.query = "";
    app.items.selectByID(IDS[sku]);
  };
  // The default of 1 s is longer than the 250 ms delay before a read, so an undelayed response has
  // arrived when the step ends.
  const then = (action: () => void, seconds = 1) => {
    action();
    return wait(seconds);
  };
  return {
    app,
    asked,
    wait,
    select: (sku: keyof typeof IDS, seconds?: number) => then(() => select(sku), seconds),
    refresh: (seconds?: number) => then(() => app.items.refreshSelected(), seconds),
    tickAfter: (seconds: number) => wait(seconds).then(() => then(() => app.tick())),
    sell: (id: string, left: number) => zoho.change(id, zohoStock(left)),
    changeKits(changes: JSONObject) {
      zoho.compositeItems = kits(changes);
    },
    answer: (id: string, item: JSONObject) => trouble.set(id, async () => zohoSays(200, { code: 0, item }).body),
    fail: (id: string) => trouble.set(id, async () => zohoSays(500, { code: 9, message: "Broken." }).body),
    /** Delays the next response for this item by 5 s. */
    delay: (id: string) => trouble.set(id, () => sleep(5_000 * Number(trouble.delete(id)))),
  };
}

interface Case {
  readonly what: string;
  readonly happen: (at: Awaited<ReturnType<typeof counter>>) => Promise<unknown>;
  /** IDs of the items that were requested from Zoho, in order. */
  readonly asked: string;
  readonly available: string;
  /**
   * One entry for each part of a kit: its error if it has one, otherwise its available stock. Left
   * out for items that aren't kits.
   */
  readonly parts?: readonly (string | null)[];
  readonly error?: string;
}

test.each<Case>([
  {
    what: "only the item at which one rests is read",
    // 0.2 s is shorter than the 250 ms delay, so the next selection cancels the read of HINGE
    // before it is sent.
    happen: at => at.select("HINGE", 0.2).then(() => at.select("W30_WS")),
    asked: "3",
    available: "7",
  },
  {
    what: "an item that stays in sight is left alone for 90 seconds",
    async happen(at) {
      for (const sku of ["W30_WS", "HINGE", "W30_WS"] as const) await at.select(sku);
      at.sell("3", 6);
      // W30_WS was read at about 0.25 s, and three selections took 3 s. This tick comes at 88 s,
      // when the read is less than 90 s old. The next comes at 92 s and reads again.
      await at.tickAfter(85);
      await at.tickAfter(3);
    },
    asked: "323",
    available: "6",
  },
  {
    what: "Refresh reads at once",
    happen: at => at.select("HINGE").then(() => at.refresh()),
    asked: "22",
    available: "7",
  },
  {
    what: "a clock that is set back hides no new figure",
    async happen(at) {
      await at.select("HINGE");
      at.sell("2", 6);
      // The last read now lies an hour in the future. It must not count as recent, or the item
      // wouldn't be read again for that hour.
      vi.setSystemTime(Date.now() - 3_600_000);
      await at.tickAfter(0);
    },
    asked: "22",
    available: "6",
  },
  {
    what: "a hidden panel stops its read and begins none",
    async happen(at) {
      at.delay("2");
      await at.select("HINGE");
      at.app.hidden();
      await at.tickAfter(60);
    },
    asked: "2",
    available: "10",
  },
  {
    what: "a second read waits for the first, whose answer is dropped",
    async happen(at) {
      at.delay("2");
      await at.select("HINGE");
      at.sell("2", 6);
      await at.refresh(3);
      // After 4 s the first request is still running, because its response takes 5 s. The new read
      // may not be sent before that one has ended.
      expect(at.asked).toEqual(["2"]);
    },
    asked: "22",
    available: "6",
  },
  {
    what: "a read that a sync overtook is dropped, and made again",
    async happen(at) {
      at.delay("2");
      await at.select("HINGE");
      at.sell("2", 6);
      at.app.catalogSync.sync();
    },
    asked: "22",
    available: "6",
  },
  {
    what: "a failure keeps the figures and says so",
    happen: at => Promise.all([at.fail("2"), at.select("HINGE")]),
    asked: "2",
    available: "10",
    error: `Could not refresh. ${BROKEN}`,
  },
  {
    what: "one item's failure isn't said of the next",
    happen: at => Promise.all([at.fail("2"), at.select("HINGE")]).then(() => at.select("W30_WS")),
    asked: "23",
    available: "7",
  },
  { what: "an assembled item is read with its pair", happen: at => at.select("W30_WSx"), asked: "43", available: "14" },
  {
    what: "an assembled item keeps its own answer when its pair fails",
    // The sum is 7 from the item's own answer and 10 from the list for its pair, which couldn't be
    // read.
    happen: at => Promise.all([at.fail("3"), at.select("W30_WSx")]),
    asked: "43",
    available: "17",
    error: `Could not refresh W30_WS's stock. ${BROKEN}`,
  },
  {
    what: "a kit's part that is its pair too is read once",
    // B30_WS is a part of this kit and also its unassembled pair, so its answer is used twice. The
    // total is 3 for the kit and 7 for the pair.
    happen: at => at.select("B30_WSx").then(() => at.tickAfter(20)),
    asked: "812",
    available: "10",
    parts: ["7", "7"],
  },
  {
    what: "a kit that is left in the middle frees all its items",
    async happen(at) {
      at.delay("1");
      await at.select("B30_WSx");
      // B30_WS is still locked by the cancelled kit read, so this read waits until the delayed
      // response has arrived.
      await at.select("B30_WS");
    },
    asked: "811",
    available: "7",
  },
  {
    what: "a kit whose part fails is tried again at the next tick",
    // A failed part makes the read incomplete. Its time isn't recorded, so the kit is due again
    // without any pause.
    happen: at => Promise.all([at.fail("2"), at.select("SET")]).then(() => at.tickAfter(0)),
    asked: "9292",
    available: "3",
    parts: [BROKEN],
  },
  {
    what: "a kit that comes without its parts keeps the list",
    async happen(at) {
      await at.select("SET");
      at.changeKits({ mapped_items: null, ...zohoStock(2) });
      await at.refresh();
    },
    asked: "929",
    available: "2",
    parts: ["Zoho didn't list this kit's components."],
  },
  {
    what: "a kit that comes without its figure keeps it, and rests for five minutes",
    async happen(at) {
      at.changeKits(zohoStock(null));
      await at.select("SET");
      // The pause of 300 s starts with the read at about 0.25 s. The tick at 291 s falls within
      // it, the one at 302 s doesn't.
      await at.tickAfter(290);
      expect(at.asked).toHaveLength(2);
      await at.tickAfter(10);
    },
    asked: "9292",
    available: "10",
    parts: ["7"],
  },
])("$what", async ({ happen, asked, available, parts, error = null }) => {
  const at = await counter();
  await happen(at);
  // Longer than the 5 s of a delayed response, so answers that should be dropped have arrived
  // before the checks.
  await at.wait(10);
  const { detail } = itemsPane(at.app);
  expect(at.asked.join("")).toBe(asked);
  expect(detail).toMatchObject({ available, detailError: error, refreshing: false });
  expect(detail?.components?.rows.map(row => row.error ?? row.available)).toEqual(parts);
  // Locks never expire, so an ID left here would block later reads of that item.
  expect(Object.values(IDS).filter(id => at.app.itemReads.held(id))).toEqual([]);
});

test("an answer without SKU and price leaves them as the list had them", async () => {
  const at = await counter();
  at.answer("1", { item_id: "1", ...zohoStock(4) });
  await at.select("B30_WS");
  expect(itemsPane(at.app).detail).toMatchObject({ sku: "B30_WS", price: "$189.00", available: "4" });
});

test("a click on the selected row reads a failed item again, and doesn't start a read under way anew", async () => {
  const at = await counter();
  at.fail("2");
  await at.select("HINGE");
  at.delay("2");
  // The first click starts a read whose response takes 5 s. The second comes after 1 s, while it
  // is running, and must add no request.
  for (const seconds of [1, 5]) await at.select("HINGE", seconds);
  expect(at.asked).toEqual(["2", "2"]);
  expect(itemsPane(at.app).detail).toMatchObject({ available: "7", detailError: null });
});
