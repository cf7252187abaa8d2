import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { PlandrelError } from "../plandrel/plandrelError";
import type { JSONObject } from "../values/json";
import { readChanges, readPages } from "./pagedList";
import { ZohoFailure } from "./zohoClient";
import { ZohoRequestsLimited, ZohoRequestsPaused } from "./zohoLimits";

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

const LOST = new PlandrelError("unavailable", "Lost.");
const BUSY = new PlandrelError("refused", "Zoho is busy.", { status: 503 });
const TROUBLE = new ZohoFailure("Internal error.", false, true);
const DAILY = new ZohoRequestsLimited("books", 0);
const REFUSED = new PlandrelError("refused", "No.");

test.each([
  { what: "goes on after a lost page", failures: { 2: [LOST] }, asked: "1 2 2 3", outcome: 3 },
  {
    what: "waits until Zoho's limit is over",
    failures: { 3: [new ZohoRequestsLimited(null, 60_000), new ZohoRequestsPaused(null, 60_000)] },
    ...{ asked: "1 2 3 3 3", outcome: 3 },
  },
  { what: "goes on after trouble on Zoho's side", failures: { 2: [TROUBLE, BUSY] }, asked: "1 2 2 2 3", outcome: 3 },
  { what: "doesn't wait for another day", failures: { 2: [DAILY] }, asked: "1 2", outcome: DAILY },
  { what: "says at once that nothing comes", failures: { 1: [LOST] }, asked: "1", outcome: LOST },
  { what: "asks no more for what is refused", failures: { 2: [REFUSED] }, asked: "1 2", outcome: REFUSED },
  {
    what: "says that Zoho's trouble with a page lasts",
    failures: { 2: [TROUBLE, TROUBLE, TROUBLE, TROUBLE] },
    ...{ asked: "1 2 2 2 2", outcome: TROUBLE.lasting },
  },
  { what: "gives up in the end", failures: { 2: [LOST, LOST, LOST, LOST] }, asked: "1 2 2 2 2", outcome: LOST },
])("a long list $what", async ({ failures, asked, outcome }) => {
  const places: string[] = [];
  const left = new Map<string, unknown[]>(Object.entries(failures).map(([place, errors]) => [place, [...errors]]));
  const read = readPages({
    page: async ([[, place = ""] = ["", ""]]) => {
      places.push(place);
      const failure = left.get(place)?.shift();
      if (failure) throw failure;
      return { rows: [{ id: place }], page_context: { has_more_page: place !== "3" } };
    },
    ...{ key: "rows", records: rows => rows.map(({ id }) => ({ id: String(id) })) },
    ...{ incomplete: "Incomplete.", unfinished: "Unfinished." },
  }).then(
    rows => rows.length,
    error => error,
  );
  await vi.runAllTimersAsync();
  expect([await read, places.join(" ")]).toEqual([outcome, asked]);
});

const NOON = Date.parse("2026-03-02T12:00:00Z");
/** Each text is a page of rows. "9:3" is the row with ID 9, changed 3 minutes after noon. */
test.each([
  { what: "that come late", pages: ["9:3 8:-2 7:-60"], news: "9 8" },
  { what: "once each, though they move to the next page", pages: ["9:9 8:8", "8:8 7:7", "6:-60"], news: "9 8 7" },
  { what: "up to a page that is known", pages: ["9:0 8:0", "2:0 1:0", "7:0"], news: "9 8 2 1" },
  { what: "from no list in another order", pages: ["9:3 8:-60"], order: "created_time", news: "Incomplete." },
  { what: "from no list that only looks sorted at first", pages: ["9:3 8:2", "7:5"], news: "Incomplete." },
])("the changes of a list are given, $what", async ({ pages, order, news }) => {
  const row = (text: string) => {
    const [id = "", minute] = text.split(":");
    return { id, last_modified_time: new Date(NOON + Number(minute) * 60_000).toISOString() };
  };
  const list = {
    page: async ([[, place] = ["", ""]]: readonly (readonly [string, string])[]) => ({
      rows: (pages[Number(place) - 1] ?? "").split(" ").map(row),
      page_context: { has_more_page: Number(place) < pages.length, ...(order && { sort_column: order }) },
    }),
    ...{ key: "rows", records: (rows: readonly JSONObject[]) => rows.map(({ id }) => ({ id: String(id) })) },
    ...{ incomplete: "Incomplete.", unfinished: "Unfinished." },
  };
  const given = await readChanges(list, NOON, ({ id }) => Number(id) < 3).then(
    changes => changes?.rows.map(({ id }) => id).join(" "),
    error => error.message,
  );
  expect(given).toBe(news);
});
