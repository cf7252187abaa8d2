/*
 * Makes, changes, imports and creates quotes, mostly by keyboard, and checks each step by the
 * total the panel shows. salesperson extends the hands of person with finding an item, tabbing to
 * a labeled control and waiting for a total. Waiting for the total after a change also keeps the
 * next key from coming too early. Where the result counts in Zoho, the tests read the records and
 * requests of the service.
 */
import { readFileSync } from "node:fs";
import { expect, test } from "vitest";
import { lineID, smallShop } from "../people/quoting";
import { ALL_SKUS, unevenly, wholeCatalog } from "../service/company/wholeCatalog";
import { zohoStock } from "../service/zoho/zoho";
import { LOCATION_IDS, PRICE_LIST_IDS, TAX_IDS } from "../service/zoho/zohoBooks";
import { Documents } from "../service/zoho/zohoDocuments";
import { CREATE_ESTIMATE } from "../service/zoho/zohoEstimates";
import { dropFile } from "../states/importStates";
import type { RunningApp } from "./app";
import { oneAppForTests } from "./oneApp";
import { person } from "./person";

const start = oneAppForTests();

function salesperson(app: RunningApp) {
  const somebody = person(app);
  const { keyboard, panel, selected } = somebody;
  const control = async (label: string) => (await panel()).getByLabel(label, { exact: true });
  // Also true when the focus is on something inside the labeled element, as in a group of choices.
  const hasFocus = async (label: string) => (await control(label)).evaluate(own => own.matches(":focus, :has(:focus)"));
  return {
    ...somebody,
    async find(text: string, found: string) {
      await keyboard.type(text);
      await expect.poll(selected).toContain(found);
    },
    /** Reaches a control with Tab or Shift+Tab, whichever leads there. */
    async tabTo(label: string) {
      // True if the focused element comes after the control in the document, so the way to it
      // leads back. With nothing focused, the control is compared with itself, which gives 0 and
      // so Tab.
      const isPassed = await (await control(label)).evaluate(
        own => (own.compareDocumentPosition(document.activeElement ?? own) & Node.DOCUMENT_POSITION_FOLLOWING) > 0,
      );
      const key = isPassed ? "Shift+Tab" : "Tab";
      // The focus is checked before each press, so a control that already has it gets no key. The
      // limit of 60 turns an unreachable control into the failure below instead of an endless
      // loop.
      for (let tabs = 0; tabs < 60 && !(await hasFocus(label)); tabs += 1) await keyboard.press(key);
      expect(await hasFocus(label), `Tab leads to ${label}`).toBe(true);
    },
    // Matches part of the text, so a currency sign may stand beside the amount. "0.00" is also
    // part of "260.00", so pass an amount that the total before the change doesn't contain.
    totals: async (amount: string) => (await panel()).locator(".quote-total").getByText(amount).waitFor(),
  };
}

