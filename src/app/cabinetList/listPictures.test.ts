/*
 * Drives `ListPictures` through whole readings and checks the lines, message, failure flag and
 * `count` that each leaves behind. Most tests build a model with `reading()`, start a picture or
 * PDF, wait for a numbered question with `asked`, and then resolve or reject it by hand. That
 * control over timing lets a test stop, reset or restart a reading while an answer is still
 * pending. The last test uses the demo assistant instead, which answers by itself.
 */
import { expect, test } from "vitest";
import { DEMO_ASSISTANT } from "../../core/cabinetList/assist/demoAssistant";
import { catalogOf } from "../../core/catalog/catalog";
import type { Assistant } from "../../core/plandrel/assistant";
import { CancellationError } from "../../core/values/errors";
import { testModel } from "../../testing/people/models";
import { cabinets } from "../../testing/records/cabinets";
import { ListPictures } from "./listPictures";

const IMAGE = { mediaType: "image/jpeg", data: "/9j/" };
/**
 * The three pages share one image, so only the page number in `keyOf` tells them apart when read
 * pages are skipped.
 */
const PDF = { pages: [1, 2, 3].map(page => ({ page, image: IMAGE })), pageCount: 3, blank: [] };
const answer = (...lines: readonly string[]) => JSON.stringify({ lines, note: null });

/** Reads pictures with an AI whose responses the test gives by hand. */
function reading() {
  const { catalog } = testModel();
  catalog.replace(catalogOf(cabinets("B30_WS")));
  const waiting: { readonly resolve: (text: string) => void; readonly reject: (error: Error) => void }[] = [];
  const ai: Assistant = {
    name: "Quorvel's AI",
    // The abort signal is ignored, so a cancelled question stays open and the test can still
    // answer it late.
    ask: () => new Promise((resolve, reject) => waiting.push({ resolve, reject })),
  };
  const pictures = new ListPictures(
    catalog,
    () => ai,
    () => {},
  );
  // Waits until exactly `count` questions have been asked in total, counted from 1 across all
  // readings of the test, and returns the handles of the latest.
  const asked = async (count: number) => {
    await expect.poll(() => waiting.length).toBe(count);
    return waiting[count - 1] ?? Promise.reject();
  };
  const finished = () => expect.poll(() => pictures.underWay).toBeNull();
  return { pictures, asked, finished };
}

test("a picture's lines are there once, to be checked", async () => {
  const { pictures, asked, finished } = reading();
  pictures.readPicture(IMAGE);
  // Ignored, because the first call has already set `underWay`. A second reading would raise the
  // number of questions and of `count`.
  pictures.readPicture(IMAGE);
  expect(pictures.underWay).toMatchObject({ reader: "Quorvel's AI", page: null });
  (await asked(1)).resolve(answer("B30 x2", "SB36"));
  await finished();
  expect(pictures).toMatchObject({
    count: 1,
    outcome: {
      lines: ["B30 x2", "SB36"],
      message: "Quorvel's AI read 2 lines from the picture. Check them against the picture before matching.",
      isFailure: false,
    },
  });
});

test("a PDF that is stopped keeps the pages before", async () => {
  const { pictures, asked } = reading();
  pictures.readPdf(PDF, "");
  (await asked(1)).resolve(answer("B30"));
  const second = await asked(2);
  expect(pictures.underWay?.page).toEqual({ page: 2, of: 3 });
  // Applies `ifStopped` at once, which here holds page 1 only, so the expectations below need no
  // waiting.
  pictures.stop();
  second.resolve(answer("B33"));
  expect(pictures).toMatchObject({ underWay: null, count: 1, outcome: { lines: ["B30"], isFailure: false } });
  expect(pictures.outcome.message).toMatch(
    /^Stopped before page 2\. Quorvel's AI read 1 line from page 1 of the PDF\./,
  );
});

test("a page that fails is told, and the lines before it stay", async () => {
  const { pictures, asked, finished } = reading();
  pictures.readPdf(PDF, "");
  (await asked(1)).resolve(answer("B30"));
  (await asked(2)).reject(new Error("The answer was too long. Try asking for less at once."));
  await finished();
  // Lines count even when the reading failed: `finish` raises `count` whenever there are any.
  expect(pictures).toMatchObject({ count: 1, outcome: { lines: ["B30"], isFailure: true } });
  expect(pictures.outcome.message).toMatch(/^Page 2 couldn't be read: The answer was too long\./);
});

// The first reading leaves "B30" from page 1. While the list's text still contains it, only pages
// 2 and 3 are asked about. Without it, page 1 is read again, which gives three answers.
test.each([
  { written: "SB36\nB30", lines: ["B33", "B36"] },
  { written: "SB36", lines: ["B24", "B33", "B36"] },
])("a PDF that is chosen again is read on where its lines are in “$written”", async ({ written, lines }) => {
  const { pictures, asked, finished } = reading();
  pictures.readPdf(PDF, "");
  (await asked(1)).resolve(answer("B30"));
  (await asked(2)).reject(new Error("Too long."));
  await finished();
  pictures.readPdf(PDF, written);
  // The result kept here has neither lines nor `pages`, so `finish` leaves the remembered pages
  // and text alone and the next call can still skip page 1.
  pictures.stop(); // Before its first page, so that nothing was added.
  pictures.readPdf(PDF, written);
  // Questions 1 and 2 belong to the first reading, so the resumed one starts at 3. The stopped
  // reading must not have asked any.
  for (const [place, line] of lines.entries()) (await asked(3 + place)).resolve(answer(line));
  await finished();
  expect(pictures.outcome).toMatchObject({ lines, isFailure: false });
});

test("an answer after the sheet has gone changes nothing, and a sign-in that ends is no failure", async () => {
  const { pictures, asked, finished } = reading();
  pictures.readPicture(IMAGE);
  const first = await asked(1);
  // Clears `underWay` too; otherwise the next `readPicture` would be ignored.
  pictures.reset();
  pictures.readPicture(IMAGE);
  const second = await asked(2);
  first.resolve(answer("B30"));
  // A cancellation ends the reading with a null message, and `isFailure` follows from the message.
  second.reject(new CancellationError());
  await finished();
  expect(pictures).toMatchObject({ count: 0, outcome: { lines: [], message: null, isFailure: false } });
});

test("the demo reads sample lines", async () => {
  const { catalog } = testModel();
  const pictures = new ListPictures(
    catalog,
    () => DEMO_ASSISTANT,
    () => {},
  );
  pictures.readPicture(IMAGE);
  await expect.poll(() => pictures.count).toBe(1);
  expect(pictures.outcome.lines).toContain("lazy susan 36");
});
