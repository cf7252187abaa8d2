/*
 * Reading and printing return the result of a `request` to the sheet; sending and closing are
 * plain intents.
 */
import type { PdfSheetState } from "../../core/pdf/pdfView";
import { request, send } from "../panel/send";
import { PdfSheet } from "./pdfSheet";

/** Connects the PDF sheet to the main process. */
export function DocumentPdf({ pdf }: { readonly pdf: PdfSheetState }) {
  // React needs `key` passed explicitly, and a changed key gives a fresh sheet.
  const { key, ...shown } = pdf;
  return (
    <PdfSheet
      key={key}
      {...shown}
      read={() => request("readPdf")}
      print={(title, pages) => request("printPdf", title, pages)}
      onSend={channel => send("sendPdf", channel)}
      onClose={() => send("closePdf")}
    />
  );
}
