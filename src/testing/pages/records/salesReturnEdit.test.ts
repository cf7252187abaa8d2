/*
 * Types into the editor of a sales return and checks what the page sends, how a refused save is
 * shown and that nothing is cut off in the smallest window. In the test of the refusal the editing
 * model runs beside the page: returnShown turns its present state into the panel state that is
 * pushed.
 */
import { expect, test } from "vitest";
import { seen } from "../../computer/seen";
import { ReturnEditing } from "../../people/returnEditing";
import { SAVE_RETURN } from "../../service/records/salesReturns";
import { INSUFFICIENT_SCOPE } from "../../service/routes";
import { LARGE_TEXT, SMALLEST } from "../../shot";
import { panelShowing } from "../../states/panelStates";
import { RETURN_EDITORS, returnShown } from "../../states/salesReturnStates";
import { statesOf } from "../../states/statesOf";
import { barriers } from "../accessibility";
import { onePageForTests } from "../onePage";
import { focused } from "../quote/composerPage";
import { isInSight, spilling } from "../sight";

const pages = onePageForTests();

test("each field of a return is sent under its own name, and a held Ctrl+Enter saves once", async () => {
  const { page, intents } = await pages.open("panel", await RETURN_EDITORS.filled());
  await page.getByLabel("Quantity of B15").focus();
  // ArrowDown goes to the quantity of the next line, so 3 ends up in quantity.601 and 4 in
  // quantity.602.
  for (const key of ["3", "ArrowDown", "4"]) await page.keyboard.press(key);
  await page.getByLabel("Received of W30").fill("1");
  await page.getByLabel("Receipt notes").fill("Split");
  await page.keyboard.down("Control");
  // Pressing down again without a release is what a held key sends. Only the first may save.
  for (const _ of [1, 2, 3]) await page.keyboard.down("Enter");
  expect(await intents()).toEqual([
    ["updateSalesReturnEdit", "quantity.601", "3"],
    ["updateSalesReturnEdit", "quantity.602", "4"],
    ["updateSalesReturnEdit", "receipt.801.quantity.602", "1"],
    ["updateSalesReturnEdit", "receipt.801.notes", "Split"],
    ["saveEdit"],
  ]);
});

test("a refusal of the receipts comes into sight beside them", async () => {
  const at = await ReturnEditing.at();
  const { page, push } = await pages.open("panel", returnShown(at), { viewport: SMALLEST });
  at.service.next(SAVE_RETURN, { answer: INSUFFICIENT_SCOPE });
  at.type("receipt.801.notes", "Split");
  await page.getByLabel("Receipt notes").focus();
  // Not awaited yet, so that the page first gets the state in the middle of saving and then the
  // refused one.
  const saving = at.save();
  await push(returnShown(at));
  await saving;
  await push(returnShown(at));
  expect(await isInSight(seen(page, "can't correct return receipts"))).toBe(true);
  expect(await page.getByLabel("Receipt notes").isDisabled()).toBe(true);
  // The disabled notes can't keep the focus they had, so it has to land on a field that still
  // works.
  expect(await focused(page)).toBe("Sales return number");
});

test.each([
  { name: "at its smallest", worn: {} },
  { name: "with large text", worn: LARGE_TEXT },
])("nothing of a return's sheet is cut off $name", async ({ worn }) => {
  const closed = { ...panelShowing(), ...worn };
  const { page, push } = await pages.open("panel", closed, { viewport: SMALLEST, reducedMotion: "reduce" });
  for (const [name, state] of await statesOf(RETURN_EDITORS)) {
    // Closing in between makes each editor open afresh, with no scroll or focus left from the one
    // before.
    await push(closed);
    await push({ ...state, ...worn });
    const cut = (await spilling(page)).filter(box => !box.startsWith("<input")); // Input fields scroll their text.
    expect(cut, name).toEqual([]);
    if (worn !== LARGE_TEXT) expect(await barriers(page), name).toEqual([]);
  }
});
