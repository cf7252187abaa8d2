import type { PDFDocumentProxy } from "pdfjs-dist/legacy/build/pdf.mjs";
import {
  type ListPdf,
  type ListPdfPage,
  type ListPicture,
  MOST_PDF_PAGES,
} from "../../../core/cabinetList/pictures/listPicture";
import { TessanError } from "../../../core/values/errors";
import { drawPdfPage, free, openPdf } from "../../pdf/renderer";
import { isBlank } from "./isBlank";
import { PICTURE_SIDE, smallPicture } from "./smallPicture";

const REFUSALS = {
  locked:
    "That PDF is locked with a password. Open it, save or print a copy without the password, and read that, or take a screenshot of the list.",
  unreadable: "Tessan couldn't open that PDF. It may be damaged; try a screenshot of the list instead.",
};

/** Reports which page is being prepared. The first page is 1. */
type PdfProgress = (page: number, of: number) => void;

/** Turns the first pages of a PDF into pictures for the AI. Aborting `signal` closes the PDF. */
export async function readListPdf(file: File, signal: AbortSignal, progress: PdfProgress): Promise<ListPdf> {
  const data = await file.arrayBuffer().catch(() => {
    throw TessanError.message(REFUSALS.unreadable);
  });
  return drawnPages(await openPdf(new Uint8Array(data), REFUSALS, signal), signal, progress);
}

async function drawnPages(pdf: PDFDocumentProxy, signal: AbortSignal, progress: PdfProgress): Promise<ListPdf> {
  const pages: ListPdfPage[] = [];
  const blank: number[] = [];
  const last = Math.min(pdf.numPages, MOST_PDF_PAGES);
  for (let page = 1; page <= last; page += 1) {
    signal.throwIfAborted();
    progress(page, last);
    const image = await drawnPage(pdf, page, signal).catch(() => {
      signal.throwIfAborted();
      throw TessanError.message(`Tessan couldn't draw page ${page} of that PDF. Try a screenshot of the list instead.`);
    });
    if (image) pages.push({ page, image });
    else blank.push(page);
  }
  signal.throwIfAborted();
  if (pages.length > 0) return { pages, pageCount: pdf.numPages, blank };
  throw TessanError.message("Tessan found nothing on the pages of that PDF. Try a screenshot of the list instead.");
}

/** Draws a page of the PDF as a picture. Null if the page is blank. */
async function drawnPage(pdf: PDFDocumentProxy, number: number, signal: AbortSignal): Promise<ListPicture | null> {
  const page = await pdf.getPage(number);
  signal.throwIfAborted();
  const { width, height } = page.getViewport({ scale: 1 });
  const { surface, done, lacksParts } = drawPdfPage(page, PICTURE_SIDE / Math.max(width, height));
  try {
    await done;
    if (lacksParts()) throw new Error("Something on the page couldn't be drawn.");
    return isBlank(surface) ? null : await smallPicture(surface);
  } finally {
    free(surface);
  }
}
