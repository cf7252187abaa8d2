/*
 * Shows PDFs in the panel's sheet and reads the outcome from canvases, focus, intents and print
 * requests. `panel` opens a page that takes its PDFs from a queue and has every print request
 * recorded and refused. A test then calls `show`, waits for a page with `reach` or for a message,
 * and acts; `close` ends the visit so that the next `show` starts another. Tests that block one of
 * the viewer's own files use `newPages`, while the rest share `pages`.
 */
import type { Page } from "playwright-core";
import { expect, test } from "vitest";
import { PDF_CHANGED, type PdfAnswer, type PdfSheetState, type PrintedPage } from "../../../core/pdf/pdfView";
import { viewOf } from "../../../core/values/bytes";
import { endlessPdf } from "../../records/hostileFiles";
import { cornerColour, INVOICE_SHEET, invoicePdf, lockedPdf } from "../../records/pdfs";
import { LARGE_TEXT, SMALLEST } from "../../shot";
import { panelShowing } from "../../states/panelStates";
import { barriers } from "../accessibility";
import { onePageForTests } from "../onePage";
import type { OpenOptions } from "../pages";
import { pagesForTests } from "../pagesForTests";
import { spilling } from "../sight";

/**
 * The page's content security policy stays in force, so that the viewer is tested under the limits
 * it has to work within.
 */
const pages = onePageForTests({ bypassCSP: false });
/** Separate pages, for tests that need to load the PDF viewer again. */
const newPages = pagesForTests();
const PANEL = panelShowing();

/** Opens the panel, and returns what a test needs to show PDFs. Each PDF answers one request. */
async function panel(pdfs: readonly (PdfAnswer | Promise<PdfAnswer>)[], options: OpenOptions = {}, from = pages) {
  // A copy, because `shift` below empties the queue and the caller's list must stay whole.
  const waiting = [...pdfs];
  const printed: (readonly [title: string, pages: readonly PrintedPage[]])[] = [];
  const open = await from.open("panel", PANEL, {
    bypassCSP: false,
    // Every request other than `readPdf` is taken for printing. It always ends in the same problem
    // message, which gives tests something to wait for once `printed` has its entry.
    answer: (name, ...args) => {
      if (name === "readPdf") return waiting.shift();
      printed.push(args as [string, PrintedPage[]]);
      return "Could not print. The printer is out of paper.";
    },
    ...options,
  });
  const forbidden: string[] = [];
  // The browser reports what its policy blocks on the console. Tests that expect nothing blocked
  // compare `forbidden` with an empty list.
  open.page.on("console", message => {
    if (/content.security.policy/i.test(message.text())) forbidden.push(message.text());
  });
  const sheet = open.page.getByRole("dialog", { name: "Invoice INV-00042" });
  return {
    ...{ ...open, sheet, printed, forbidden },
    // Later spreads win: `pdf` changes single fields of the usual sheet, and `state` can replace
    // anything in the panel, even the sheet.
    show: (pdf: Partial<PdfSheetState> = {}, state: object = {}) =>
      open.push({ ...PANEL, pdf: { ...INVOICE_SHEET, ...pdf }, ...state }),
    async close() {
      await open.page.keyboard.press("Escape");
      // Escape only sends an intent. The sheet goes away when a state without a PDF is pushed, so
      // the test waits for the intent and then pushes that state itself.
      await expect.poll(async () => (await open.intents()).at(-1)).toEqual(["closePdf"]);
      await open.push(PANEL);
    },
  };
}

/**
 * Scrolls to a page and waits until it is drawn, in the given width if any. Returns its size and the colour in its
 * corner.
 */
