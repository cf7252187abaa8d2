import {
  concatTransformationMatrix,
  drawObject,
  PDFDocument,
  type PDFFont,
  PDFHexString,
  type PDFPage,
  popGraphicsState,
  pushGraphicsState,
  rgb,
  StandardFonts,
} from "pdf-lib";
import type { PdfSheetState } from "../../core/pdf/pdfView";

/** State of the sheet that shows an invoice. */
export const INVOICE_SHEET: PdfSheetState = {
  key: "invoices:42",
  edition: 0,
  target: {
    title: "Invoice INV-00042",
    caption: "As saved in Zoho Books",
    noun: "invoice",
    fileName: "Invoice INV-00042.pdf",
  },
  service: "Zoho Books",
  isSaving: false,
  sendUnavailable: null,
};

/** Width and height in points. */
const LETTER = [612, 792] as const;
/** Other page sizes in points, by the page's index: landscape, half a sheet, and a page 8 feet long. */
const OTHER_SIZES: Readonly<Partial<Record<number, readonly [width: number, height: number]>>> = {
  3: [792, 612],
  4: [396, 612],
  5: [612, 6912],
};

type Colour = readonly [red: number, green: number, blue: number];

/** Pictures of 8 by 8 pixels in one color, each with another compression. The first pages have one in the corner. */
const PICTURES: readonly { readonly filter: object; readonly data: string; readonly colour: Colour }[] = [
  {
    filter: { Filter: "DCTDecode", ColorSpace: "DeviceRGB", BitsPerComponent: 8 },
    data:
      "/9j/4AAQSkZJRgABAQAAAQABAAD/2wBDAA0JCgsKCA0LCgsODg0PEyAVExISEyccHhcgLikxMC4pLSwzOko+MzZGNywtQFdBRkxOUlNSMj5aYVpQ" +
      "YEpRUk//2wBDAQ4ODhMREyYVFSZPNS01T09PT09PT09PT09PT09PT09PT09PT09PT09PT09PT09PT09PT09PT09PT09PT09PT0//wAARCAAIAAgD" +
      "ASIAAhEBAxEB/8QAFQABAQAAAAAAAAAAAAAAAAAAAAX/xAAUEAEAAAAAAAAAAAAAAAAAAAAA/8QAFQEBAQAAAAAAAAAAAAAAAAAABQb/xAAUEQEA" +
      "AAAAAAAAAAAAAAAAAAAA/9oADAMBAAIRAxEAPwCcAMVL/9k=",
    colour: [201, 60, 42],
  },
  {
    filter: { Filter: "JPXDecode" },
    data:
      "/0//UQAvAAAAAAAIAAAACAAAAAAAAAAAAAAACAAAAAgAAAAAAAAAAAADBwEBBwEBBwEB/1IADAAAAAEAAAQEAAH/XAAEQED/ZAAlAAFDcmVhdGVk" +
      "IGJ5IE9wZW5KUEVHIHZlcnNpb24gMi41LjT/kAAKAAAAAABAAAH/k8+0SBFQVK/5zYAAAYSEaoUMJCX/f8HyBRFQVKNvz7RIEVBUo2r9SAAAADCQ" +
      "izCBhIS//9k=",
    colour: [24, 120, 60],
  },
  {
    filter: {
      Filter: "CCITTFaxDecode",
      DecodeParms: { K: -1, Columns: 8, Rows: 8 },
      ColorSpace: "DeviceGray",
      BitsPerComponent: 1,
      Decode: [1, 0],
    },
    data: "/w==", // eight equal white lines, which `Decode` turns black
    colour: [0, 0, 0],
  },
];

/** Color in a page's corner, from its picture or its band. It differs from the pages before and after. */
export function cornerColour(index: number): Colour {
  return PICTURES[index]?.colour ?? [30 + 60 * (index % 3), 90, 110];
}

/** Invoice with a colored band on each page. All pages but three are in Letter format. */
export async function invoicePdf(count: number): Promise<Uint8Array> {
  const pdf = await PDFDocument.create();
  const font = await pdf.embedFont(StandardFonts.Helvetica);
  for (let index = 0; index < count; index += 1) {
    const page = pdf.addPage([...(OTHER_SIZES[index] ?? LETTER)]);
    const { width, height } = page.getSize();
    const [red, green, blue] = cornerColour(PICTURES[index] ? 9 : index).map(part => part / 255);
    page.drawRectangle({ y: height - 54, width, height: 54, color: rgb(red ?? 0, green ?? 0, blue ?? 0) });
    drawPicture(page, index);
    drawLines(page, font, index);
  }
  return pdf.save({ addDefaultPage: false });
}

function drawPicture(page: PDFPage, index: number): void {
  const picture = PICTURES[index];
  if (!picture) return;
  const { context } = page.doc;
  const form = { Type: "XObject", Subtype: "Image", Width: 8, Height: 8, ...picture.filter };
  const image = context.register(context.stream(Buffer.from(picture.data, "base64"), form));
  const { width, height } = page.getSize();
  page.pushOperators(
    pushGraphicsState(),
    concatTransformationMatrix(54, 0, 0, 54, width - 54, height - 54),
    drawObject(page.node.newXObject("Picture", image)),
    popGraphicsState(),
  );
}

function drawLines(page: PDFPage, font: PDFFont, index: number): void {
  const { width, height } = page.getSize();
  const draw = (text: string, x: number, y: number, size: number) => page.drawText(text, { x, y, size, font });
  const drawAmount = (text: string, y: number) => draw(text, width - 54 - font.widthOfTextAtSize(text, 10), y, 10);
  draw(`Invoice INV-00042, page ${index + 1}`, 54, height - 100, 18);
  for (let y = height - 140, line = 1; y > 54; y -= 26, line += 1) {
    draw(`${line}`, 54, y, 10);
    draw('B30_WS   30" White Shaker Base Cabinet', 84, y, 10);
    drawAmount((line * 189).toFixed(2), y);
    page.drawLine({ start: { x: 54, y: y - 9 }, end: { x: width - 54, y: y - 9 }, thickness: 0.5, opacity: 0.2 });
  }
}

/** PDF that can't be opened without a password. */
export async function lockedPdf(): Promise<Uint8Array> {
  const pdf = await PDFDocument.create();
  const { context } = pdf;
  const key = PDFHexString.of("00".repeat(32));
  context.trailerInfo.Encrypt = context.register(
    context.obj({ Filter: "Standard", V: 1, R: 2, P: -4, O: key, U: key }),
  );
  context.trailerInfo.ID = context.obj([key, key]);
  return pdf.save({ useObjectStreams: false });
}
