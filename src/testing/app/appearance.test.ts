import { expect, test } from "vitest";
import { startApp } from "./app";

test("the app wears the saved theme, by night when the person chose so", async () => {
  const files = { "appearance-v1.json": { active: "preset:espresso" }, "preferences-v1.json": { appearance: "dark" } };
  const app = await startApp({ files });
  const panel = await app.page("panel");
  const background = () => panel.evaluate(() => getComputedStyle(document.documentElement).backgroundColor);
  const window = () => app.screen.locator("[data-window=panel]").evaluate(({ style }) => style.background);
  await expect.poll(background).toBe("rgb(19, 14, 12)");
  expect(await window()).toBe("rgb(19, 14, 12)");
  await app.stop();
});
