import {
  type ListPdf,
  type ListPdfPage,
  type ListPicture,
  MOST_PDF_PAGES,
} from "../../../core/cabinetList/pictures/listPicture";
import { whenAborted } from "../../../core/http/http";
import { describe, TessanError } from "../../../core/values/errors";
import { isListPdf } from "./listFile";
import { pictureOfFile } from "./pictureOfFile";

interface Senders {
  picture(picture: ListPicture): void;
  pdf(pdf: ListPdf): void;
}

/** Shrinks the pictures or the PDF of a list for the AI to read. Ignores further files while busy. */
export class ListPictureSender {
  private underWay: AbortController | null = null;

  get isPreparing(): boolean {
    return this.underWay !== null;
  }

  /** Prepares the files and passes them to `senders`. Throws an error with a message to the user, but not if cancelled. */
  async readFiles(files: readonly File[], senders: Senders, progress: (line: string) => void): Promise<void> {
    if (this.underWay) return;
    const preparing = new AbortController();
    this.underWay = preparing;
    try {
      await Promise.race([send(files, senders, preparing.signal, progress), whenAborted(preparing.signal)]);
    } catch (error) {
      if (!preparing.signal.aborted) throw error;
    } finally {
      preparing.abort(); // Closes the PDF.
      if (this.underWay === preparing) this.underWay = null;
    }
  }

  drop(): void {
    this.underWay?.abort();
    this.underWay = null;
  }
}

async function send(
  files: readonly File[],
  senders: Senders,
  signal: AbortSignal,
  progress: (line: string) => void,
): Promise<void> {
  const [file] = files;
  if (!file) return;
  if (files.length > 1) {
    senders.pdf(await severalPictures(files, signal, progress));
  } else if (isListPdf(file)) {
    progress("Opening the PDF…");
    const readListPdf = await loadPdfReader();
    senders.pdf(await readListPdf(file, signal, (page, of) => progress(`Preparing page ${page} of ${of}…`)));
  } else {
    progress("Preparing the picture…");
    const picture = await pictureOfFile(file);
    signal.throwIfAborted();
    senders.picture(picture);
  }
}

/** Combines several pictures, as if they were the pages of a PDF. */
async function severalPictures(
  files: readonly File[],
  signal: AbortSignal,
  progress: (line: string) => void,
): Promise<ListPdf> {
  const pages: ListPdfPage[] = [];
  for (const file of files.slice(0, MOST_PDF_PAGES)) {
    const page = pages.length + 1;
    progress(`Preparing picture ${page} of ${Math.min(files.length, MOST_PDF_PAGES)}…`);
    const image = await pictureOfFile(file).catch(error => {
      throw TessanError.message(`“${file.name}”: ${describe(error)}`);
    });
    signal.throwIfAborted();
    pages.push({ page, image });
  }
  return { pages, pageCount: files.length, blank: [], arePictures: true };
}

/** Loads the PDF reader only when needed, because it is large. After a failure, the next call tries again. */
async function loadPdfReader() {
  try {
    return (await import("./readListPdf")).readListPdf;
  } catch {
    throw TessanError.message("Tessan couldn't load its PDF reader. Try a screenshot of the list instead.");
  }
}
