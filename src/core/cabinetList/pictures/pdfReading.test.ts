import { expect, test } from "vitest";
import type { Assistant } from "../../plandrel/assistant";
import { PlandrelError } from "../../plandrel/plandrelError";
import { CancellationError } from "../../values/errors";
import { LARGEST_PICTURE, type ListPdf } from "./listPicture";
import { hasFailed, type ListPdfReading, pdfLines, readListPdf } from "./pdfReading";
import { listPdfSummary } from "./pictureSummary";

const TOO_LONG = new PlandrelError("refused", "The answer was too long. Try asking for less at once.");
const FAINT = "Some text is faint.";

function pdf(numbers: readonly number[], changes: Partial<ListPdf> = {}): ListPdf {
  const pages = numbers.map(page => ({ page, image: { mediaType: "image/jpeg", data: `${page}` } }));
  return { pages, pageCount: numbers.length, blank: [], ...changes };
}

function answer(lines: number, note: string | null = null): string {
  return JSON.stringify({ lines: Array.from({ length: lines }, (_, place) => `B${place}`), note });
}

/** Reads a PDF with these AI responses in order. The user cancels if pages are left after the last response. */
async function read(wanted: ListPdf, answers: readonly (string | Error)[]) {
  const controller = new AbortController();
  const asked: string[] = [];
  const assistant: Assistant = {
    name: "Quorvel's AI",
    async ask({ image }) {
      const next = answers[asked.push(image?.data ?? "") - 1];
      if (next === undefined) controller.abort();
      if (typeof next !== "string") throw next ?? new Error("The connection was closed.");
      return next;
    },
  };
  let soFar: ListPdfReading | null = null;
  const reading = await readListPdf(
    wanted,
    "",
    assistant,
    controller.signal,
    (_, ifStopped) => (soFar = ifStopped),
  ).catch(error => error);
  const isStopped = reading instanceof CancellationError;
  return { asked: asked.join(), reading: (isStopped ? soFar : reading) as ListPdfReading, isStopped };
}

test.each<{
  what: string;
  pdf: ListPdf;
  answers: readonly (string | Error)[];
  lines: number;
  failed?: boolean;
  summary: string;
}>([
  {
    what: "of 12 pages, some blank or without a list",
    pdf: pdf([1, 2, 3, 5, 6, 8, 9, 10], { pageCount: 12, blank: [4, 7] }),
    answers: [answer(2, FAINT), answer(0), answer(2, FAINT), ...[2, 2, 2, 2, 2].map(lines => answer(lines))],
    lines: 14,
    summary: `Quorvel's AI read 14 lines from pages 1, 3, 5, 6, 8, 9, and 10 of the PDF. Page 2 had no list on it. Pages 1 and 3: Some text is faint. Pages 4 and 7 were blank, so they weren't sent. The PDF has 12 pages; only the first 10 were read. Check them against the PDF before matching.`,
  },
  {
    what: "stopped while page 3 is read",
    pdf: pdf([1, 2, 3, 4]),
    answers: [answer(4), answer(2)],
    lines: 6,
    summary: `Stopped before page 3. Quorvel's AI read 6 lines from pages 1 and 2 of the PDF. The lines from the pages already read are kept. Check them against the PDF before matching.`,
  },
  {
    what: "refused at page 2",
    pdf: pdf([1, 2, 3]),
    answers: [answer(4), TOO_LONG],
    lines: 4,
    failed: true,
    summary: `Page 2 couldn't be read: The answer was too long. Try asking for less at once. Quorvel's AI read 4 lines from page 1 of the PDF. The lines from the pages already read are kept. Check them against the PDF before matching.`,
  },
  {
    what: "whose first page is too large, of 12",
    pdf: {
      pages: [{ page: 2, image: { mediaType: "image/jpeg", data: "A".repeat(LARGEST_PICTURE + 1) } }],
      ...{ pageCount: 12, blank: [1] },
    },
    answers: [],
    lines: 0,
    failed: true,
    summary: `Page 2 couldn't be read: That picture is too large to send. Try a screenshot of the list instead. Page 1 was blank, so it wasn't sent. The PDF has 12 pages; only the first 10 are read.`,
  },
  {
    what: "without a list",
    pdf: pdf([1, 2]),
    answers: [answer(0), answer(0, "a floor plan")],
    lines: 0,
    failed: true,
    summary: "Quorvel's AI didn't find a cabinet list in the PDF. Page 2: A floor plan.",
  },
  {
    what: "of one line, with an error that says nothing",
    pdf: pdf([1, 2]),
    answers: [answer(1), new Error()],
    lines: 1,
    failed: true,
    summary: `Page 2 couldn't be read: Quorvel's AI couldn't read it. Try again. Quorvel's AI read 1 line from page 1 of the PDF. The lines from the pages already read are kept. Check it against the PDF before matching.`,
  },
  {
    what: "that is 12 pictures, one without a list and one unsure",
    pdf: pdf([1, 2, 3, 4], { pageCount: 12, arePictures: true }),
    answers: [answer(2), answer(0), answer(1, FAINT), answer(1)],
    lines: 4,
    summary: `Quorvel's AI read 4 lines from pictures 1, 3, and 4. Picture 2 had no list on it. Picture 3: Some text is faint. There are 12 pictures; only the first 10 were read. Check them against the pictures before matching.`,
  },
  {
    what: "that is three pictures, refused at the second",
    pdf: pdf([1, 2, 3], { arePictures: true }),
    answers: [answer(4), TOO_LONG],
    lines: 4,
    failed: true,
    summary: `Picture 2 couldn't be read: The answer was too long. Try asking for less at once. Quorvel's AI read 4 lines from picture 1. The lines from the pictures already read are kept. Check them against the pictures before matching.`,
  },
])("a PDF $what", async ({ pdf, answers, lines, failed = false, summary }) => {
  const { reading } = await read(pdf, answers);
  expect(listPdfSummary(reading, pdf, "Quorvel's AI")).toBe(summary);
  expect([pdfLines(reading).length, hasFailed(reading)]).toEqual([lines, failed]);
});

test("no page is sent after a stop, a failure or the end of the sign-in", async () => {
  expect(await read(pdf([1, 2, 3]), [answer(1)])).toMatchObject({ asked: "1,2", isStopped: true });
  expect(await read(pdf([1, 2, 3]), [TOO_LONG])).toMatchObject({ asked: "1", isStopped: false });
  expect(await read(pdf([1, 2, 3]), [new CancellationError()])).toMatchObject({ asked: "1", isStopped: true });
});
