import type { ReviewSerial } from "../assistants/assistantsView";
import type { PictureQuote } from "../quotePicture/pictureQuote";

export const PICTURE_NOT_OPENED = "The picture could not be opened.";
/** More would hold the panel up for seconds while a box lays it out, and is far more than any quote has. */
export const BOX_HOLDS = { letters: 1_000_000, rows: 20_000 };

/** The quote in a picture. The page keeps it, and hands it back to have it imported. */
export interface HeldPicture {
  readonly quote: PictureQuote;
  readonly summary: string;
}

export type PictureAnswer = HeldPicture | { readonly error: string };

export interface ImportRequests {
  /** Of a text that no box holds, only enough to tell so. */
  readClipboard(): string;
  /** Null when the dialog was cancelled. */
  chooseQuotePicture(): PictureAnswer | null;
  readQuotePicture(bytes: Uint8Array): PictureAnswer;
  /** Both give why the quote stays, or null when it was replaced. */
  importQuoteText(text: string, serial: ReviewSerial): string | null;
  importQuotePicture(quote: PictureQuote, serial: ReviewSerial): string | null;
}
