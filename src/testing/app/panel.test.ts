/*
 * Checks how the panel opens, closes, ends and is placed on the screen. The tests in the group
 * share one running app through `start`, while the later ones start their own, because one quits
 * it and the others need their own files at the start. Each test puts its app in `app`, which the
 * helpers and the cleanup read when they run.
 */
import type { Locator } from "playwright-core";
import { afterEach, beforeEach, describe, expect, test } from "vitest";
import { type RunningApp, startApp } from "./app";
import { oneAppForTests } from "./oneApp";

const start = oneAppForTests();
let app: RunningApp;
// For an app from `start` this only runs the service's check and leaves the app running; one from
// `startApp` has its own `stop` called.
afterEach(() => app.stop());

const panel = (): Locator => app.screen.locator("[data-window=panel]");
const isOpen = () => panel().isVisible();
const search = async () => (await app.page("panel")).getByRole("combobox", { name: "Search items" });

describe("the panel", () => {
  beforeEach(async () => {
    ({ app } = await start());
  });

  test("opens and closes by its keys, ready to be typed in", async () => {
    const { keyboard } = app.screen;
    // The time origin is fixed when a page loads, so an equal value later means that the panel was
    // hidden and shown, not loaded again.
    const loadedAt = async () => (await app.page("panel")).evaluate(() => performance.timeOrigin);
    const before = await loadedAt();
    await keyboard.type("b30");
    await keyboard.press("Escape");
    await expect.poll(isOpen).toBe(false);

    await keyboard.press("Alt+Space");
    await app.inFront("panel");
    await keyboard.type("w30");
    await expect.poll(async () => (await search()).inputValue()).toBe("w30");
    expect(await loadedAt()).toBe(before);

    await keyboard.press("Alt+Space");
    await expect.poll(isOpen).toBe(false);
  });

  test("goes away when another program comes forward, and comes back from the tray", async () => {
    // This point is outside the panel's first frame, which starts at 490, 160.
    await app.screen.mouse.click(20, 20);
    await expect.poll(isOpen).toBe(false);
    await app.screen.getByRole("button", { name: "Quorvel Tessan", exact: true }).click();
    await app.screen.getByRole("menuitem", { name: "Search items…" }).click();
    await expect.poll(isOpen).toBe(true);
  });

  test("comes forward when the app is started again", async () => {
    await app.screen.keyboard.press("Escape");
    await expect.poll(isOpen).toBe(false);
    expect(await app.startAgain()).toBe(0);
    await expect.poll(isOpen).toBe(true);
  });
});

test("the panel ends with the app, from the tray", async () => {
  app = await startApp();
  await app.screen.getByRole("button", { name: "Quorvel Tessan", exact: true }).click();
  await app.screen.getByRole("menuitem", { name: "Quit Quorvel Tessan" }).click();
  expect(await app.ended).toBe(0);
});

// The saved frame would reach 1400 + 940 = 2340 across and 700 + 590 = 1290 down. Moved to 980,
// 450 it ends at 1920 and 1040, with its size unchanged.
test.each([
  { what: "a little above the middle at first", saved: null, frame: { x: 490, y: 160, width: 940, height: 590 } },
  {
    what: "where it was left, pushed onto the screen",
    saved: { frame: { x: 1400, y: 700, width: 940, height: 590 }, maximized: false },
    frame: { x: 980, y: 450, width: 940, height: 590 },
  },
])("the panel opens $what", async ({ saved, frame }) => {
  app = await startApp(saved ? { files: { "panel-frame.json": saved } } : {});
  await expect.poll(() => panel().boundingBox()).toEqual(frame);
});