async function reach(page: Page, number: number, width?: number) {
  // The " of" after the number keeps page 6 from matching page 60.
  const canvas = page.getByRole("img", { name: new RegExp(`^Page ${number} of`) });
  await canvas.scrollIntoViewIfNeeded();
  // A canvas with a width of 0 isn't drawn. A given width also rules out a drawing made at another
  // zoom.
  const isDrawn = (found: number) => (width ? found === width : found > 0);
  await expect.poll(() => canvas.evaluate((canvas: HTMLCanvasElement) => canvas.width)).toSatisfy(isDrawn);
  return canvas.evaluate((canvas: HTMLCanvasElement) => {
    const corner = new OffscreenCanvas(1, 1).getContext("2d", { willReadFrequently: true });
    // Shifts the picture so that the pixel 20 from the right edge and 20 from the top lands on the
    // single pixel of `corner`. For a width of 1224 the offset is -1204, so the pixel read is at
    // 1204, 20.
    corner?.drawImage(canvas, 20 - canvas.width, -20);
    const colour = corner?.getImageData(0, 0, 1, 1).data ?? [];
    return { size: [canvas.width, canvas.height], corner: [...colour].slice(0, 3) };
  });
}

/** Numbers of the drawn pages, which take memory. Counted from 1. */
function held(page: Page): Promise<readonly number[]> {
  return page.evaluate(() =>
    [...document.querySelectorAll("canvas")].flatMap((canvas, index) => (canvas.width > 0 ? index + 1 : [])),
  );
}

test("pages are drawn with their pictures, a pixel for each of the screen's, and freed when they are far", async () => {
  const { page, show, forbidden } = await panel([{ data: await invoicePdf(60) }], { deviceScaleFactor: 1.5 });
  await show();
  // Sets 100%, where a point is 96/72 of a CSS pixel. A page 612 points wide is then 816 CSS
  // pixels, and 1224 of the screen's at a scale of 1.5.
  await page.keyboard.press("Control+0");
  for (const [number, width, height] of [
    [1, 1224, 1584],
    [2, 1224, 1584],
    [3, 1224, 1584],
    [4, 1584, 1224],
    [5, 792, 1224],
    [60, 1224, 1584],
  ] as const) {
    expect(await reach(page, number, width)).toEqual({ size: [width, height], corner: cornerColour(number - 1) });
  }
  // With page 60 in sight only pages 58 to 60 may still be drawn, so page 1 and the others visited
  // have given up their memory.
  expect(Math.min(...(await held(page)))).toBeGreaterThan(57);
  expect(forbidden).toEqual([]);
});

test("each failure has its sentence, and Try again starts anew", async () => {
  const invoice = await invoicePdf(1);
  // One answer for each attempt, in the order of the sentences below. The first PDF is in order,
  // but its attempt fails because the viewer's file is blocked, and the last one serves the final
  // Try again.
  const pdfs = [
    { data: invoice },
    { data: await lockedPdf() },
    { data: invoice.subarray(0, 300) },
    { data: await invoicePdf(0) },
    { data: await invoicePdf(61) },
    { error: "Zoho sent no PDF." },
    { data: invoice },
  ];
  const { page, sheet, show } = await panel(pdfs, {}, newPages);
  // Blocks the file once only, so that the next attempt can load it.
  await page.route("**/pdfPages*", route => route.abort(), { times: 1 });
  await show();
  for (const sentence of [
    "Tessan couldn't load its PDF viewer.",
    "That PDF is locked with a password.",
    "Tessan couldn't open that PDF.",
    "Tessan couldn't read the pages of that PDF.",
    "This PDF has 61 pages, more than the 60 Tessan shows. Open it in Zoho to view or print all of it.",
    "Zoho sent no PDF.",
  ]) {
    await sheet.locator("[data-news=problem]").getByText(sentence, { exact: true }).waitFor();
    await sheet.getByRole("button", { name: "Try again" }).click();
  }
  await reach(page, 1);
});

test("where no worker starts, the page draws the PDF itself, all pictures included", async () => {
  const { page, show, forbidden } = await panel([{ data: await invoicePdf(2) }], {}, newPages);
  // The worker's file fails to load, which leaves the drawing to the page. The corner colour of
  // page 2 then shows that its picture was drawn too.
  await page.route("**/pdf.worker*", route => route.abort(), { times: 1 });
  await show();
  expect((await reach(page, 2)).corner).toEqual(cornerColour(1));
  expect(forbidden).toEqual([]);
});

