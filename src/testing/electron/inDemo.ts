/*
 * Starts the app for a test, enters the demo and hands back the app with its panel page. Cleanup
 * is registered before the first wait, so a failed wait still stops the app.
 */
import { expect, onTestFinished } from "vitest";
import { WINDOW_TITLES } from "../../core/bridge/windows";
import type { ElectronApp } from "./electronApp";
import { startElectronApp } from "./startElectronApp";

export const inFront = (app: ElectronApp, title: string) => expect.poll(() => app.screen.inFront).toBe(title);

export async function inDemo() {
  const app = await startElectronApp();
  onTestFinished(() => app.stop());
  await inFront(app, WINDOW_TITLES.panel);
  const panel = await app.page("panel");
  await panel.getByRole("button", { name: "Try the demo" }).click();
  await panel.waitForFunction(() => getSelection()?.toString() === "B30");
  return { app, panel };
}
