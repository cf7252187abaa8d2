import { expect, test } from "vitest";
import { pickupAnswer, pickupOf } from "../../testing/records/pickups";
import { Decimal, dec } from "../values/decimal";
import { parseJSON } from "../values/json";
import { holdReason } from "./holdReason";
import { Pickup, pickup } from "./pickup";
import { pickupSchedule } from "./pickupSchedule";
import { PickupTexts } from "./pickupTexts";

test.each([
  { what: "a state that is new", row: { state: "shipped" }, read: { state: "unknown" } },
  { what: "a section that is new", row: { section: "later" }, read: { section: "today" } },
  { what: "a date that is none", row: { shipmentDate: "2026-1-5" }, read: { shipmentDate: "" } },
  { what: "a currency that is too long", row: { currency: "EURO" }, read: { currency: "EUR" } },
  { what: "no currency", row: { currency: " " }, read: { currency: "USD" } },
  { what: "an exact amount", row: { total: parseJSON("12.50") }, read: { total: dec("12.5") } },
  { what: "an amount that is a text", row: { total: "12.50" }, read: { total: null } },
  { what: "a debt", row: { total: -1 }, read: { total: null } },
  { what: "figures that can't be", row: { revision: -1, heldAt: 0 }, read: { revision: 0, heldAt: null } },
  { what: "a time as a text", row: { heldAt: "1767625200000" }, read: { heldAt: 1_767_625_200_000 } },
  { what: "a time beyond all years", row: { heldAt: 253_402_300_800_000 }, read: { heldAt: null } },
  {
    what: "a name of emoji",
    row: { customerName: `a${"🚪".repeat(250)}` },
    read: { customerName: `a${"🚪".repeat(199)}` },
  },
])("a pickup is read with $what", ({ row, read }) => expect(pickupOf(row)).toMatchObject(read));

test("an order that can't be named is left out, and the others stay", () => {
  const pickups = [pickupAnswer({ salesorderId: 501 }), "501", pickupAnswer({ salesorderId: "SO-1" }), pickupAnswer()];
  expect(pickupSchedule({ organizationId: "7", pickups }, "7").pickups).toEqual([pickup(pickupAnswer())]);
});

test.each([
  { hour: undefined, text: "6 PM" },
  { hour: 24, text: "6 PM" },
  { hour: 0, text: "12 AM" },
  { hour: "7", text: "7 AM" },
  { hour: 12, text: "12 PM" },
])("a schedule with the hour $hour has its orders fulfilled at $text", ({ hour, text }) => {
  const schedule = pickupSchedule({ organizationId: "7", pickups: [], fulfillHour: hour }, "7");
  expect(PickupTexts.intro(schedule)).toContain(`in Zoho at ${text} store time`);
});

test.each([
  { row: { state: "held", holdReason: "Balance due" }, says: { hold: "Hold: Balance due" } },
  { row: { state: "held", holdReason: "Balance due", heldBy: "Dana" }, says: { hold: "Hold: Balance due (Dana)" } },
  { row: { state: "held", heldBy: "Dana" }, says: {} },
  { row: { holdReason: "Balance due" }, says: {} },
  { row: { state: "picked_up" }, says: { pickedUp: "Picked up · fulfilled in Zoho at the end of the day" } },
  {
    row: { state: "picked_up", pickedUpBy: "Sam", fulfillAt: new Date(2026, 0, 5, 18).getTime() },
    says: { pickedUp: expect.stringMatching(/^Picked up · Sam · fulfilled in Zoho Jan 5, 2026, 6:00\sPM$/) },
  },
  { row: { state: "needs_attention", error: "No stock" }, says: { error: "No stock" } },
  { row: { state: "needs_attention" }, says: { unexplained: expect.stringContaining("wasn't fulfilled in Zoho") } },
])("$row says what there is to say", ({ row, says }) => {
  const { hold, pickedUp, error, unexplained } = PickupTexts;
  const texts = Object.entries({ hold, pickedUp, error, unexplained }).map(([name, text]) => [
    name,
    text(pickupOf(row)),
  ]);
  expect(Object.fromEntries(texts.filter(([, text]) => text !== null))).toEqual(says);
});

test("a new state offers nothing, and is named so", () => {
  const shipped = pickupOf({ state: "shipped", total: Decimal.zero });
  expect([Pickup.label(shipped), Pickup.actions(shipped)]).toEqual(["Unknown", []]);
});

test.each([
  { typed: "  Balance due ", reason: "Balance due" },
  { typed: " \u00a0", reason: null },
  { typed: "Balance\ndue", reason: null },
  { typed: "🚪".repeat(500), reason: "🚪".repeat(500) },
  { typed: "a".repeat(501), reason: null },
])("the hold reason of a text of $typed.length", ({ typed, reason }) => expect(holdReason(typed)).toBe(reason));