test("the keys zoom and scroll from anywhere in the sheet, and Escape gives the focus back", async () => {
  const { page, sheet, show, close, printed } = await panel([{ data: await invoicePdf(3) }]);
  // The search field must have the focus before the sheet opens, since that is where Escape has to
  // bring it back.
  await page.locator(".search-field:focus").waitFor();
  await show();
  await reach(page, 1);
  // A step is about a quarter: 107% grows to 134% and then to 167%. The keys with Alt or Shift
  // must leave the zoom as it was, and `printed` staying empty shows that Control+Shift+P doesn't
  // print either.
  for (const [keys, shown] of [
    ["Control+=", "134%"],
    ["Control++", "167%"],
    ["Control+-", "134%"],
    ["Control+Alt+=", "134%"],
    ["Control+0", "100%"],
    ["Control+9", "107%"],
    ["Control+Shift+P", "107%"],
  ] as const) {
    await page.keyboard.press(keys);
    expect(await sheet.getByTitle("Actual size").innerText()).toBe(shown);
  }
  await page.locator(":focus").dispatchEvent("keydown", { code: "Digit0", key: "à", ctrlKey: true }); // Ctrl+0 on a French keyboard.
  expect(await sheet.getByTitle("Actual size").innerText()).toBe("100%");
  // With the focus on a button rather than the pages, End must still scroll to the last page.
  await sheet.getByRole("button", { name: "Print…" }).focus();
  await page.keyboard.press("End");
  await sheet.getByRole("status").getByText("Page 3 of 3").waitFor({ state: "attached" });
  await close();
  await page.locator(".search-field:focus").waitFor();
  expect(printed).toEqual([]);
});

test("what is under the pointer stays there while it is zoomed", async () => {
  const { page, sheet, show } = await panel([{ data: await invoicePdf(60) }]);
  await show();
  await reach(page, 30);
  await page.mouse.move(300, 200);
  /** Page under the pointer, and the pointer's relative position on that page. */
  const spot = () =>
    page.evaluate(() => {
      const canvas = document.elementFromPoint(300, 200);
      const { left, top, width, height } = canvas?.getBoundingClientRect() ?? new DOMRect();
      return [canvas?.ariaLabel, (300 - left) / width, (200 - top) / height];
    });
  const [name, across, down] = await spot();
  await page.keyboard.down("Control");
  // Each notch with Control held zooms in. The position is compared after "200%" shows, to two
  // decimals, because scrolling lands on whole pixels or nearly so.
  for (let notch = 0; notch < 4; notch += 1) await page.mouse.wheel(0, -100);
  await sheet.getByTitle("Actual size").getByText("200%").waitFor();
  expect(await spot()).toEqual([name, expect.closeTo(Number(across), 2), expect.closeTo(Number(down), 2)]);
});

test("every page is printed at its own size, and what goes wrong is told", async () => {
  const { page, sheet, show, printed } = await panel([{ data: await invoicePdf(6) }]);
  await show();
  await reach(page, 1);
  // The second press comes while the first is still at work, and only one entry is expected in
  // `printed`.
  for (let press = 0; press < 2; press += 1) await page.keyboard.press("Control+p");
  await sheet.locator("[data-news=problem]").getByText("Could not print. The printer is out of paper.").waitFor();
  const sizes = printed.map(([title, pages]) => [
    title,
    pages.map(({ png, width, height }) => [width, height, size(png)]),
  ]);
  // Sizes are in points, pictures in pixels at 200 per inch: 612 / 72 × 200 is 1700. The last page
  // would need 1700 × 19200, about 32.6 million pixels, so it is scaled down in both directions to
  // 1190 × 13443, just under 16 million.
  expect(sizes).toEqual([
    [
      "Invoice INV-00042.pdf",
      [
        ...Array(3).fill([612, 792, "1700 × 2200"]),
        [792, 612, "2200 × 1700"],
        [396, 612, "1100 × 1700"],
        [612, 6912, "1190 × 13443"], // limited to 16 million pixels
      ],
    ],
  ]);
});

function size(png: Uint8Array): string {
  // A PNG has its width at byte 16 and its height at byte 20, after the signature and the start of
  // its first chunk. Both are big-endian, which `getUint32` reads by default.
  return `${viewOf(png).getUint32(16)} × ${viewOf(png).getUint32(20)}`;
}

