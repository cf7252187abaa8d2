import { decodePDFRawStream, PDFDocument, type PDFPage, PDFRawStream } from "pdf-lib";

/** Texts on each page of a PDF that the app made, with their positions. */
export async function textsOfPages(pdf: Uint8Array) {
  return (await PDFDocument.load(pdf, { throwOnInvalidObject: true })).getPages().map(textsOf);
}

function textsOf({ node }: PDFPage) {
  const contents = node.Contents();
  if (!(contents instanceof PDFRawStream)) throw new Error("The page is empty.");
  const drawing = Buffer.from(decodePDFRawStream(contents).decode()).toString("latin1");
  const found = drawing.matchAll(/ (\S+) (\S+) Td \((.*)\) Tj/g);
  return [...found].map(([, x, y, text = ""]) => ({ x: Number(x), y: Number(y), text }));
}
