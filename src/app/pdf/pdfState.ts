import { Document } from "../../core/documents/document";
import { DocumentKind } from "../../core/documents/documentKind";
import { pdfCaption, pdfFileName } from "../../core/documents/documentPdf";
import type { PdfSheetState } from "../../core/pdf/pdfView";
import { ZohoService } from "../../core/zoho/plandrelZoho";
import type { AppModel } from "../appModel";

export function pdfSheet({ pdf: { shown, edition, sendUnavailable }, connection }: AppModel): PdfSheetState | null {
  if (!shown) return null;
  const { kind, id } = shown;
  const singular = DocumentKind.singular(kind);
  return {
    key: `${kind}:${id}`,
    edition,
    target: {
      title: `${singular} ${Document.displayNumber(shown)}`,
      caption: pdfCaption(kind, connection.isDemo),
      noun: singular.toLowerCase(),
      fileName: pdfFileName(shown),
    },
    service: ZohoService.title(DocumentKind.service(kind)),
    isSaving: connection.savesOf(id) !== null,
    sendUnavailable,
  };
}
