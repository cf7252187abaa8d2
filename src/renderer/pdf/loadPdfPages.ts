import { TessanError } from "../../core/values/errors";

/** Loads the PDF renderer when it is first needed, because it is large. Can be called again after an error. */
export async function loadPdfPages(): Promise<typeof import("./pdfPages").openPdfPages> {
  try {
    return (await import("./pdfPages")).openPdfPages;
  } catch {
    throw TessanError.message("Tessan couldn't load its PDF viewer.");
  }
}
