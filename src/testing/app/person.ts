import type { Locator } from "playwright-core";
import { onTestFinished } from "vitest";
import { seen } from "../computer/seen";
import type { RunningApp } from "./app";

/** Simulates a user at the panel's keyboard. The app stops after the test. */
export function person(app: RunningApp) {
  onTestFinished(() => app.stop());
  const { keyboard } = app.screen;
  const panel = () => app.page("panel");
  const inMode = async (mode: string) => (await panel()).locator(`[aria-label="Search ${mode}"]:focus`).waitFor();
  /** Presses Tab until the control is focused, once it is enabled. */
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
    /**
     * Presses the first button with this name, because the buttons of a quote's payment links repeat its names further
     * down.
     */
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
