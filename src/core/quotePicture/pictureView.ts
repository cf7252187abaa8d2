import type { PicturePaper } from "./picture";
import type { PictureSource } from "./pictureSource";

/** Error message for the user, if no picture could be made. */
export interface PictureRefusal {
  readonly error: string;
}

/** Result of copying or saving a picture, for the status line of the sheet. */
export interface PictureStatus {
  readonly text: string;
  readonly isProblem: boolean;
}

export const PICTURE_CHANGED = {
  error: "The quote changed while its picture was being made. Create the picture again.",
};

export interface PictureIntents {
  makeQuotePicture(): void;
  /** Closes the quote picture. If the picture isn't finished yet, stops making it. */
  closePicture(): void;
  /**
   * Reports that the user wants to copy a picture that isn't ready yet. The page copies the picture as soon as it is
   * ready.
   */
  awaitPictureCopy(): void;
}

/**
 * Requests from the picture sheet to the main process. Pages are counted from 0. A null result means that nothing was
 * done.
 */
export interface PictureRequests {
  /**
   * Returns the data from which the page draws the quote picture. If `paper` is null, uses the paper that was chosen
   * last.
   */
  quotePicture(paper: PicturePaper | null): PictureSource | PictureRefusal;
  /** Sends the finished pages as PNG data URLs and returns their file names. */
  quotePicturePages(urls: readonly string[]): { readonly names: readonly string[] } | PictureRefusal;
  copyPicture(page: number): PictureStatus | null;
  savePicture(): PictureStatus | null;
  savePicturePdf(): PictureStatus | null;
}

export function couldNotCreate(reason: string): PictureRefusal {
  return { error: `The quote picture could not be created. ${reason}` };
}
