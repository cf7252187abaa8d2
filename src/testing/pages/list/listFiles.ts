import {
  beginText,
  concatTransformationMatrix,
  drawObject,
  endText,
  moveText,
  PDFDocument,
  PDFHexString,
  type PDFPage,
  PDFString,
  popGraphicsState,
  pushGraphicsState,
  setFontAndSize,
  showText,
} from "pdf-lib";

/**
 * Pictures of 16 × 8 px by media type. The left half is red, the right half transparent, or white in formats without
 * transparency.
 */
export const PICTURES = {
  "image/png":
    "iVBORw0KGgoAAAANSUhEUgAAABAAAAAIAQMAAADKuO3UAAAABlBMVEUAAAD/AAAb/40iAAAAAXRSTlMAQObYZgAAAA5JREFUCNdj+M/AgA0BAGO0B/ms" +
    "CYKdAAAAAElFTkSuQmCC",
  "image/gif": "R0lGODlhEAAIAPAAAP8AAAAAACH5BAEAAAEALAAAAAAQAAgAAAIThG+hq4jM3IFLJhoswNly/XlYAQA7",
  "image/webp": "UklGRiQAAABXRUJQVlA4TBcAAAAvD8ABEA8Q8x/zHwyxYDJ/6c4UIvofOQA=",
  "image/bmp":
    "Qk1eAAAAAAAAAD4AAAAoAAAAEAAAAAgAAAABAAEAAAAAACAAAAAAAAAAAAAAAAIAAAACAAAAAAD/AP///wAA/wAAAP8AAAD/AAAA/wAAAP8AAAD/AAAA" +
    "/wAAAP8AAA==",
  /** Stored rotated, like photos of some phones, with a note about its orientation. */
  "image/jpeg":
    "/9j/4QAiRXhpZgAASUkqAAgAAAABABIBAwABAAAABgAAAAAAAAD/4AAQSkZJRgABAQAAAQABAAD/2wBDAAMCAgMCAgMDAwMEAwMEBQgFBQQEBQoH" +
    "BwYIDAoMDAsKCwsNDhIQDQ4RDgsLEBYQERMUFRUVDA8XGBYUGBIUFRT/2wBDAQMEBAUEBQkFBQkUDQsNFBQUFBQUFBQUFBQUFBQUFBQUFBQUFBQU" +
    "FBQUFBQUFBQUFBQUFBQUFBQUFBQUFBQUFBT/wAARCAAQAAgDAREAAhEBAxEB/8QAFAABAAAAAAAAAAAAAAAAAAAACf/EABQQAQAAAAAAAAAAAAAA" +
    "AAAAAAD/xAAWAQEBAQAAAAAAAAAAAAAAAAAABwn/xAAUEQEAAAAAAAAAAAAAAAAAAAAA/9oADAMBAAIRAxEAPwBUwBChjVN//9k=",
} as const;

type Draw = (page: PDFPage) => void;

export async function listPdf(...pages: readonly Draw[]): Promise<Uint8Array> {
  const pdf = await PDFDocument.create();
  for (const draw of pages) draw(pdf.addPage([612, 792]));
  return pdf.save();
}

export const blank: Draw = () => {};
export const oneLine: Draw = page => page.drawText("2 SB36", { x: 72, y: 700, size: 11 });

/** Narrows a page, so that it is drawn faster. */
export function narrow(draw: Draw): Draw {
  return page => {
    page.setWidth(144);
    draw(page);
  };
}

export function both(one: Draw, other: Draw): Draw {
  return page => {
    one(page);
    other(page);
  };
}

/** Draws squares that cover 64 pixels each in the picture made from the page. */
export function specks(count: number): Draw {
  return page => {
    for (let speck = 1; speck <= count; speck += 1) page.drawRectangle({ x: 100 * speck, y: 300, width: 4, height: 4 });
  };
}

/** JBIG2 picture of 8 × 8 px, whose right half is black. */
const JBIG2 =
  "00000000 30 00 01 00000013  00000008 00000008 00000000 00000000 00 0000" +
  "00000001 26 00 01 00000015  00000008 00000008 00000000 00000000 00 01 36ffff";

/** Page that consists of one picture, like a scan. */
export function scan(filter: "JBIG2Decode" | "JPXDecode", hex = JBIG2): Draw {
  return page => {
    const form = {
      Type: "XObject",
      Subtype: "Image",
      Width: 8,
      Height: 8,
      ColorSpace: "DeviceGray",
      BitsPerComponent: 1,
    };
    const { context } = page.doc;
    const data = Buffer.from(hex.replaceAll(" ", ""), "hex");
    const image = context.register(context.stream(data, { ...form, Filter: filter }));
    page.pushOperators(
      pushGraphicsState(),
      concatTransformationMatrix(612, 0, 0, 792, 0, 0),
      drawObject(page.node.newXObject("Scan", image)),
      popGraphicsState(),
    );
  };
}

/** Writes "B30" in a font that the PDF doesn't contain, so that the PDF reader needs its own character maps. */
export function eastern(encoding: string, ordering: string): Draw {
  return page => {
    const { context } = page.doc;
    const info = { Registry: PDFString.of("Adobe"), Ordering: PDFString.of(ordering), Supplement: 2 };
    const BaseFont = "MS-Gothic";
    const about = context.obj({ Type: "FontDescriptor", FontName: BaseFont, Flags: 4 });
    const letters = {
      ...{ Type: "Font", Subtype: "CIDFontType2", BaseFont },
      ...{ CIDSystemInfo: info, FontDescriptor: context.register(about) },
    };
    const font = {
      Type: "Font",
      Subtype: "Type0",
      BaseFont,
      Encoding: encoding,
      DescendantFonts: [context.register(context.obj(letters))],
    };
    page.pushOperators(
      beginText(),
      setFontAndSize(page.node.newFontDictionary("Eastern", context.register(context.obj(font))), 200),
      moveText(72, 400),
      showText(PDFHexString.of("423330")),
      endText(),
    );
  };
}
