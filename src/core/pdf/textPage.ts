import type { Font } from "../quotePicture/fonts";
import { Helvetica } from "./helvetica";
import type { PdfFile } from "./pdfFile";
import { pdfEscaped } from "./pdfText";

/** Gives the resources of the pages that are written in Helvetica. Every reader has it. */
export function addHelvetica(file: PdfFile): string {
  const font = (name: string) => file.add(`/Type /Font /Subtype /Type1 /BaseFont /${name} /Encoding /WinAnsiEncoding`);
  return `/Font << /Plain ${font("Helvetica")} /Bold ${font("Helvetica-Bold")} >>`;
}

interface TextOptions {
  /** From 0, which is black, to 1. */
  readonly grey?: number;
  /** The text ends at the point, and doesn't begin there. */
  readonly endsThere?: boolean;
}

/** Draws a line of text at a point of its baseline. As all in a PDF, that is counted from the page's lower left. */
export function drawnText(text: string, x: number, y: number, font: Font, options: TextOptions = {}): string {
  const { grey = 0, endsThere } = options;
  const start = endsThere ? x - Helvetica.measure(text, font) : x;
  const name = Helvetica.isBold(font) ? "Bold" : "Plain";
  return `${grey} g BT /${name} ${font.size} Tf ${start.toFixed(2)} ${y.toFixed(2)} Td (${pdfEscaped(text)}) Tj ET`;
}

/** Draws a thin grey line across the page. */
export function drawnRule(left: number, right: number, y: number): string {
  return `0.8 G 0.5 w ${left} ${y.toFixed(2)} m ${right} ${y.toFixed(2)} l S`;
}
