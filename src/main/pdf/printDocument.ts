import { imageType } from "../../core/catalog/photoBytes";
import type { PrintedPage } from "../../core/pdf/pdfView";

const MOST_PAGES = 60;
const MOST_BYTES = 200 * 2 ** 20;
/** Limits for the width and height of a page in points: 1 to 200 inches. */
const [SHORTEST, LONGEST] = [72, 14_400];

/** Validates the pages that the panel sent for printing. Null if there are none or too many, or if any is invalid. */
export function printedPages(value: unknown): readonly PrintedPage[] | null {
  if (!Array.isArray(value) || value.length < 1 || value.length > MOST_PAGES) return null;
  const pages = Array.from(value, printedPage).filter(page => page !== null);
  const size = pages.reduce((sum, { png }) => sum + png.length, 0);
  return pages.length === value.length && size <= MOST_BYTES ? pages : null;
}

function printedPage(value: unknown): PrintedPage | null {
  const { png, width, height } = Object(value) as { readonly [Field in keyof PrintedPage]?: unknown };
  const isPicture = png instanceof Uint8Array && imageType(png) === "image/png";
  return isPicture && isSide(width) && isSide(height) ? { png, width, height } : null;
}

function isSide(value: unknown): value is number {
  return typeof value === "number" && value >= SHORTEST && value <= LONGEST;
}

/** HTML document for printing, without scripts. Each image fills a sheet of paper. */
export function printHTML(title: string, pages: readonly PrintedPage[]): string {
  const sheets = new Map(pages.map(page => [sheetName(page), page]));
  const rules = [...sheets].map(
    ([name, { width, height }]) => `@page ${name} { size: ${width}pt ${height}pt; margin: 0; }`,
  );
  return `<!doctype html>
<html lang="en">
<head>
<meta charset="utf-8">
<title>${title.replace(/[&<>"']/g, sign => `&#${sign.charCodeAt(0)};`)}</title>
<style>
@page { margin: 0; }
${rules.join("\n")}
body { margin: 0; background: white; }
img { display: block; break-after: page; }
img:last-child { break-after: auto; }
</style>
</head>
<body>${pages.map(picture).join("")}</body>
</html>
`;
}

function picture(page: PrintedPage): string {
  const { png, width, height } = page;
  const style = `page: ${sheetName(page)}; width: ${width}pt; height: ${height}pt`;
  const content = Buffer.from(png.buffer, png.byteOffset, png.length).toString("base64");
  return `<img alt="" style="${style}" src="data:image/png;base64,${content}">`;
}

function sheetName({ width, height }: PrintedPage): string {
  return `s${Math.round(width * 100)}x${Math.round(height * 100)}`;
}
