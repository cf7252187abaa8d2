/*
 * Answers the panel's requests to read and to print a PDF. Printing validates the pages, then asks
 * the app model for a reason not to print, and only then starts `Printing`. The first problem is
 * returned as a sentence, and null means success.
 */
import { basename } from "node:path";
import type { RequestTable } from "../../core/bridge/intents";
import type { PdfRequests } from "../../core/pdf/pdfView";
import { prefixFittingUTF16 } from "../../core/values/text";
import type { OverPanel, PanelSurroundings } from "../panel/panelWindow";
import { printedPages } from "./printDocument";
import { Printing } from "./printing";

const LONGEST_TITLE = 200;

type Surroundings = Pick<PanelSurroundings, "app" | "desktop" | "identity">;

export function pdfRequests({ app, desktop, identity }: Surroundings, overPanel: OverPanel): RequestTable<PdfRequests> {
  // Shared by all requests of this table, because the instance remembers whether a print dialog is
  // open.
  const printing = new Printing(desktop, overPanel, basename(app.options.storage.root));
  return {
    readPdf: () => app.pdf.read(),
    printPdf: async (title, value) => {
      const pages = printedPages(value);
      if (!pages) return "Could not print. The PDF's pages could not be prepared.";
      const name = typeof title === "string" ? title : identity.productName;
      return (await app.pdf.whyNotPrint()) ?? printing.print(prefixFittingUTF16(name, LONGEST_TITLE), pages);
    },
  };
}
