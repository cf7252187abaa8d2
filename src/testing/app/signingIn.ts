import type { RunningApp } from "./app";

/** From Settings, in a tab that the app opens, and that the person closes when it says so. */
export async function signIn(app: RunningApp): Promise<void> {
  const opened = app.screen.context().waitForEvent("page");
  await (await app.page("settings")).getByRole("button", { name: /^Sign in/ }).click();
  const tab = await opened;
  await tab.getByText("You can close this page.").waitFor();
  await tab.close();
}
