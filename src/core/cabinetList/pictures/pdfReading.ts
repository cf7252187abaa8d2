import { checkCancellation } from "../../http/http";
import type { Assistant } from "../../plandrel/assistant";
import { describe, isCancellation } from "../../values/errors";
import { type ListPdf, MOST_PDF_PAGES } from "./listPicture";
import { type ListPictureReading, sentence, transcribed } from "./pictureReading";

export interface ListPdfReading {
  /** Those that were read, in order. One without lines had no list on it. */
  readonly pages: readonly ListPageReading[];
  readonly interruption: Interruption | null;
}

/** Why the pages from this one on weren't read. */
export interface Interruption {
  readonly page: number;
  /** A sentence. Null: the person stopped it. */
  readonly failure: string | null;
}

export interface ListPageReading extends ListPictureReading {
  readonly page: number;
}

/**
 * Reads one page after the other. A failure ends it, and what was read before counts. `onPage` hears of each page before
 * it is read, with the reading as it is should the person stop it there.
 */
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

/** Whether the person is told of it as a failure. Lines that were read before it count all the same. */
export function hasFailed({ pages, interruption }: ListPdfReading): boolean {
  return interruption ? interruption.failure !== null : pages.every(({ lines }) => lines.length === 0);
}

/** The last page that is read, if nothing comes between. */
export function lastListPage({ pageCount }: ListPdf): number {
  return Math.min(pageCount, MOST_PDF_PAGES);
}
