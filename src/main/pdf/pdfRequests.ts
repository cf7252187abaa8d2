import type { RequestTable } from "../../core/bridge/intents";
import type { PdfRequests } from "../../core/pdf/pdfView";
import type { OverPanel, PanelSurroundings } from "../panel/panelWindow";

export function pdfRequests({ app }: PanelSurroundings, _overPanel: OverPanel): RequestTable<PdfRequests> {
  return {
    readPdf: () => app.pdf.read(),
    printPdf: () => "Not made yet.",
  };
}
