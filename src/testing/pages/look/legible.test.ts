/*
 * Opens the panel in states with much text and goes through text sizes and window sizes, looking
 * for texts that collide, sentences that are cut off and buttons that wrap. The state is built
 * once per test and pushed again with each text size, while the window is resized in the inner
 * loop. Each expectation carries the size and width as its message, because a failure inside the
 * loops couldn't be located otherwise.
 */
import { expect, test } from "vitest";
import { cabinet } from "../../records/cabinets";
import { wornWith } from "../../records/themes";
import { NORMAL, SMALLEST } from "../../shot";
import { CONTRACTOR_LIST, reviewing } from "../../states/listStates";
import { itemsShowing } from "../../states/panelStates";
import { QUOTES, shown } from "../../states/quoteStates";
import { companyShowing, oldStockShowing } from "../../states/recordStates";
import { onePageForTests } from "../onePage";
import { cutSentences, runningInto } from "./legible";

const pages = onePageForTests();
const NARROWER = { width: 880, height: 590 };

test.each([
  { what: "a quote with old stock figures", state: oldStockShowing },
  { what: "an item", state: () => itemsShowing("B30_WSx") },
  { what: "the composer with a question", state: QUOTES.inherited },
  { what: "a pasted list's review", state: async () => shown(await reviewing(CONTRACTOR_LIST)) },
  {
    what: "a line that the catalog has only unassembled",
    state: async () => shown(await reviewing("2 B30 assembled", [cabinet("B30_WS")])),
  },
])("$what can be read at every size of the window and its text", async ({ state }) => {
  const shownState = await state();
  const { page, push } = await pages.open("panel", shownState);
  for (const textSize of [1, 1.05, 1.1, 1.4]) {
    // The look is spread last, so its text size replaces whatever look the state brought along.
    await push({ ...shownState, ...wornWith({ textSize }) });
    for (const viewport of [NORMAL, NARROWER, SMALLEST]) {
      await page.setViewportSize(viewport);
      const at = `at ${textSize} in ${viewport.width} px`;
      expect(await runningInto(page), at).toEqual([]);
      // Sentences may be cut off in smaller windows and with larger text. Texts that run into each
      // other are an error at every size.
      if (viewport === NORMAL && textSize <= 1.1) expect(await cutSentences(page), at).toEqual([]);
    }
  }
});

test.each([
  { what: "a quote with money to take", state: () => companyShowing("quotes", "QT-00394") },
  { what: "an invoice", state: () => companyShowing("invoices") },
  { what: "a customer", state: () => companyShowing("customers") },
])("the buttons of $what stand in one row, however wide the panel is", async ({ state }) => {
  const shownState = await state();
  const { page, push } = await pages.open("panel", shownState);
  const rows = () =>
    page.locator(".detail-actions").evaluate(foot => {
      // Hidden buttons are left out, as their boxes would count as another row. Rounding makes
      // tops of 540.2 and 540.4 the same row.
      const tops = [...foot.querySelectorAll(".button")].filter(button => button.checkVisibility());
      return new Set(tops.map(button => Math.round(button.getBoundingClientRect().top))).size;
    });
  for (const textSize of [1, 1.1, 1.4]) {
    await push({ ...shownState, ...wornWith({ textSize }) });
    // Small steps find a wrap that happens only in a narrow span of widths, between the sizes that
    // other tests use.
    for (let width = SMALLEST.width; width <= 1000; width += 10) {
      await page.setViewportSize({ width, height: 590 });
      expect(await rows(), `at ${textSize} in ${width} px`).toBe(1);
    }
  }
});
