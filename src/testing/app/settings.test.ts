/*
 * Tests the Settings window with a new app for each test, opened in Settings by beforeEach.
 * Choices are read as the visible texts of the menus, in the order of the page, and are compared
 * before and after a restart. The windows are elements of one screen, so keys go to the one in
 * front, and a test has to bring the right window there first.
 */
import { afterEach, beforeEach, expect, test } from "vitest";
import { type RunningApp, startApp } from "./app";

let app: RunningApp;
beforeEach(async () => {
  app = await startApp();
  await openSettings();
});
afterEach(() => app.stop());

const isVisible = (kind: string) => app.screen.locator(`[data-window=${kind}]`).isVisible();
/**
 * The shortcut is pressed with the panel in front, so this works both after a start and when the
 * panel has replaced Settings.
 */
const openSettings = async () => {
  await app.inFront("panel");
  await app.screen.keyboard.press("Control+Comma");
  await app.inFront("settings");
};
const choices = async () =>
  (await app.page("settings"))
    .locator("select")
    .evaluateAll(menus =>
      menus.map(menu => (menu instanceof HTMLSelectElement ? menu.selectedOptions[0]?.text : null)),
    );

test("what is chosen by keyboard is there after a restart", async () => {
  const { keyboard } = app.screen;
  await expect.poll(choices).toEqual(["Quorvel", "System", "Alt+Space", "Physical"]);
  const settings = await app.page("settings");
  for (const menu of await settings.locator("select").all()) {
    // The menus are taken in page order, so Tab alone reaches each of them from the one before.
    while (!(await menu.evaluate(element => element.matches(":focus")))) await keyboard.press("Tab");
    // Picks the next option without opening the menu, for example Light after System.
    await keyboard.press("ArrowDown");
  }
  const chosen = ["White Shaker", "Light", "Ctrl+Alt+Space", "Accounting"];
  await expect.poll(choices).toEqual(chosen);
  await keyboard.press("Tab"); // The app answers this key only after it has received the last choice.
  await app.restart();
  await openSettings();
  await expect.poll(choices).toEqual(chosen);
});

test("Settings comes in place of the panel, and the panel again in its place", async () => {
  const { keyboard } = app.screen;
  expect(await isVisible("panel")).toBe(false);
  await (await app.page("settings")).getByRole("button", { name: "Try demo" }).click();
  const search = (await app.inFront("panel")).locator(".search-field");
  await expect.poll(() => search.inputValue()).toBe("B30");
  await keyboard.type("w30");
  // The demo's search text is replaced by the first key, not extended to "B30w30".
  await expect.poll(() => search.inputValue()).toBe("w30");
  await openSettings();
  const signIn = (await app.page("settings")).getByRole("button", { name: "Sign in to Quorvel" });
  // The button exists even when it is scrolled out at the top, so its position is checked rather
  // than its presence.
  await expect.poll(() => signIn.evaluate(button => button.getBoundingClientRect().top > 0)).toBe(true);
  await keyboard.press("Control+KeyW");
  await expect.poll(() => isVisible("settings")).toBe(false);
});
