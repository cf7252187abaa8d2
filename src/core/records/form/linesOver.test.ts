/*
 * Checks how `linesOver` merges the user's lines with the current ones when both started from the
 * same two lines of a quote. The cases cover added lines that were saved meanwhile, edits to the
 * same line from both sides, removals, changed keys and moves. The expected lines may list just
 * the members that matter to the case.
 */
import { expect, test } from "vitest";
import { recordOf } from "../../../testing/records/records";
import { linesOver } from "./linesOver";
import { RecordFormLine } from "./recordFormLine";

/**
 * The cast relies on the quote from `recordOf` having at least two lines.
 */
const [BASE, WALL] = RecordFormLine.all(recordOf("quote").lines) as [RecordFormLine, RecordFormLine];
const NEW = { ...RecordFormLine.empty(), sku: "B30", name: "Base 30", rate: "175" };
/**
 * The new line as it comes back after a save, with another key, another name and its rate written
 * differently. It still counts as the same sale, because lines with a SKU are matched by SKU,
 * quantity and rate.
 */
const SAVED = { ...NEW, key: "603", name: "Base 30 of Books", rate: "175.00", read: BASE.read };

// Where both sides changed a line's item or rate, the two must come from one person: the typed
// rate of 90 keeps B15 and drops B36 with its 300, while the quantity of 2 is still taken over.
test.each<{ what: string; typed: readonly RecordFormLine[]; now: readonly RecordFormLine[]; over: readonly object[] }>([
  { what: "added, and saved since", typed: [BASE, WALL, NEW], now: [BASE, WALL, SAVED], over: [BASE, WALL, SAVED] },
  {
    what: "added twice, and one of them saved since",
    typed: [BASE, NEW, { ...NEW, key: "new" }, WALL],
    now: [BASE, SAVED, WALL],
    over: [BASE, SAVED, { sku: "B30", read: null }, WALL],
  },
  {
    what: "added at a rate that a save has rounded",
    typed: [BASE, WALL, { ...NEW, rate: "174.999" }],
    now: [BASE, WALL, SAVED],
    over: [BASE, WALL, SAVED],
  },
  {
    what: "gave another rate, while somebody gave it another item",
    typed: [{ ...BASE, rate: "90" }, WALL],
    now: [{ ...BASE, itemID: "9", sku: "B36", name: "Base 36", rate: "300", quantity: "2" }, WALL],
    over: [{ sku: "B15", name: "Base 15", itemID: "4001", rate: "90", quantity: "2" }, WALL],
  },
  { what: "removed, while somebody added one", typed: [BASE], now: [BASE, WALL, SAVED], over: [BASE, SAVED] },
  {
    what: "changed, while somebody removed it",
    typed: [BASE, { ...WALL, quantity: "3" }],
    now: [BASE],
    over: [BASE, { sku: "W30", quantity: "3", read: null }],
  },
  {
    what: "changed, while it got another ID",
    typed: [{ ...BASE, quantity: "3" }, WALL],
    now: [{ ...BASE, key: "701" }, WALL],
    over: [{ key: "701", quantity: "3" }, WALL],
  },
  { what: "left alone, while somebody removed it", typed: [BASE, WALL], now: [WALL], over: [WALL] },
  {
    what: "moved and given another item, while somebody described it",
    typed: [{ ...WALL, itemID: "9", sku: "W36", name: "Wall 36" }, BASE],
    now: [BASE, { ...WALL, description: "Oak" }],
    over: [{ sku: "W36", name: "Wall 36", itemID: "9", description: "Oak", key: WALL.key }, BASE],
  },
])("a line that somebody $what", ({ typed, now, over }) => {
  // `before` is the same in each case. So BASE or WALL missing from `typed` was removed by the
  // user, and missing from `now` by somebody else.
  const lines = linesOver({ typed, before: [BASE, WALL], now });
  expect(lines).toHaveLength(over.length);
  expect(lines).toMatchObject(over);
});
