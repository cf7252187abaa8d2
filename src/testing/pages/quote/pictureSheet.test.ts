/*
 * Tests the sheet that shows a quote as a picture, from the request for it to copying, saving,
 * dragging and closing. making() opens the panel, answers the sheet's requests from a queue of
 * sources and logs those about pictures in asked. Most checks compare that log, which also proves
 * what was not asked for. The later tests hold a picture back with an unresolved promise, so that
 * keys can be pressed while it is being made.
 */
import { expect, test } from "vitest";
import { STALE_PICTURE_NUMBER } from "../../../core/quotePicture/picture";
import { seen } from "../../computer/seen";
import { LARGE_TEXT, SMALLEST } from "../../shot";
import { PICTURES } from "../../states/pictureSources";
import { barriers } from "../accessibility";
import { onePageForTests } from "../onePage";
import { spilling } from "../sight";
import { askingForPicture, keepingPages } from "./pictureSheets";

const pages = onePageForTests();
const SAVED = { text: "Saved 3 pages", isProblem: false };

/**
 * The null photo of B30_WS is the "1 item" in the sheet's message about missing photos.
 */
function lackingPhotos() {
  return { ...PICTURES.bare(), photos: { B30_WS: null } };
}

/** Opens the sheet with a quote's picture. Each source answers one request for a picture. */
async function making(...sources: (() => object)[]) {
  const asked: string[] = [];
  // Sources are used up in order, so a test must pass one for each picture it expects. A further
  // request gets the "No more." error.
  const keep = keepingPages(() => sources.shift()?.() ?? { error: "No more." });
  const open = await pages.open("panel", askingForPicture(7), {
    viewport: SMALLEST,
    answer: (name, ...args) => {
      // Page requests are logged as "pages" alone, because their argument is a list of image URLs.
      // Others keep their arguments, as in "copyPicture 0", and trim() drops the space an
      // undefined argument leaves.
      if (/picture/i.test(name)) asked.push(name === "quotePicturePages" ? "pages" : [name, ...args].join(" ").trim());
      return name === "savePicture" ? SAVED : keep(name, ...args);
    },
  });
  // Focused before request 8 opens the sheet, so that there is a field to return to on closing.
  // Request 7, there from the start, asks for no picture.
  await open.page.getByLabel("Quantity of B30_WS").focus();
  await open.push(askingForPicture(8));
  const sheet = open.page.getByRole("dialog", { name: "Quote picture" });
  const hasFocus = (button: string) => sheet.locator("button:focus", { hasText: button }).waitFor();
  // Pages count from 0 here, so dragging page 2 of 3 gives [1].
  const drags = async () => (await open.messages()).flatMap(message => (message.kind === "drag" ? message.page : []));
  const pull = async (image: string) => {
    await sheet.getByAltText(image).hover();
    await open.page.mouse.down();
    // Moving in steps sends several mouse moves, as a real drag does.
    await open.page.mouse.move(40, 230, { steps: 4 });
    await open.page.mouse.up();
  };
  return { ...open, asked, sheet, hasFocus, pull, drags };
}

test("the pages are copied, saved and dragged, and Escape gives the focus back", async () => {
  const { page, sheet, asked, hasFocus, pull, drags, intents, lastReport } = await making(PICTURES.threePages);
  await hasFocus("Copy page 1 · Ctrl+C");
  expect(await lastReport()).toMatchObject({ modal: true });
  await pull("Quote picture page 2 of 3");
  await sheet.getByRole("heading").click();
  // Only three of these ask for anything: Control+c copies page 0, Control+s saves, and
  // Control+Shift+S saves the PDF. The others must add nothing to the log.
  for (const keys of [
    "Control+c",
    "Control+Shift+C",
    "Control+Alt+s",
    "Control+Enter",
    "Control+s",
    "Control+Shift+S",
  ]) {
    await page.keyboard.press(keys);
  }
  // A key that is held down repeats, and must not save a second time.
  await sheet.dispatchEvent("keydown", { code: "KeyS", ctrlKey: true, repeat: true });
  await sheet.getByRole("button", { name: "Copy page 3" }).click();
  await expect
    .poll(() => asked)
    .toEqual(["quotePicture", "pages", "copyPicture 0", "savePicture", "savePicturePdf", "copyPicture 2"]);
  await sheet.getByRole("status").getByText(SAVED.text).waitFor();
  expect(await drags()).toEqual([1]);

  await page.keyboard.press("Escape");
  await page.locator("[aria-label='Quantity of B30_WS']:focus").waitFor();
  expect(await intents()).toEqual([["closePicture"]]);
});

