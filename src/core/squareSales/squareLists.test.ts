/*
 * Checks how lists, changes and held actions stay consistent when responses arrive out of order.
 * Reads and changes carry numbers from one sequence, and a read shows a change only if it began
 * after it. The first tests apply this to the rows shown, the later ones to the holds, which
 * `heldAfterRead` releases once a list proves the outcome.
 */
import { expect, test } from "vitest";
import { actionOf, CLAIMED, claimOf, itemOf, saleOf } from "../../testing/records/squareSales";
import type { JSONObject } from "../values/json";
import { heldAfterRead, type ListRead } from "./hold/heldAfter";
import { SquareHold } from "./hold/squareHold";
import { SquareHolds } from "./hold/squareHolds";
import { ShownList } from "./shownList";
import { SquareLists } from "./squareLists";

const sales = (...ids: readonly string[]) => ({ rows: ids.map(paymentId => saleOf({ paymentId })), next: null });
const ids = ({ sales: { rows } }: SquareLists) => rows.map(({ id }) => id);

test("a list that began to be read before a claim ended doesn't bring the sale back", () => {
  // Each read returns the same two sales, so differences come from the sequence number alone.
  const read = (lists: SquareLists, began: number) => ({
    ...lists,
    sales: ShownList.withPage(lists.sales, sales("a", "b"), began),
  });
  const shown = read(SquareLists.none, 1);
  const claimed = SquareLists.withNews(shown, [{ list: "sales", id: "a", row: saleOf(CLAIMED) }], 3);
  expect(ids(claimed)).toEqual(["b"]);
  // Read 2 is newer than the first page (1) and is accepted, but it began before change 3, so the
  // removal of "a" is applied to it again.
  expect(ids(read(claimed, 2))).toEqual(["b"]);
  // The next page repeats "b", which must not appear twice, and "a", which is still removed. Only
  // "c" is new.
  const more = { ...claimed, sales: ShownList.withMore(claimed.sales, sales("b", "a", "c"), 2) };
  expect(ids(more)).toEqual(["b", "c"]);
  const undone = read(more, 4); // The service knew about the claim when it answered.
  expect(ids(undone)).toEqual(["a", "b"]);
  // Read 4 has replaced the first page, so the late response to read 2 is ignored.
  expect(read(undone, 2)).toEqual(undone);
});

test("a closed item leaves the open ones, and stays among those that are closed", () => {
  const page = { rows: [itemOf()], next: null };
  const row = itemOf({ resolvedAt: 1 });
  // The same change removes the row from a list of open items, but just updates it where resolved
  // ones are shown.
  const left = [false, true].map(showsResolved => {
    const lists = { ...SquareLists.none, showsResolved, review: ShownList.withPage(ShownList.none, page, 1) };
    return SquareLists.withNews(lists, [{ list: "review", id: row.id, row }], 2).review.rows;
  });
  expect(left).toEqual([[], [row]]);
});

/**
 * The holds below end at 1, so a read that began at 2 can confirm them.
 */
const READ = { began: 2, isWhole: true, isComplete: true };
const salesRead = (row: JSONObject, began = 2): ListRead => ({ ...READ, list: "sales", rows: [saleOf(row)], began });
const reviewRead = (row: JSONObject): ListRead => ({ ...READ, list: "review", rows: [itemOf(row)] });
const emptyRead = (isComplete: boolean): ListRead => ({ ...READ, list: "sales", rows: [], isComplete });
const NOT_SHOWN = "Done, not shown yet";
const subject = (state: string) => ({ subject: { kind: "payment", state } });

// A null text means that the hold was let go. A sale missing from the list proves the end of a
// claim only if the list is complete, as it could be on a later page. Undoing a claim needs proof
// from both lists, so two reads of the sales aren't enough. The subject state "claimed" confirms a
// finished claim, but not a settled one.
test.each<[what: string, hold: SquareHold, reads: readonly ListRead[], text: string | null]>([
  ["a claim that shows", claimOf(), [salesRead(CLAIMED)], null],
  ["one that ended in the review queue", claimOf(), [salesRead({ review: { message: "Look." } })], null],
  ["one that goes on", claimOf(), [salesRead({ state: "claiming", review: {} })], NOT_SHOWN],
  ["one that isn't on the list any more", claimOf(), [emptyRead(true)], null],
  ["one that may be on a later page", claimOf(), [emptyRead(false)], NOT_SHOWN],
  ["a list from before it ended", claimOf(), [salesRead(CLAIMED, 1)], "Refresh to see"],
  ["a closed item", actionOf("resolve"), [reviewRead({ resolvedAt: 1 })], null],
  ["a finished claim", actionOf("finish_claim"), [reviewRead(subject("claimed"))], null],
  ["a claim to be settled", actionOf("settle_claim"), [reviewRead(subject("claimed"))], NOT_SHOWN],
  ["half of an undone claim", actionOf("undo_claim"), [salesRead({}), salesRead({})], "Refresh to see"],
  ["an undone claim", actionOf("undo_claim"), [salesRead({}), reviewRead({ resolvedAt: 1 })], null],
])("what is done stays held until a list shows it: %s", (_, sent, reads, text) => {
  const hold: SquareHold = { ...sent, state: "unconfirmed", endedAt: 1 };
  const held = reads.reduce(heldAfterRead, SquareHolds.with(SquareHolds.none, hold)).byKey.get(hold.key);
  expect(held ? SquareHold.text(held) : null).toEqual(text === null ? null : expect.stringContaining(text));
});

test("a claim whose outcome isn't known isn't let go by a list, and is asked about less and less often", () => {
  const hold: SquareHold = { ...claimOf(), state: "unknown" };
  const holds = SquareHolds.with(SquareHolds.none, hold);
  // `toBe` requires the same object: with the outcome unknown, even a list that shows the claim
  // changes nothing.
  expect(heldAfterRead(holds, salesRead(CLAIMED))).toBe(holds);
  const waits = [0, 1, 2, 7, 50].map(timesAsked => {
    const asked = { ...hold, timesAsked, askedAt: 1_000_000 };
    // Finds the first of the listed delays at which the next question is due. A result of 300
    // therefore means more than 10 and at most 300 seconds. It is the same after 7 and 50
    // questions, so the wait doesn't grow without limit.
    return [0, 5, 10, 300].find(seconds => SquareHold.isDue(asked, 1_000_000 + seconds * 1000));
  });
  expect(waits).toEqual([0, 5, 10, 300, 300]);
});
