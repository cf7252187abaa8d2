import { ParseSpeeds, PDFDocument, StandardFonts } from "pdf-lib";
import { combinePdfs } from "../../core/pdf/combine/combinePdfs";
import { openPdf } from "../../core/pdf/combine/openPdf";
import { inflate } from "../../main/pdf/inflate";
import { milliseconds, quantile, timesOf } from "./measuring";

const FILES = 10;
const PAGES = 3;
const ROWS = 30;
const LOGO_BYTES = 40_000;

export async function benchCombinedPdf(collectGarbage: () => void): Promise<void> {
  const files = await Promise.all(Array.from({ length: FILES }, quotePdf));
  const medianOf = async (combine: () => unknown) => {
    collectGarbage();
    return quantile((await timesOf(["PDFs"], combine)).all, 0.5);
  };
  const own = await medianOf(() => combinePdfs(files.map(file => openPdf(file, inflate))));
  const other = await medianOf(() => combineWithPdfLib(files));
  console.log(`
The PDFs of ${FILES} quotes put into one
  median                ${milliseconds(own)}, ${own <= other / 2 ? "within" : "MISSES"} half of what pdf-lib takes: ${milliseconds(other).trim()}`);
}

async function quotePdf(): Promise<Uint8Array> {
  const pdf = await PDFDocument.create();
  const font = await pdf.embedFont(StandardFonts.Helvetica);
  const logo = pdf.context.register(
    pdf.context.stream(new Uint8Array(LOGO_BYTES), { Type: "XObject", Subtype: "Image", Width: 200, Height: 200 }),
  );
  for (let count = 0; count < PAGES; count += 1) {
    const page = pdf.addPage();
    page.node.newXObject("Logo", logo);
    page.setFont(font);
    for (let row = 1; row <= ROWS; row += 1)
      page.drawText(`${row}  B30_WS  White Shaker Base Cabinet`, { y: row * 20 });
  }
  return pdf.save();
}

/** In its fastest way. */
async function combineWithPdfLib(files: readonly Uint8Array[]): Promise<Uint8Array> {
  const combined = await PDFDocument.create();
  for (const file of files) {
    const pdf = await PDFDocument.load(file, { parseSpeed: ParseSpeeds.Fastest, updateMetadata: false });
    for (const page of await combined.copyPages(pdf, pdf.getPageIndices())) combined.addPage(page);
  }
  return combined.save({ useObjectStreams: false, objectsPerTick: Number.POSITIVE_INFINITY });
}
