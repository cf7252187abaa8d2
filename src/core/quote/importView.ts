import type { PictureQuote } from "../quotePicture/pictureQuote";

export const PICTURE_NOT_OPENED = "The picture could not be opened.";

/** The quote in a picture. The page keeps it, and hands it back to have it imported. */
export interface HeldPicture {
  readonly quote: PictureQuote;
  readonly summary: string;
}

export type PictureAnswer = HeldPicture | { readonly error: string };

export interface ImportRequests {
  readClipboard(): string;
  /** Null when the dialog was cancelled. */
  chooseQuotePicture(): PictureAnswer | null;
  readQuotePicture(bytes: Uint8Array): PictureAnswer;
  /** Both give why the quote stays, or null when it was replaced. */
  importQuoteText(text: string): string | null;
  importQuotePicture(quote: PictureQuote): string | null;
}
