import type { Page } from "playwright-core";
import { LIST_NAMES, listShowing, type ReviewName, reviewIn, sectionShowing } from "../pages/salesOrderStates";
import { NORMAL, type Shot, SMALLEST } from "../shot";

const SIZES = { "": NORMAL, "-small": SMALLEST } as const;

const intoSight = (page: Page) =>
  page.locator(".sales-order").evaluate(section => section.closest("section")?.scrollIntoView({ block: "start" }));

type Name = ReviewName | `${ReviewName}-${number}`;

/** "blocked-2" has its second card open. */
function review(where: keyof typeof reviewIn, name: Name, size: keyof typeof SIZES): Shot {
  const [state, card] = name.split("-") as [ReviewName, string?];
  return {
    name: `sales-order-${where}-${name}${size}`,
    state: reviewIn[where](state),
    viewport: SIZES[size],
    async prepare(page) {
      if (where === "section") await intoSight(page);
      if (!card) return;
      for (let at = 1; at < Number(card); at += 1) await page.getByRole("button", { name: "Next" }).click();
      await page.locator(".issue:not([inert]) .issue-face").click();
      await page.waitForTimeout(600); // The track slides.
    },
  };
}

const REVIEWS: readonly Name[] = [
  ...(["blocked", "ready", "acknowledged", "saving", "refused", "submitted", "longest"] as const),
  ...(["blocked-1", "blocked-2", "blocked-3", "blocked-4", "blocked-5", "one-1", "group-1", "longest-1"] as const),
];

export const SHOTS: readonly Shot[] = [
  ...REVIEWS.flatMap(name => [review("section", name, "-small"), review("sheet", name, "-small")]),
  ...(["blocked", "blocked-2"] as const).flatMap(name => [review("section", name, ""), review("sheet", name, "")]),
  ...LIST_NAMES.map(name => ({ name: `sales-orders-${name}-small`, state: listShowing(name), viewport: SMALLEST })),
  { name: "sales-orders-list", state: listShowing("list"), viewport: NORMAL },
  {
    name: "sales-order-unchecked-small",
    state: sectionShowing({ status: "Blocked · 2 errors · 1 warning" }),
    viewport: SMALLEST,
    prepare: intoSight,
  },
];
