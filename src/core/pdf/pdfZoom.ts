/** A scale is in page pixels for each point. To fit is to be as wide as there is room for. */
export type PdfZoom = "fit" | number;

/** An inch is 96 page pixels, and 72 points. */
export const ACTUAL_PDF_SIZE = 96 / 72;

/** What stays free on each side of a page that fits. */
const PDF_MARGIN = 16;

const SMALLEST = 0.25;
const LARGEST = 6;
const STEP = 1.25;
/** What a page may hold when it is drawn: 64 MB. */
const MOST_PIXELS = 16_000_000;

export function clampPdfZoom(scale: number): number {
  return Math.min(Math.max(scale, SMALLEST), LARGEST);
}

/** For the widest page, so that it is the same all through the document. */
export function fitPdfScale(width: number, pageWidths: readonly number[]): number {
  const widest = Math.max(0, ...pageWidths);
  return widest > 0 && width > 0 ? clampPdfZoom((width - 2 * PDF_MARGIN) / widest) : 1;
}

export function pdfScale(zoom: PdfZoom, fit: number): number {
  return zoom === "fit" ? fit : zoom;
}

export function steppedPdfZoom(shown: number, direction: -1 | 1): number {
  return clampPdfZoom(shown * STEP ** direction);
}

export function pdfZoomLabel(shown: number): string {
  return `${Math.round((shown / ACTUAL_PDF_SIZE) * 100)}%`;
}

/** The scale to draw a page of this size in points at: sharp on its screen, and never more than fits into memory. */
export function pdfDrawScale(scale: number, pixelRatio: number, width: number, height: number): number {
  return Math.min(scale * Math.max(pixelRatio, 1), Math.sqrt(MOST_PIXELS / (width * height)));
}

/** The distances are between two fingers. */
export function pinchedPdfZoom(startScale: number, startDistance: number, distance: number): number {
  return startDistance > 0 ? clampPdfZoom((startScale * distance) / startDistance) : startScale;
}
