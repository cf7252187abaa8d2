/*
 * Wraps finished page images into a PDF, one image per page and in the given order. The JPEG bytes
 * go in as they are, and jpegInfo supplies the facts that the PDF must state about them.
 */
import { PdfFile } from "../pdf/pdfFile";
import { TessanError } from "../values/errors";
import { jpegInfo } from "./jpegInfo";
import { Paper } from "./paper";
import type { PicturePaper } from "./picture";

/** Makes a PDF in which each image fills a page. */
export function picturePdf(jpegs: readonly Uint8Array[], paper: PicturePaper, title = "Quorvel Quote"): Uint8Array {
  if (jpegs.length === 0) throw TessanError.message("There are no pages to put in the PDF.");
  const file = new PdfFile(title);
  for (const jpeg of jpegs) addPage(file, jpeg, paper);
  return file.bytes();
}

/**
 * The image is added first, because the page's resources refer to it. The PDF draws an image as a
 * unit square, so the matrix scales it to the page's width and height.
 */
function addPage(file: PdfFile, jpeg: Uint8Array, paper: PicturePaper): void {
  const frame = jpegInfo(jpeg);
  if (!frame) throw TessanError.message("A page of the quote picture could not be put in the PDF.");
  const pixels = `/Width ${frame.width} /Height ${frame.height} /ColorSpace /${frame.colorSpace} /BitsPerComponent 8`;
  const picture = file.add(`/Type /XObject /Subtype /Image ${pixels} /Filter /DCTDecode`, jpeg);
  const size = Paper.pdfSize(paper, frame.height);
  // Four decimals are kept without trailing zeros: A4 becomes 595.2756 wide, while 612 stays 612.
  const [width, height] = [Number(size.width.toFixed(4)), Number(size.height.toFixed(4))];
  const resources = `/XObject << /Page ${picture} >>`;
  file.addPage({ width, height, resources, drawing: `q ${width} 0 0 ${height} 0 0 cm /Page Do Q` });
}
