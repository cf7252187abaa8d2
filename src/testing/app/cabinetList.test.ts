/*
 * Takes cabinet lists from the clipboard to the quote with key presses in a running app. Each test
 * opens its list with Ctrl+Alt+V and has it read with Ctrl+Enter, then checks what reached the
 * quote, the reopened list or the fields. The waits between keys matter: a key sent before the
 * text area has the focus, or before the rows are there, would go to something else.
 */
import { expect, test } from "vitest";
import { onScreen } from "../computer/seen";
import { oneAppForTests } from "./oneApp";
import { person } from "./person";

const start = oneAppForTests();

test("a copied list is pasted, its doubt settled and the list added by keyboard, and one Undo takes it back", async () => {
  const { app } = await start();
  const { keyboard, panel, shows, inMode } = person(app);
  const page = await panel();
  const onQuote = () => page.locator(".quote-line-title > strong").allInnerTexts();
  await keyboard.press("Control+KeyA");
  await keyboard.press("Backspace"); // Empties the search field, which would otherwise handle undo itself.
  await app.screen.evaluate(text => navigator.clipboard.writeText(text), "Hi Dana,\n2 B30\nB31\nhood liner 30");

  await keyboard.press("Control+Alt+KeyV");
  await page.locator("textarea:focus").waitFor();
  await keyboard.press("Control+Enter");
  // Enter settles one of the two doubtful lines and Delete leaves the other out, so two rows
  // remain to be added.
  await shows("Pick or leave out 2 lines");
  await page.locator(".pasted-list:has(.list-row):not([data-unread])").waitFor();
  await keyboard.press("Enter");
  await shows("Pick or leave out 1 line");
  await onScreen(page);
  await keyboard.press("Delete");
  await page.getByRole("button", { name: "Add 2 items to the quote", disabled: false }).waitFor();
  // Settling the doubts must not touch the quote yet; the lines go there with the next Ctrl+Enter.
  expect(await onQuote()).toEqual([]);

  await keyboard.press("Control+Enter");
  await inMode("items");
  await expect.poll(onQuote).toEqual(["B30_WS"]);
  // The two rows end up as one quote line: 2 from "2 B30" and 1 from the line picked with Enter
  // make 3.
  expect(await page.getByLabel("Quantity of B30_WS").inputValue()).toBe("3");
  await keyboard.press("Control+KeyZ");
  await expect.poll(onQuote).toEqual([]);
});

test("Ctrl+Alt+V over the found items gives the list that was copied since", async () => {
  const { app } = await start();
  const { keyboard, panel } = person(app);
  const page = await panel();
  const copy = (copied: string) => app.screen.evaluate(text => navigator.clipboard.writeText(text), copied);
  await copy("2 B30");
  await keyboard.press("Control+Alt+KeyV");
  await page.locator("textarea:focus").waitFor();
  await keyboard.press("Control+Enter");
  await page.locator(".pasted-list:has(.list-row):not([data-unread])").waitFor();
  await copy("5 W3030");
  await keyboard.press("Control+Alt+KeyV");
  await page.locator("textarea:focus").waitFor();
  // The whole value is compared, so neither the first list nor its found items may be left in the
  // text.
  expect(await page.locator("textarea").inputValue()).toBe("5 W3030");
  await keyboard.press("Escape");
  await page.locator(".pasted-list").waitFor({ state: "detached" });
});

test("a key for something else says that the list is open, and what is typed after it is in none of its fields", async () => {
  const { app } = await start();
  const { keyboard, panel, shows } = person(app);
  const page = await panel();
  await app.screen.evaluate(text => navigator.clipboard.writeText(text), "2 B30");
  await keyboard.press("Control+Alt+KeyV");
  await page.locator("textarea:focus").waitFor();
  await keyboard.press("Control+Enter");
  const quantity = page.getByRole("textbox", { name: /^Quantity for/ });
  await quantity.click();
  // The caret is in the quantity field here, so letting the typed text through would change the 2
  // that is checked below.
  await keyboard.press("Control+Shift+KeyN");
  await keyboard.type("7 Oak");
  await shows("Paste a list is open. Press Esc first.");
  expect(await quantity.inputValue()).toBe("2");
  await page.getByRole("button", { name: "Add 1 item to the quote", disabled: false }).waitFor();
  await keyboard.press("Control+Enter");
  await quantity.waitFor({ state: "detached" });
  // Closing the list must not pass the held-back text on to the search field either.
  await expect.poll(() => page.locator(".search-field").inputValue()).not.toContain("Oak");
});
