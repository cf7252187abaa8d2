import { TessanError } from "../../core/values/errors";
import type { PdfPages } from "./pdfPages";

/** The renderer is large, so the page loads it with the first PDF. A failure isn't remembered. */
export async function loadPdfPages(): Promise<(data: Uint8Array) => Promise<PdfPages>> {
  try {
    return (await import("./pdfPages")).openPdfPages;
  } catch {
    throw TessanError.message("Tessan couldn't load its PDF viewer.");
  }
}
