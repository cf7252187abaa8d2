import {
  getDocument,
  type PDFDocumentLoadingTask,
  type PDFDocumentProxy,
  type PDFPageProxy,
  PDFWorker,
  VerbosityLevel,
} from "pdfjs-dist/legacy/build/pdf.mjs";
import workerAddress from "pdfjs-dist/legacy/build/pdf.worker.min.mjs?url";
import { sleep, whenAborted } from "../../core/http/http";
import { TessanError } from "../../core/values/errors";
import { bytesIn } from "./dataAddress";

const verbosity = VerbosityLevel.ERRORS;

/** Ms to wait for the first message of a new worker. */
const WORKER_TIMEOUT = 5_000;
/** Ms to wait for a PDF to close before its worker is terminated. */
const CLOSE_TIMEOUT = 1_000;

/**
 * Files that PDF.js needs for some documents, such as character maps and fonts. Each is loaded only when a page needs
 * it.
 */
const FILES = import.meta.glob<string>(
  [
    "../../../node_modules/pdfjs-dist/cmaps/*.bcmap",
    "../../../node_modules/pdfjs-dist/wasm/{jbig2,openjpeg}.wasm",
    "../../../node_modules/pdfjs-dist/standard_fonts/Foxit{Dingbats,Symbol}.pfb",
  ],
  { query: "?url&inline", import: "default" },
);

/** Gives PDF.js the bundled files, which it would otherwise load over the network. */
class IncludedFiles {
  async fetch({ filename }: { readonly filename: string }): Promise<Uint8Array> {
    const path = Object.keys(FILES).find(each => each.endsWith(`/${filename}`));
    const data = path && (await FILES[path]?.());
    if (!data) throw new Error(`${filename} isn't included with Tessan.`);
    return bytesIn(data);
  }
}

/** Worker kept ready for the next PDF. The first worker starts with this script, while the first PDF is still loading. */
let waiting: Promise<PDFWorker> | null = startWorker();

interface Refusals {
  readonly locked: string;
  readonly unreadable: string;
}

/**
 * Opens a PDF without running its scripts or loading anything from the network. Closes it when the signal aborts. Each
 * PDF has its own worker, because a worker can't respond while it is processing a page.
 */
export async function openPdf(data: Uint8Array, refusals: Refusals, signal: AbortSignal): Promise<PDFDocumentProxy> {
  const starting = waiting ?? startWorker();
  waiting = null;
  const worker = await starting;
  const opening = getDocument({
    data: data.slice(), // PDF.js takes over the memory of its input.
    worker,
    isEvalSupported: false,
    disableFontFace: true,
    useSystemFonts: true,
    useWorkerFetch: false,
    BinaryDataFactory: IncludedFiles,
    verbosity,
  });
  void whenAborted(signal).then(() => close(opening, worker));
  try {
    return await opening.promise;
  } catch (error) {
    const isLocked = error instanceof Error && error.name === "PasswordException";
    throw TessanError.message(isLocked ? refusals.locked : refusals.unreadable);
  }
}

/** Closes a PDF and cancels its unfinished drawings. */
async function close(pdf: PDFDocumentLoadingTask, { port }: PDFWorker): Promise<void> {
  waiting ??= startWorker();
  await Promise.race([pdf.destroy(), sleep(CLOSE_TIMEOUT)]).catch(() => {});
  port.terminate();
}

/** Starts a worker for PDF.js. If no worker can start, PDF.js runs in the page from then on. */
async function startWorker(): Promise<PDFWorker> {
  const port = "pdfjsWorker" in globalThis ? null : await answeringWorker().catch(() => null);
  if (port) return PDFWorker.create({ port, verbosity });
  await import(/* @vite-ignore */ workerAddress).catch(() => {}); // The script registers itself with PDF.js.
  const inPage = PDFWorker.create({ verbosity });
  await inPage.promise; // Until then the worker has no port.
  return inPage;
}

function answeringWorker(): Promise<Worker> {
  return new Promise((resolve, reject) => {
    const started = new Worker(workerAddress, { type: "module" });
    const giveUp = () => {
      started.terminate();
      reject();
    };
    const timer = setTimeout(giveUp, WORKER_TIMEOUT);
    started.onerror = giveUp;
    started.onmessage = () => {
      clearTimeout(timer);
      started.onerror = null;
      started.onmessage = null;
      resolve(started);
    };
  });
}

export interface PdfDrawing {
  /** Canvas with the drawing. The caller has to free its memory. */
  readonly surface: OffscreenCanvas;
  readonly done: Promise<void>;
  /** True if PDF.js has left out an unreadable image or font. It reports no error for this. */
  lacksParts(): boolean;
  cancel(): void;
}

/** Draws a page as it is printed, on a white background. */
export function drawPdfPage(page: PDFPageProxy, scale: number): PdfDrawing {
  const viewport = page.getViewport({ scale });
  const [width, height] = [viewport.width, viewport.height].map(side => Math.max(Math.round(side), 1));
  const surface = new OffscreenCanvas(width ?? 1, height ?? 1);
  const task = page.render({ canvas: surface as unknown as HTMLCanvasElement, viewport, intent: "print" });
  let lacksParts = false;
  task.onContinue = (next: () => void) => {
    // Lets the window stay responsive during a long drawing. A timeout would take a second in a hidden window.
    void scheduler.postTask(() => {
      lacksParts ||= hasUnreadable(page); // Checked every time, because the images are released when the page is done.
      next();
    });
  };
  return { surface, done: task.promise, lacksParts: () => lacksParts, cancel: () => task.cancel() };
}

/** True if PDF.js couldn't decode an image or font. It stores null for such an image, and an error text for such a font. */
function hasUnreadable({ objs, commonObjs }: PDFPageProxy): boolean {
  return [...objs, ...commonObjs].some(([, part]) => part === null || typeof part === "string");
}

export function free(canvas: HTMLCanvasElement | OffscreenCanvas): void {
  canvas.width = 0;
  canvas.height = 0;
}
