import type { PicturePaper } from "./picture";

/** Width and margin of a page in pixels. They are the same for all paper sizes, such as Letter and A4. */
export const PAGE = { width: 1240, margin: 72 } as const;
/** Area between the left and right margins, in pixels. */
export const CONTENT = { left: PAGE.margin, right: PAGE.width - PAGE.margin, width: PAGE.width - 2 * PAGE.margin };

const POINTS_PER_INCH = 72;
const POINTS_PER_MM = POINTS_PER_INCH / 25.4;

/** Paper sizes in PDF points. The long page has no fixed height, because it grows with the quote. */
const PAPER = {
  letter: { title: "Letter (8.5 × 11 in)", width: 612, height: 792 },
  a4: { title: "A4 (210 × 297 mm)", width: 210 * POINTS_PER_MM, height: 297 * POINTS_PER_MM },
  legal: { title: "Legal (8.5 × 14 in)", width: 612, height: 1008 },
  long: { title: "One long page", width: 612, height: null },
} as const;

export const Paper = {
  title(paper: PicturePaper): string {
    return PAPER[paper].title;
  },

  /** Returns the height in pixels, or null for the long page, which grows with the quote. */
  pageHeight(paper: PicturePaper): number | null {
    const { width, height } = PAPER[paper];
    return height && Math.round((PAGE.width * height) / width);
  },

  /** Image resolution at which a page prints exactly as wide as the paper. */
  pixelsPerMeter(paper: PicturePaper): number {
    return Math.round((PAGE.width * POINTS_PER_MM * 1000) / PAPER[paper].width);
  },

  /** Returns the size of a PDF page in points. */
  pdfSize(paper: PicturePaper, pixelHeight: number): { readonly width: number; readonly height: number } {
    const { width, height } = PAPER[paper];
    return { width, height: height ?? Math.round((pixelHeight * width) / PAGE.width) };
  },
};
