import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { sleep } from "../../../core/http/http";
import type { JSONObject } from "../../../core/values/json";
import { serviceAtHand, signedInFiles, signedInModel } from "../../../testing/people/signedIn";
import { connectionWith } from "../../../testing/service/plandrel";
import { ZohoRecords, zohoItem, zohoKit, zohoSays, zohoStock } from "../../../testing/service/zoho/zoho";
import { readZoho } from "../../../testing/service/zoho/zohoRelay";
import { itemsPane } from "../../catalog/itemsState";
import { quotePane } from "../quoteState";

const MINUTE = 60;
const KIT = "9";

beforeEach(() => void vi.useFakeTimers({ now: new Date(2026, 10, 30, 14, 41) }));
afterEach(() => void vi.useRealTimers());

/**
 * Quote with a line for each item. The catalog had 10 of each at 2:41 PM, and Zoho has 7 now. Item 1 is the kit's only
 * part, and item 8 is built from item 7. No item is selected.
 */
async function counter(ids: Iterable<string>, requestInterval = 0) {
  const sku = (id: string) => ({ 7: "A7_WS", 8: "A7_WSx" })[id] ?? `A${id}`;
  const stocked = (count: number) =>
    [...new Set([..."12345678", ...ids])].filter(id => id !== KIT).map(id => zohoItem(id, sku(id), count));
  const kits = (count: number | null) => [zohoKit(KIT, "SET", stocked(10).slice(0, 1), zohoStock(count))];
  const zoho = new ZohoRecords(stocked(10), kits(10));
  const asked: string[] = [];
  const trouble = new Map<string, (() => Promise<unknown>)[]>();
  const transport = serviceAtHand(async query => {
    const [list, id] = query.path?.split("/") ?? [];
    const answer = readZoho(zoho, query);
    if (!id || !list?.endsWith("items")) return answer;
    asked.push(id);
    return ((await trouble.get(id)?.shift()?.()) as JSONObject | undefined) ?? answer;
  }, zoho);
  const app = signedInModel(signedInFiles(connectionWith()), { transport, requestInterval });
  const wait = async (seconds: number) => void (await vi.advanceTimersByTimeAsync(seconds * 1_000));
  const act = (action: () => void, seconds: number) => {
    action();
    return wait(seconds);
  };
  await wait(20);
  app.items.query = "nothing yet";
  app.shown();
  app.quoteActions.showQuoteComposer();
  for (const id of ids) app.quote.lines.add(app.catalog.lineItemFor(id, "") ?? expect.unreachable());
  await wait(10);
  Object.assign(zoho, { items: stocked(7), compositeItems: kits(7) });

  const next = (id: string, happen: () => Promise<unknown>) =>
    void trouble.set(id, [...(trouble.get(id) ?? []), happen]);
  return {
    app,
    asked,
    wait,
    act,
    tickAfter: (before: number, after = 5) => wait(before).then(() => act(() => app.tick(), after)),
    refresh: (seconds = 5) => act(() => app.quoteStock.refreshNow(), seconds),
    select: (id: string, seconds: number) =>
      act(() => app.search.search(id === KIT ? "SET" : sku(id), "items"), seconds),
    sell: (id: string, left: number) => zoho.change(id, zohoStock(left)),
    loseKitFigure: () => Object.assign(zoho, { compositeItems: kits(null) }),
    /** Delays the item's next request. Repeated calls of `delay` and `fail` apply to the requests after it. */
    delay: (id: string, seconds: number) => next(id, () => sleep(seconds * 1_000)),
    fail: (id: string, status = 500) => next(id, async () => zohoSays(status, { code: 9, message: "No." }).body),
    header: () => quotePane(app).stockHeader?.text,
    figures: () => quotePane(app).lines.map(({ stock }) => Number.parseInt(stock.label ?? "", 10)),
  };
}

interface Case {
  readonly what: string;
  /** IDs of the items on the quote, one digit each. */
  readonly lines: string;
  readonly happen: (at: Awaited<ReturnType<typeof counter>>) => Promise<unknown>;
  /** IDs of the items that were requested from Zoho, in order. */
  readonly asked: string;
  readonly figures: readonly number[];
  readonly header?: string;
}

const FAILED = "Couldn't refresh stock · as of 2:41 PM";

