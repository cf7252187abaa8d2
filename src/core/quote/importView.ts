import type { ReviewSerial } from "../assistants/assistantsView";

/** Each gives what is amiss, or null. */
export interface ImportRequests {
  /** Asks for a file, and holds the quote in it. Nothing is amiss when the dialog was cancelled. */
  chooseQuotePicture(): string | null;
  /** Null: the file has no bytes, as a folder hasn't. */
  readQuotePicture(bytes: Uint8Array | null): string | null;
  importQuoteText(text: string, serial: ReviewSerial): string | null;
  /** The one that is held. */
  importQuotePicture(serial: ReviewSerial): string | null;
}
