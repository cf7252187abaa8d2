import type { Page } from "playwright-core";
import { expect, test } from "vitest";
import { seen } from "../../computer/seen";
import { LARGE_TEXT, SMALLEST } from "../../shot";
import { EDITORS } from "../../states/editorStates";
import { REFUND_STATES } from "../../states/refundStates";
import { onePageForTests } from "../onePage";
import { isSeen } from "../sight";

const pages = onePageForTests();

/** True if the focused element is fully visible, neither cut off nor covered at its top and bottom. */
function isWhole(page: Page): Promise<boolean> {
  return page.evaluate(() => {
    const focused = document.activeElement;
    const { left, top, bottom } = focused?.getBoundingClientRect() ?? new DOMRect();
    return [top + 3, bottom - 3].every(y => document.elementFromPoint(left + 8, y) === focused);
  });
}

test.each([
  {
    what: "a refund's first field when its lines come",
    before: REFUND_STATES.offered,
    keys: ["Enter"],
    start: "Refund or exchange…",
    answers: [REFUND_STATES.planning, REFUND_STATES.planned],
  },
  {
    what: "an editor's field when something is said of it",
    before: EDITORS.quote,
    keys: ["Tab", "Tab", "Tab", "Tab"],
    answers: [EDITORS.problem],
  },
  { what: "a text of several lines that Tab leads to", before: EDITORS.quote, keys: Array(6).fill("Tab"), answers: [] },
])("with the largest text the smallest panel shows all of $what", async ({ before, start, keys, answers }) => {
  const { page, push } = await pages.open("panel", { ...(await before()), ...LARGE_TEXT }, { viewport: SMALLEST });
  if (start) await page.getByRole("button", { name: start }).focus();
  for (const key of keys) await page.keyboard.press(key);
  for (const answer of answers) await push({ ...(await answer()), ...LARGE_TEXT });
  expect(await page.locator(":focus").evaluate(field => field.matches("input, textarea"))).toBe(true);
  await expect.poll(() => isWhole(page)).toBe(true);
});

test("what keeps a refund from starting stands beside its button, however far its form is scrolled", async () => {
  const { page } = await pages.open("panel", await REFUND_STATES.planned(), { viewport: SMALLEST });
  const start = page.getByRole("button", { name: /^Refund \$/ });
  const why = seen(page, "Choose the lines (or a shipping or goodwill amount) to refund.");
  for (const end of [0, 9_999]) {
    await page.locator(".detail").evaluate((detail, top) => detail.scrollTo(0, top), end);
    expect([await isSeen(start), await isSeen(why)]).toEqual([true, true]);
  }
});