test.each<Case>([
  {
    what: "fresh figures are left alone",
    lines: "12",
    happen: at => at.tickAfter(4 * MINUTE),
    asked: "",
    figures: [10, 10],
  },
  {
    what: "a pass reads the four oldest, and the next one the rest",
    lines: "123456",
    async happen(at) {
      for (const id of "21") await at.select(id, 1);
      await at.select("nothing", 0);
      await at.tickAfter(6 * MINUTE);
      expect(at.asked.join("")).toBe("213456");
      await at.tickAfter(25);
    },
    asked: "21345621",
    figures: [7, 7, 7, 7, 7, 7],
  },
  {
    what: "a new line starts a pass, and a changed quantity none",
    lines: "1",
    async happen({ app, asked, act, wait }) {
      const add = (id: string) =>
        act(() => app.quote.lines.add(app.catalog.lineItemFor(id, "") ?? expect.unreachable()), 5);
      await wait(6 * MINUTE);
      await add("1");
      expect(asked).toEqual([]);
      await add("2");
    },
    asked: "12",
    figures: [7, 7],
  },
  {
    what: "an item that fails rests for five minutes, but not for Refresh",
    lines: "12",
    async happen(at) {
      for (const _ of "123") at.fail("1");
      await at.tickAfter(6 * MINUTE);
      await at.tickAfter(4 * MINUTE);
      await at.refresh();
      await at.tickAfter(6 * MINUTE);
    },
    asked: "121212",
    figures: [10, 7],
    header: FAILED,
  },
  {
    what: "a failure goes with its line, or with a read by Items",
    lines: "123",
    async happen(at) {
      for (const id of "12") at.fail(id);
      await at.refresh();
      at.app.quote.lines.removeLine("1");
      expect(at.header()).toBe(FAILED);
      await at.select("2", 1);
    },
    asked: "1232",
    figures: [7, 7],
  },
  {
    what: "a kit is read alone, and keeps a figure that Zoho leaves out",
    lines: KIT,
    happen: at =>
      at
        .refresh()
        .then(at.loseKitFigure)
        .then(() => at.refresh()),
    asked: "99",
    figures: [7],
    header: FAILED,
  },
  {
    what: "a limit stops the background reads, not the person's own",
    lines: "123",
    async happen(at) {
      at.fail("1", 429);
      await at.tickAfter(6 * MINUTE);
      await at.tickAfter(0);
      expect(at.asked).toEqual(["1"]);
      await at.select("4", 1);
      await at.refresh();
    },
    asked: "14123",
    figures: [7, 7, 7],
  },
  {
    what: "Refresh ends at a limit, and says that the items after it weren't read",
    lines: "123",
    async happen(at) {
      at.fail("2", 429);
      await at.refresh();
      at.app.quote.lines.removeLine("2");
    },
    asked: "12",
    figures: [7, 10],
    header: FAILED,
  },
  {
    what: "Refresh sends nothing while Zoho limits every request, and says so",
    lines: "12",
    happen: at => Promise.all([at.fail("4", 429), at.select("4", 1)]).then(() => at.refresh()),
    asked: "4",
    figures: [10, 10],
    header: FAILED,
  },
  {
    what: "a hidden panel drops its read, and goes on when it is shown",
    lines: "12",
    async happen(at) {
      at.delay("1", 3);
      await at.tickAfter(6 * MINUTE, 1);
      await at.act(() => at.app.hidden(), 10);
      await at.tickAfter(0);
      expect([at.asked, at.figures()]).toEqual([["1"], [10, 10]]);
      at.app.shown();
    },
    asked: "112",
    figures: [7, 7],
  },
  {
    what: "a hidden composer and a sync stop a pass too",
    lines: "12",
    async happen(at) {
      await at.refresh(0.1);
      await at.act(() => at.app.quote.hide(), 5);
      at.app.quote.show();
      await at.refresh(0.1);
      at.app.catalogSync.sync();
      expect(at.header()).toBe("Syncing stock…");
    },
    asked: "",
    figures: [7, 7],
  },
  {
    what: "a pass that loses the line it is on goes on with what is left of its budget",
    lines: "123456",
    async happen(at) {
      at.delay("2", 20);
      await at.tickAfter(6 * MINUTE, 1);
      at.app.quote.lines.removeLine("2");
    },
    asked: "1234",
    figures: [7, 7, 7, 10, 10],
  },
  {
    what: "an item that Items reads meanwhile is read once",
    lines: "12",
    happen: at => at.select("1", 0.1).then(() => at.refresh()),
    asked: "12",
    figures: [7, 7],
  },
  {
    what: "Refresh waits five seconds for an item that Items holds",
    lines: "12",
    async happen(at) {
      at.delay("1", 20);
      await at.select("1", 1);
      await at.refresh(5);
      expect(at.header()).toBe("Refreshing stock…");
      await at.wait(1);
      expect(at.header()).toBe(FAILED);
    },
    asked: "12",
    figures: [7, 7],
  },
  {
    what: "Items joins a read that is out",
    lines: "1",
    async happen(at) {
      at.delay("1", 2);
      await at.refresh(0.5);
      await at.select("1", 2);
      expect(itemsPane(at.app).detail).toMatchObject({ available: "7", refreshing: false });
    },
    asked: "1",
    figures: [7],
  },
  {
    what: "Items goes past a stalled read, whose late answer is dropped",
    lines: "12",
    async happen(at) {
      at.delay("1", 20);
      at.delay("1", 3);
      await at.refresh(0.5);
      at.sell("1", 6);
      await at.select("1", 5);
      expect([at.asked.join(""), at.header()]).toEqual(["112", "Refreshing stock…"]);
    },
    asked: "112",
    figures: [6, 7],
  },
  {
    what: "if it fails in that read's place, the quote says so",
    lines: "1",
    happen: at => Promise.all([at.delay("1", 20), at.fail("1"), at.refresh(0.5)]).then(() => at.select("1", 5)),
    asked: "11",
    figures: [10],
    header: FAILED,
  },
  {
    what: "but not if another item is selected meanwhile",
    lines: "1",
    async happen(at) {
      await Promise.all([at.delay("1", 20), at.delay("1", 20), at.refresh(0.5)]);
      await at.select("1", 5);
      await at.select("2", 1);
      expect(at.header()).toBe("Stock as of 2:41 PM");
    },
    asked: "112",
    figures: [10],
  },
  {
    what: "a stalled read that was answered for is no failure when Items passes it again",
    lines: "7",
    async happen(at) {
      await Promise.all([at.delay("7", 20), at.refresh(0.5)]);
      await at.select("7", 4);
      await at.select("8", 4);
    },
    asked: "778",
    figures: [7],
  },
  {
    what: "a kit's part that goes past a stalled read answers the quote",
    lines: "1",
    async happen(at) {
      await Promise.all([at.delay("1", 20), at.refresh(0.5)]);
      at.sell("1", 6);
      await at.select(KIT, 5);
    },
    asked: "191",
    figures: [6],
  },
])("$what", async ({ lines, happen, asked, figures, header = expect.stringMatching(/^Stock as of 2:4\d PM$/) }) => {
  const at = await counter(lines);
  await happen(at);
  await at.wait(25);
  const seen = { asked: at.asked.join(""), figures: at.figures(), header: at.header() };
  expect(seen).toEqual({ asked, figures, header });
  expect([..."123456789"].filter(id => at.app.itemReads.held(id))).toEqual([]);
});

test("Refresh of 200 lines reads each once, and lets the selected item go next", async () => {
  const ids = Array.from({ length: 200 }, (_, place) => String(100 + place));
  const at = await counter(ids, 750);
  await at.refresh(10);
  await at.select("299", 1.8);
  expect(itemsPane(at.app).detail).toMatchObject({ available: "7", refreshing: false });
  await at.wait(3 * MINUTE);
  expect(at.asked.toSorted()).toEqual(ids);
});

test("a figure says its age after fifteen minutes, and the day after midnight", async () => {
  const { app, header, wait } = await counter("1");
  const badge = () => quotePane(app).lines[0]?.stock;
  await wait(14 * MINUTE);
  expect([header(), badge()?.note]).toEqual(["Stock as of 2:41 PM", null]);
  await wait(MINUTE);
  expect([header(), badge()?.note]).toEqual(["Stock as of 2:41 PM · may have changed", "as of 2:41 PM"]);
  vi.setSystemTime(new Date(2026, 11, 1, 0, 5));
  expect(badge()).toMatchObject({ stale: true, note: "as of Nov 30, 2:41 PM" });
});
