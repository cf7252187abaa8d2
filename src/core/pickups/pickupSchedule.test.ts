/*
 * Checks the order of a schedule's sections and the three ways a schedule is replaced: by the
 * answer to an action, by a new read, and by a new day at the store. Rows go through
 * `pickupSchedule`, so the tests work on parsed pickups. Revisions decide between two versions of
 * a pickup, and the store's time zone decides the day.
 */
import { expect, test } from "vitest";
import { pickupAnswer, pickupOf } from "../../testing/records/pickups";
import type { JSONObject } from "../values/json";
import { PickupSchedule, pickupSchedule } from "./pickupSchedule";

const scheduleOf = (...rows: JSONObject[]) =>
  pickupSchedule({ organizationId: "7", pickups: rows.map(pickupAnswer) }, "7");

// Sorting compares date and number as one text. Without a date the text starts with a space, which
// sorts before digits, so SO-8 leads. SO-2 and SO-3 share a date and fall back to their numbers;
// SO-1 is filtered out.
test("a section begins with what has no date, then the soonest", () => {
  const rows = [
    { salesorderNumber: "SO-3", shipmentDate: "2026-01-05" },
    { salesorderNumber: "SO-2", shipmentDate: "2026-01-05" },
    { salesorderNumber: "SO-9", shipmentDate: "2025-12-30" },
    { salesorderNumber: "SO-8", shipmentDate: "" },
    { salesorderNumber: "SO-1", section: "overdue" },
  ];
  const numbers = PickupSchedule.section(scheduleOf(...rows), "today").map(each => each.salesOrderNumber);
  expect(numbers).toEqual(["SO-8", "SO-9", "SO-2", "SO-3"]);
});

// The shown pickup is order 501 at revision 4. Revision 3 loses, but an equal revision wins,
// because `newer` keeps the shown one only if the other is lower. Order 502 matches no row and
// isn't added.
test.each([
  { what: "an older one", answer: { revision: 3, state: "held" }, shows: { revision: 4, state: "scheduled" } },
  { what: "another copy", answer: { revision: 4, state: "held" }, shows: { state: "held", section: "overdue" } },
  { what: "one picked up", answer: { revision: 5, state: "picked_up" }, shows: { section: "overdue" } },
  { what: "another order's", answer: { salesorderId: "502", revision: 5 }, shows: { revision: 4 } },
])("the schedule takes an answer: $what", ({ answer, shows }) => {
  const schedule = scheduleOf({ section: "overdue" });
  const next = PickupSchedule.withAnswer(schedule, pickupOf({ section: "overdue", ...answer }));
  expect(next.pickups).toMatchObject([shows]);
});

// The read decides which orders are listed, so 502 goes and 503 comes. Only 501 keeps its shown
// version, since revision 5 beats 4.
test("a read that began before a pickup changed doesn't take that back", () => {
  const shown = scheduleOf({ revision: 5, state: "held" }, { salesorderId: "502" });
  const read = scheduleOf({ revision: 4 }, { salesorderId: "503" });
  const next = PickupSchedule.withRead(shown, read);
  expect(next.pickups.map(each => `${each.salesOrderID} ${each.state}`)).toEqual(["501 held", "503 scheduled"]);
  expect(PickupSchedule.holds(next)).toBe(1);
  expect(PickupSchedule.withRead(null, read)).toEqual(read);
});

// New York is five hours behind UTC in January, so 04:59Z is still 23:59 on January 5 and 05:00Z
// starts January 6. Then 501 becomes overdue, 503 moves to today, 502 is dropped as fulfilled
// earlier, and 504 stays because it was fulfilled on the new day.
test.each([
  { what: "before the store's midnight", now: "2026-01-06T04:59Z", today: "501 502 504", overdue: "", upcoming: "503" },
  { what: "after it", now: "2026-01-06T05:00Z", today: "504 503", overdue: "501", upcoming: "" },
])("$what a schedule of January 5 has these for today: $today", ({ now, ...sections }) => {
  const rows = [{}, { salesorderId: "502", state: "fulfilled" }];
  const next = { salesorderId: "503", shipmentDate: "2026-01-06", section: "upcoming" };
  const doneNow = { salesorderId: "504", salesorderNumber: "SO-504", state: "fulfilled", fulfillAt: Date.parse(now) };
  // `scheduleOf` passes no `today`, and `asOf` needs one to notice that the day has changed.
  const read = { ...scheduleOf(...rows, next, doneNow), today: "2026-01-05" };
  const schedule = PickupSchedule.asOf(read, Date.parse(now));
  for (const section of ["today", "overdue", "upcoming"] as const) {
    const ids = PickupSchedule.section(schedule, section).map(({ salesOrderID }) => salesOrderID);
    expect(ids.join(" "), section).toBe(sections[section]);
  }
});