test("whoever prints before the PDF is there has it printed once it is", async () => {
  const data = await invoicePdf(1);
  let arrive = () => {};
  // The promise runs its function at once, so `arrive` is already the real one when the test calls
  // it.
  const slow = new Promise<PdfAnswer>(resolve => (arrive = () => resolve({ data })));
  const { page, sheet, show, printed } = await panel([slow]);
  await show();
  await sheet.getByText("Getting the PDF from").first().waitFor();
  await page.keyboard.press("Control+p");
  // The progress bar shows that the early key press was remembered. Only then does the PDF arrive,
  // and it must be printed without another press.
  await sheet.getByRole("progressbar", { name: "Preparing the pages" }).waitFor();
  arrive();
  await sheet.locator("[data-news=problem]").getByText("out of paper").waitFor();
  expect(printed).toHaveLength(1);
});

test("a sheet that closes while it prepares the pages prints none", async () => {
  const { page, sheet, show, close, printed } = await panel([
    { data: await invoicePdf(20) }, // Closed long before its 20 pages are prepared.
    { data: await invoicePdf(1) },
  ]);
  await show();
  await reach(page, 1);
  await page.keyboard.press("Control+p");
  await close();
  await show();
  await reach(page, 1);
  await page.keyboard.press("Control+p");
  await sheet.locator("[data-news=problem]").waitFor();
  // One print of one page: the 20 pages of the closed sheet never reached the printer, neither
  // alone nor mixed with the second PDF.
  expect(printed.map(([, pages]) => pages.length)).toEqual([1]);
});

test("once the document has changed its PDF is read anew, and none of the pages from before is printed", async () => {
  const { page, sheet, show, printed } = await panel([{ data: await invoicePdf(20) }, { data: await invoicePdf(1) }]);
  await show();
  await reach(page, 1);
  await page.keyboard.press("Control+p");
  // A new `edition` while the sheet is open makes it read the PDF again. The print under way ends
  // with `PDF_CHANGED`, and the next press prints the single page of the new PDF.
  await show({ edition: 1 });
  await sheet.locator("[data-news=problem]").getByText(PDF_CHANGED).waitFor();
  await sheet.getByRole("img", { name: "Page 1 of 1" }).waitFor();
  await page.keyboard.press("Control+p");
  await sheet.locator("[data-news=problem]").getByText("out of paper").waitFor();
  expect(printed.map(([, pages]) => pages.length)).toEqual([1]);
});

test("a PDF that never ends is over when its sheet closes, and the next one opens", async () => {
  const { page, sheet, show, close } = await panel([{ data: await endlessPdf() }, { data: await invoicePdf(1) }]);
  await show();
  // Waits only for the page's place in the sheet. `reach` would wait for a drawing, which this PDF
  // never finishes.
  await sheet.getByRole("img", { name: "Page 1 of 1" }).waitFor();
  await close();
  await show();
  expect((await reach(page, 1)).corner).toEqual(cornerColour(0));
});

test("a document is sent by the buttons, unless it can't be, and the sheet is accessible at every size", async () => {
  const { page, sheet, show, intents } = await panel([{ data: await invoicePdf(3) }, { error: "Zoho sent no PDF." }], {
    viewport: SMALLEST,
    bypassCSP: true,
  });
  await show({ sendUnavailable: "Select this document to send it." });
  await reach(page, 1);
  for (const button of await sheet.getByTitle("Select this document to send it.").all()) {
    // Sends the event directly, because `click` would wait for a button that may be disabled. The
    // intents at the end show that these clicks sent nothing.
    await button.dispatchEvent("click");
  }
  expect([...(await barriers(page)), ...(await spilling(page))]).toEqual([]);
  await show({}, LARGE_TEXT);
  for (const name of ["Email…", "Text…"]) await sheet.getByRole("button", { name }).click();
  expect([...(await barriers(page)), ...(await spilling(page))]).toEqual([]);
  expect(await intents()).toEqual([
    ["sendPdf", "email"],
    ["sendPdf", "text"],
  ]);
});
