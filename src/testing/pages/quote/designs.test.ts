/*
 * Opens the panel with a designs state, presses its controls from the keyboard and compares the
 * intents they send. The states come from DESIGN_STATES, and a later one is pushed into the page
 * that is already open. The second test repeats the accessibility and overflow checks for two
 * states in both colour schemes.
 */
import { expect, test } from "vitest";
import { DESIGN_STATES } from "../../states/designStates";
import { barriers } from "../accessibility";
import { onePageForTests } from "../onePage";
import { spilling } from "../sight";

const pages = onePageForTests();

test("each control asks for what it says, of the design beside it", async () => {
  const { page, push, intents } = await pages.open("panel", await DESIGN_STATES.many());
  const section = page.locator("section", { has: page.getByRole("heading", { name: "Plandrel" }) });
  await section.getByRole("button", { name: "Refresh designs" }).press("Enter");
  await section.getByRole("button", { name: "Open design Kitchen, option 4" }).press("Enter");
  // The first two intents come from the "many" state, and "showSettings" can only follow once this
  // push has arrived.
  await push(await DESIGN_STATES.notAllowed());
  await section.getByRole("button", { name: "Settings" }).press("Enter");
  expect(await intents()).toEqual([["refreshDesigns"], ["openLinkedDesign", "d4"], ["showSettings"]]);
});

test.each(["light", "dark"] as const)("in the %s scheme they are accessible, and nothing spills", async colorScheme => {
  const viewport = { width: 720, height: 460 };
  const { page, push } = await pages.open("panel", await DESIGN_STATES.many(), { colorScheme, viewport });
  for (const name of ["many", "notAllowed"] as const) {
    await push(await DESIGN_STATES[name]());
    await page.locator(".designs").scrollIntoViewIfNeeded();
    expect([await barriers(page), await spilling(page)], name).toEqual([[], []]);
  }
});
