import { demoCustomers } from "../customers/demoCustomers";
import { Helvetica } from "../pdf/helvetica";
import { PdfFile } from "../pdf/pdfFile";
import { addHelvetica, drawnRule, drawnText } from "../pdf/textPage";
import type { Font } from "../quotePicture/fonts";
import { oneLine, wrap } from "../quotePicture/wrap";
import type { Decimal } from "../values/decimal";
import { Format } from "../values/format";
import { joinPresent } from "../values/text";
import { Document, type DocumentLine, type DocumentRecord, lineTitle } from "./document";
import { DocumentKind } from "./documentKind";

/** Size of a letter page in points. Heights are measured from the bottom. */
const PAGE = { width: 612, height: 792 };
const [LEFT, RIGHT] = [54, 558];
const [TOP, BOTTOM, FOOTER] = [732, 80, 44];
const ROW_HEIGHT = 14;
/** Right edges of the second, third and fourth column, in points. The first column is aligned to the left. */
const EDGES = [384, 466, RIGHT];
const TEXT_WIDTH = 270;
const FACT_WIDTH = 84;

interface Style {
  readonly font: Font;
  readonly grey?: number;
}

interface Row extends Style {
  readonly cells: readonly string[];
  readonly isUnderlined?: boolean;
}

const TITLE: Style = { font: { weight: 400, size: 22 } };
const STRONG: Style = { font: { weight: 700, size: 12 } };
const PLAIN: Style = { font: { weight: 400, size: 10 } };
const SMALL: Style = { font: { weight: 400, size: 9 }, grey: 0.4 };

const SPACE: Row = { ...PLAIN, cells: [] };
const COLUMN_TITLES: readonly Row[] = [
  { ...SMALL, cells: ["Item", "Quantity", "Rate", "Amount"], isUnderlined: true },
  SPACE,
];
const FICTIONAL = "This document is fictional. Nothing in it is for sale, owed or paid.";

/** Creates a PDF of a fictional document, which the user of the demo can view and print. */
export function demoPdf(record: DocumentRecord): Uint8Array {
  const title = `${DocumentKind.singular(record.kind)} ${Document.displayNumber(record)}`;
  const continued = [{ ...STRONG, cells: [`${title}, continued`] }, SPACE, ...COLUMN_TITLES];
  const pages = pagesOf([heading(record, title), ...body(record)], continued);
  const file = new PdfFile(title);
  const resources = addHelvetica(file);
  for (const [place, rows] of pages.entries()) {
    const footer = { ...SMALL, cells: [FICTIONAL, "", "", `Page ${place + 1} of ${pages.length}`] };
    const drawing = [...rows.map((row, place) => drawn(row, TOP - place * ROW_HEIGHT)), drawn(footer, FOOTER)];
    file.addPage({ ...PAGE, resources, drawing: drawing.join("\n") });
  }
  return file.bytes();
}

/** Distributes rows over pages. Keeps each block, such as an item with its description, on one page. */
function pagesOf(blocks: readonly (readonly Row[])[], continued: readonly Row[]): readonly (readonly Row[])[] {
  const room = Math.floor((TOP - BOTTOM) / ROW_HEIGHT);
  const pages: Row[][] = [];
  for (const block of blocks) {
    const page = pages.at(-1);
    if (page && page.length + block.length <= room) page.push(...block);
    else pages.push([...(page ? continued : []), ...block]);
  }
  return pages;
}

function heading(record: DocumentRecord, title: string): readonly Row[] {
  const { customer, customerID, date, dueDate, expiryDate, reference, salesperson } = record;
  const address = demoCustomers(0).find(({ id }) => id === customerID)?.billingAddress ?? "";
  const people = wrapped(`${customer}\n${address}`);
  const facts = Object.entries({
    Date: date,
    "Due date": dueDate,
    "Valid until": expiryDate,
    Reference: reference,
    Salesperson: salesperson,
  }).flatMap(([label, value]) => (value ? [[label, oneLine(value, FACT_WIDTH, PLAIN.font, Helvetica.measure)]] : []));
  const count = Math.max(people.length, facts.length);
  return [
    { ...STRONG, cells: ["Maple Row Cabinets · Demo"] },
    { ...SMALL, cells: ["9 Sample Parkway, Springfield, IL 62701"] },
    SPACE,
    SPACE,
    SPACE,
    { ...TITLE, cells: [title] },
    SPACE,
    SPACE,
    ...Array.from({ length: count }, (_, place) => ({
      ...PLAIN,
      cells: [people[place] ?? "", "", ...(facts[place] ?? [])],
    })),
    SPACE,
    SPACE,
    ...COLUMN_TITLES,
  ];
}

function body(record: DocumentRecord): readonly (readonly Row[])[] {
  const { lines, notes, terms } = record;
  const texts = wrapped(joinPresent([notes, terms], "\n\n"), RIGHT - LEFT).map(text => [{ ...SMALL, cells: [text] }]);
  return [...lines.map(line => lineRows(record, line)), totals(record), ...texts];
}

function lineRows(record: DocumentRecord, line: DocumentLine): readonly Row[] {
  const { name, sku, description, quantity, unit, rate, total } = line;
  const [first = "", ...rest] = wrapped(lineTitle(line));
  const figures = [
    quantity ? joinPresent([Format.quantity(quantity), unit], " ") : "",
    rate ? Document.formattedRate(record, rate) : "",
    line.category ? "" : Document.formattedAmount(record, total),
  ];
  const details = name ? wrapped(joinPresent([sku, description], "\n")) : [];
  return [
    { ...PLAIN, cells: [first, ...figures] },
    ...rest.map(text => ({ ...PLAIN, cells: [text] })),
    ...details.map(text => ({ ...SMALL, cells: [text] })),
    SPACE,
  ];
}

/** Shows the total, and below it the balance in bold type. If there is no balance, the total is bold. */
function totals(record: DocumentRecord): readonly Row[] {
  const { total, balance } = record;
  const cells = (label: string, amount: Decimal | null) => ["", "", label, Document.formattedAmount(record, amount)];
  const balanceLabel = Document.balanceLabel(record);
  const last = balanceLabel ? cells(balanceLabel, balance) : cells("Total", total);
  const before = balanceLabel ? [{ ...PLAIN, cells: cells("Total", total) }, SPACE] : [];
  return [...before, { ...STRONG, cells: last }, SPACE, SPACE];
}

/** Wraps a text into at most 20 lines, so that it fits on a page. */
function wrapped(text: string, width = TEXT_WIDTH): readonly string[] {
  return wrap(text, width, PLAIN.font, Helvetica.measure, 20);
}

function drawn({ cells, font, grey = 0, isUnderlined }: Row, y: number): string {
  const texts = cells.map((text, column) => {
    const edge = EDGES[column - 1];
    return drawnText(text, edge ?? LEFT, y, font, { grey, isRightAligned: edge !== undefined });
  });
  return [...texts, isUnderlined ? drawnRule(LEFT, RIGHT, y - 6) : ""].join("\n");
}
