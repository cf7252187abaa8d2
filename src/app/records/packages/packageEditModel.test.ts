/*
 * Takes the package editor through the stages of a package: not shipped, shipped, shipped by
 * somebody else during the edit, and delivered. The stage decides which fields can be saved, so
 * the tests type into closed fields as well and check that nothing of that is sent or lost
 * unnoticed.
 */
import { expect, test } from "vitest";
import { PackageEditing } from "../../../testing/people/inventoryEditing";
import { SAVE_PACKAGE } from "../../../testing/service/records/packages";
import { Documents } from "../../../testing/service/zoho/zohoDocuments";

/**
 * Laid over the default package, which has no shipment.
 */
const SHIPPED = {
  status: "shipped",
  shipment_order: {
    shipment_number: "SHP-1",
    shipping_date: "2026-01-06",
    delivery_method: "UPS",
    tracking_number: "1Z",
  },
};

test("a package that hasn't shipped gets another date and notes", async () => {
  const at = await PackageEditing.at();
  expect(at.sheet).toMatchObject({
    title: "PKG-501 · Ann Smith",
    package: { shipment: null, detailsNote: null, lines: [{ sku: "B30", quantity: "2 pcs" }] },
  });
  at.type("notes", "Fragile");
  // There is no shipment yet to take the tracking number, so it must still be empty after the
  // save, while the notes are stored.
  at.type("trackingNumber", "1Z");
  await at.save();
  expect(at.sheet.result?.text).toBe("Saved in Zoho Inventory.");
  expect([at.shown?.notes, at.shown?.trackingNumber, at.app.toast.text]).toEqual(["Fragile", "", "Package saved"]);
  expect(at.service.zoho.of(Documents).find("packages", "501")).toMatchObject({ notes: "Fragile" });
});

test("once it has shipped, only its shipment changes", async () => {
  const at = await PackageEditing.at(SHIPPED);
  expect(at.sheet.package).toMatchObject({ detailsNote: expect.stringContaining("has shipped"), notShipped: null });
  // The notes are closed after shipping, so typing in them alone leaves nothing to save. The valid
  // shipment date and carrier typed further down enable the save, and the notes stay empty.
  at.type("notes", "Too late");
  expect(at.sheet.saveDisabled).toBe(true);
  at.type("shipmentDate", "soon");
  expect(at.sheet).toMatchObject({ saveDisabled: true, problem: "Enter the shipment date as YYYY-MM-DD." });
  at.type("shipmentDate", "2026-01-08");
  at.type("carrier", "FedEx");
  await at.save();
  expect(at.service.askedOf(SAVE_PACKAGE)).toHaveLength(1);
  expect(at.shown).toMatchObject({ notes: "", shipmentDate: "2026-01-08", deliveryMethod: "FedEx" });
});

test("notes that somebody typed while a colleague shipped it are said to be too late, and not dropped", async () => {
  const at = await PackageEditing.at();
  at.type("notes", "Fragile");
  // The package ships after the editor has read it. The save therefore can't go through, and
  // reopening finds the notes closed with "Fragile" still typed in them.
  at.service.zoho.of(Documents).change("packages", "501", SHIPPED);
  await at.save();
  await at.reopen();
  expect(at.sheet).toMatchObject({ saveDisabled: true, package: { notes: "Fragile" } });
  expect(at.app.editors.open?.holdsWork).toBe(true);
  expect(at.sheet.message).toContain("What you typed can't be saved any more.");
});

test("a delivered one is only shown", async () => {
  const at = await PackageEditing.at({ ...SHIPPED, status: "delivered" });
  expect(at.sheet).toMatchObject({ locked: true, blocked: "This package was delivered, so it can't be changed." });
});

test("in the demo even the shipment's notes are there again, and nothing is sent", async () => {
  const at = await PackageEditing.at();
  at.app.connection.useDemo();
  at.app.search.search("", "packages");
  const asked = at.service.asked.length;
  await at.open();
  at.type("shipmentNotes", "Back door");
  await at.save();
  // The second opening has to bring back the shipment's notes, which the demo document alone
  // doesn't carry.
  await at.open();
  expect([at.sheet.package.shipment?.notes, at.service.asked.length]).toEqual(["Back door", asked]);
});
