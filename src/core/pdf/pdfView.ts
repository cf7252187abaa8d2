import type { MessageChannel } from "../messages/messageChannel";

/** Instead of printing what isn't in Zoho any more. */
export const PDF_CHANGED = "This document has changed in Zoho. Check the new PDF, then print it.";

/** The document whose PDF a sheet shows. */
export interface PdfTarget {
  readonly title: string;
  /** The line under the title. */
  readonly caption: string;
  /** What it is, in lower case: "invoice". */
  readonly noun: string;
  readonly fileName: string;
}

export type PdfAnswer = { readonly data: Uint8Array } | { readonly error: string };

/** A page as a picture to print, and its own size in points. */
export interface PrintedPage {
  readonly png: Uint8Array;
  readonly width: number;
  readonly height: number;
}

/** The sheet in which a document's PDF is shown. */
export interface PdfSheetState {
  /** Of the document: another one is another sheet. */
  readonly key: string;
  /** For another one the PDF is read anew: the document has changed. */
  readonly edition: number;
  readonly target: PdfTarget;
  /** Who keeps the PDF. */
  readonly service: string;
  /** The person's own changes to the document are being saved first. */
  readonly isSaving: boolean;
  /** Why it can't be sent now. */
  readonly sendUnavailable: string | null;
}

export interface PdfIntents {
  /** Of the document that the panel shows. */
  showPdf(): void;
  closePdf(): void;
  /** Opens the message to the customer in the sheet's place. */
  sendPdf(channel: MessageChannel): void;
}

export interface PdfRequests {
  /** Of the sheet that is open. */
  readPdf(): PdfAnswer;
  /** Gives why they were not printed, or null. */
  printPdf(title: string, pages: readonly PrintedPage[]): string | null;
}
