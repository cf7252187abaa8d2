/*
 * Prints a document record as a PDF. The record first becomes a flat list of rows with up to four
 * cells, which is then cut into pages of a fixed number of rows and drawn from the top down, with
 * a page number at the foot. The finished bytes serve as the key under which the source document
 * is remembered, so its data can be found again without parsing the PDF.
 */
import { createRequire } from "node:module";
import { Document, type DocumentRecord } from "../../../core/documents/document";
import { DocumentKind } from "../../../core/documents/documentKind";
import { documentRecord } from "../../../core/documents/documentReader";
import { MAKER } from "../../../core/maker";
import type { Decimal } from "../../../core/values/decimal";
import { Format } from "../../../core/values/format";
import type { JSONObject } from "../../../core/values/json";
import { joinPresent } from "../../../core/values/text";
import { Content } from "../routes";

/** Letter page, in points. */
const [WIDTH, HEIGHT] = [612, 792];
const MARGIN = 54;
const FONT_SIZE = 10;
const ROW_HEIGHT = 16;
/**
 * The last of 40 rows has its baseline at 792 - 54 - 39 * 16 = 114 points, clear of the page
 * number at 27. A larger row height or count has to keep such a distance.
 */
const ROWS_PER_PAGE = 40;
/** Right edges of all columns except the first, in points. */
const EDGES = [400, 475, WIDTH - MARGIN];
/** Characters that the standard PDF fonts lack. */
const UNPRINTABLE = /[^ -~\u00a0-\u00ff–—‘’“”•…€]/gu;

/** Document from which each PDF was made. */
export const printedFrom = new WeakMap<object, JSONObject>();

/**
 * Loaded on first use, because loading takes long and most tests need no PDF. `npm run service` can't `import` that
 * late.
 */
const pdfLib = (): typeof import("pdf-lib") => createRequire(import.meta.url)("pdf-lib");

interface Row {
  /**
   * At most four cells: a fifth would have no edge in `EDGES` and would be drawn over the first.
   */
  readonly cells: readonly string[];
  readonly isBold?: boolean;
}

export async function printedDocument(kind: DocumentKind, document: JSONObject): Promise<Content> {
  const { PDFDocument, StandardFonts } = pdfLib();
  const pdf = await PDFDocument.create();
  const [plain, bold] = [
    await pdf.embedFont(StandardFonts.Helvetica),
    await pdf.embedFont(StandardFonts.HelveticaBold),
  ];
  const rows = printedRows(documentRecord(document, kind, 0, true));
  // The list has several fixed rows even without lines, so there is at least one page. 41 rows
  // make two.
  const count = Math.ceil(rows.length / ROWS_PER_PAGE);
  for (let number = 1; number <= count; number += 1) {
    const page = pdf.addPage([WIDTH, HEIGHT]);
    const draw = ({ cells, isBold }: Row, y: number) => {
      const font = isBold ? bold : plain;
      for (const [column, cell] of cells.entries()) {
        // Replaced before the text is measured, because pdf-lib throws on characters that a
        // standard font can't encode, and because the width has to fit the text that is drawn.
        const text = cell.replace(UNPRINTABLE, "?");
        // Undefined for the first column, which therefore starts at the left margin. The other
        // cells end at their edge, so that amounts line up on the right.
        const edge = EDGES[column - 1];
        const x = edge === undefined ? MARGIN : edge - font.widthOfTextAtSize(text, FONT_SIZE);
        page.drawText(text, { x, y, font, size: FONT_SIZE });
      }
    };
    const shown = rows.slice((number - 1) * ROWS_PER_PAGE, number * ROWS_PER_PAGE);
    for (const [place, row] of shown.entries()) draw(row, HEIGHT - MARGIN - place * ROW_HEIGHT);
    draw({ cells: [`Page ${number} of ${count}`] }, MARGIN / 2);
  }
  const untimed = { objectsPerTick: Number.POSITIVE_INFINITY }; // Saves without timers, because a test may have stopped them.
  const bytes = await pdf.save(untimed);
  // The key is this very array, so a copy with the same bytes finds nothing.
  printedFrom.set(bytes, document);
  return new Content("application/pdf", bytes);
}

/**
 * A line without a name shows its description in the item column and doesn't repeat it below. The
 * balance row appears just for kinds that have a label for it.
 */
function printedRows(record: DocumentRecord): readonly Row[] {
  const { kind, date, dueDate, expiryDate, total, balance, lines, notes, terms } = record;
  const money = (amount: Decimal | null) => Document.formattedAmount(record, amount);
  const balanceLabel = DocumentKind.balanceLabel(kind);
  const { name, address, phone } = MAKER.company;
  const dates = [date, dueDate && `due ${dueDate}`, expiryDate && `valid until ${expiryDate}`];
  return [
    { cells: [name], isBold: true },
    ...texts(`${address}\n${phone}`),
    { cells: [`${DocumentKind.singular(kind)} ${Document.displayNumber(record)}`], isBold: true },
    ...texts(`${record.customer}\n${joinPresent(dates, ", ")}`),
    { cells: ["Item", "Quantity", "Rate", "Amount"], isBold: true },
    ...lines.flatMap(line => [
      {
        cells: [line.name || line.description, Format.quantity(line.quantity, ""), money(line.rate), money(line.total)],
      },
      ...texts(line.name && line.description),
    ]),
    { cells: ["Total", "", "", money(total)], isBold: true },
    ...(balanceLabel ? [{ cells: [balanceLabel, "", "", money(balance)] }] : []),
    ...texts(`\n${notes}`),
    ...texts(terms),
  ];
}

/** Splits a text into rows, with an empty row at the end. */
function texts(text: string): readonly Row[] {
  // Breaks at white space after at most 95 characters, or earlier at a line break, which the dot
  // doesn't match. An empty text has no match and gives just the empty row.
  const lines = text.match(/.{1,95}(?:\s|$)/g) ?? [];
  // The match includes the white space at its end. A line break left there would be printed as a
  // question mark.
  return [...lines, ""].map(line => ({ cells: [line.trimEnd()] }));
}