test("a whole quote is made and created with the mouse put away, and Quotes shows it", async () => {
  const { app, service } = await start(smallShop());
  const { keyboard, goTo, shows, selected, find, tabTo, totals } = salesperson(app);

  await goTo("Control+Digit2", "customers");
  await find("ann", "Ann Plain");
  await keyboard.press("Alt+Enter");
  await shows("Quote customer");
  await goTo("Control+Digit0", "items");
  await find("b30", "B30_WS");
  await keyboard.press("Alt+Enter");
  await totals("106.25");

  await tabTo("Pre-tax discount");
  // End goes to the last choice of the discount control. The percentage field is filled next.
  await keyboard.press("End");
  await tabTo("Discount percentage");
  await keyboard.type("20");

  await tabTo("Shipping charge");
  await keyboard.press("Tab");
  await keyboard.press("Enter");
  await keyboard.type("500 Oak Lane");
  await keyboard.press("Enter");
  // The discount leaves 106.25 × 0.8 = 85.00, so the address has brought a shipping charge of
  // 175.00 with it.
  await totals("260.00");
  await tabTo("Shipping charge");
  await keyboard.type("25");
  // The typed charge takes the place of the 175.00: 85.00 + 25.00 = 110.00.
  await totals("110.00");
  await tabTo("Zoho tax rate");
  await keyboard.press("ArrowDown");
  // The goods are 80.00 after the discount. At 7.5% tax they come to 86.00, and the untaxed
  // shipping of 25.00 makes 111.00.
  await totals("111.00");
  await tabTo("Books price list");
  await keyboard.press("ArrowDown");
  // The price list lowers the rate from 100.00 to 90.00: 90.00 × 0.8 = 72.00, with tax 77.40, with
  // shipping 102.40.
  await totals("102.40");
  await tabTo("Books location");
  await keyboard.press("ArrowUp");

  // Presses Create while the typed rate is still in its field.
  await tabTo("Rate of B30_WS");
  await keyboard.type("1,000");
  // Keeps the first request open, so that the second Control+Enter comes while the quote is being
  // created. Only one request may have been made in the end.
  const release = service.hold(CREATE_ESTIMATE);
  await keyboard.press("Control+Enter");
  await keyboard.press("Control+Enter");
  await shows("Working in Zoho…");
  release();
  await expect.poll(selected).toContain("QT-00001");
  // The rate typed last counts: 1,000 × 0.8 = 800.00, with 7.5% tax 860.00, with shipping 885.00.
  await shows("$885.00");
  expect(service.askedOf(CREATE_ESTIMATE)).toHaveLength(1);
  // Compares only the fields named here. They prove that the arrow keys chose the intended
  // location, price list and tax.
  expect(service.zoho.of(Documents).all("quotes")).toMatchObject([
    {
      customer_name: "Ann Plain",
      location_id: LOCATION_IDS.warehouse,
      pricebook_id: PRICE_LIST_IDS.trade,
      line_items: [{ sku: "B30_WS", tax_id: TAX_IDS.ohio }],
    },
  ]);
});

test("a kitchen of forty cabinets is typed with nothing between the SKUs, however late Zoho answers", async () => {
  const { app, service } = await start(wholeCatalog());
  const { keyboard, panel, goTo } = salesperson(app);
  service.always("GET /api/tessan/zoho", unevenly());
  await goTo("Control+Digit0", "items");
  // Takes places 0, 6, 12 and so on up to 234. A catalog of fewer than 235 SKUs would give a
  // shorter kitchen, which the last line of the test catches.
  const kitchen = ALL_SKUS.filter((_, place) => place % 6 === 0).slice(0, 40);
  for (const sku of kitchen) {
    await keyboard.type(sku.toLowerCase(), { delay: 20 });
    // Comes right after the last letter, without waiting for the selection. An item still selected
    // from the SKU before would be added twice and break the comparison.
    await keyboard.press("Alt+Enter");
  }
  const lines = (await panel()).locator(".quote-line-title > strong");
  // The order has to match too, not only the set of SKUs.
  await expect.poll(() => lines.allTextContents()).toEqual(kitchen);
  expect(kitchen).toHaveLength(40);
});

test("in the demo a quote is totaled, undone and copied, and Create says why it can't", async () => {
  const { app } = await start();
  const { keyboard, panel, shows, tabTo, totals } = salesperson(app);
  await keyboard.press("Alt+Enter");
  await keyboard.press("Control+Digit0");
  await totals("200.81");
  await tabTo("Quantity of B30_WS");
  await keyboard.type("2");
  // Copies while the new quantity is still in its field, so the copied total shows whether the app
  // took it in first.
  await keyboard.press("Control+Shift+KeyC");
  await expect.poll(() => app.screen.evaluate(() => navigator.clipboard.readText())).toContain("Total: USD 401.63");
  // Rounded only at the end: 189.00 with 6.25% tax is 200.8125, shown as 200.81, and twice that is
  // 401.625. Doubling the shown amount would give 401.62.
  await totals("401.63");

  await keyboard.press("Control+Shift+Backspace");
  await totals("0.00");
  // press focuses the button and sends Enter to it, so no mouse is involved.
  await (await panel()).getByRole("button", { name: "Undo" }).press("Enter");
  await totals("401.63");
  await keyboard.press("Control+Enter");
  await shows("Demo quotes can be totaled and copied");
});

