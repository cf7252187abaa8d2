import type { MessageChannel } from "../messages/messageChannel";

/** Message for a user who tries to print an outdated PDF. */
export const PDF_CHANGED = "This document has changed in Zoho. Check the new PDF, then print it.";

/** Texts about the document whose PDF is displayed. */
export interface PdfTarget {
  readonly title: string;
  /** Line under the title. */
  readonly caption: string;
  /** Type of the document in lower case: "invoice". */
  readonly noun: string;
  readonly fileName: string;
}

export type PdfAnswer = { readonly data: Uint8Array } | { readonly error: string };

/** Page of a PDF as an image to print. Width and height are the paper size in points. */
export interface PrintedPage {
  readonly png: Uint8Array;
  readonly width: number;
  readonly height: number;
}

export interface PdfSheetState {
  /** Identifies the document. A new key opens a new sheet. */
  readonly key: string;
  /** Changes when the document has changed in Zoho, so that its PDF is reloaded. */
  readonly edition: number;
  readonly target: PdfTarget;
  /** Zoho app that has the document, such as "Zoho Books". */
  readonly service: string;
  /** True while the user's changes to the document are being saved. Its PDF is loaded afterwards. */
  readonly isSaving: boolean;
  /** Reason why the PDF can't be sent now. Null if it can. */
  readonly sendUnavailable: string | null;
}

export interface PdfIntents {
  /** Opens the PDF of the document selected in the panel. */
  showPdf(): void;
  closePdf(): void;
  /** Closes the PDF and opens a message to the customer. */
  sendPdf(channel: MessageChannel): void;
}

export interface PdfRequests {
  readPdf(): PdfAnswer;
  /** Returns an error message. Null if the pages were printed or the user cancelled. */
  printPdf(title: string, pages: readonly PrintedPage[]): string | null;
}
