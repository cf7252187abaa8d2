/*
 * Makes the PDFs of ten quotes with pdf-lib, then combines them both with the app's own code and
 * with pdf-lib. Processor time is compared rather than time on the clock, and the app's code
 * should need at most half of what pdf-lib does.
 */
import { ParseSpeeds, PDFDocument, StandardFonts } from "pdf-lib";
import { combinePdfs } from "../../core/pdf/combine/combinePdfs";
import { openPdf } from "../../core/pdf/combine/openPdf";
import { inflate } from "../../main/pdf/inflate";
import { processorTime } from "../computer/processorTime";
import { milliseconds } from "./measuring";

const FILES = 10;
const PAGES = 3;
const ROWS = 30;
const LOGO_BYTES = 40_000;
const WARM_UP = 30;
const ROUNDS = 51;

export async function benchCombinedPdf(collectGarbage: () => void): Promise<void> {
  const files = await Promise.all(Array.from({ length: FILES }, quotePdf));
  collectGarbage();
  // Opening the files is part of the measured work on both sides, since pdf-lib has to load them
  // as well.
  const [own, other] = await meansOf(
    () => combinePdfs(files.map(file => openPdf(file, inflate))),
    () => combineWithPdfLib(files),
  );
  console.log(`
The PDFs of ${FILES} quotes put into one
  work, mean            ${milliseconds(own)}, ${own <= other / 2 ? "within" : "MISSES"} half of what pdf-lib takes: ${milliseconds(other).trim()}`);
}

/** Mean ms of both functions. They run in turn, so that neither profits from a quiet moment or warmed-up code. */
async function meansOf(own: () => unknown, other: () => unknown): Promise<readonly [own: number, other: number]> {
  // These rounds aren't counted. They let the engine optimize both functions before the sums
  // start.
  for (let round = 0; round < WARM_UP; round += 1) await Promise.all([own(), other()]);
  const sums: [number, number] = [0, 0];
  for (let round = 0; round < ROUNDS; round += 1) {
    // One has to finish before the other starts, or the work of both would fall into the same
    // span.
    sums[0] += await workOf(own);
    sums[1] += await workOf(other);
  }
  return [sums[0] / ROUNDS, sums[1] / ROUNDS]; // The mean, because some systems count processor time only every few ms.
}

async function workOf(combine: () => unknown): Promise<number> {
  const start = processorTime();
  // The await lets this take functions that return a promise as well as those that don't.
  await combine();
  return processorTime() - start;
}

async function quotePdf(): Promise<Uint8Array> {
  const pdf = await PDFDocument.create();
  const font = await pdf.embedFont(StandardFonts.Helvetica);
  // 200 × 200 pixels of one byte each are the 40,000 bytes of `LOGO_BYTES`. The stream is
  // registered once per file, and all its pages refer to that one object.
  const logo = pdf.context.register(
    pdf.context.stream(new Uint8Array(LOGO_BYTES), { Type: "XObject", Subtype: "Image", Width: 200, Height: 200 }),
  );
  for (let count = 0; count < PAGES; count += 1) {
    const page = pdf.addPage();
    // Lists the logo among the page's resources without drawing it.
    page.node.newXObject("Logo", logo);
    page.setFont(font);
    // Rows go up from the bottom, from y = 20 to y = 600, which fits pdf-lib's default A4 page of
    // about 842 points.
    for (let row = 1; row <= ROWS; row += 1)
      page.drawText(`${row}  B30_WS  White Shaker Base Cabinet`, { y: row * 20 });
  }
  return pdf.save();
}

/** Combines the files with pdf-lib's fastest settings. */
async function combineWithPdfLib(files: readonly Uint8Array[]): Promise<Uint8Array> {
  const combined = await PDFDocument.create();
  for (const file of files) {
    const pdf = await PDFDocument.load(file, { parseSpeed: ParseSpeeds.Fastest, updateMetadata: false });
    // pdf-lib adds only pages that belong to the document, so those of another file have to be
    // copied into it first.
    for (const page of await combined.copyPages(pdf, pdf.getPageIndices())) combined.addPage(page);
  }
  // Without object streams, pdf-lib needn't pack and compress the objects, and the infinite
  // `objectsPerTick` keeps it from pausing between them.
  return combined.save({ useObjectStreams: false, objectsPerTick: Number.POSITIVE_INFINITY });
}
