/*
 * Walks through the welcome tour, the command palette and Help by keyboard, and checks where the
 * focus lands after each step. The tests share the variable that holds the running app: a test
 * assigns it first, the small helpers read it, and it is stopped after the test. Two tests restart
 * the app to see what it remembers.
 */
import type { Frame } from "playwright-core";
import { afterEach, expect, test } from "vitest";
import { seen } from "../computer/seen";
import { type RunningApp, startApp } from "./app";

let app: RunningApp;
afterEach(() => app.stop());

const press = (key: string) => app.screen.keyboard.press(key);
const type = (text: string) => app.screen.keyboard.type(text);
const isVisible = (kind: string) => app.screen.locator(`[data-window=${kind}]`).isVisible();
const hasFocus = (page: Frame, name: string) => page.locator(`[aria-label="${name}"]:focus`).waitFor();

/**
 * Returns once the palette's field has the focus, so that the text a caller types next lands there
 * and not in the item search.
 */
async function openPalette(): Promise<Frame> {
  await press("Control+KeyK");
  const panel = await app.inFront("panel");
  await hasFocus(panel, "Search commands");
  return panel;
}

test("the tour is walked at the first start, and taken again from Help, by keyboard alone", async () => {
  app = await startApp({ needsTour: true });
  const panel = await app.inFront("panel");
  // Typed while the tour is up: the first card must still be there afterwards.
  await type("b30");
  // The number of cards is read from the dots, so the loop still fits when a card is added or
  // removed.
  const count = await panel.locator(".tour-dots > *").count();
  for (let step = 1; step <= count; step += 1) {
    await seen(panel, `STEP ${step} OF ${count}`).waitFor();
    await press("Enter");
  }
  await app.inFront("settings"); // The main button of the last card opens Settings, to connect Zoho.
  await press("Control+KeyW");
  await press("Alt+Space");
  await hasFocus(await app.inFront("panel"), "Search items");
  await type("w");
  // Exactly "w": the "b30" typed during the tour may not be left in front of it.
  expect(await panel.locator(".search-field").inputValue()).toBe("w");

  await press("F1");
  const help = await app.inFront("help");
  await hasFocus(help, "Search help topics");
  await press("Tab");
  await press("Enter");
  await hasFocus(await app.inFront("panel"), "Welcome tour");
  expect(await isVisible("help")).toBe(false);
  await press("Escape");
  await hasFocus(panel, "Search items");

  // The focus is in the search right after the restart, so a tour that was walked once doesn't
  // come up again.
  await app.restart();
  await hasFocus(await app.inFront("panel"), "Search items");
});

test("a command is found by name, and by its first letter once it was used, also after a restart", async () => {
  app = await startApp();
  const best = (panel: Frame) => panel.getByRole("dialog").getByRole("option").first().innerText();
  let panel = await openPalette();
  await type("s");
  expect(await best(panel)).toBe("Sign in to Quorvel");
  await press("Backspace");
  // The line break is typed as Enter and runs the command found.
  await type("dark\n");
  await panel.waitForFunction(() => matchMedia("(prefers-color-scheme: dark)").matches);
  await hasFocus(panel, "Search items");

  await app.restart();
  panel = await openPalette();
  await type("s");
  // The same "s" led to signing in before. The command just used now comes first, under the name
  // it has in dark mode.
  expect(await best(panel)).toBe("Switch to light mode");
  await press("Control+KeyK");
  await hasFocus(panel, "Search items");
});

test("the palette leads to a topic, Help to another, and Ctrl+K back", async () => {
  app = await startApp();
  await openPalette();
  await type("flat pack\n");
  const help = await app.inFront("help");
  const reads = (title: string) => help.getByRole("heading", { level: 2, name: title }).waitFor();
  await reads("Assembled and unassembled cabinets");
  // The panel makes way for Help, unlike the palette, which is a dialog within the panel.
  await expect.poll(() => isVisible("panel")).toBe(false);
  await type("ctrl k");
  await expect.poll(() => help.getByRole("option").first().getAttribute("aria-label")).toBe("Command palette (Ctrl+K)");
  await press("Escape");
  // The field must be empty before the next text, or the search would be for "ctrl klog out".
  await expect.poll(() => help.getByRole("combobox").inputValue()).toBe("");
  await type("log out");
  await reads("Sign in to Quorvel");

  const panel = await openPalette();
  await type("demo\n");
  await seen(panel, "Demo · Fictional products").waitFor();
  await hasFocus(panel, "Search items");
});
