/*
 * Runs the app's pickup functions against a service in memory, from reading the schedule to
 * holding, collecting and fulfilling an order. Before each test a fresh service is built and the
 * first pickup of the "today" section goes into `first`, where both tests start. `change` sends
 * the revision of the pickup it is given, so a test has to go on with the pickup that the last
 * change returned, unless it wants a conflict.
 */
import { beforeEach, expect, test } from "vitest";
import { MAKER } from "../../../core/maker";
import type { Pickup } from "../../../core/pickups/pickup";
import type { PickupAction } from "../../../core/pickups/pickupAction";
import { changePickup, readPickups } from "../../../core/pickups/pickupRoutes";
import { PickupSchedule } from "../../../core/pickups/pickupSchedule";
import { company } from "../company/company";
import { MemoryService } from "../memoryService";
import { drivenClient } from "../plandrelClient";
import { Documents } from "../zoho/zohoDocuments";
import { CHANGE_PICKUP, Pickups } from "./pickups";

const { organizationID } = MAKER;

let service: MemoryService;
let first: Pickup;

const change = (shown: Pickup, action: PickupAction, reason = "") =>
  changePickup(client(), organizationID, shown, { action, revision: shown.revision, reason });
/**
 * Reads `service` when called, since `beforeEach` replaces it for each test.
 */
const client = () => drivenClient({}, { transport: service.transport }).client;

beforeEach(async () => {
  service = new MemoryService(company());
  const [pickup] = PickupSchedule.section(await readPickups(client(), organizationID), "today");
  if (!pickup) throw new Error("The company has nothing to collect today.");
  first = pickup;
});

test("an order that is held can't be collected, and one that is collected leaves the stock", async () => {
  const held = await change(first, "hold", "Balance due");
  expect(held).toMatchObject({ state: "held", holdReason: "Balance due", heldBy: "Sam Ortiz" });
  // `held` carries the latest revision, so it is the state that rules out this action, not an
  // outdated pickup.
  await expect(change(held, "picked_up")).rejects.toMatchObject({ kind: "conflict" });
  const pickedUp = await change(await change(held, "release"), "picked_up");
  // A refusal by Zoho doesn't reject the call. It shows in the state and error of the returned
  // pickup, which can then be fulfilled again.
  service.zoho.of(Pickups).zohoAccepts = false;
  const refused = await change(pickedUp, "fulfill");
  expect(refused).toMatchObject({ state: "needs_attention", error: expect.stringContaining("too little stock") });
  service.zoho.of(Pickups).zohoAccepts = true;
  expect(await change(refused, "fulfill")).toMatchObject({ state: "fulfilled", error: "" });
  const packages = service.zoho.of(Documents).all("packages");
  expect(packages.find(({ salesorder_id }) => salesorder_id === first.salesOrderID)).toMatchObject({
    status: "delivered",
  });
});

test("a change whose answer is lost isn't made twice", async () => {
  service.next(CHANGE_PICKUP, { answer: "dropped", landed: true });
  await expect(change(first, "picked_up")).rejects.toMatchObject({ kind: "uncertain" });
  // `first` still has the revision from before the change that landed, so the service refuses to
  // repeat it.
  await expect(change(first, "picked_up")).rejects.toMatchObject({ kind: "conflict" });
  const schedule = await readPickups(client(), organizationID);
  const now = schedule.pickups.find(({ salesOrderID }) => salesOrderID === first.salesOrderID);
  expect(now).toMatchObject({ state: "picked_up", revision: first.revision + 1 });
});