test("two lines are combined into another item by keyboard alone, and one Undo brings both back", async () => {
  const { app } = await start(smallShop());
  const { keyboard, panel, shows, find, tabTo, totals } = salesperson(app);
  await keyboard.press("Control+Digit0");
  for (const sku of ["W3030_WS", "TK8_WS"]) {
    await find(sku, sku);
    await keyboard.press("Alt+Enter");
  }
  await totals("74.38");
  await tabTo("Rate of TK8_WS");
  await keyboard.press("Tab");
  await keyboard.press("Enter");
  await shows("Nothing picked yet");
  for (const key of ["Shift+Tab", "ArrowUp", "Space"]) await keyboard.press(key);
  // The line break at the end of the text is typed as Enter.
  await keyboard.type("b30_wsx\n");
  await keyboard.press("Control+Enter");
  await totals("154.06");
  // Undo is pressed from the new line. In a text field, Ctrl+Z could concern the typed text
  // instead of the quote.
  await (await panel()).locator(".quote-line:focus").waitFor();
  await keyboard.press("Control+KeyZ");
  await shows("Undid: Replaced 2 lines with B30_WSx.");
  await totals("74.38");
});

test("a line says what Zoho has of it at the quote's location, once its stock is read", async () => {
  const { app, service } = await start(smallShop());
  const { keyboard, panel, shows, find } = salesperson(app);
  await find("w3030", "W3030_WS");
  await keyboard.press("Alt+Enter");
  await find("tk8", "TK8_WS");
  await keyboard.press("Control+Digit0");
  await shows("5 available");

  const office = { location_id: LOCATION_IDS.office, location_name: "Office", ...zohoStock(0, "location_") };
  // Changes the record in the service only. The app learns of it when Refresh makes it read the
  // stock again.
  service.zoho.change(lineID("W3030_WS"), { locations: [office] });
  await (await panel()).locator(".stock-status").getByRole("button", { name: "Refresh" }).press("Enter");
  await shows("1 line out of stock at Columbus Office");
  await (await panel()).getByLabel("Books location").selectOption("Foundry Road warehouse");
  await shows("5 available");
});

test("a quote comes back from Quotes, from its text and from a picture, but not from a damaged one", async () => {
  const { app } = await start();
  const { keyboard, panel, goTo, shows, totals } = salesperson(app);
  await goTo("Control+Digit3", "quotes");
  await keyboard.press("Alt+Enter");
  await totals("597.00");
  await keyboard.press("Control+Shift+KeyC");
  await shows("Quote copied");

  const picture = readFileSync(new URL("../../core/quotePicture/version1.png", import.meta.url));
  const sheet = (await panel()).getByRole("dialog", { name: "Import a quote" });
  await (await panel()).getByRole("button", { name: "Import", exact: true }).click();
  // Changes a single byte of the picture, the first one of the quote number. with returns a copy,
  // so the undamaged picture can still be chosen below.
  await dropFile(await panel(), [...picture].with(picture.indexOf("QT-000123"), 88));
  await shows("The quote in this picture is damaged.");
  // The refused picture has left the quote as it was.
  await totals("597.00");
  await sheet.getByRole("button", { name: "Choose picture…" }).click();
  await app.screen.locator("input[type=file]").setInputFiles({ name: "a.png", mimeType: "image/png", buffer: picture });
  await shows("Quote QT-000123");
  await app.inFront("panel");
  await keyboard.press("Control+Enter");
  await totals("1,322.50");

  await goTo("Control+Digit2", "customers");
  await keyboard.press("Control+KeyK");
  await (await panel()).locator("dialog input:focus").waitFor();
  await keyboard.type("import a quote\n");
  await sheet.waitFor();
  // Nothing is pasted here: the sheet takes the text that was copied at the start and is still on
  // the clipboard. The total goes from 1,322.50 back to 597.00.
  await keyboard.press("Control+Enter");
  await totals("597.00");
});
