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

/** How long the worker may take to say its first word. */
const PATIENCE = 5_000;
/** How long it may take to put a PDF away. */
const FAREWELL = 1_000;

/**
 * Character maps for fonts of the Far East, decoders of scans, and the fonts that no system is sure to have. Each is a
 * script of its own, with the file as a data address, and loaded when a page needs it.
 */
const FILES = import.meta.glob<string>(
  [
    "../../../node_modules/pdfjs-dist/cmaps/*.bcmap",
    "../../../node_modules/pdfjs-dist/wasm/{jbig2,openjpeg}.wasm",
    "../../../node_modules/pdfjs-dist/standard_fonts/Foxit{Dingbats,Symbol}.pfb",
  ],
  { query: "?url&inline", import: "default" },
);

/** Answers the renderer from memory, where it would ask the network. */
class IncludedFiles {
  async fetch({ filename }: { readonly filename: string }): Promise<Uint8Array> {
    const path = Object.keys(FILES).find(each => each.endsWith(`/${filename}`));
    const data = path && (await FILES[path]?.());
    if (!data) throw new Error(`${filename} isn't included with Tessan.`);
    return bytesIn(data);
  }
}

/** For the next PDF. The first starts with this script, while that is still on its way. */
let waiting: Promise<PDFWorker> | null = startWorker();

/** What a PDF that can't be opened is told with. */
interface Refusals {
  readonly locked: string;
  readonly unreadable: string;
}

/**
 * Nothing in the document runs, and nothing is fetched for it. It is open until the signal, and has a worker of its own,
 * since one that is at a page hears nothing else before it is through.
 */
export async function openPdf(data: Uint8Array, refusals: Refusals, signal: AbortSignal): Promise<PDFDocumentProxy> {
  const starting = waiting ?? startWorker();
  waiting = null;
  const worker = await starting;
  const opening = getDocument({
    data: data.slice(), // The renderer takes over what it is given.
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

/** Ends all that is under way for it, too. */
async function close(pdf: PDFDocumentLoadingTask, { port }: PDFWorker): Promise<void> {
  waiting ??= startWorker();
  await Promise.race([pdf.destroy(), sleep(FAREWELL)]).catch(() => {});
  port.terminate();
}

/** Where no worker starts, the renderer does its work in the page, from then on. */
async function startWorker(): Promise<PDFWorker> {
  const port = "pdfjsWorker" in globalThis ? null : await answeringWorker().catch(() => null);
  if (port) return PDFWorker.create({ port, verbosity });
  await import(/* @vite-ignore */ workerAddress).catch(() => {}); // It makes itself known to the renderer.
  const inPage = PDFWorker.create({ verbosity });
  await inPage.promise; // Before, it has no port.
  return inPage;
}

function answeringWorker(): Promise<Worker> {
  return new Promise((resolve, reject) => {
    const started = new Worker(workerAddress, { type: "module" });
    const giveUp = () => {
      started.terminate();
      reject();
    };
    const timer = setTimeout(giveUp, PATIENCE);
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
  /** Whoever has the drawing frees it. */
  readonly surface: OffscreenCanvas;
  readonly done: Promise<void>;
  /** Whether anything was left out until now, since it couldn't be read: the renderer goes on without a word. */
  lacksParts(): boolean;
  cancel(): void;
}

/** Draws a page over white, as for printing. */
export function drawPdfPage(page: PDFPageProxy, scale: number): PdfDrawing {
  const viewport = page.getViewport({ scale });
  const [width, height] = [viewport.width, viewport.height].map(side => Math.max(Math.round(side), 1));
  const surface = new OffscreenCanvas(width ?? 1, height ?? 1);
  const task = page.render({ canvas: surface as unknown as HTMLCanvasElement, viewport, intent: "print" });
  let lacksParts = false;
  task.onContinue = (next: () => void) => {
    // Later, so that a long drawing leaves the page its frames. In a hidden page a timeout would take a second.
    void scheduler.postTask(() => {
      lacksParts ||= hasUnreadable(page); // Each time, since the pictures are gone when the page is done.
      next();
    });
  };
  return { surface, done: task.promise, lacksParts: () => lacksParts, cancel: () => task.cancel() };
}

/** The renderer has null for a picture that it couldn't decode, and an error's text for a font. */
function hasUnreadable({ objs, commonObjs }: PDFPageProxy): boolean {
  return [...objs, ...commonObjs].some(([, part]) => part === null || typeof part === "string");
}

export function free(canvas: HTMLCanvasElement | OffscreenCanvas): void {
  canvas.width = 0;
  canvas.height = 0;
}
