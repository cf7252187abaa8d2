/*
 * Tests themes in the built app, from the saved files to the screen and from one user to another.
 * The first test starts with a saved theme and compares colours. The second drives two apps
 * through designer, whose helpers use only keys, so a control that can't be reached by keyboard
 * makes it fail.
 */
import { expect, onTestFinished, test } from "vitest";
import { seen } from "../computer/seen";
import { startApp } from "./app";

test("the app wears the saved theme, by night when the person chose so", async () => {
  // startApp merges these preferences with its own, so the tour still counts as seen.
  const files = { "appearance-v1.json": { active: "preset:espresso" }, "preferences-v1.json": { appearance: "dark" } };
  const app = await startApp({ files });
  const panel = await app.page("panel");
  // Reads the colour inside the panel's page, while the next helper reads the window's element on
  // the desktop around it. Both must agree, or the frame would differ from its content.
  const background = () => panel.evaluate(() => getComputedStyle(document.documentElement).backgroundColor);
  const window = () => app.screen.locator("[data-window=panel]").evaluate(({ style }) => style.background);
  // Polls because the theme may be applied after the page is there. The window's colour is then
  // read just once.
  await expect.poll(background).toBe("rgb(19, 14, 12)");
  expect(await window()).toBe("rgb(19, 14, 12)");
  await app.stop();
});

/** Starts an app, opens its Appearance window and uses it by keyboard only. */
async function designer() {
  // Without these permissions the browser could refuse the share code's way through the clipboard.
  const app = await startApp({ permissions: ["clipboard-read", "clipboard-write"] });
  onTestFinished(() => app.stop());
  const { keyboard } = app.screen;
  await app.inFront("panel");
  await keyboard.press("Control+KeyK");
  // Typing before the dialog's field has the focus would send the letters elsewhere.
  await (await app.page("panel")).locator("dialog input:focus").waitFor();
  await keyboard.type("appearance");
  await keyboard.press("Enter");
  const window = await app.inFront("appearance");
  const reach = async (role: "button" | "radio" | "textbox", name: string) => {
    const control = window.getByRole(role, { name, exact: true });
    await control.waitFor();
    // Presses Tab until the control has the focus. If Tab never gets there, only the test's time
    // limit ends the loop.
    while (!(await control.evaluate(element => element.matches(":focus")))) await keyboard.press("Tab");
  };
  return {
    keyboard,
    window,
    reach,
    press: async (name: string) => {
      await reach("button", name);
      await keyboard.press("Enter");
    },
    turnTo: async (tab: string) => {
      // A locator is looked up again at each use, so this is whichever tab is checked at that
      // moment. The loop below relies on that.
      const chosen = window.getByRole("radiogroup").first().getByRole("radio", { checked: true });
      // Tab enters a radio group at its checked radio, so the way to another tab starts there.
      await reach("radio", (await chosen.textContent()) ?? "");
      while ((await chosen.textContent()) !== tab) await keyboard.press("ArrowLeft");
    },
    copied: () => app.screen.evaluate(() => navigator.clipboard.readText()),
  };
}

test("a theme is made, goes to a colleague as a code, and is in use there", async () => {
  const [maker, colleague] = await Promise.all([designer(), designer()]);
  await maker.press("New theme…");
  await maker.reach("textbox", "Name");
  await maker.keyboard.press("Control+KeyA");
  await maker.keyboard.type("Walnut");
  await maker.keyboard.press("Control+KeyS");
  await seen(maker.window, "Saved “Walnut” and put it in use.").waitFor();
  await maker.turnTo("Themes");
  await maker.press("Walnut actions");
  for (const key of ["ArrowUp", "ArrowUp", "ArrowUp", "Enter"]) await maker.keyboard.press(key);
  await seen(maker.window, "Copied the share code for “Walnut”.").waitFor();

  // The maker's clipboard is read while this list is built, after the copy was confirmed. The
  // useless text goes first, to show that a refusal doesn't prevent the next import.
  for (const [text, answer] of [
    ["a walnut", "That isn't a Tessan theme."],
    [await maker.copied(), "Imported “Walnut” and put it in use."],
  ] as const) {
    await colleague.press("Import…");
    await colleague.keyboard.insertText(text);
    await colleague.keyboard.press("Control+Enter");
    await seen(colleague.window, answer).waitFor();
  }
  await colleague.window.getByRole("button", { name: "Use Walnut", pressed: true }).waitFor();
});
