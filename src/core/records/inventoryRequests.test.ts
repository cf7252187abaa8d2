/*
 * Runs the load and save functions for items and packages against an in-memory service, and checks
 * what the caller gets and what the Zoho records hold afterwards. Each test calls `office` for its
 * own records, so changes don't leak between tests. Faults are queued with `service.next` for one
 * route before the call that should meet them, and the recorded requests show what was sent.
 */
import { expect, test } from "vitest";
import type { Fault } from "../../testing/service/faults";
import { MemoryService } from "../../testing/service/memoryService";
import { drivenClient } from "../../testing/service/plandrelClient";
import { READ_ITEM, SAVE_ITEM } from "../../testing/service/records/items";
import { SAVE_PACKAGE } from "../../testing/service/records/packages";
import { INSUFFICIENT_SCOPE, Refusal } from "../../testing/service/routes";
import { ZohoRecords, zohoItem, zohoKit } from "../../testing/service/zoho/zoho";
import { Documents, zohoDocument } from "../../testing/service/zoho/zohoDocuments";
import { MAKER } from "../maker";
import { dec } from "../values/decimal";
import { itemForEditing, saveItem } from "./items/itemRequests";
import { packageInputAsRead } from "./packages/packageInput";
import { packageForEditing, savePackage } from "./packages/packageRequests";

/**
 * Stops before the last word of the real message, so the cases below match it with
 * `stringContaining`.
 */
const DOUBT = "Tessan couldn't tell whether the changes were saved. Reopen the item to see what Zoho has before saving";

/** Service with a door, a composite cabinet that contains the door, and a package that isn't shipped. */
function office() {
  const door = zohoItem("4001", "DOOR", 5, { purchase_rate: 12 });
  const zoho = new ZohoRecords([door], [zohoKit("5001", "B30x", [door])]);
  zoho.of(Documents).add("packages", zohoDocument("packages", "501"));
  const service = new MemoryService(zoho);
  const { client } = drivenClient({}, { transport: service.transport });
  const item = (id = "4001", kind: "item" | "composite" = "item") =>
    itemForEditing(client, MAKER.organizationID, id, kind);
  const save = async () => {
    const read = await item();
    return saveItem(client, MAKER.organizationID, read, { ...read, name: "Front" });
  };
  return { zoho, service, client, item, save };
}

test("a plain item, a composite one and a package are saved, and read back as Zoho has them", async () => {
  const { zoho, client, item } = office();
  // Both reads finish before the first save, so the composite is saved with the version read
  // before its door was renamed to "Front".
  for (const read of [await item(), await item("5001", "composite")]) {
    const saved = await saveItem(client, MAKER.organizationID, read, { ...read, name: "Front", rate: dec("9.125") });
    expect(saved).toMatchObject({
      kind: read.kind,
      name: "Front",
      rate: dec("9.125"),
      purchaseRate: read.purchaseRate,
    });
    // The view from a save is made from the answer together with the sent change, so a second load
    // is needed to show what was stored.
    expect(await item(read.id, read.kind)).toEqual(saved);
  }
  expect([...zoho.items, ...zoho.compositeItems].map(({ name }) => name)).toEqual(["Front", "Front"]);

  const read = await packageForEditing(client, MAKER.organizationID, "501");
  const saved = await savePackage(client, MAKER.organizationID, read, {
    ...packageInputAsRead(read),
    notes: "Fragile",
  });
  expect(saved.notes).toBe("Fragile");
  expect(zoho.of(Documents).find("packages", "501")).toMatchObject({ notes: "Fragile", shipment_order: {} });
});

/**
 * The body makes a difference: a 404 without one is expected to mean that the service doesn't
 * offer the request, while a 404 with an empty object means that the item can't be read.
 */
const refusing = (status: number, body?: Refusal["body"]): Fault => ({ answer: new Refusal(status, body) });

// Each row has a fault for the save and the part of the error that must match. In the second row
// the status is 200, but the kind "composite" differs from the requested "item", so the view is
// null and `saveToInventory` throws "uncertain" instead of returning a record.
test.each<[what: string, fault: Fault, failure: object]>([
  [
    "whose answer is lost",
    { answer: "dropped", landed: true },
    { kind: "uncertain", message: expect.stringContaining(`The Plandrel could not be reached. ${DOUBT}`) },
  ],
  [
    "whose answer can't be read",
    refusing(200, { item: { kind: "composite" } }),
    { kind: "uncertain", message: expect.stringContaining(`The Plandrel's answer couldn't be read. ${DOUBT}`) },
  ],
  [
    "of an item that has changed",
    refusing(409),
    { kind: "conflict", message: expect.stringMatching(/^This item changed in Zoho since you opened it\. Reopen it/) },
  ],
  ["with the service's own reason", refusing(409, { error: "It is locked." }), { message: "It is locked." }],
  [
    "that the service doesn't offer",
    refusing(404),
    { kind: "unsupported", message: expect.stringMatching(/^The Plandrel can't edit items for Tessan yet\./) },
  ],
  [
    "that the sign-in doesn't allow",
    { answer: new Refusal(403, {}, INSUFFICIENT_SCOPE.headers) },
    { kind: "refused", message: expect.stringMatching(/^This Plandrel sign-in can't edit items\./) },
  ],
  [
    "of an item that is gone",
    refusing(404, {}),
    { kind: "refused", message: "The Plandrel can't read this item with your Zoho connection." },
  ],
])("a save %s says so, and is sent once", async (_, fault, failure) => {
  const { service, save } = office();
  service.next(SAVE_ITEM, fault);
  await expect(save()).rejects.toMatchObject(failure);
  // Even a lost answer must not lead to a second request, because the first may already have
  // changed the item.
  expect(service.askedOf(SAVE_ITEM)).toHaveLength(1);
});

test("somebody else's change of a package is never overwritten", async () => {
  const { zoho, client } = office();
  const read = await packageForEditing(client, MAKER.organizationID, "501");
  zoho.of(Documents).change("packages", "501", { notes: "Theirs" });
  const saving = savePackage(client, MAKER.organizationID, read, { ...packageInputAsRead(read), notes: "Mine" });
  // The version in `read` is older than the colleague's change. `errorAbout` turns "This record
  // changed" into "This package changed", which the pattern checks.
  await expect(saving).rejects.toMatchObject({ kind: "conflict", message: expect.stringMatching(/^This package ch/) });
  expect(zoho.of(Documents).find("packages", "501")?.notes).toBe("Theirs");
});

test("an item of another kind isn't opened, and without an ID or with a mistake nothing is sent", async () => {
  const { service, client, item } = office();
  const read = await item();
  service.next(READ_ITEM, refusing(200, { item: { ...read, kind: "composite" } }));
  await expect(item()).rejects.toThrow("The Plandrel returned an item Tessan could not read. Try again.");
  // Counted after the loads above, so the three calls below must leave the number as it is. The
  // malformed item ID fails in `checkIDs` and the empty name in the check at the start of
  // `saveItem`, both before the client is used.
  const asked = service.asked.length;
  await expect(item("4001a")).rejects.toThrow("Invalid item or organization ID.");
  await expect(packageForEditing(client, "", "501")).rejects.toThrow("Invalid package or organization ID.");
  await expect(saveItem(client, MAKER.organizationID, read, { ...read, name: "" })).rejects.toThrow("Enter the item's");
  expect([service.asked.length, service.askedOf(SAVE_PACKAGE)]).toEqual([asked, []]);
});
