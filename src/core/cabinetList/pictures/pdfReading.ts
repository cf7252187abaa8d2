import { checkCancellation } from "../../http/http";
import type { Assistant } from "../../plandrel/assistant";
import { describe, isCancellation } from "../../values/errors";
import { type ListPdf, MOST_PDF_PAGES } from "./listPicture";
import { type ListPictureReading, sentence, transcribed } from "./pictureReading";

export interface ListPdfReading {
  /** Pages that were read, in order. A page without lines had no list on it. */
  readonly pages: readonly ListPageReading[];
  readonly interruption: Interruption | null;
}

/** Why reading stopped early, and the first page that wasn't read. */
export interface Interruption {
  readonly page: number;
  /** Message about the error that stopped the reading. Null if the user stopped it. */
  readonly failure: string | null;
}

export interface ListPageReading extends ListPictureReading {
  readonly page: number;
}

/** Has the AI read the pages of a PDF, and returns the list on each. After an error, returns those read before. */
export async function readListPdf(
  pdf: ListPdf,
  catalog: string,
  assistant: Assistant,
  signal: AbortSignal,
  onPage: (page: number, ifStopped: ListPdfReading) => void,
): Promise<ListPdfReading> {
  let pages: readonly ListPageReading[] = [];
  for (const { page, image } of pdf.pages) {
    checkCancellation(signal);
    onPage(page, { pages, interruption: { page, failure: null } });
    try {
      pages = [...pages, { page, ...(await transcribed(image, catalog, assistant, signal)) }];
    } catch (error) {
      checkCancellation(signal);
      if (isCancellation(error)) throw error;
      const failure = sentence(describe(error)) || `${assistant.name} couldn't read it. Try again.`;
      return { pages, interruption: { page, failure } };
    }
  }
  checkCancellation(signal);
  return { pages, interruption: null };
}

export function pdfLines({ pages }: ListPdfReading): readonly string[] {
  return pages.flatMap(({ lines }) => lines);
}

/** True if the result is shown as an error. Lines that were read before the error are still used. */
export function hasFailed({ pages, interruption }: ListPdfReading): boolean {
  return interruption ? interruption.failure !== null : pages.every(({ lines }) => lines.length === 0);
}

export function lastListPage({ pageCount }: ListPdf): number {
  return Math.min(pageCount, MOST_PDF_PAGES);
}
