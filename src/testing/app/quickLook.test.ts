/*
 * Follows one demo quote line through Quick Look. A quantity of 3 is typed first, and later steps
 * rely on it: the focus has to come back to that field, the line total has to follow from it, and
 * Items has to show it. The end checks that the search field takes keys again after the panel was
 * hidden and after a jump to Items.
 */
import { expect, test } from "vitest";
import { seen } from "../computer/seen";
import { startApp } from "./app";
import { person } from "./person";

test("an item is looked at by key, button and menu without losing the place in the quote, and opened in Items", async () => {
  const app = await startApp();
  const { keyboard, panel, inMode, shows, typed, selected } = person(app);
  const page = await panel();
  await page.getByRole("button", { name: "Try the demo" }).click();
  await shows("Demo · Fictional products");
  await keyboard.press("Alt+Enter");
  await keyboard.press("Control+Digit0");
  const line = page.locator(".quote-line");
  // Locators are looked up anew at each use, so this one matches only while Quick Look itself has
  // the focus.
  const sheet = page.locator(".quick-look:focus");
  const inQuantity = () => line.locator("[name=quantity]:focus").waitFor();

  await line.getByLabel("Quantity of B30_WS").click();
  await keyboard.type("3");
  const ways = [
    () => keyboard.press("Control+KeyI"),
    () => line.getByRole("button", { name: "Quick Look at this item" }).click(),
    async () => {
      await seen(line, "B30_WS").click({ button: "right" });
      await app.screen.getByRole("menuitem", { name: "Quick Look" }).click();
    },
  ];
  for (const look of ways) {
    await look();
    await sheet.getByText("Available for sale").click();
    await keyboard.press("Escape");
    // The next way starts from the quantity field, so each round also proves that Escape gave the
    // focus back.
    await inQuantity();
  }
  // The typed 3 survived all rounds: 3 × 189.00 = 567.00.
  await line.getByText("567.00").waitFor();

  await keyboard.press("Control+KeyI");
  await sheet.waitFor();
  await keyboard.press("Alt+Space");
  // The same key hides and shows the panel, so the second press has to wait until the first has
  // taken effect.
  await expect.poll(() => app.screen.locator("[data-window=panel]").isVisible()).toBe(false);
  await keyboard.press("Alt+Space");
  await app.inFront("panel");
  await inMode("items");
  await keyboard.type("w30");
  await expect.poll(typed).toBe("w30");

  await line.getByLabel("Quantity of B30_WS").click();
  await keyboard.press("Control+KeyI");
  await sheet.getByRole("button", { name: "Open in Items" }).click();
  await shows("B30_WS · Ctrl+0 returns to the quote");
  await inMode("items");
  expect([await typed(), await selected()]).toEqual(["B30_WS", expect.stringContaining("×3")]);
  // Typing replaces the SKU that the jump put into the search. If it were appended, the field
  // would read "B30_WSv24".
  await keyboard.type("v24");
  await expect.poll(typed).toBe("v24");
});
