import type { Font } from "../quotePicture/fonts";
import { Helvetica } from "./helvetica";
import type { PdfFile } from "./pdfFile";
import { pdfEscaped } from "./pdfText";

/** Adds Helvetica, which every PDF reader has, and returns the resources for pages that use it. */
export function addHelvetica(file: PdfFile): string {
  const font = (name: string) => file.add(`/Type /Font /Subtype /Type1 /BaseFont /${name} /Encoding /WinAnsiEncoding`);
  return `/Font << /Plain ${font("Helvetica")} /Bold ${font("Helvetica-Bold")} >>`;
}

interface TextOptions {
  /** From 0 for black to 1 for white. */
  readonly grey?: number;
  /** True if the text ends at `x` instead of starting there. */
  readonly isRightAligned?: boolean;
}

/** PDF code for a line of text. `x` and `y` locate its baseline, in points from the page's lower left corner. */
export function drawnText(text: string, x: number, y: number, font: Font, options: TextOptions = {}): string {
  const { grey = 0, isRightAligned } = options;
  const start = isRightAligned ? x - Helvetica.measure(text, font) : x;
  const name = Helvetica.isBold(font) ? "Bold" : "Plain";
  return `${grey} g BT /${name} ${font.size} Tf ${start.toFixed(2)} ${y.toFixed(2)} Td (${pdfEscaped(text)}) Tj ET`;
}

/** PDF code for a thin grey line across the page. */
export function drawnRule(left: number, right: number, y: number): string {
  return `0.8 G 0.5 w ${left} ${y.toFixed(2)} m ${right} ${y.toFixed(2)} l S`;
}
