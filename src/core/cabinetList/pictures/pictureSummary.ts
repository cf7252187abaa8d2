import { Format } from "../../values/format";
import { groupedBy } from "../../values/lists";
import { joinPresent } from "../../values/text";
import { type ListPdf, MOST_PDF_PAGES } from "./listPicture";
import { type Interruption, type ListPageReading, type ListPdfReading, pdfLines } from "./pdfReading";
import { type ListPictureReading, sentence } from "./pictureReading";

/** Formats page numbers as "1, 3, and 5". */
const LIST = new Intl.ListFormat("en-US");

export function listPictureSummary({ lines, note }: ListPictureReading, by: string): string {
  const read = `${by} read ${Format.counted(lines.length, "line")} from the picture.`;
  return joinPresent([read, note ?? "", toCheck(lines.length, "picture")], " ");
}

export function listPdfSummary(reading: ListPdfReading, pdf: ListPdf, by: string): string {
  const { pageCount, blank, arePictures = false } = pdf;
  const { pages, interruption } = reading;
  const [word, whole] = arePictures ? ["picture", "pictures"] : ["page", "PDF"];
  const named = (some: readonly ListPageReading[]) => numbered(word, ...some.map(({ page }) => page));
  const count = pdfLines(reading).length;
  const found = pages.filter(({ lines }) => lines.length > 0);
  const empty = pages.filter(({ lines }) => lines.length === 0);
  const noted = groupedBy(pages, ({ note }) => note);
  const sentences = [
    interruption && interrupted(word, interruption),
    count > 0 && `${by} read ${Format.counted(count, "line")} from ${named(found)}${arePictures ? "" : " of the PDF"}.`,
    count > 0 && interruption && `The lines from the ${word}s already read are kept.`,
    count === 0 && !interruption && `${by} didn't find a cabinet list in the ${whole}.`,
    count > 0 && empty.length > 0 && sentence(`${named(empty)} had no list on ${empty.length === 1 ? "it" : "them"}`),
    ...[...noted].map(([note, saying]) => note && sentence(`${named(saying)}: ${note}`)),
    blank.length > 0 && leftOut(blank),
    // "are read" after an interruption, because not all of these pages were.
    pageCount > MOST_PDF_PAGES &&
      `${arePictures ? "There are" : "The PDF has"} ${pageCount} ${word}s; only the first ${MOST_PDF_PAGES} ${interruption ? "are" : "were"} read.`,
    count > 0 && toCheck(count, whole),
  ];
  return sentences.filter(Boolean).join(" ");
}

function interrupted(word: string, { page, failure }: Interruption): string {
  const place = numbered(word, page);
  return failure === null ? `Stopped before ${place}.` : sentence(`${place} couldn't be read: ${failure}`);
}

function leftOut(blank: readonly number[]): string {
  const [were, they] = blank.length === 1 ? ["was", "it wasn't"] : ["were", "they weren't"];
  return sentence(`${numbered("page", ...blank)} ${were} blank, so ${they} sent`);
}

function toCheck(count: number, source: string): string {
  return `Check ${count === 1 ? "it" : "them"} against the ${source} before matching.`;
}

/** Formats page numbers as "pages 4 and 7". */
function numbered(word: string, ...numbers: readonly number[]): string {
  return `${word}${numbers.length === 1 ? "" : "s"} ${LIST.format(numbers.map(String))}`;
}