test("pages that the main process has closed go away, and leave the keys to the panel", async () => {
  const { push, sheet, hasFocus, lastReport } = await making(PICTURES.onePage);
  await hasFocus("Copy picture");
  // A null request takes the sheet away without any key or click in the page.
  await push(askingForPicture(null));
  await sheet.waitFor({ state: "detached" });
  await expect.poll(lastReport).toMatchObject({ modal: false });
});

test("a failure on another paper keeps the pages and their paper", async () => {
  // The second source fails, so "quotePicture a4" is followed by no "pages", and the paper choice
  // goes back to letter.
  const { sheet, asked, hasFocus } = await making(PICTURES.onePage, () => ({ error: "The quote changed." }));
  await sheet.getByLabel("Paper size").selectOption("a4");
  await sheet.getByRole("status").getByText("The quote changed.").waitFor();
  await hasFocus("Copy picture");
  expect(await sheet.getByLabel("Paper size").inputValue()).toBe("letter");
  expect(asked).toEqual(["quotePicture", "pages", "quotePicture a4"]);
});

test("stale pages go nowhere until they are made again, and the sheet fits and is accessible", async () => {
  const { page, push, sheet, asked, hasFocus, pull, drags } = await making(PICTURES.longPage, PICTURES.longPage);
  await hasFocus("Copy picture");
  expect([...(await barriers(page)), ...(await spilling(page))]).toEqual([]);
  // The request number stays 8, so this marks the present pages as stale and doesn't start another
  // picture.
  await push({ ...askingForPicture(8, STALE_PICTURE_NUMBER), ...LARGE_TEXT });
  expect([...(await barriers(page)), ...(await spilling(page))]).toEqual([]);
  for (const keys of ["Enter", "Control+c", "Control+s", "Control+Shift+S"]) await page.keyboard.press(keys);
  await pull("Quote picture");
  await sheet.getByRole("button", { name: "Make again" }).click();
  // The first two entries are from the opening and the last two from "Make again". The keys and
  // the drag between them left no trace.
  await expect.poll(() => asked).toEqual(["quotePicture", "pages", "quotePicture long", "pages"]);
  expect(await drags()).toEqual([]);
});

// In the second row both Enter and Control+c want the copy, yet it is made once, after the save.
test.each([
  { keys: ["Control+c"], follows: ["copyPicture 0"] },
  { keys: ["Enter", "Control+s", "Control+c"], follows: ["savePicture", "copyPicture 0"] },
])("$keys count while the picture is still being made", async ({ keys, follows }) => {
  let arrive = () => {};
  // The promise runs its callback at once, so arrive already resolves it by the time it is called
  // below.
  const slow = new Promise<object>(resolve => (arrive = () => resolve(lackingPhotos())));
  const { page, sheet, asked } = await making(() => slow);
  await seen(sheet, "Creating quote picture…").waitFor();
  for (const key of keys) await page.keyboard.press(key);
  await seen(sheet, "It is copied as soon as it's there.").waitFor();
  arrive();
  await expect.poll(() => asked).toEqual(["quotePicture", "pages", ...follows]);
  await sheet.getByRole("status").getByText("didn't send the photos of 1 item").waitFor();
});

test("a picture that is given up is never handed in, and the next one's failure is told", async () => {
  let arrive = () => {};
  const slow = new Promise<object>(resolve => (arrive = () => resolve(PICTURES.onePage())));
  const broken = () => ({ ...PICTURES.bare(), data: null });
  const { page, push, sheet, asked, hasFocus, intents } = await making(() => slow, broken);
  await seen(sheet, "Creating quote picture…").waitFor();
  await push(askingForPicture(9));
  for (const key of ["Control+c", "Enter", "Escape"]) await page.keyboard.press(key);
  // The picture arrives after Escape, when nobody waits for it. The log has no "pages", so it was
  // never handed on.
  arrive();
  await push(askingForPicture(10));
  await seen(sheet, "The quote picture could not be created.").waitFor();
  await hasFocus("OK");
  await page.keyboard.press("Enter");
  await sheet.waitFor({ state: "detached" });
  // Requests 8, 9 and 10 lead to only two calls, one for each source.
  expect(asked).toEqual(Array(2).fill("quotePicture"));
  const sent = [...Array(2).fill(["awaitPictureCopy"]), ...Array(2).fill(["closePicture"])]; // Once for Ctrl+C, and once for Enter
  expect(await intents()).toEqual(sent);
});
