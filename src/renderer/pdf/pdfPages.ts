import type { PDFDocumentProxy, PDFPageProxy } from "pdfjs-dist/legacy/build/pdf.mjs";
import { TessanError } from "../../core/values/errors";
import { drawPdfPage, free, openPdf, type PdfDrawing } from "./renderer";

const MOST_PAGES = 60;
const REFUSALS = { locked: "That PDF is locked with a password.", unreadable: "Tessan couldn't open that PDF." };

/** Open PDF that can draw its pages. Closed when the signal passed to `openPdfPages` aborts. */
export interface PdfPages {
  /** Page sizes in points. */
  readonly sizes: readonly { readonly width: number; readonly height: number }[];
  /** Draws a page onto a canvas. Returns false if the drawing was cancelled or replaced. */
  draw(index: number, canvas: HTMLCanvasElement, scale: number): Promise<boolean>;
  /** Cancels drawing on the canvas and frees its memory. */
  release(canvas: HTMLCanvasElement): void;
}

export async function openPdfPages(data: Uint8Array, signal: AbortSignal): Promise<PdfPages> {
  const pdf = await openPdf(data, REFUSALS, signal);
  const pages = pdf.numPages > MOST_PAGES ? [] : await allPages(pdf).catch(() => []);
  if (pages.length > 0) return new OpenPdf(pages, signal);
  throw TessanError.message(
    pdf.numPages > MOST_PAGES ? tooMany(pdf.numPages) : "Tessan couldn't read the pages of that PDF.",
  );
}

function allPages(pdf: PDFDocumentProxy): Promise<readonly PDFPageProxy[]> {
  return Promise.all(Array.from({ length: pdf.numPages }, (_, index) => pdf.getPage(index + 1)));
}

function tooMany(count: number): string {
  return `This PDF has ${count} pages, more than the ${MOST_PAGES} Tessan shows. Open it in Zoho to view or print all of it.`;
}

class OpenPdf implements PdfPages {
  readonly sizes;
  private readonly drawings = new Map<HTMLCanvasElement, PdfDrawing>();

  constructor(
    private readonly pages: readonly PDFPageProxy[],
    private readonly signal: AbortSignal,
  ) {
    this.sizes = pages.map(page => {
      const { width, height } = page.getViewport({ scale: 1 });
      return { width, height };
    });
  }

  async draw(index: number, canvas: HTMLCanvasElement, scale: number): Promise<boolean> {
    const page = this.pages[index];
    if (!page || this.signal.aborted) return false;
    this.drawings.get(canvas)?.cancel();
    const drawing = drawPdfPage(page, scale);
    this.drawings.set(canvas, drawing);
    const isWanted = () => !this.signal.aborted && this.drawings.get(canvas) === drawing;
    try {
      await drawing.done;
      if (isWanted()) show(drawing.surface, canvas);
      return isWanted();
    } catch (error) {
      if (isWanted()) throw error;
      return false;
    } finally {
      free(drawing.surface);
      if (isWanted()) this.drawings.delete(canvas);
    }
  }

  release(canvas: HTMLCanvasElement): void {
    const drawing = this.drawings.get(canvas);
    this.drawings.delete(canvas);
    drawing?.cancel();
    free(canvas);
  }
}

/**
 * Copies a finished drawing to its canvas. Transferring the bitmap instead would keep it in memory after the canvas was
 * freed.
 */
function show(surface: OffscreenCanvas, canvas: HTMLCanvasElement): void {
  canvas.width = surface.width;
  canvas.height = surface.height;
  canvas.getContext("2d", { alpha: false })?.drawImage(surface, 0, 0);
}
