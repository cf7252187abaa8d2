import type { ReviewSerial } from "../assistants/assistantsView";

/** Requests of the "Import" sheet. Each returns an error message, or null if it succeeds. */
export interface ImportRequests {
  /**
   * Lets the user choose a picture file and reads the quote in it. The response is an error message, or null after a
   * success or if cancelled.
   */
  chooseQuotePicture(): string | null;
  /**
   * Reads the quote in a dropped picture. Returns an error message, or null after a success. `bytes` is null if the
   * file can't be read.
   */
  readQuotePicture(bytes: Uint8Array | null): string | null;
  importQuoteText(text: string, serial: ReviewSerial): string | null;
  /** Imports the quote from the picture that was read last. */
  importQuotePicture(serial: ReviewSerial): string | null;
}
