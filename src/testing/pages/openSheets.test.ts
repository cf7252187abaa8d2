import type { Page } from "playwright-core";
import { expect, test } from "vitest";
import type { PanelState } from "../../core/panel/panelView";
import { LARGE_TEXT, SMALLEST } from "../shot";
import { EDITORS } from "./editorStates";
import { MESSAGES, sentMessages } from "./messageStates";
import { PACKAGES } from "./packageStates";
import { pagesForTests } from "./pagesForTests";
import { PICKUP_STATES } from "./pickupStates";

const pages = pagesForTests();

interface Case {
  readonly what: string;
  readonly state: () => Promise<PanelState>;
  readonly type?: (page: Page) => Promise<unknown>;
}

test.each<Case>([
  { what: "a foot full of buttons", state: PACKAGES.deducted },
  {
    what: "two buttons at the end",
    state: PICKUP_STATES.every,
    async type(page) {
      await page.getByRole("button", { name: "Hold…" }).first().press("Enter");
      await page.keyboard.type("Balance due");
    },
  },
])("what the first Escape says neither moves nor covers $what", async ({ state, type }) => {
  const { page } = await pages.open("panel", { ...(await state()), ...LARGE_TEXT }, { viewport: SMALLEST });
  await type?.(page);
  const row = page.getByRole("dialog").last().locator(".button-row").last();
  const places = async () => Promise.all((await row.getByRole("button").all()).map(button => button.boundingBox()));
  const before = await places();
  await page.keyboard.press("Escape");
  const text = await page.getByText("Press Esc again to drop your changes").boundingBox();
  const after = await places();
  expect(after).toEqual(before);
  expect(after.length).toBeGreaterThan(1);
  for (const button of after) {
    if (!button || !text) throw new Error("It isn't drawn.");
    const isBeside = text.x + text.width <= button.x || button.x + button.width <= text.x;
    const isAbove = text.y + text.height <= button.y;
    expect(isBeside || isAbove).toBe(true);
  }
});

test.each([
  { what: "An editor", state: EDITORS.quote, field: "Reference" },
  { what: "A message", state: MESSAGES.email, field: "Email address" },
])("$what that comes back by itself takes no key that was meant for something else", async ({ state, field }) => {
  const { page, push, intents } = await pages.open("panel", await sentMessages());
  await push({ ...(await state()), cameBack: true });
  await page.keyboard.type("b30");
  await page.keyboard.press("Control+Enter");
  expect(await intents()).toEqual([]);
  await page.getByLabel(field, { exact: true }).click();
  await page.keyboard.type("!");
  expect(await page.getByLabel(field, { exact: true }).inputValue()).toContain("!");
});
