/*
 * Drives the app on a simulated screen and checks which window has the focus and which windows are
 * visible, from top to bottom. The first test is one long sequence in which each step starts from
 * the state that the previous one left, so its steps can't be reordered. The second blocks the
 * app's data folder and expects an error box and an exit code.
 */
import { mkdtempSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { expect, onTestFinished, test } from "vitest";
import { WINDOW_TITLES, type WindowKind } from "../../core/bridge/windows";
import { startElectronApp } from "./startElectronApp";

const { panel: PANEL, settings: SETTINGS, help: HELP } = WINDOW_TITLES;
const OTHER = "another program";

test("whatever is closed, the keyboard goes back to where it was before, and every window stays as large", async () => {
  const app = await startElectronApp({ scale: 1.25 });
  onTestFinished(() => app.stop());
  /** Expects this focused window, and these visible windows from top to bottom. */
  const isAt = (inFront: string, ...visible: string[]) => expect.poll(() => app.screen).toEqual({ inFront, visible });
  const close = async (kind: WindowKind) => {
    // Waits for a button, so that the shortcut reaches a page that has drawn its content.
    await expect.poll(async () => (await app.page(kind)).getByRole("button").count()).toBeGreaterThan(0);
    app.press("Control+w");
  };
  await isAt(PANEL, PANEL);
  const sizes = () =>
    Promise.all((["panel", "help"] as const).map(async kind => (await app.page(kind)).viewportSize()));
  app.press("Control+h");
  await isAt(HELP, HELP);
  const before = await sizes();
  await close("help");
  // Opening the help hid the panel, so the focus returns to the other program instead of the
  // panel.
  await isAt(OTHER);

  app.chooseInTray("Settings…");
  await isAt(SETTINGS, SETTINGS);
  app.chooseInTray("Quorvel Tessan Help");
  await isAt(HELP, HELP, SETTINGS);
  await close("help");
  await isAt(SETTINGS, SETTINGS);
  app.press("Alt+Space");
  await isAt(PANEL, PANEL, SETTINGS);
  app.does({ kind: "left" }); // The window below the panel must not take the focus from a program that was clicked.
  await isAt(OTHER, SETTINGS);

  app.press("Alt+Space");
  await isAt(PANEL, PANEL, SETTINGS);
  app.press("Control+l");
  app.press("Control+h");
  // After Control+l the panel stays visible above the focused help, whereas the first Control+h
  // hid it.
  await isAt(HELP, PANEL, HELP, SETTINGS);
  await close("help");
  await isAt(PANEL, PANEL, SETTINGS);
  app.does({ kind: "left" });
  app.chooseInTray("Settings…");
  await isAt(SETTINGS, PANEL, SETTINGS);
  await close("settings");
  // The settings were opened while the other program had the focus, so it gets the focus back
  // although the panel is still visible.
  await isAt(OTHER, PANEL);
  // The help has been opened three times by now, so a size that drifts with each opening would
  // differ here.
  expect(await sizes()).toEqual(before);
});

test("an app that can't start says why", async () => {
  const userFolder = mkdtempSync(join(tmpdir(), "tessan-electron-"));
  // A file with the folder's name makes every path below it fail with ENOTDIR. Passing `after`
  // below skips the usual preparation, which would write into this folder itself.
  writeFileSync(join(userFolder, "QuorvelTessan"), "in the place of the data folder");
  const app = await startElectronApp({ after: { userFolder } });
  onTestFinished(() => app.stop());
  expect(await app.answer("showErrorBox", null)).toMatchObject({
    content: expect.stringMatching(/^ENOTDIR.*try again/s),
  });
  expect(await app.ended).toBe(1);
});
