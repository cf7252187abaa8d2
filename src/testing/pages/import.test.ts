import { expect, test } from "vitest";
import { MAX_PICTURE_BYTES } from "../../core/quotePicture/quoteChunk";
import { SMALLEST } from "../shot";
import { barriers } from "./accessibility";
import { askForImport, dropFile } from "./importStates";
import { pagesForTests } from "./pagesForTests";
import { composing } from "./panelStates";

const pages = pagesForTests();
const state = composing();

function late<Answer>() {
  let resolve: (answer: Answer) => void = () => {};
  const promise = new Promise<Answer>(done => {
    resolve = done;
  });
  return { promise, resolve };
}

/** Each request gets the next of its answers, and is noted with its first argument. */
async function panel(answers: Record<string, unknown[]>, first = state) {
  const asked: unknown[][] = [];
  const answer = (name: string, argument: unknown) => {
    if (name in answers) asked.push([name, argument]);
    return answers[name]?.shift() ?? null;
  };
  const open = await pages.open("panel", first, { answer, viewport: SMALLEST });
  const { page } = open;
  return { ...open, asked, sheet: page.getByRole("dialog"), box: page.getByLabel("Copied quote text") };
}

test("each wish opens it once, holds the panel's keys from then on, and it goes with the composer", async () => {
  const clipboard = late<string>();
  const before = { ...state, importRequest: 3 };
  const { page, push, asked, sheet, box, lastReport } = await panel({ readClipboard: [clipboard.promise, ""] }, before);
  await push(before);
  expect(asked).toEqual([]);
  await push({ ...state, importRequest: 4 });
  await expect.poll(lastReport).toMatchObject({ modal: true });
  clipboard.resolve("Quote");
  expect(await box.inputValue()).toBe("Quote");
  expect(await barriers(page)).toEqual([]);
  await push({ ...state, importRequest: 5 });
  await push({ ...state, importRequest: 5, quote: null });
  await sheet.waitFor({ state: "detached" });
  await push({ ...state, importRequest: 5 });
  expect(asked).toHaveLength(1);
  await askForImport(page, state, 6);
  expect(await box.inputValue()).toBe("");
  await page.keyboard.press("Escape");
  await expect.poll(lastReport).toMatchObject({ modal: false });
});

test("a blank text isn't sent, a refusal stays until one types, and two presses import once", async () => {
  const imported = late<null>();
  const answers = { readClipboard: [" \n"], importQuoteText: ["No quote.", imported.promise] };
  const { page, asked, sheet, intents } = await panel(answers);
  await askForImport(page, state);
  await page.keyboard.press("Control+Enter");
  await page.keyboard.press("Control+KeyA");
  await page.keyboard.type("Q");
  await page.keyboard.press("Control+Enter");
  await sheet.getByText("No quote.").waitFor();
  await page.keyboard.type("T");
  await sheet.getByRole("alert").waitFor({ state: "detached" });
  await page.keyboard.press("Control+Enter");
  await page.keyboard.press("Control+Enter");
  imported.resolve(null);
  await sheet.waitFor({ state: "detached" });
  expect(asked.slice(1)).toEqual([
    ["importQuoteText", "Q"],
    ["importQuoteText", "QT"],
  ]);
  expect(await intents()).toEqual([]);
});

test("a file that is refused leaves the picture before it, and the text waits behind both", async () => {
  const { page, asked, sheet, box } = await panel({
    readClipboard: ["Typed"],
    readQuotePicture: [{ quote: "first", summary: "Quote QT-1" }, { error: "No picture." }],
    importQuotePicture: ["Wait."],
  });
  await askForImport(page, state);
  for (const [size, shown] of [
    [1, "Quote QT-1"],
    [MAX_PICTURE_BYTES + 1, "This picture is too large to be a quote picture."],
    [1, "No picture."],
  ] as const) {
    await dropFile(page, size);
    await sheet.getByText(shown).waitFor();
  }
  await page.keyboard.press("Control+Enter");
  await sheet.getByText("Wait.").waitFor();
  expect(asked.at(-1)).toEqual(["importQuotePicture", "first"]);
  await sheet.getByRole("button", { name: "Use text instead" }).press("Enter");
  await box.and(page.locator(":focus")).waitFor();
  expect(await box.inputValue()).toBe("Typed");
});

test("a huge text never gets into the box, from the clipboard at the opening or pasted later", async () => {
  const huge = "row\n".repeat(50_000);
  const { page, sheet, box } = await panel({ readClipboard: [huge] });
  const refusal = sheet.getByText("This text is too long to be a quote.");
  await askForImport(page, state);
  await refusal.waitFor();
  await page.keyboard.type("Q");
  await page.context().grantPermissions(["clipboard-write"]);
  await page.evaluate(text => navigator.clipboard.writeText(text), huge);
  await page.keyboard.press("Control+KeyV");
  await refusal.waitFor();
  expect(await box.inputValue()).toBe("Q");
});
