import { expect, test } from "vitest";
import { startApp } from "./app";
import { person } from "./person";

test("by keyboard alone: a quantity that was just typed is counted, the trim is set, and Undo takes it back", async () => {
  const app = await startApp();
  const { keyboard, panel, shows, inMode } = person(app);
  const page = await panel();
  const sheet = page.getByRole("dialog", { name: "Toe kick & molding" });
  const inField = (label: string) => page.locator(`[aria-label="${label}"]:focus`).waitFor();
  await page.getByRole("button", { name: "Try the demo" }).click();
  await shows("Demo · Fictional products");
  await inMode("items");
  await keyboard.press("Alt+Enter");
  await keyboard.press("Control+Digit0");
  await page.getByLabel("Quantity of B30_WS").focus();

  await keyboard.type("4");
  await keyboard.press("Control+Alt+KeyT");
  await inField("Toe kick length in inches");
  await shows("Sets 2 TK8_WS on the quote.");
  await keyboard.press("ArrowDown");
  await inField("Crown length in inches");
  await keyboard.press("Control+KeyT");
  await sheet.getByRole("checkbox", { name: "Crown", checked: true }).waitFor();
  await keyboard.type("180\n");
  await shows("Set 2 TK8_WS, 3 CM4_WS on the quote.");
  await inField("Quantity of B30_WS");

  await keyboard.press("Control+Digit0");
  await inMode("items");
  await keyboard.press("Control+KeyK");
  await page.getByRole("dialog").locator("input:focus").waitFor();
  await keyboard.type("crown\n");
  await inField("Toe kick length in inches");
  await shows("3 on the quote now.");
  await keyboard.press("Escape");
  await inMode("items");
  await keyboard.press("Control+KeyA");
  await keyboard.press("Backspace");
  await keyboard.press("Control+KeyZ");
  await shows("Undid: Added 2 items.");
  expect(await page.locator(".quote-line").count()).toBe(1);
});
