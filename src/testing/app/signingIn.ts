import { seen } from "../computer/seen";
import type { RunningApp } from "./app";

/** From Settings, in a tab that the app opens, and that the person closes when it says so. */
export async function signIn(app: RunningApp): Promise<void> {
  const opened = app.screen.context().waitForEvent("page");
  await (await app.page("settings")).getByRole("button", { name: /^Sign in/ }).click();
  const tab = await opened;
  await tab.getByText("You can close this page.").waitFor();
  await tab.close();
}

/** From the panel and back to it, once Settings says that what is needed there has been read. */
export async function signInFromPanel(app: RunningApp, read = "items · synced"): Promise<void> {
  await app.screen.keyboard.press("Control+Comma");
  const settings = await app.inFront("settings");
  await signIn(app);
  await seen(settings, read).waitFor();
  await settings.getByRole("button", { name: "Open search" }).click();
  await app.inFront("panel");
}
