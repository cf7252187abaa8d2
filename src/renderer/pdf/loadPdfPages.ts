import { TessanError } from "../../core/values/errors";

/** The renderer is large, so the page loads it with the first PDF. A failure isn't remembered. */
export async function loadPdfPages(): Promise<typeof import("./pdfPages").openPdfPages> {
  try {
    return (await import("./pdfPages")).openPdfPages;
  } catch {
    throw TessanError.message("Tessan couldn't load its PDF viewer.");
  }
}
