/** The most base64 letters that a picture may have on its way to the AI. */
export const LARGEST_PICTURE = 700_000;
/** The most pages that are read of a PDF, and the most pictures that are read together. */
export const MOST_PDF_PAGES = 10;

export interface ListPicture {
  readonly mediaType: string;
  /** Base64. */
  readonly data: string;
}

/** What the page has drawn of a PDF, for the AI to read. Pictures that were given together are read like its pages. */
export interface ListPdf {
  /** In order. */
  readonly pages: readonly ListPdfPage[];
  /** Of the whole PDF. */
  readonly pageCount: number;
  /** Pages left out because nothing is on them. */
  readonly blank: readonly number[];
  readonly arePictures?: boolean;
}

export interface ListPdfPage {
  /** Counted from 1. */
  readonly page: number;
  readonly image: ListPicture;
}
