/*
 * Runs the preparation of list pictures in a real browser page and checks what would be sent:
 * sizes, colours, progress lines, problems and surfaces left unfreed. Most tests go through
 * `read`, which hands a file to `listPictures.read` in the page and gets back a plain description;
 * some drive a `ListPictureSender` themselves to stop it midway. Tests that replace the clock or
 * intercept requests open a page of their own, while the others share one. As the count of held
 * surfaces covers the whole life of a page, a test on the shared page has to free what it creates.
 */
import { PDFDocument } from "pdf-lib";
import type { Page } from "playwright-core";
import { expect, test } from "vitest";
import { ascii } from "../../../core/values/bytes";
import { CROWDED_SVG, endlessPdf, endlessPicture } from "../../records/hostileFiles";
import { cornerColour, invoicePdf, lockedPdf } from "../../records/pdfs";
import { pagesForTests, sharedPage } from "../pagesForTests";
import { blank, both, eastern, listPdf, narrow, oneLine, PICTURES, scan, specks } from "./listFiles";
import type { ListPictures, Place } from "./listPictures";

const pages = pagesForTests();

declare const listPictures: ListPictures;

/**
 * Shared by all tests that don't change the page, so that the PDF reader is loaded only once. Not affected by fake
 * clocks of other pages.
 */
const shared = sharedPage("list/listPictures", null, { bypassCSP: false, deviceScaleFactor: 1.5 });

/**
 * For tests that install a fake clock or a route, which would otherwise disturb the tests on the
 * shared page.
 */
async function openPage(): Promise<Page> {
  return (await pages.open("list/listPictures", null, { bypassCSP: false })).page;
}

/** Prepares a file in the page. `held` counts the canvases and pictures that weren't freed afterwards. */
function read(page: Page, type: string, data: Uint8Array, places: readonly Place[] = []) {
  // The name ends in “.PDF” whatever the type is, so a PDF given with an empty type can still be
  // known by its name. The arguments travel as one tuple because `evaluate` passes a single value.
  return page.evaluate(
    ([type, data, places]) => listPictures.read(new File([data as BlobPart], "List.PDF", { type }), places),
    [type, data, places] as const,
  );
}

/**
 * Lossy formats shift colours a little, so each channel may be off by less than 8.
 */
const isNear = (colour: readonly number[]) =>
  colour.map(part => expect.toSatisfy((is: number) => Math.abs(is - part) < 8));
const WHITE = isNear([255, 255, 255]);

test("every kind of picture is sent on white and the right way up", async () => {
  const { page } = await shared();
  for (const [type, data] of Object.entries(PICTURES)) {
    // One point in the red left half and one in the right half, which is transparent in some
    // formats and must come out white. The JPEG, stored rotated, shows its colours there only if
    // it was turned upright.
    const made = await read(page, type, ascii(atob(data)), [
      [1, 4],
      [14, 4],
    ]);
    // `type` is compared too, so that a failure names the format.
    expect({ type, ...made }).toEqual({
      type,
      pictures: [{ size: [16, 8], colours: [isNear([255, 0, 0]), WHITE] }],
      lines: ["Preparing the picture…"],
      pdf: null,
      problem: null,
      held: 0,
    });
  }
});

test("a picture that could stop the page isn't opened", async () => {
  const { page } = await shared();
  // The second entry is an SVG that claims to be a PNG: a wrong type must not get it opened
  // either.
  for (const [type, data] of [
    ["image/svg+xml", ascii(CROWDED_SVG)],
    ["image/png", ascii(CROWDED_SVG)],
    ["image/png", endlessPicture()],
  ] as const) {
    const { problem } = await read(page, type, data);
    expect(problem).toBe("Tessan couldn't open that picture. Try a PNG or JPEG, or a screenshot of it.");
  }
});

test("a photo of 48 megapixels is made small and keeps its fine lines", async () => {
  const { page } = await shared();
  const { pictures } = await page.evaluate(async () => {
    // Black stripes 2 px wide with gaps of 2 px. The long side shrinks from 8064 to 1568, by about
    // 5.1, so one pixel of the result covers more than a whole stripe and gap.
    const photo = new OffscreenCanvas(8064, 6048);
    const pen = photo.getContext("2d");
    for (let x = 0; x < photo.width; x += 4) pen?.fillRect(x, 0, 2, photo.height);
    const file = new File([await photo.convertToBlob()], "Photo");
    // The page notes this canvas as well. Left at its width, it would count as held in later tests
    // on the shared page.
    photo.width = 0;
    return listPictures.read(file, [
      [100, 50],
      [101, 50],
      [102, 50],
      [103, 50],
      [104, 50],
    ]);
  });
  // Stripes and white gaps of equal width average to about 127. A reduction that merely picks
  // single pixels would give black or white at some of the five neighbouring points.
  const grey = Array(3).fill(expect.toSatisfy((part: number) => part > 90 && part < 165));
  expect(pictures).toEqual([{ size: [1568, 1176], colours: Array(5).fill(grey) }]);
});

