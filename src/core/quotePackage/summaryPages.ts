import { Helvetica } from "../pdf/helvetica";
import type { PdfFile, PdfLink } from "../pdf/pdfFile";
import { addHelvetica, drawnRule, drawnText } from "../pdf/textPage";
import type { Font } from "../quotePicture/fonts";
import { wrap } from "../quotePicture/wrap";

/** Letter page, in points. Heights are measured from the bottom. */
const PAGE = { width: 612, height: 792 };
const [TOP, BOTTOM] = [736, 56];
export const [LEFT, RIGHT] = [56, 556];
/** Maximum number of lines in one paragraph. A page has room for far more. */
const MOST_LINES = 9;

export interface Style {
  readonly font: Font;
  readonly grey?: number;
}

interface PlacedText extends Style {
  readonly text: string;
  readonly x: number;
  readonly isRightAligned?: boolean;
}

/** Line of text on a PDF page. If `texts` is empty, a horizontal line is drawn instead. */
export interface PageLine {
  /** Distance to the line above, in points. */
  readonly gap: number;
  readonly texts: readonly PlacedText[];
  /** Web address that opens when the texts are clicked. */
  readonly address?: string;
}

/** Lines that stay together on one page. */
export interface PageBlock {
  readonly lines: readonly PageLine[];
  /** Lines that are repeated above the block if it starts a new page. */
  readonly continued: readonly PageLine[];
}

/** Wraps a text into lines. Empty text gives no lines. */
export function paragraph(gap: number, text: string, style: Style, x = LEFT): readonly PageLine[] {
  const { font } = style;
  const lines = text ? wrap(text, RIGHT - x, font, Helvetica.measure, MOST_LINES) : [];
  return lines.map((text, place) => ({ gap: place === 0 ? gap : font.size + 3, texts: [{ ...style, text, x }] }));
}

export function pagesOf(blocks: readonly PageBlock[]): readonly (readonly PageLine[])[] {
  const pages: PageLine[][] = [];
  for (const { lines, continued } of blocks) {
    const page = pages.at(-1);
    if (page && height([...page, ...lines]) <= TOP - BOTTOM) page.push(...lines);
    else pages.push([...(page ? continued : []), ...lines]);
  }
  return pages;
}

export function addPages(file: PdfFile, pages: readonly (readonly PageLine[])[]): void {
  const resources = addHelvetica(file);
  for (const lines of pages) {
    const drawing: string[] = [];
    const links: PdfLink[] = [];
    let y = TOP;
    for (const { gap, texts, address } of lines) {
      y -= gap;
      if (texts.length === 0) drawing.push(drawnRule(LEFT, RIGHT, y));
      for (const { text, x, font, ...options } of texts) {
        drawing.push(drawnText(text, x, y, font, options));
        const end = x + Helvetica.measure(text, font);
        if (address) links.push({ address, area: [x, y - font.size / 4, end, y + font.size] });
      }
    }
    file.addPage({ ...PAGE, resources, drawing: drawing.join("\n"), links });
  }
}

function height(lines: readonly PageLine[]): number {
  return lines.reduce((sum, { gap }) => sum + gap, 0);
}
