import type { PicturePaper } from "./picture";
import type { PictureSource } from "./pictureSource";

/** Why there is no picture. */
export interface PictureRefusal {
  readonly error: string;
}

/** What came of copying or saving, for the sheet's status line. */
export interface PictureStatus {
  readonly text: string;
  readonly isProblem: boolean;
}

export const PICTURE_CHANGED = {
  error: "The quote changed while its picture was being made. Create the picture again.",
};

export interface PictureIntents {
  makeQuotePicture(): void;
  /** Also gives up a picture that is being made. */
  closePicture(): void;
  /** It is copied as soon as it's there. */
  awaitPictureCopy(): void;
}

/** Pages count from 0. A status of null means that nothing happened. */
export interface PictureRequests {
  /** Without a paper, on the one that was chosen last. */
  quotePicture(paper: PicturePaper | null): PictureSource | PictureRefusal;
  /** Hands in what was painted from the last source, as PNG data URLs, and gives the names of their files. */
  quotePicturePages(urls: readonly string[]): { readonly names: readonly string[] } | PictureRefusal;
  copyPicture(page: number): PictureStatus | null;
  savePicture(): PictureStatus | null;
  savePicturePdf(): PictureStatus | null;
}

export function couldNotCreate(reason: string): PictureRefusal {
  return { error: `The quote picture could not be created. ${reason}` };
}