/** Sends a picture of random noise, and returns its width after preparation. More colours make a larger JPEG. */
function sentNoise(page: Page, side: number, shades: number, step: number) {
  return page.evaluate(
    async ([side, shades, step]) => {
      // A small random tile is repeated over the whole surface, which saves filling millions of
      // pixels one by one.
      const noise = new ImageData(64, 64);
      noise.data.forEach((_, at, data) => {
        // Every fourth byte is the opacity and stays full. The others take one of `shades` values,
        // `step` apart: 2 shades with step 255 give just 0 or 255, the strongest contrast.
        data[at] = at % 4 === 3 ? 255 : Math.floor(Math.random() * shades) * step;
      });
      const tile = new OffscreenCanvas(64, 64);
      tile.getContext("2d")?.putImageData(noise, 0, 0);
      const surface = new OffscreenCanvas(side, side);
      const pen = surface.getContext("2d");
      if (pen) pen.fillStyle = pen.createPattern(tile, "repeat") ?? "";
      pen?.fillRect(0, 0, side, side);
      const file = new File([await surface.convertToBlob()], "Noise");
      // Frees the canvases made here, which the page would otherwise go on counting as held.
      for (const drawn of [tile, surface]) drawn.width = 0;
      const { pictures, problem } = await listPictures.read(file);
      // Returns the message instead of a width when the picture was refused.
      return problem ?? pictures[0]?.size[0];
    },
    [side, shades, step] as const,
  );
}

test("a picture gets coarser and smaller until it can be sent", async () => {
  const { page } = await shared();
  // Rising noise forces smaller widths: 1568, then 1280, then 1024. The last case starts at 1024
  // with the harshest noise and is refused.
  expect(await sentNoise(page, 1568, 60, 1)).toBe(1568);
  expect(await sentNoise(page, 1568, 120, 1)).toBe(1280);
  expect(await sentNoise(page, 1568, 256, 1)).toBe(1024);
  expect(await sentNoise(page, 1024, 2, 255)).toBe(
    "That picture is too large to send. Try a screenshot of the list instead.",
  );
});

test("the first ten pages of a PDF are drawn, and the blank ones left out", async () => {
  const { page } = await shared();
  // Twelve pages, of which 11 and 12 are beyond the limit of ten. Page 3 has one speck of 64
  // pixels and still counts as blank, while the two specks on page 4, 128 pixels, are enough to
  // keep it.
  const pdf = await listPdf(oneLine, blank, specks(1), specks(2), ...Array(8).fill(narrow(oneLine)));
  const { lines, ...made } = await read(page, "", pdf);
  expect(made).toMatchObject({
    pdf: { pageCount: 12, blank: [2, 3], pages: [1, 4, 5, 6, 7, 8, 9, 10] },
    problem: null,
    held: 0,
  });
  // The height of 792 points becomes 1568 px, so the width is 612 × 1568 / 792, rounded to 1212.
  expect(made.pictures[0]?.size).toEqual([1212, 1568]);
  expect(lines).toEqual([
    "Opening the PDF…",
    ...Array.from({ length: 10 }, (_, index) => `Preparing page ${index + 1} of 10…`),
  ]);
});

test.each([
  { where: "in the worker", isAnswering: true },
  { where: "in the page, where the worker never answers", isAnswering: false },
])("scans are decoded $where", async ({ isAnswering }) => {
  const page = isAnswering ? (await shared()).page : await openPage();
  if (!isAnswering) {
    // The clock has to be in place before the PDF is read, so that the route below can move it.
    await page.clock.install();
    await page.route(
      "**/pdf.worker*",
      async route => {
        // The worker's script loads but does nothing, so no answer comes. Moving the clock on by 5
        // seconds ends the wait for it without the test waiting that long.
        await route.fulfill({ contentType: "text/javascript", body: "" });
        await page.clock.fastForward(5_000);
      },
      { times: 1 },
    );
  }
  const pdf = await PDFDocument.load(await invoicePdf(2));
  // The scan becomes the third page, after two invoice pages that have a colour in their corner.
  scan("JBIG2Decode")(pdf.addPage([612, 792]));
  // Pages are 1212 px wide, so the points lie 20 px from the left and right edges. On the scan
  // these fall into the white and the black half.
  const { pictures, problem } = await read(page, "application/pdf", await pdf.save(), [
    [20, 20],
    [1192, 20],
  ]);
  expect(problem).toBe(null);
  expect(pictures.map(({ colours }) => colours[1])).toEqual([cornerColour(0), cornerColour(1), [0, 0, 0]].map(isNear));
  expect(pictures[2]?.colours[0]).toEqual(WHITE);
});

