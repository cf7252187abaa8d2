/*
 * Checks which of several competing answers the log keeps, and when its revision grows. The tests
 * take a sequence number first and deliver the answer later, as a slow response would, with other
 * events in between.
 */
import { expect, test } from "vitest";
import { Decimal } from "../../../core/values/decimal";
import { item } from "../../../testing/records/items";
import { ItemReadLog } from "./itemReadLog";

const accept = (log: ItemReadLog, started: number, name: string) =>
  log.acceptDetail({ item: item({ name }), started, readAt: 0 }, item(), "physical");

// Only stored data outdates an answer. Taking a number with `start` changes no record, while a
// newer read, a save or `forget` leaves a higher number behind, and the slow answer is refused.
test.each([
  { between: "nothing", happen: () => {}, shown: "Slow" },
  { between: "a read that only began", happen: (log: ItemReadLog) => log.start(), shown: "Slow" },
  { between: "a newer read", happen: (log: ItemReadLog) => accept(log, log.start(), "Newer"), shown: "Newer" },
  { between: "a save", happen: (log: ItemReadLog) => log.keepSaved(item({ name: "Saved" })), shown: "Saved" },
  { between: "a sync", happen: (log: ItemReadLog) => log.forget(), shown: undefined },
])("with $between between a read and its answer, $shown is kept", ({ happen, shown }) => {
  const log = new ItemReadLog();
  const started = log.start();
  happen(log);
  expect(accept(log, started, "Slow")).toBe(shown === "Slow");
  expect(log.details.get(item().id)?.name).toBe(shown);
});

test("the revision grows with another rate and a save, but not with a read that finds the item as it was", () => {
  const log = new ItemReadLog();
  const read = (changes: Parameters<typeof item>[0]) => () =>
    log.acceptFigure({ item: item(changes), started: log.start(), readAt: 0 }, item(), "physical");
  const dearer = read({ rate: Decimal.of(999) });
  // The second `dearer` is compared with the item stored by the first, not with the listed one, so
  // the revision stays at 1. A save has nothing to compare with and counts even if the item is the
  // same.
  const steps = [read({ fetchedAt: 5 }), dearer, dearer, () => log.keepSaved(item())];
  const revisions = steps.map(step => {
    step();
    return log.revision;
  });
  expect(revisions).toEqual([0, 1, 1, 2]);
});
