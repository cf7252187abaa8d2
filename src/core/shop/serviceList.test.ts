/*
 * Checks how a `ServiceList` changes as reads start, succeed or fail and as the access changes,
 * and how `readOn` adds older pages. The helpers turn each change into a function from list to
 * list, so that a case is a sequence of steps applied to an unread list with access "1".
 */
import { expect, test } from "vitest";
import { type ListPage, readOn, ServiceList } from "./serviceList";

type List = ServiceList<ListPage>;

const page = (ids: string, next: string | null = null): ListPage => ({ rows: [...ids].map(id => ({ id })), next });
const under = (access: string | null) => (list: List) => ServiceList.under(list, access);
const reading = (read: number) => (list: List) => ServiceList.reading(list, read);
const answered = (read: number, ids: string) => (list: List) => ServiceList.answered(list, read, page(ids));
const failed = (read: number) => (list: List) => ServiceList.failed(list, read, "No answer.");

// Read numbers tell answers apart: once read 2 has answered, a late answer or failure of read 1
// changes nothing. A new access clears rows and notice and makes the list due again, even if a
// read was under way. A failure doesn't make it due, which keeps a failing read from being
// repeated at once.
test.each([
  { what: "while nothing can be read", steps: [under(null)], shows: null, isDue: false },
  { what: "once it can", steps: [under(null), under("2")], shows: null, isDue: true },
  { what: "during the first read", steps: [reading(1)], shows: null, isDue: false },
  { what: "after it", steps: [reading(1), answered(1, "ab")], shows: "ab", isDue: false },
  { what: "without any rows", steps: [reading(1), answered(1, "")], shows: "", isDue: false },
  {
    what: "after two reads",
    steps: [reading(1), reading(2), answered(2, "b"), answered(1, "a")],
    shows: "b",
    isDue: false,
  },
  {
    what: "after a failure",
    steps: [reading(1), answered(1, "a"), reading(2), failed(2)],
    shows: "No answer.",
    isDue: false,
  },
  {
    what: "after an older failure",
    steps: [reading(1), reading(2), answered(2, "b"), failed(1)],
    shows: "b",
    isDue: false,
  },
  { what: "under another access", steps: [reading(1), answered(1, "a"), under("2")], shows: null, isDue: true },
  { what: "after a late answer there", steps: [reading(1), under("2"), answered(1, "a")], shows: null, isDue: true },
  { what: "after a failure elsewhere", steps: [reading(1), failed(1), under("2")], shows: null, isDue: true },
])("a list $what", ({ steps, shows, isDue }) => {
  const list = steps.reduce((list, step) => step(list), ServiceList.unread<ListPage>("1"));
  // Undefined without a page, so the notice is compared instead. An empty page gives "", which
  // `??` keeps, so "no rows" differs from "not read".
  const rows = list.page?.rows.map(({ id }) => id).join("");
  expect([rows ?? list.notice, ServiceList.isDue(list)]).toEqual([shows, isDue]);
});

// In the second case, page "b" adds nothing to "ab", so cursor "2" is requested too, and "bcd"
// then adds only c and d.
test.each([
  { what: "a page with something new", pages: [page("c", "2")], requests: 5, asked: ["1"], rows: "abc", next: "2" },
  {
    what: "rows that moved down",
    pages: [page("b", "2"), page("bcd")],
    requests: 5,
    asked: ["1", "2"],
    rows: "abcd",
    next: null,
  },
  { what: "the end", pages: [page("")], requests: 5, asked: ["1"], rows: "ab", next: null },
  { what: "one request", pages: [page("b", "2")], requests: 1, asked: ["1"], rows: "ab", next: "2" },
])("older rows are read until $what", async ({ pages, requests, asked, rows, next }) => {
  const cursors: unknown[] = [];
  const read = async (after: string | null) => pages[cursors.push(after) - 1] ?? page("");
  const all = await readOn(page("ab", "1"), read, requests);
  expect([cursors, all]).toEqual([asked, page(rows, next)]);
});
