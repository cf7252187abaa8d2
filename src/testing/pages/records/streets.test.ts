/*
 * Checks the street suggestions of the quote editor: how one is chosen, what closes the list and
 * when the page stops asking. The page's questions go to the answer function made in editing,
 * which records them in asked, while sent filters the ordinary intents by name.
 */
import type { Page } from "playwright-core";
import { describe, expect, test } from "vitest";
import type { AddressSuggestion } from "../../../core/addresses/place";
import { EDITORS } from "../../states/editorStates";
import { barriers } from "../accessibility";
import { pagesForTests } from "../pagesForTests";

const pages = pagesForTests();

const ROWS: readonly AddressSuggestion[] = ["Mill Road", "Mill Run", "Miller Street"].map((street, place) => ({
  placeID: `place-000-${place}`,
  main: `9 ${street}`,
  secondary: "Dublin, OH, USA",
}));

/**
 * Both addresses have a Street field, so the group around it has to tell them apart.
 */
const field = (page: Page, name = "Billing address") =>
  page.getByRole("group", { name }).getByRole("combobox", { name: "Street", exact: true });
const rows = (page: Page) => page.locator(".street-suggestions .row");

/**
 * Pass null to play a service that has no suggestions to give.
 */
async function editing(suggestions: readonly AddressSuggestion[] | null = ROWS) {
  const asked: (readonly unknown[])[] = [];
  const answer = (name: string, ...args: readonly unknown[]) => {
    asked.push([name, ...args]);
    // A pick is answered with true, and any other question with the suggestions.
    return name === "pickStreet" || suggestions;
  };
  const opened = await pages.open("panel", await EDITORS.quote(), { answer });
  const sent = async (name: RegExp) => (await opened.intents()).filter(([each]) => name.test(String(each)));
  return { ...opened, asked, sent };
}

describe("a suggestion takes the place of the street, and its place follows", () => {
  const [, second] = ROWS;
  // All three ways must end on the second row. With three rows, ArrowDown and two ArrowUps go from
  // the first to the last and then to the second.
  test.each([
    { by: "Enter", choose: (page: Page) => press(page, "ArrowDown", "ArrowUp", "ArrowUp", "Enter") },
    { by: "Tab", choose: (page: Page) => press(page, "ArrowDown", "ArrowDown", "Tab") },
    { by: "a click", choose: (page: Page) => rows(page).nth(1).click() },
  ])("by $by", async ({ choose }) => {
    const { page, asked } = await editing();
    await field(page).fill("9 mil");
    await choose(page);
    await expect.poll(() => asked).toHaveLength(2);
    const [[, street, session] = [], ...others] = asked;
    // The pick must carry the same session as the question for "9 mil" before it.
    expect([street, others]).toEqual(["9 mil", [["pickStreet", null, "billing", second, session]]]);
    expect(await rows(page).count()).toBe(0);
    await page.getByRole("status").getByText("9 Mill Run, Dublin, OH, USA").waitFor({ state: "attached" });
  });
});

test("Escape and another field close the list alone, and a late answer opens none", async () => {
  const { page, sent } = await editing();
  await field(page).pressSequentially("9 mil");
  await rows(page).first().waitFor();
  expect(await barriers(page)).toEqual([]);
  await page.keyboard.press("Escape");
  expect(await rows(page).count()).toBe(0);
  await page.keyboard.press("l");
  await rows(page).first().waitFor();
  await field(page, "Shipping address").click();
  expect(await rows(page).count()).toBe(0);
  // Types and leaves at once, so that the answer arrives when the field no longer has the focus.
  await page.keyboard.press("1");
  await page.keyboard.press("Tab");
  // Gives a late answer time to arrive. Without the wait the count would be 0 too early to prove
  // anything.
  await page.waitForTimeout(400);
  expect([await rows(page).count(), await sent(/^closeEdit$/)]).toEqual([0, []]);
});

test("where there are no suggestions, no street asks again", async () => {
  const { page, asked } = await editing(null);
  await field(page).pressSequentially("9 mil");
  await expect.poll(() => asked).toHaveLength(1);
  // The null answer for the billing address must silence the shipping address as well.
  await field(page, "Shipping address").pressSequentially("9 mil");
  await page.waitForTimeout(400);
  expect(asked).toHaveLength(1);
});

async function press(page: Page, ...keys: readonly string[]): Promise<void> {
  // The keys can only choose once the rows are there.
  await rows(page).first().waitFor();
  for (const key of keys) await page.keyboard.press(key);
}
