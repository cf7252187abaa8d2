/*
 * Drives the import sheet of the quote composer against a real app state, with text from the
 * clipboard, typed text and dropped files. Each test starts with importing(), which puts the sheet
 * in front of the kitchen quote and logs the import requests the page makes. The page and the app
 * move in turns: after an action, answer() has to run before the effect on the other side is
 * checked.
 */
import { readFileSync } from "node:fs";
import { expect, test } from "vitest";
import { MAX_PICTURE_BYTES } from "../../../core/quotePicture/quoteChunk";
import { answerRequest } from "../../../main/bridge/dispatch";
import { importRequests } from "../../../main/quote/importRequests";
import { seen } from "../../computer/seen";
import { dropFile, paste } from "../../states/importStates";
import { kitchen } from "../../states/quoteStates";
import { barriers } from "../accessibility";
import { onePageForTests } from "../onePage";
import { openComposer, press } from "./composerPage";

const pages = onePageForTests();
const PICTURE = readFileSync(new URL("../../../core/quotePicture/version1.png", import.meta.url));
const QUOTE = "Quote\n\n3 × B30_WS @ $5.00 = $15.00\n\nSubtotal: $15.00\nTotal: $15.00";

async function importing(clipboard: string) {
  const at = await kitchen();
  await paste(at.app, "import", clipboard);
  const requests = importRequests(at.app, async () => null);
  const asked: string[] = [];
  const open = await openComposer(pages, at, {
    // Only requests that importRequests handles are logged in asked, but each request is answered
    // through the same handlers.
    answer(name, ...args) {
      if (name in requests) asked.push(name);
      return answerRequest(requests, name, args);
    },
  });
  const sheet = open.page.getByRole("dialog", { name: "Import a quote" });
  return { ...open, at, asked, sheet, box: sheet.getByLabel("Copied quote text") };
}

test("Ctrl+V out of habit has the text once, and Escape keeps what was typed", async () => {
  const { page, at, answer, sheet, box, lastReport } = await importing("Quote");
  await expect.poll(lastReport).toMatchObject({ modal: true });
  expect(await barriers(page)).toEqual([]);
  // The sheet opened with "Quote" from the clipboard, so inserting it again must not give
  // "QuoteQuote".
  await page.keyboard.insertText("Quote");
  await answer();
  expect(await box.inputValue()).toBe("Quote");
  await page.keyboard.type(" for Ann");
  await press(page, "Escape");
  await answer(); // The typed text is applied first.
  await answer();
  expect(await sheet.count()).toBe(0);
  // Opening the composer again must bring back "Quote for Ann" with the caret at its end, so "!"
  // lands last.
  at.app.quoteActions.toggleQuoteComposer();
  await answer();
  await page.keyboard.type("!");
  await answer();
  expect(await box.inputValue()).toBe("Quote for Ann!");
  await sheet.getByRole("button", { name: "Cancel" }).click();
  await answer();
  await sheet.waitFor({ state: "detached" });
  await expect.poll(lastReport).toMatchObject({ modal: false });
});

test("a blank text isn't sent, a refusal stays until one types, and two presses import once", async () => {
  const { page, at, asked, answer, sheet } = await importing(" \n");
  const before = at.lines;
  // Ctrl+A comes after the attempt to send, so the "Q" typed next replaces the blank text.
  await press(page, "Control+Enter Control+KeyA");
  expect(asked).toEqual([]);
  await page.keyboard.type("Q");
  await press(page, "Control+Enter");
  await sheet.locator("[data-news]", { hasText: "Paste the complete text" }).waitFor();
  await press(page, "Control+KeyA");
  await page.keyboard.insertText(QUOTE);
  await sheet.locator("[data-news=problem]").waitFor({ state: "detached" });
  // Pressed twice with no answer between. One undo must then restore the earlier lines.
  await press(page, "Control+Enter Control+Enter");
  await expect.poll(() => at.lines).toEqual(["3 B30_WS 5.00"]);
  await answer();
  await sheet.waitFor({ state: "detached" });
  at.send.undoQuote();
  expect(at.lines).toEqual(before);
});

test("a file that is refused leaves the picture before it, and the text waits behind both", async () => {
  const { page, asked, answer, sheet, box } = await importing("Typed");
  // The good picture goes first, so that the two refused files have something to leave in place.
  for (const [content, shown] of [
    [[...PICTURE], "Quote QT-000123"],
    [MAX_PICTURE_BYTES + 1, "This picture is too large to be a quote picture."],
    [1, /Choose|picture/],
  ] as const) {
    await dropFile(page, content);
    await expect.poll(() => answer().then(() => seen(sheet, shown).count())).toBeGreaterThan(0);
  }
  await sheet.locator("strong", { hasText: "Quote QT-000123" }).waitFor();
  // Three drops make only two requests: one file is turned away before reading is asked for.
  expect(asked).toEqual(["readQuotePicture", "readQuotePicture"]);
  await sheet.getByRole("button", { name: "Use text instead" }).press("Enter");
  await answer();
  await box.and(page.locator(":focus")).waitFor();
  expect(await box.inputValue()).toBe("Typed");
});

test("a huge text never gets into the box, from the clipboard at the opening or pasted later", async () => {
  // Four characters 50,000 times over, so 200,000 in all.
  const huge = "row\n".repeat(50_000);
  const { page, answer, sheet, box } = await importing(huge);
  const refusal = sheet.locator("[data-news]", { hasText: "This text is too long to be a quote." });
  await refusal.waitFor();
  await page.keyboard.type("Q");
  await answer();
  await refusal.waitFor({ state: "detached" });
  await page.context().grantPermissions(["clipboard-write"]);
  // A real clipboard entry is needed, because Ctrl+V below goes through the browser's own paste.
  // The "Q" in the box must survive its refusal.
  await page.evaluate(text => navigator.clipboard.writeText(text), huge);
  await press(page, "Control+KeyV");
  await refusal.waitFor();
  expect(await box.inputValue()).toBe("Q");
});
