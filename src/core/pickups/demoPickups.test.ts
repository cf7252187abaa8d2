import { expect, test } from "vitest";
import { demoChange, demoPickups, demoPickupsAgain } from "./demoPickups";
import { Pickup } from "./pickup";
import type { PickupSchedule } from "./pickupSchedule";

/** The clocks go back an hour in this night. */
const NOW = new Date(2026, 9, 31, 23, 30).getTime();

test("the demo has orders for each section, and every action leads on from there", () => {
  const schedule = demoPickups(NOW);
  const days = schedule.pickups.map(({ shipmentDate, section }) => `${shipmentDate} ${section}`);
  expect(days).toContain("2026-11-01 upcoming");
  expect(days).toContain("2026-10-30 overdue");
  for (const shown of schedule.pickups) {
    for (const action of Pickup.actions(shown)) {
      const wish = { action, revision: shown.revision, reason: "Balance due" };
      const after = demoChange(schedule, shown, wish, NOW).pickups.find(
        each => each.salesOrderID === shown.salesOrderID,
      );
      expect(after).toMatchObject({ revision: shown.revision + 1 });
      expect(after?.state).not.toBe(shown.state);
    }
  }
});

test("an overdue order that is picked up stays in its place, and counts as today's when the list is opened again", () => {
  const schedule = demoPickups(NOW);
  const step = (from: PickupSchedule, action: "release" | "picked_up" | "undo") => {
    const shown = from.pickups.find(({ salesOrderID }) => salesOrderID === "502");
    if (!shown) throw new Error("The demo lost an order.");
    return demoChange(from, shown, { action, revision: shown.revision }, NOW);
  };
  const order = ({ pickups }: PickupSchedule) => pickups.find(({ salesOrderID }) => salesOrderID === "502");
  const pickedUp = step(step(schedule, "release"), "picked_up");
  expect(order(pickedUp)?.section).toBe("overdue");
  expect(order(demoPickupsAgain(pickedUp))?.section).toBe("today");
  const undone = order(demoPickupsAgain(step(demoPickupsAgain(pickedUp), "undo")));
  expect(undone).toMatchObject({ section: "overdue", state: "scheduled", pickedUpBy: "", holdReason: "" });
});
