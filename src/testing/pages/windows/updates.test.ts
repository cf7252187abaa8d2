import { expect, test } from "vitest";
import { updateFailed, updatesShowing } from "../../states/updatesStates";
import { barriers } from "../accessibility";
import { onePageForTests } from "../onePage";

const pages = onePageForTests();

test("updates are asked for and switched off, and nothing moves when a check fails", async () => {
  const { page, push, intents } = await pages.open("panel", updatesShowing());
  const group = page.getByRole("group", { name: "Updates" });
  await group.getByRole("checkbox").click();
  await group.getByRole("button", { name: "Check for updates…" }).click();
  expect(await intents()).toEqual([["setAutomaticUpdates", false], ["checkForUpdates"]]);

  const height = async () => (await group.boundingBox())?.height;
  const before = await height();
  await push(updatesShowing({ action: "Checking for updates…", isBusy: true, notice: null }));
  expect([await height(), await group.getByRole("button").isDisabled()]).toEqual([before, true]);
  // May be announced together with the first text of Settings.
  await expect.poll(() => page.getByRole("status").innerText()).toContain("Checking for updates…");
  await push(
    updatesShowing({ notice: { text: "Could not check for updates: The request timed out.", isProblem: true } }),
  );
  expect(await height()).toBe(before);
  await push(updateFailed);
  expect(await barriers(page)).toEqual([]);
});
