/*
 * Gives the list sheet a photo and then a PDF, whose lines a simulated AI reads, matches the lines
 * and has the AI suggest an item for the doubtful one. The answers for the pictures are prepared
 * by the test, so what it checks is the way from file to text, to matched lines and to the quote.
 */
import { expect, onTestFinished, test } from "vitest";
import { blank, listPdf, oneLine, PICTURES } from "../pages/list/listFiles";
import { ASSISTANT, ServiceAI } from "../service/quote/assistant";
import { startService } from "../service/service";
import { startApp } from "./app";
import { person } from "./person";

test("a photo and a PDF of a list become its lines, and the AI suggests an item for the one in doubt", async () => {
  const service = await startService();
  onTestFinished(() => service.stop());
  const app = await startApp({ signedIn: service });
  const { keyboard, panel, shows, pressButton } = person(app);
  const page = await panel();
  const box = page.getByLabel("Cabinet list", { exact: true });
  const read = async (name: string, mimeType: string, bytes: Uint8Array, lines: readonly string[]) => {
    // The answer has to be waiting before the file is chosen, because choosing the file starts the
    // reading.
    service.zoho.of(ServiceAI).toSay.push({ text: JSON.stringify({ lines, note: null }) });
    await page.getByLabel("List pictures").setInputFiles({ name, mimeType, buffer: Buffer.from(bytes) });
  };

  await keyboard.press("Control+Alt+KeyV");
  await box.and(page.locator(":focus")).waitFor();
  await read("list.jpg", "image/jpeg", Buffer.from(PICTURES["image/jpeg"], "base64"), ["2 B30_WS"]);
  await shows("Quorvel's AI read 1 line from the picture. Check it against the picture before matching.");
  // The capital extension and the missing MIME type must not keep the file from being taken as a
  // PDF. Its first page is blank, so the message names page 2.
  await read("LIST.PDF", "", await listPdf(blank, oneLine), ["B20"]);
  await shows("Quorvel's AI read 1 line from page 2 of the PDF. Page 1 was blank, so it wasn't sent.");
  // The second file's line goes below the first one's, so nothing read or typed before is lost.
  expect(await box.inputValue()).toBe("2 B30_WS\nB20\n");

  await keyboard.press("Control+Enter");
  await shows("Pick or leave out 1 line");
  // The list must be marked as read before the AI is asked about what is left over.
  await page.locator(".pasted-list:not([data-unread])").waitFor();
  await pressButton("Ask Quorvel's AI about 1 line");
  await shows("Quorvel's AI suggested items for 1 of 1 line.");
  await shows("Add 2 items to the quote");
  // One request for the photo, one for the PDF and one for the suggestion: the blank page cost
  // none.
  expect(service.askedOf(ASSISTANT)).toHaveLength(3);
});
