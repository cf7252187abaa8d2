/** Size limit of a picture for the AI, in base64 characters. */
export const LARGEST_PICTURE = 700_000;
/** Maximum number of pages read from one PDF, or of pictures read together. */
export const MOST_PDF_PAGES = 10;

export interface ListPicture {
  readonly mediaType: string;
  /** Image data in Base64. */
  readonly data: string;
}

/** Pages of a PDF as pictures, for the AI to read. Several pictures that the user adds together are treated like pages. */
export interface ListPdf {
  /** Pages to read, in order. Excludes blank ones. */
  readonly pages: readonly ListPdfPage[];
  /** Number of pages in the whole PDF, including blank and unread ones. */
  readonly pageCount: number;
  /** Numbers of the pages that are left out because they are blank. */
  readonly blank: readonly number[];
  readonly arePictures?: boolean;
}

export interface ListPdfPage {
  /** Page number, from 1. */
  readonly page: number;
  readonly image: ListPicture;
}
