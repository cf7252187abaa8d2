/*
 * Checks the sheets for editing an inventory item and a shipped package. No model stands behind
 * the page: a test pushes a prepared state, fills in fields and reads the intents that were sent,
 * so it is the mapping from label to field name that is tested, not the saving. Positions of boxes
 * show the reading order and whether something is cut off.
 */
import { expect, test } from "vitest";
import { LARGE_TEXT, SMALLEST } from "../../shot";
import { INVENTORY_EDITORS } from "../../states/inventoryEditStates";
import { panelShowing } from "../../states/panelStates";
import { statesOf } from "../../states/statesOf";
import { barriers } from "../accessibility";
import { onePageForTests } from "../onePage";
import { focused } from "../quote/composerPage";
import { spilling } from "../sight";

const pages = onePageForTests();

test("each field is sent under its own name, the first that can be changed at once", async () => {
  const { page, push, intents } = await pages.open("panel", await INVENTORY_EDITORS.item());
  const fill = (label: string, text: string) => page.getByRole("textbox", { name: label }).fill(text);
  // Typed without a click, this lands at the end of the name, which shows that the first field got
  // the focus by itself.
  await page.keyboard.type("!");
  for (const label of ["Sales description", "SKU", "Rate (USD)", "Purchase rate"]) await fill(label, "1");
  await push(await INVENTORY_EDITORS.shipped());
  // The package notes can't be changed once the package is shipped, so the focus goes to the first
  // field that can.
  expect(await focused(page)).toBe("Shipment date");
  expect(await page.getByLabel("Package notes").isDisabled()).toBe(true);
  for (const label of ["Carrier", "Tracking number", "Shipment notes"]) await fill(label, "2");
  // The list has to match exactly, so one fill gives one intent, and moving the focus to the
  // shipment date sends none.
  expect(await intents()).toEqual([
    ["updateItemEdit", "name", "Cabinet DOOR!"],
    ["updateItemEdit", "description", "1"],
    ["updateItemEdit", "sku", "1"],
    ["updateItemEdit", "rate", "1"],
    ["updateItemEdit", "purchaseRate", "1"],
    ["updatePackageEdit", "carrier", "2"],
    ["updatePackageEdit", "trackingNumber", "2"],
    ["updatePackageEdit", "shipmentNotes", "2"],
  ]);
});

test("whoever opens an item reads before its fields that it is everybody's", async () => {
  const state = { ...(await INVENTORY_EDITORS.item()), ...LARGE_TEXT };
  const { page } = await pages.open("panel", state, { viewport: SMALLEST });
  const whose = await page.getByText("Saved in Zoho Inventory for your organization by the Plandrel").boundingBox();
  const name = await page.getByRole("textbox", { name: "Name" }).boundingBox();
  const heading = await page.getByRole("heading", { name: "Edit item" }).boundingBox();
  // boundingBox gives null for what isn't visible. Failing here says so plainly and lets the
  // comparison below use the boxes without further checks.
  if (!whose || !name || !heading) throw new Error("It isn't drawn.");
  // Comparing the tops with a sorted copy proves the order from top to bottom: heading, notice,
  // name.
  expect([heading.y, whose.y, name.y]).toEqual([heading.y, whose.y, name.y].toSorted((one, other) => one - other));
});

test.each([
  { name: "at its smallest", worn: {} },
  { name: "with large text", worn: LARGE_TEXT },
])("nothing of a sheet is cut off $name", async ({ worn }) => {
  const closed = { ...panelShowing(), ...worn };
  const { page, push } = await pages.open("panel", closed, { viewport: SMALLEST, reducedMotion: "reduce" });
  for (const [name, state] of await statesOf(INVENTORY_EDITORS)) {
    // Closing in between makes each state open anew instead of changing the sheet that was there
    // before.
    await push(closed);
    await push({ ...state, ...worn });
    const cut = (await spilling(page)).filter(box => !box.startsWith("<input")); // Input fields scroll their text.
    expect(cut, name).toEqual([]);
    if (worn !== LARGE_TEXT) expect(await barriers(page), name).toEqual([]);
  }
});
