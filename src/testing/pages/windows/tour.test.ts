import { expect, test } from "vitest";
import { itemsShowing, TOUR_CARDS } from "../../states/panelStates";
import { barriers } from "../accessibility";
import { onePageForTests } from "../onePage";

const pages = onePageForTests();

const [FIRST, LAST] = [TOUR_CARDS.at(0)?.tour, TOUR_CARDS.at(-1)?.tour];
const over = (tour: unknown) => ({ ...itemsShowing("B30_WS"), tour });

const SKIP = { "Skip tour": ["finishTour"] };
const BACK = { ...SKIP, Back: ["moveTour", -1] };

test.each([
  { what: "first card", tour: FIRST, buttons: { ...SKIP, Next: ["moveTour", 1] } },
  { what: "last card", tour: { ...LAST, offersSetup: false }, buttons: { ...BACK, "Get started": ["moveTour", 1] } },
  {
    what: "last card, with nothing to search,",
    tour: LAST,
    buttons: { ...BACK, "Try the demo": ["tourTryDemo"], "Connect Zoho": ["tourConnect"] },
  },
])("the $what has its buttons", async ({ tour, buttons }) => {
  const { page, intents } = await pages.open("panel", over(tour));
  const shown = page.getByRole("dialog", { name: "Welcome tour" }).getByRole("button");
  expect(await shown.allInnerTexts()).toEqual(Object.keys(buttons));
  for (const button of await shown.all()) await button.click();
  expect(await intents()).toEqual(Object.values(buttons));
});

test("nothing under it responds, yet it doesn't count as a sheet", async () => {
  const { page, intents, lastReport } = await pages.open("panel", over(FIRST));
  await page.mouse.click(60, 240);
  for (const key of ["b", "Control+BracketRight"]) await page.keyboard.press(key);
  expect([await intents(), await lastReport()]).toMatchObject([[], { modal: false }]);
});

test("title, text and Back stand still from card to card", async () => {
  const { page, push } = await pages.open("panel", TOUR_CARDS[1]);
  const places = () =>
    page.locator(".tour-step > :is(h2, p), .tour button:text-is('Back')").evaluateAll(parts =>
      parts.map(part => {
        const { left, top } = part.getBoundingClientRect();
        return [left, top];
      }),
    );
  const second = await places();
  for (const [index, card] of TOUR_CARDS.entries()) {
    await push(card);
    expect(await places()).toEqual(index === 0 ? second.slice(0, 2) : second);
  }
});

test.each(["light", "dark"] as const)("each card fits the smallest panel and is accessible, %s", async colorScheme => {
  const viewport = { width: 720, height: 460 };
  const { page, push } = await pages.open("panel", TOUR_CARDS[0], { viewport, colorScheme, reducedMotion: "reduce" });
  for (const card of TOUR_CARDS) {
    await push(card);
    expect(await page.locator(".tour-stage").evaluate(stage => stage.scrollHeight - stage.clientHeight)).toBe(0);
    expect(await barriers(page)).toEqual([]);
  }
});
