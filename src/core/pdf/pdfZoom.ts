/** Zoom of a PDF: "fit" fits the width of the sheet, a number is the scale in CSS pixels per point. */
export type PdfZoom = "fit" | number;

/** Scale at 100%: an inch has 96 CSS pixels and 72 points. */
export const ACTUAL_PDF_SIZE = 96 / 72;

/** Space to the left and right of the widest page at the zoom "fit", in CSS pixels. */
const PDF_MARGIN = 16;

const SMALLEST = 0.25;
const LARGEST = 6;
const STEP = 1.25;
/** Maximum number of pixels in a drawn page, which take 64 MB of memory. */
const MOST_PIXELS = 16_000_000;

export function clampPdfZoom(scale: number): number {
  return Math.min(Math.max(scale, SMALLEST), LARGEST);
}

/** Returns the scale at which the widest page fits the sheet. All pages of the document are displayed at this scale. */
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

/** Scale at which a page is drawn sharply on this screen without taking too much memory. Width and height are in points. */
export function pdfDrawScale(scale: number, pixelRatio: number, width: number, height: number): number {
  return Math.min(scale * Math.max(pixelRatio, 1), Math.sqrt(MOST_PIXELS / (width * height)));
}

/** Zoom during a pinch gesture. The distances are between the two fingers. */
export function pinchedPdfZoom(startScale: number, startDistance: number, distance: number): number {
  return startDistance > 0 ? clampPdfZoom((startScale * distance) / startDistance) : startScale;
}
