import type { Page } from "playwright-core";
import { expect, test } from "vitest";
import type { PanelState } from "../../../core/panel/panelView";
import { PICKUP_STATES } from "../../states/pickupStates";
import { shown } from "../../states/quoteStates";
import { REFUND_STATES } from "../../states/refundStates";
import { reviewing } from "../../states/salesOrderStates";
import { SQUARE_SALE_STATES } from "../../states/squareSaleStates";
import { onePageForTests } from "../onePage";

const pages = onePageForTests();

const press = (name: string | RegExp) => (page: Page) => page.getByRole("button", { name }).first().click();

test.each<{ what: string; state: () => Promise<PanelState>; open: (page: Page) => Promise<void>; field: string }>([
  {
    what: "a refund is closed in review",
    state: REFUND_STATES.inReview,
    open: press("Close in review…"),
    field: "How was it settled?",
  },
  {
    what: "an error is passed over",
    state: async () => shown(await reviewing("unpaid", "section")),
    open: press("Retainer"),
    field: "Reason for overriding Retainer",
  },
  { what: "a review item is settled", state: SQUARE_SALE_STATES.review, open: press(/^Resolve /), field: "Reason" },
  { what: "a pickup is held", state: PICKUP_STATES.every, open: press("Hold…"), field: "Hold reason" },
])("the form in which $what is open again on a new page, with what was typed", async ({ state, open, field }) => {
  const drawn = await state();
  const before = await pages.open("panel", drawn);
  await open(before.page);
  await before.page.getByRole("textbox", { name: field }).fill("Paid by check");
  const kept = (await before.intents()).filter(([name]) => name === "keepUnsent");
  const unsent = Object.fromEntries(kept.map(([, place, text]) => [place, text]));
  const { page } = await pages.open("panel", { ...drawn, unsent });
  expect(await page.getByRole("textbox", { name: field }).inputValue()).toBe("Paid by check");
});