test("a PDF is drawn in a hidden page too, whose timeouts hardly come", async () => {
  const page = await openPage();
  await page.clock.install({ time: 0 });
  // From here on no timer of the page fires, so drawing that waits for a timeout would never
  // finish.
  await page.clock.pauseAt(1_000);
  const { pictures, problem } = await read(page, "application/pdf", await invoicePdf(2));
  expect([pictures.length, problem]).toEqual([2, null]);
});

test("text in a font of the Far East is drawn, though the PDF has neither the font nor its character map", async () => {
  const { page } = await shared();
  const pdf = await listPdf(eastern("90ms-RKSJ-H", "Japan1"), eastern("GBK-EUC-H", "GB1"));
  // Pages without visible marks would be listed in `blank`, so an empty list shows that the
  // letters were drawn.
  expect(await read(page, "application/pdf", pdf)).toMatchObject({ pdf: { pages: [1, 2], blank: [] }, problem: null });
});

test("what can't be read is told, and what couldn't be loaded is tried again", async () => {
  const page = await openPage();
  // Fails the first load of the PDF reader and no later one. The first two rows below depend on
  // that order: the same PDF is refused, then read.
  await page.route("**/readListPdf*", route => route.abort(), { times: 1 });
  const list = await listPdf(oneLine);
  const [png, pdf] = ["image/png", "application/pdf"] as const;
  const undrawn = "Tessan couldn't draw page 1 of that PDF. Try a screenshot of the list instead.";
  for (const [type, data, problem] of [
    [pdf, list, "Tessan couldn't load its PDF reader. Try a screenshot of the list instead."],
    [pdf, list, null],
    [
      pdf,
      await lockedPdf(),
      "That PDF is locked with a password. Open it, save or print a copy without the password, and read that, or take a screenshot of the list.",
    ],
    [
      pdf,
      list.subarray(0, 300),
      "Tessan couldn't open that PDF. It may be damaged; try a screenshot of the list instead.",
    ],
    [
      pdf,
      await listPdf(blank, blank),
      "Tessan found nothing on the pages of that PDF. Try a screenshot of the list instead.",
    ],
    [
      pdf,
      await listPdf(oneLine, scan("JPXDecode")),
      "Tessan couldn't draw page 2 of that PDF. Try a screenshot of the list instead.",
    ],
    [pdf, await listPdf(both(oneLine, scan("JPXDecode"))), undrawn],
    [pdf, await listPdf(both(oneLine, eastern("Unknown-H", "Japan1"))), undrawn],
    [png, list, "Tessan couldn't open that picture. Try a PNG or JPEG, or a screenshot of it."],
    ["text/plain", list, "That isn't a picture or a PDF. Choose a PNG, JPEG, or PDF of the list."],
  ] as const) {
    // `slice` gives each file its own buffer, as the damaged PDF is just a 300-byte view into the
    // whole one. `held` must be 0 after failures too.
    expect(await read(page, type, data.slice())).toMatchObject({ problem, held: 0 });
  }
});

test("what is dropped ends without a word, and the next file can follow at once", async () => {
  const { page } = await shared();
  const outcome = await page.evaluate(
    async data => {
      const said: string[] = [];
      const sender = new listPictures.ListPictureSender();
      const senders = { picture: () => said.push("a picture"), pdf: () => said.push("a PDF") };
      const file = new File([data as BlobPart], "List.pdf");
      // Dropped at the second of three pages: no third line follows, neither sender is called, and
      // the promise still resolves.
      await sender.readFiles([file], senders, line => {
        said.push(line);
        if (line.includes("2 of")) sender.drop();
      });
      // The second reading starts while the dropped first one is still winding down. When the
      // first ends, `isPreparing` must still be true, since it then speaks for the second.
      const first = sender.readFiles([file], senders, () => {});
      sender.drop();
      const second = sender.readFiles([file], senders, () => {});
      await first;
      said.push(`preparing: ${sender.isPreparing}`);
      await second;
      return [...said, `preparing: ${sender.isPreparing}`, `held: ${listPictures.held()}`];
    },
    await listPdf(oneLine, oneLine, oneLine),
  );
  expect(outcome).toEqual([
    "Opening the PDF…",
    "Preparing page 1 of 3…",
    "Preparing page 2 of 3…",
    "preparing: true",
    "a PDF",
    "preparing: false",
    "held: 0",
  ]);
});

