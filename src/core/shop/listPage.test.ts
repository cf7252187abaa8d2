/*
 * Runs `readOn` on a list that already shows rows a and b, with prepared pages as answers. Each
 * case compares the cursors requested and the joined page, so both a needless request and a
 * duplicate row fail it.
 */
import { expect, test } from "vitest";
import { type ListPage, readOn } from "./listPage";

const page = (ids: string, next: string | null = null): ListPage => ({ rows: [...ids].map(id => ({ id })), next });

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
  // `push` returns the new length, so the first call gets `pages[0]`. Calls beyond the prepared
  // pages get an empty last page.
  const read = async (after: string | null) => pages[cursors.push(after) - 1] ?? page("");
  const all = await readOn(page("ab", "1"), read, requests);
  expect([cursors, all]).toEqual([asked, page(rows, next)]);
});
