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
