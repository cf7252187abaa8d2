import type { Locator } from "playwright-core";
import { onTestFinished } from "vitest";
import { seen } from "../computer/seen";
import type { RunningApp } from "./app";

/** Somebody at the panel's keyboard, until the test ends. */
export function person(app: RunningApp) {
  onTestFinished(() => app.stop());
  const { keyboard } = app.screen;
  const panel = () => app.page("panel");
  const inMode = async (mode: string) => (await panel()).locator(`[aria-label="Search ${mode}"]:focus`).waitFor();
  /** With Tab, once it can be used. */
  const reach = async (control: Locator) => {
    const page = await panel();
    await control.and(page.locator(":enabled:not([aria-disabled=true])")).waitFor();
    while ((await control.and(page.locator(":focus")).count()) === 0) await keyboard.press("Tab");
  };
  return {
    keyboard,
    panel,
    inMode,
    reach,
    /** The first of that name: a link's buttons have the same as its quote's, and come later. */
    pressButton: async (name: string) => {
      await reach((await panel()).getByRole("button", { name }).first());
      await keyboard.press("Enter");
    },
    goTo: (keys: string, mode: string) => keyboard.press(keys).then(() => inMode(mode)),
    shows: async (text: string) =>
      seen(await panel(), text)
        .first()
        .waitFor(),
    typed: async () => (await panel()).locator(".search-field").inputValue(),
    selected: async () => (await panel()).getByRole("listbox").getByRole("option", { selected: true }).innerText(),
  };
}
