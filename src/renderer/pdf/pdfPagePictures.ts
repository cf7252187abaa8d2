import type { PrintedPage } from "../../core/pdf/pdfView";
import { pdfDrawScale } from "../../core/pdf/pdfZoom";
import { CancellationError, TessanError } from "../../core/values/errors";
import { bytesIn } from "./dataAddress";
import type { PdfPages } from "./pdfPages";

/** Draws all pages as images for printing. Throws a `CancellationError` if the PDF is closed meanwhile. */
export async function pdfPagePictures(pages: PdfPages, dpi = 200): Promise<readonly PrintedPage[]> {
  const pictures: PrintedPage[] = [];
  for (const [index, { width, height }] of pages.sizes.entries()) {
    const png = await pagePicture(pages, index, pdfDrawScale(dpi / 72, 1, width, height));
    pictures.push({ png, width, height });
  }
  return pictures;
}

async function pagePicture(pages: PdfPages, index: number, scale: number): Promise<Uint8Array> {
  const canvas = document.createElement("canvas");
  try {
    if (!(await pages.draw(index, canvas, scale))) throw new CancellationError();
    const address = canvas.toDataURL(); // `toBlob` would wait until the page is idle, up to a second for each image.
    if (!address.startsWith("data:image/png")) throw TessanError.message("A page couldn't be prepared to print.");
    return bytesIn(address);
  } finally {
    pages.release(canvas);
  }
}
