import type { RunningApp } from "./app";

export async function signIn(app: RunningApp): Promise<void> {
  const opened = app.screen.context().waitForEvent("page");
  await (await app.page("settings")).getByRole("button", { name: /^Sign in/ }).click();
  const tab = await opened;
  await tab.getByText("You can close this page.").waitFor();
  await tab.close();
}
