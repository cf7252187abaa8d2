/*
 * Exercises the item editor as a user would: a test opens it with `ItemEditing.at()`, types into
 * fields, saves, and compares the sheet with the app's catalog, its search and the requests that
 * the simulated service recorded. The `at` object carries the state, so the order of steps within
 * a test matters. Counting `at.service.asked` before and after a step shows whether that step sent
 * anything.
 */
import { expect, test } from "vitest";
import { dec } from "../../../core/values/decimal";
import { ItemEditing } from "../../../testing/people/inventoryEditing";
import { ORGANIZATION } from "../../../testing/people/signedIn";
import { READ_ITEM, SAVE_ITEM } from "../../../testing/service/records/items";
import { INSUFFICIENT_SCOPE, Refusal } from "../../../testing/service/routes";

test("an item is changed in Zoho, in the panel and in its search, and nothing else of it", async () => {
  const at = await ItemEditing.at();
  expect(at.sheet).toMatchObject({ heading: "Edit item", title: "DOOR · Cabinet DOOR · Active", saveDisabled: true });
  expect(at.sheet.item).toMatchObject({
    rate: "189.00",
    rateLabel: "Rate (USD)",
    purchaseRate: "0.00",
    components: null,
  });
  // The spaces around the name are trimmed on the way out, as `changed` below expects plain "Oak
  // door".
  at.type("name", " Oak door ");
  at.type("sku", "FRONT");
  at.type("rate", "99.5");
  expect(at.sheet.item).toMatchObject({
    rateNotice: expect.stringContaining("Existing quotes and sales orders keep their rates."),
    skuNotice: expect.stringContaining("Changing it can leave them unmatched."),
  });
  await at.save();
  expect(at.sheet).toMatchObject({ result: { text: "Saved in Zoho Inventory." }, closeLabel: "Done" });
  const changed = { name: "Oak door", sku: "FRONT", rate: dec("99.5") };
  expect(at.app.items.selected).toMatchObject({ ...changed, stock: { physicalAvailable: dec("5") } });
  expect(at.app.toast.text).toBe("Item saved");
  // The search index can lag behind the finished save, so this polls instead of checking once.
  await expect.poll(() => at.app.catalog.current.index.search("front")).toHaveLength(1);
  // The description wasn't typed in, so it's sent exactly as it was read, trailing space included.
  // Trimming it as the name is trimmed would change a field that the user never touched.
  expect(at.service.askedOf(SAVE_ITEM).map(({ body }) => body.item)).toMatchObject([{ description: "Oak " }]);
});

test("a save of which Zoho leaves something as it was isn't told as a whole one", async () => {
  const at = await ItemEditing.at();
  // The answer takes the new name but still has the SKU "DOOR", although "FRONT" was typed. That
  // one difference makes the result partial and the toast a failure, even with status 200.
  const item = {
    kind: "item",
    id: "1",
    name: "Oak door",
    sku: "DOOR",
    description: "Oak ",
    rate: 189,
    purchaseRate: 0,
  };
  at.service.next(SAVE_ITEM, { answer: new Refusal(200, { item }) });
  at.type("name", "Oak door");
  at.type("sku", "FRONT");
  await at.save();
  expect(at.sheet.result).toEqual({
    text: "Saved in Zoho Inventory. Zoho doesn't have all of it as you typed it. Check what it has now.",
    isPartial: true,
  });
  expect(at.sheet.item).toMatchObject({ name: "Oak door", sku: "DOOR" });
  expect(at.app.toast.isFailure).toBe(true);
});

test("a save that Zoho has in its own way, such as a rounded rate, is a whole one", async () => {
  const at = await ItemEditing.at();
  // Both differences here are mere form: 10.125 comes back as 10.13, and the two spaces in "Oak,
  // white" come back as one. Neither may count as a change that Zoho left out.
  const item = { kind: "item", id: "1", name: "Oak door", sku: "DOOR", description: "Oak, white", rate: 10.13 };
  at.service.next(SAVE_ITEM, { answer: new Refusal(200, { item: { ...item, purchaseRate: 0 } }) });
  at.type("description", "Oak,  white");
  at.type("rate", "10.125");
  await at.save();
  expect(at.sheet.result).toEqual({ text: "Saved in Zoho Inventory.", isPartial: false });
  expect([at.sheet.item?.rate, at.app.toast.isFailure]).toEqual(["10.13", false]);
});

