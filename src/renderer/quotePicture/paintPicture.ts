/*
 * Turns the data of a quote into PNG data URLs, one per page and in page order. Images are loaded
 * and the layout is computed once. Each page then gets its own pen, and header, table and closing
 * are painted from top to bottom, where the returned end of one part is the start of the next.
 */
import { FONTS } from "../../core/quotePicture/fonts";
import { layoutPages, type PicturePage } from "../../core/quotePicture/pageLayout";
import { PAGE } from "../../core/quotePicture/paper";
import type { PictureData } from "../../core/quotePicture/pictureData";
import type { PictureSource } from "../../core/quotePicture/pictureSource";
import { loadImages, type PictureImages } from "./images";
import { paintClosing } from "./paintClosing";
import { paintHeader } from "./paintHeader";
import { paintTable } from "./paintTable";
import { COLOR, Pen } from "./pen";

/** Draws the pages and returns them as PNG data URLs. Draws one page at a time, so that the window stays responsive. */
export async function paintPicture(source: PictureSource): Promise<readonly string[]> {
  const images = await loadImages(source);
  // This pen is never exported, so one pixel is enough. The layout needs its text measurement,
  // which uses the same fonts and canvas settings as the later drawing, so that line breaks fit
  // what is painted.
  const pages = layoutPages(source.data, new Pen(1, 1).measure, source.paper);
  const urls: string[] = [];
  for (const [place, page] of pages.entries()) {
    // With three pages, the first footer is "Page 1 of 3". A single page gets an empty text.
    const footer = pages.length > 1 ? `Page ${place + 1} of ${pages.length}` : "";
    urls.push(await dataURL(await paintedPage(source.data, page, images, footer)));
  }
  return urls;
}

function paintedPage(data: PictureData, page: PicturePage, images: PictureImages, footer: string): Promise<Blob> {
  const pen = new Pen(PAGE.width, page.height);
  const tableTop = paintHeader(pen, data, images.logo, page.first);
  const tableEnd = paintTable(pen, page.rows, images, tableTop);
  if (page.last) paintClosing(pen, data, tableEnd);
  pen.text(footer, PAGE.width / 2, page.height - 32, { font: FONTS.footer, color: COLOR.secondary, align: "center" });
  return pen.png();
}

function dataURL(blob: Blob): Promise<string> {
  return new Promise((resolve, reject) => {
    const reader = new FileReader();
    // The result is typed as a string, a buffer or null. After `readAsDataURL` it is a string, so
    // `String` only satisfies the type.
    reader.onload = () => resolve(String(reader.result));
    reader.onerror = () => reject(reader.error);
    reader.readAsDataURL(blob);
  });
}
