import { Format } from "../../values/format";
import { groupedBy } from "../../values/lists";
import { joinPresent } from "../../values/text";
import { type ListPdf, MOST_PDF_PAGES } from "./listPicture";
import { type Interruption, type ListPageReading, type ListPdfReading, pdfLines } from "./pdfReading";
import { type ListPictureReading, sentence } from "./pictureReading";

/** "1, 3, and 5" */
const LIST = new Intl.ListFormat("en-US");

export function listPictureSummary({ lines, note }: ListPictureReading, by: string): string {
  const read = `${by} read ${Format.counted(lines.length, "line")} from the picture.`;
  return joinPresent([read, note ?? "", toCheck(lines.length, "picture")], " ");
}

export function listPdfSummary(reading: ListPdfReading, { pageCount, blank }: ListPdf, by: string): string {
  const { pages, interruption } = reading;
  const count = pdfLines(reading).length;
  const found = pages.filter(({ lines }) => lines.length > 0);
  const empty = pages.filter(({ lines }) => lines.length === 0);
  const noted = groupedBy(pages, ({ note }) => note);
  const sentences = [
    interruption && interrupted(interruption),
    count > 0 && `${by} read ${Format.counted(count, "line")} from ${pagesOf(found)} of the PDF.`,
    count > 0 && interruption && "The lines from the pages already read are kept.",
    count === 0 && !interruption && `${by} didn't find a cabinet list in the PDF.`,
    count > 0 && empty.length > 0 && sentence(`${pagesOf(empty)} had no list on ${empty.length === 1 ? "it" : "them"}`),
    ...[...noted].map(([note, saying]) => note && sentence(`${pagesOf(saying)}: ${note}`)),
    blank.length > 0 && leftOut(blank),
    // Of a reading that was interrupted nobody can say that it got so far.
    pageCount > MOST_PDF_PAGES &&
      `The PDF has ${pageCount} pages; only the first ${MOST_PDF_PAGES} ${interruption ? "are" : "were"} read.`,
    count > 0 && toCheck(count, "PDF"),
  ];
  return sentences.filter(Boolean).join(" ");
}

function interrupted({ page, failure }: Interruption): string {
  return failure === null ? `Stopped before page ${page}.` : `Page ${page} couldn't be read: ${failure}`;
}

function leftOut(blank: readonly number[]): string {
  const [were, they] = blank.length === 1 ? ["was", "it wasn't"] : ["were", "they weren't"];
  return sentence(`${numbered(blank)} ${were} blank, so ${they} sent`);
}

function toCheck(count: number, source: "picture" | "PDF"): string {
  return `Check ${count === 1 ? "it" : "them"} against the ${source} before matching.`;
}

function pagesOf(pages: readonly ListPageReading[]): string {
  return numbered(pages.map(({ page }) => page));
}

/** "pages 4 and 7" */
function numbered(pages: readonly number[]): string {
  return `page${pages.length === 1 ? "" : "s"} ${LIST.format(pages.map(String))}`;
}