test("a quit waits until the item is on the disk as it was saved", async () => {
  const at = await ItemEditing.at();
  at.type("sku", "FRONT");
  // `save()` isn't awaited, so `settled` is read while the save is in flight. Once it resolves,
  // the stored catalog must already have the new SKU, and `settled` must be null again.
  at.editor.save();
  await at.editor.settled;
  expect((await at.app.catalogSync.store.load(ORGANIZATION.id, "com"))?.items[0]?.sku).toBe("FRONT");
  expect(at.editor.settled).toBeNull();
});

test("a kit shows its parts, and is saved as one", async () => {
  const at = await ItemEditing.at("B30x");
  // A kit has no purchase rate to show, so the field is null, unlike the "0.00" of a plain item
  // whose purchase rate is zero.
  expect(at.sheet).toMatchObject({
    heading: "Edit composite item",
    item: { purchaseRate: null, components: [{ sku: "DOOR", name: "Cabinet DOOR", quantity: "× 1" }] },
  });
  at.type("description", "Assembled");
  await at.save();
  expect(at.service.zoho.compositeItems[0]).toMatchObject({ description: "Assembled" });
  expect(at.app.items.selected?.invoiceDescription).toBe("Assembled");
});

test("the sheet has what the catalog knows while the item is read, and can't be typed in", async () => {
  const at = await ItemEditing.at();
  // Holding the read keeps the editor in its loading state until `answer()` is called. The name
  // typed meanwhile must not survive into the unlocked form.
  const answer = at.service.hold(READ_ITEM);
  const opening = at.open();
  expect(at.sheet).toMatchObject({ loading: true, locked: true, item: { name: "Cabinet DOOR", rate: "189.00" } });
  at.type("name", "Lost?");
  answer();
  await opening;
  expect(at.sheet).toMatchObject({ locked: false, item: { name: "Cabinet DOOR" } });
});

test("an item without a rate is never shown with one of zero", async () => {
  const at = await ItemEditing.at("DOOR", { rate: null });
  expect(at.sheet).toMatchObject({ locked: true, item: { name: "Cabinet DOOR", rate: "" } });
});

test("somebody else's change stays, and is told and shows in the panel once the item is reopened", async () => {
  const at = await ItemEditing.at();
  // The name changes in Zoho after the editor has read the item, so the save meets a conflict.
  // Reopening reads the item again but keeps the typed "Mine", and the message names the other
  // value.
  at.service.zoho.change("1", { name: "Theirs" });
  at.type("name", "Mine");
  await at.save();
  expect(at.sheet).toMatchObject({
    ...{ locked: true, showReopen: true, saveDisabled: true },
    message: expect.stringMatching(/^This item changed in Zoho/),
  });
  await at.reopen();
  expect(at.sheet).toMatchObject({
    ...{ locked: false, item: { name: "Mine" } },
    message: expect.stringContaining("the name (now “Theirs”)"),
  });
  await expect.poll(() => at.app.items.selected?.name).toBe("Theirs");
});

test("a sign-in that may not edit items is told once, and not asked again", async () => {
  const at = await ItemEditing.at();
  at.service.next(SAVE_ITEM, { answer: INSUFFICIENT_SCOPE });
  at.type("rate", "1");
  await at.save();
  expect(at.sheet).toMatchObject({
    blocker: expect.stringContaining("doesn't allow"),
    message: null,
    showReopen: false,
  });
  // The editor read the item once when it was first opened. Opening it again after the refusal
  // must add no request, so READ_ITEM stays at 1 and the total stays at `asked`.
  const asked = at.service.asked.length;
  await at.open();
  expect([at.sheet.blocker !== null, at.service.askedOf(READ_ITEM).length, at.service.asked.length]).toEqual([
    ...[true, 1, asked],
  ]);
});

test("what is saved in the demo stays there, and nothing is sent", async () => {
  const at = await ItemEditing.at();
  // The editor is opened again after the switch to the demo, so that it reads from the catalog.
  // The last opening shows that "Walnut" was kept there, with the request count unchanged.
  at.app.connection.useDemo();
  const asked = at.service.asked.length;
  await at.open();
  at.type("description", "Walnut");
  await at.save();
  expect(at.sheet).toMatchObject({ note: null, result: { text: expect.stringContaining("in the demo only") } });
  await at.open();
  expect([at.sheet.item.description, at.service.asked.length]).toEqual(["Walnut", asked]);
});
