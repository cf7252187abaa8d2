/*
 * Pictures the review of a sales order in both of its places, the section of the quote and the
 * sheet, and then the sales order states by themselves. `review` builds a shot from place, state,
 * size and an optional card, and its `prepare` scrolls first and then opens that card. Later shots
 * spread such a shot and replace only what differs.
 */
import type { Page } from "playwright-core";
import { LARGE_TEXT, NORMAL, type Shot, SMALLEST } from "../shot";
import { shown } from "../states/quoteStates";
import {
  REVIEW_NAMES,
  type ReviewName,
  type ReviewPlace,
  reviewing,
  SALES_ORDER_STATES,
} from "../states/salesOrderStates";

/**
 * The keys double as endings of the shots' names, so a normal-sized shot has no ending.
 */
const SIZES = { "": NORMAL, "-small": SMALLEST } as const;
const PLACES = ["section", "sheet"] as const;

/**
 * Puts the section's parent at the top of the view, so what stands above the section within it is
 * visible too.
 */
async function intoSight(page: Page): Promise<void> {
  const section = page.locator(".detail .sales-order");
  // Checks the count first because `evaluate` would wait for a missing element until it times out,
  // and some states may have no such section.
  if (await section.count()) await section.evaluate(box => box.parentElement?.scrollIntoView({ block: "start" }));
}

/** `card` is the number of the card to open, or 0 for none. */
function review(place: ReviewPlace, name: ReviewName, size: keyof typeof SIZES, card = 0): Shot {
  // For example, `blocked` in the section with card 2 and `-small` is named
  // `sales-order-section-blocked2-small`. Card 0 adds nothing to the name.
  return {
    name: `sales-order-${place}-${name}${card || ""}${size}`,
    state: async () => shown(await reviewing(name, place)),
    viewport: SIZES[size],
    async prepare(page) {
      await intoSight(page);
      if (card === 0) return;
      // Picks the sheet's cards, because the quote behind the sheet has equal ones.
      const cards = page.locator(".carousel").last();
      // The first card is in front at the start, so card 3 needs two presses and card 1 none.
      for (let at = 1; at < card; at += 1) await cards.getByRole("button", { name: "Next" }).click();
      // Cards that aren't in front are inert, so excluding them leaves the one to open.
      await cards.locator(".issue:not([inert]) .issue-face").click();
      await page.waitForTimeout(600); // Waits until the cards have stopped sliding.
    },
  };
}

export const SHOTS: readonly Shot[] = [
  ...PLACES.flatMap(place => [
    ...REVIEW_NAMES.map(name => review(place, name, "-small")),
    ...[1, 2, 3, 4, 5].map(card => review(place, "blocked", "-small", card)),
    ...(["unpaid", "unpaidForOthers", "longest"] as const).map(name => review(place, name, "-small", 1)),
    ...[review(place, "blocked", ""), review(place, "blocked", "", 2)],
  ]),
  ...PLACES.map(place => ({
    ...review(place, "longest", "-small"),
    name: `sales-order-${place}-passed-small`,
    // Replaces the `prepare` of `review`, so no card is opened. Instead it unfolds the passed
    // checks and then presses the first button among them whose name starts with Add or Change.
    // The order matters, since that button is looked for after the unfolding.
    async prepare(page: Page) {
      const review = page.locator(".review").last();
      await review.getByRole("button", { name: "passed" }).click();
      await review
        .getByRole("button", { name: /^(Add|Change) / })
        .first()
        .click();
    },
  })),
  {
    ...review("section", "blocked", "-small", 2),
    name: "sales-order-large-text-small",
    // Only name and state are replaced, so the small viewport and the opening of card 2 still come
    // from `review`.
    state: async () => ({ ...shown(await reviewing("blocked", "section")), ...LARGE_TEXT }),
  },
  ...Object.entries(SALES_ORDER_STATES).map(([name, state]) => ({
    ...{ name: `sales-orders-${name}-small`, state, viewport: SMALLEST, prepare: intoSight },
  })),
  { name: "sales-orders-list", state: SALES_ORDER_STATES.list, viewport: NORMAL },
];