test("a PDF that never ends holds up no other, and a stop ends it", async () => {
  const { page } = await shared();
  const isPreparing = await page.evaluate(
    async ([endless, list]) => {
      const sender = new listPictures.ListPictureSender();
      // Resolves when the reading of the endless PDF ends, which takes `drop`. That is called only
      // after another PDF was read in the meantime, so if either part fails, the test runs into
      // its timeout.
      const stopped = new Promise<void>(done => {
        const file = new File([endless as BlobPart], "Endless.pdf");
        const reading = sender.readFiles([file], { picture: () => {}, pdf: () => {} }, async line => {
          if (!line.includes("1 of")) return;
          const { pdf } = await listPictures.read(new File([list as BlobPart], "List.pdf"));
          if (pdf) sender.drop();
        });
        void reading.then(done);
      });
      await stopped;
      return sender.isPreparing;
    },
    [await endlessPdf(), await listPdf(oneLine)] as const,
  );
  expect(isPreparing).toBe(false);
  // Polled, since surfaces may be freed a little after the reading has ended.
  await expect.poll(() => page.evaluate(() => listPictures.held())).toBe(0);
  await expect.poll(() => page.workers().length).toBe(1); // Only the worker for the next PDF is left.
});

test("of files that came together all pictures are read in order, or one PDF, and the others are known", async () => {
  const { page } = await shared();
  // The first entry of a clear kind decides: pictures before a PDF leave the PDF out, and the
  // reverse. A file without type or known ending, such as “photo”, is taken only if nothing better
  // came. “notes.pdf” is taken for its ending despite its type.
  const found = await page.evaluate(() => {
    const named = (files: readonly File[]) => files.map(({ name }) => name).join();
    return [
      { "IMG_10.jpg": "image/jpeg", "list.xlsx": "application/zip", "IMG_9.jpg": "image/jpeg", "plan.pdf": "" },
      { "plan.pdf": "application/pdf", "IMG_9.jpg": "image/jpeg", "more.pdf": "application/pdf" },
      { "notes.txt": "text/plain", photo: "", "LIST.PDF": "" },
      { "notes.txt": "text/plain", photo: "" },
      { "notes.pdf": "text/plain" },
    ].map(files => {
      // The files are empty, so the choice rests on name and type alone.
      const { taken, leftOut } = listPictures.listFiles(
        Object.entries(files).map(([name, type]) => new File([], name, { type })),
      );
      return `${named(taken)} not ${named(leftOut)}`;
    });
  });
  // IMG_9 comes before IMG_10, as numbers in names are compared by value and not letter by letter.
  expect(found).toEqual([
    "IMG_9.jpg,IMG_10.jpg not list.xlsx,plan.pdf",
    "plan.pdf not IMG_9.jpg,more.pdf",
    "LIST.PDF not notes.txt,photo",
    "photo not notes.txt",
    "notes.pdf not ",
  ]);
});

test("several pictures are sent like the pages of one PDF, and one that can't be opened is named", async () => {
  const { page } = await shared();
  // Sends `count` good pictures and one more. An empty `last` gives that one the same good bytes,
  // though it is called HEIC; “x” makes it unreadable.
  const read = (count: number, last: string) =>
    page.evaluate(
      ([png, count, last]) => {
        const bytes = Uint8Array.from(atob(png), letter => letter.charCodeAt(0));
        const photos = Array.from({ length: count }, (_, place) => new File([bytes], `${place}.png`));
        return listPictures.read([...photos, new File([last || bytes], "last.heic", { type: "image/heic" })]);
      },
      [PICTURES["image/png"], count, last] as const,
    );
  expect(await read(2, "")).toMatchObject({
    pdf: { pageCount: 3, pages: [1, 2, 3], blank: [], arePictures: true },
    lines: ["Preparing picture 1 of 3…", "Preparing picture 2 of 3…", "Preparing picture 3 of 3…"],
    ...{ problem: null, held: 0 },
  });
  // Twelve pictures are counted but ten read, the same limit as for PDF pages.
  expect(await read(11, "")).toMatchObject({ pdf: { pageCount: 12, pages: [1, 2, 3, 4, 5, 6, 7, 8, 9, 10] } });
  expect(await read(1, "x")).toMatchObject({
    pdf: null,
    problem: "“last.heic”: Tessan couldn't open that picture. Try a PNG or JPEG, or a screenshot of it.",
  });
});
