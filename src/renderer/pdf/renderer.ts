import {
  getDocument,
  type PDFDocumentProxy,
  type PDFPageProxy,
  PDFWorker,
  VerbosityLevel,
} from "pdfjs-dist/legacy/build/pdf.mjs";
import workerAddress from "pdfjs-dist/legacy/build/pdf.worker.min.mjs?url";
import { TessanError } from "../../core/values/errors";
import { bytesIn } from "./dataAddress";

const verbosity = VerbosityLevel.ERRORS;

/** How long the worker may take to say its first word. */
const PATIENCE = 5_000;

/** Each is a script of its own, loaded for the first picture that needs it. */
const DECODERS: Readonly<Partial<Record<string, () => Promise<{ readonly default: string }>>>> = {
  "jbig2.wasm": () => import("pdfjs-dist/wasm/jbig2.wasm?url&inline"),
  "openjpeg.wasm": () => import("pdfjs-dist/wasm/openjpeg.wasm?url&inline"),
};

/** Answers the renderer from memory, where it would ask the network. */
class IncludedFiles {
  async fetch({ filename }: { readonly filename: string }): Promise<Uint8Array> {
    const file = await DECODERS[filename]?.();
    if (!file) throw new Error(`${filename} isn't included with Tessan.`);
    return bytesIn(file.default);
  }
}

/** One for all documents. It starts with this script, while the first PDF is still on its way. */
const worker = startWorker();

/** What a PDF that can't be opened is told with. */
interface Refusals {
  readonly locked: string;
  readonly unreadable: string;
}

/** Nothing in the document runs, and nothing is fetched for it. */
export async function openPdf(data: Uint8Array, refusals: Refusals): Promise<PDFDocumentProxy> {
  const opening = getDocument({
    data: data.slice(), // The renderer takes over what it is given.
    worker: await worker,
    isEvalSupported: false,
    disableFontFace: true,
    useSystemFonts: true,
    useWorkerFetch: false,
    BinaryDataFactory: IncludedFiles,
    verbosity,
  });
  try {
    return await opening.promise;
  } catch (error) {
    void opening.destroy();
    const isLocked = error instanceof Error && error.name === "PasswordException";
    throw TessanError.message(isLocked ? refusals.locked : refusals.unreadable);
  }
}

/** Where no worker starts, the renderer does its work in the page. */
async function startWorker(): Promise<PDFWorker> {
  const port = await answeringWorker().catch(() => null);
  if (port) return PDFWorker.create({ port, verbosity });
  await import(/* @vite-ignore */ workerAddress).catch(() => {}); // It makes itself known to the renderer.
  return PDFWorker.create({ verbosity });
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
  cancel(): void;
}

/** Draws a page over white, as for printing. */
export function drawPdfPage(page: PDFPageProxy, scale: number): PdfDrawing {
  const viewport = page.getViewport({ scale });
  const [width, height] = [viewport.width, viewport.height].map(side => Math.max(Math.round(side), 1));
  const surface = new OffscreenCanvas(width ?? 1, height ?? 1);
  const task = page.render({ canvas: surface as unknown as HTMLCanvasElement, viewport, intent: "print" });
  task.onContinue = (next: () => void) => setTimeout(next); // So that a long drawing leaves the page its frames.
  return { surface, done: task.promise, cancel: () => task.cancel() };
}

export function free(canvas: HTMLCanvasElement | OffscreenCanvas): void {
  canvas.width = 0;
  canvas.height = 0;
}
