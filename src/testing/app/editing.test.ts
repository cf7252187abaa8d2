/*
 * Edits invoices and quotes in their sheets by keyboard and compares what the panel says with what
 * the simulated Zoho holds. The first test follows one save through the confirmation of its new
 * amounts. The second leaves three saves running behind the user, where one is slow and one is
 * refused, and then reopens the refused one with its text intact.
 */
import { expect, test } from "vitest";
import { annsDocuments, DOCUMENT } from "../people/messaging";
import { saveRoute } from "../service/records/records";
import { Refusal } from "../service/routes";
import { showroom } from "../service/zoho/zoho";
import { Documents, zohoDocument, zohoLine } from "../service/zoho/zohoDocuments";
import { oneAppForTests } from "./oneApp";
import { person } from "./person";

const start = oneAppForTests();

test("an invoice's quantity is put right by keyboard alone, and the new amounts confirmed first", async () => {
  const zoho = annsDocuments();
  const [cabinet = {}] = showroom().items;
  const lines = [{ ...zohoLine("601", cabinet), rate: 189, item_total: 189 }];
  const documents = zoho.of(Documents);
  // The totals have to agree with the one line of 189, because the later amounts are derived from
  // it: 2 × 189 = 378.
  documents.change("invoices", DOCUMENT, { line_items: lines, sub_total: 189, total: 189, balance: 189 });
  const { app } = await start(zoho);
  const { keyboard, panel, goTo, shows, reach, inMode } = person(app);

  await goTo("Control+Digit6", "invoices");
  await keyboard.type(DOCUMENT);
  await shows("Details checked");
  const edit = async () => {
    await keyboard.press("Control+KeyE");
    await (await panel()).getByRole("dialog", { name: "Edit invoice" }).locator("input:focus").waitFor();
  };
  await edit();
  await reach((await panel()).getByRole("textbox", { name: "Quantity (pcs)" }));
  await keyboard.type("2");
  await keyboard.press("Control+Enter");
  // The first Ctrl+Enter leads to this button and doesn't save yet. Waiting until it is enabled
  // keeps the second Ctrl+Enter from coming too early.
  await (await panel()).getByRole("button", { name: "Confirm amounts and save", disabled: false }).waitFor();
  // Zoho still has the old total, so nothing was written before the amounts were confirmed.
  expect(documents.find("invoices", DOCUMENT)?.total).toBe(189);
  await keyboard.press("Control+Enter");
  await shows("Saved in Zoho Books. Total $378.00 · balance $378.00.");
  await keyboard.press("Escape");
  await inMode("invoices");
  await shows("$378.00");

  await edit();
  await keyboard.press("Escape");
  await goTo("Control+Digit2", "customers"); // Pressed while the sheet is still closing.
});

test("quotes are corrected one after the other by keyboard, without a wait for any save", async () => {
  const zoho = annsDocuments();
  const documents = zoho.of(Documents);
  const ids = ["602", "603", "604"];
  const [cabinet = {}] = showroom().items;
  documents.set(
    "quotes",
    ids.map(id => zohoDocument("quotes", id, { line_items: [zohoLine(`${id}1`, cabinet)] })),
  );
  const { app, service } = await start(zoho);
  const { keyboard, panel, goTo, shows, selected, typed } = person(app);
  await goTo("Control+Digit3", "quotes");
  await shows("3 indexed");
  // The answers are used up in order: the save of 602 is answered late, that of 603 is refused,
  // and that of 604 goes the usual way.
  service.next(saveRoute("quote"), { late: 900 });
  service.next(saveRoute("quote"), { answer: new Refusal(400, { error: "It is locked." }) });
  for (const id of ids) {
    await keyboard.type(id);
    // Both polls are needed before Ctrl+E. While the list still shows the previous search, the key
    // would open the quote that was edited before.
    await expect.poll(typed).toBe(id);
    await expect.poll(selected).toContain(id);
    await keyboard.press("Control+KeyE");
    await (await panel()).getByRole("dialog", { name: "Edit quote" }).locator("input:focus").waitFor();
    await keyboard.type(`For ${id}`);
    await keyboard.press("Control+Enter");
    // Closes the sheet without waiting for the save, so the next quote is begun while the save of
    // 602 can still be under way.
    await keyboard.press("Escape");
  }
  await shows("Your changes to QT-603 weren't saved. It is locked.");
  const reference = (id: string) => documents.find("quotes", id)?.reference_number;
  // The refused save left 603 without a reference, and neither it nor the slow one kept 604 from
  // being saved.
  await expect.poll(() => ids.map(reference)).toEqual(["For 602", undefined, "For 604"]);
  await keyboard.press("F6"); // Focuses "Open it".
  await keyboard.press("Enter");
  // Both conditions must hold for the same field: the reopened sheet still has the text that Zoho
  // refused, so it needn't be typed again.
  await (await panel())
    .getByRole("textbox", { name: "Reference" })
    .and((await panel()).locator("[value='For 603']"))
    .waitFor();
});
