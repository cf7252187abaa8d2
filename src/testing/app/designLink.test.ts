/*
 * Starts the running app again with a design and checks what it does with it. The app asks before
 * it makes a quote, keeps the present quote when the question is dismissed, and refuses a design
 * of version 2. One dialog locator serves the three starts, so an answer has to wait until its
 * dialog is gone before the next start.
 */
import { expect, test } from "vitest";
import { finishInTessan } from "../service/quote/plandrelPage";
import { startApp } from "./app";
import { person } from "./person";

const KITCHEN = { B30_WS: 2, W3030_WS: 1 };

test("a second start with a design asks, then makes the quote; one of a newer Plandrel is refused", async () => {
  const app = await startApp();
  const { keyboard, panel, shows } = person(app);
  const box = app.screen.getByRole("dialog");
  const lines = (await panel()).locator(".quote-line");
  // Waits for a focused button first, because a key pressed sooner would go to whatever had the
  // focus before.
  const answer = async (text: string, ...keys: readonly string[]) => {
    await box.filter({ hasText: text }).locator("button:focus").waitFor();
    for (const key of keys) await keyboard.press(key);
    await box.waitFor({ state: "detached" });
    await app.inFront("panel");
  };
  await (await panel()).getByRole("button", { name: "Try the demo" }).click();
  await shows("Demo · Fictional products");

  await app.startAgain(finishInTessan(KITCHEN));
  await box.getByText("Open “Smith kitchen” from the Plandrel?").waitFor();
  // Nothing may be on the quote before the question is answered.
  expect(await lines.count()).toBe(0);
  // KITCHEN has two SKUs and three cabinets, so "2 items" counts lines, not pieces.
  await answer("Its 2 items become a new quote", "Shift+Tab", "Enter");
  await shows("Opened Smith kitchen from the Plandrel: 2 items.");
  expect(await (await panel()).getByLabel("Quantity of B30_WS").inputValue()).toBe("2");
  await (await panel()).getByRole("button", { name: "Open design" }).waitFor();

  await app.startAgain(finishInTessan({ SB36_WS: 1 }));
  await answer("This replaces the quote you're working on (2 lines).", "Escape");
  await app.startAgain(finishInTessan({ SB36_WS: 1 }, { version: 2 }));
  await answer("it was made by a newer Plandrel", "Enter");
  // Still the lines of B30_WS and W3030_WS: neither the dismissed design nor the refused one
  // touched the quote.
  expect(await lines.count()).toBe(2);
});
