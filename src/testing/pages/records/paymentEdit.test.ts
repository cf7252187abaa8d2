/*
 * Follows a payment through its edit sheet, from choosing invoices and typing amounts to saving
 * and the balance shown afterwards. The first two tests act on the page and then read the
 * `PaymentEditing` object, with `answer` and `settled` called in between so that both sides have
 * caught up. The last one pushes every prepared editor state to a page in each window.
 */
import { expect, test } from "vitest";
import { PaymentEditing } from "../../people/paymentEditing";
import { LARGE_TEXT, NORMAL, WINDOWS } from "../../shot";
import { PAYMENT_EDITORS } from "../../states/paymentEditStates";
import { statesOf } from "../../states/statesOf";
import { barriers } from "../accessibility";
import { onePageForTests } from "../onePage";
import { focused, openComposer, press } from "../quote/composerPage";
import { spilling } from "../sight";

const pages = onePageForTests();

test("whoever adds an invoice types its amount next, and whoever takes it off can add another", async () => {
  const at = await PaymentEditing.at();
  const { page, answer } = await openComposer(pages, at, { viewport: NORMAL });
  const menu = page.getByRole("combobox", { name: "Add invoice" });
  await menu.selectOption({ label: "INV-502 · 2026-01-05 · owes $100.00" });
  await answer();
  expect(await focused(page)).toBe("Apply to INV-502");
  await page.keyboard.type("6.5");
  await answer();
  // The added invoice comes second, after the one the payment already had. The menu is then empty
  // again, ready for another choice.
  expect(at.payment.invoices[1]).toMatchObject({ applied: "6.5" });
  expect(await menu.inputValue()).toBe("");
  await page.getByRole("button", { name: "Take INV-502 off again" }).click();
  await answer();
  expect(at.payment.invoices).toHaveLength(1);
  expect(await focused(page)).toBe("Add invoice");
  // The focus is on the menu, where an arrow key can change the choice. That alone must not add an
  // invoice, so the count stays at 1.
  await press(page, "ArrowDown");
  await answer();
  expect(at.payment.invoices).toHaveLength(1);
});

test("an invoice's unused payment is applied from the keyboard", async () => {
  const at = await PaymentEditing.beside();
  at.app.search.search("502", "invoices");
  const { page, answer } = await openComposer(pages, at, { viewport: NORMAL });
  await page.getByRole("button", { name: "Apply PAY-901" }).click();
  await answer();
  await at.settled();
  await answer();
  await press(page, "Control+Enter");
  await answer();
  // The first Control+Enter saves nothing and only leads to the confirmation. The second has to
  // wait until that button is enabled.
  expect(at.saves).toHaveLength(0);
  await page.getByRole("button", { name: "Confirm amounts and save", disabled: false }).waitFor();
  await press(page, "Control+Enter");
  await answer();
  await at.settled();
  await answer();
  expect(at.saves).toHaveLength(1);
  await press(page, "Escape");
  await answer();
  // The amount stands beside its label, so the text is read from the label's parent.
  expect(await page.getByText("Balance due").locator("..").innerText()).toContain("$0.00");
  expect(await page.getByRole("button", { name: "Edit PAY-901" }).count()).toBe(1);
});

test.each(WINDOWS)("with $what each state of the sheet is whole and accessible", async ({ worn, ...options }) => {
  const first = { ...(await PAYMENT_EDITORS.opened()), ...worn };
  const { page, push } = await pages.open("panel", first, { ...options, reducedMotion: "reduce" });
  for (const [name, state] of await statesOf(PAYMENT_EDITORS)) {
    await push({ ...state, ...worn });
    // Unlike the message sheet, this one may scroll; only text that is cut off counts.
    const cut = (await spilling(page)).filter(box => !box.startsWith("<input")); // Input fields scroll their text.
    expect(cut, name).toEqual([]);
    if (worn !== LARGE_TEXT) expect(await barriers(page), name).toEqual([]);
  }
});
