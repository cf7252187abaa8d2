/*
 * Edits a customer in the page and follows the change into the stored record. The first two tests
 * tie a CustomerEditing model to a page, fill in fields and save with Control+Enter. A save takes
 * several waits in a row: answer() for the key, settled() for the work it started, and answer()
 * again for the page to show the outcome. The last test pushes prepared states and looks for text
 * that is cut off.
 */
import { expect, test } from "vitest";
import { annAndBob, CustomerEditing } from "../../people/customerEditing";
import { MemoryService } from "../../service/memoryService";
import { Contacts } from "../../service/zoho/zohoCustomers";
import { LARGE_TEXT, NORMAL, SMALLEST } from "../../shot";
import { CUSTOMER_EDITORS } from "../../states/customerEditStates";
import { panelShowing } from "../../states/panelStates";
import { statesOf } from "../../states/statesOf";
import { barriers } from "../accessibility";
import { onePageForTests } from "../onePage";
import { openComposer, press } from "../quote/composerPage";
import { spilling } from "../sight";

const pages = onePageForTests();

test("a customer gets another name, phone and billing address, which is their shipping address too", async () => {
  const at = await CustomerEditing.of("Ann");
  const { page, answer } = await openComposer(pages, at, { viewport: NORMAL });
  const [billing, shipping] = ["Billing address", "Shipping address"].map(name => page.getByRole("group", { name }));
  // Nothing is clicked first: the name field has the focus with the caret at its end, so "Ann
  // Smith" becomes "Ann Smith Jones".
  await page.keyboard.type(" Jones");
  await page.getByRole("textbox", { name: "Phone" }).fill("614 555 0199");
  await billing?.getByLabel("City").fill("Dublin");
  await page.getByLabel("Shipping address is the same as billing").click();
  await answer();
  // With the same address for both, the shipping group is gone from the page, not merely disabled.
  expect(await shipping?.count()).toBe(0);
  await press(page, "Control+Enter");
  await answer();
  await at.settled();
  await answer();
  expect(await page.getByRole("button", { name: "Done" }).count()).toBe(1);
  // The shipping address is a full copy of the billing one: the new city and also the street,
  // which wasn't touched.
  expect(at.customer.fields).toMatchObject({
    ...{ name: "Ann Smith Jones", phone: "614 555 0199" },
    ...{ billing: { city: "Dublin" }, shipping: { city: "Dublin", address: "482 Maple Street", attention: "" } },
  });
});

test("a street of two lines shows that it has them, and only goes back when it is changed", async () => {
  const street = "12 Elm Street\nSuite 4";
  const service = new MemoryService(annAndBob({ billing_address: { address: street } }));
  const at = await CustomerEditing.of("Ann", service);
  const { page, answer } = await openComposer(pages, at, { viewport: NORMAL });
  const field = page.getByRole("group", { name: "Billing address" }).getByLabel("Street", { exact: true });
  // A one-line input can't hold a line break, so a visible sign stands in for it. The sign must
  // not find its way into the record.
  expect(await field.inputValue()).toBe("12 Elm Street↵Suite 4");
  await page.getByRole("textbox", { name: "Phone" }).fill("614 555 0199");
  await press(page, "Control+Enter");
  await answer();
  await at.settled();
  await answer();
  // Just the phone was changed, so the street is stored with its real line break after the save.
  expect(service.zoho.of(Contacts).find("201")).toMatchObject({ billing_address: { address: street } });
  await field.press("End");
  await field.pressSequentially("20");
  await answer();
  // Typing "20" after "Suite 4" gives "Suite 420" with the break still in front of it. Once the
  // street has been changed it is checked, and the break becomes a problem.
  expect(at.customer.fields.billing.address).toBe(`${street}20`);
  expect(at.sheet.problem).toBe("Billing street can't have line breaks or control characters.");
});

test.each([
  { name: "at its smallest", worn: {} },
  { name: "with large text", worn: LARGE_TEXT },
])("nothing of the sheet is cut off $name", async ({ worn }) => {
  const closed = { ...panelShowing(), ...worn };
  const { page, push } = await pages.open("panel", closed, { viewport: SMALLEST, reducedMotion: "reduce" });
  for (const [name, state] of await statesOf(CUSTOMER_EDITORS)) {
    // The sheet is closed between two states, so each one is drawn as freshly opened and takes
    // over no scroll position or focus from the one before.
    await push(closed);
    await push({ ...state, ...worn });
    const cut = (await spilling(page)).filter(box => !box.startsWith("<input")); // Input fields scroll their text.
    expect(cut, name).toEqual([]);
    if (worn !== LARGE_TEXT) expect(await barriers(page), name).toEqual([]);
  }
});
