import { ascii, concat } from "../values/bytes";
import { pdfEscaped } from "./pdfText";

/** The second line tells readers that the file is no text. */
const HEADER = ascii("%PDF-1.4\n%\xe2\xe3\xcf\xd3\n");

/** The catalog, the list of pages and the title come first. They are written last, when all pages are known. */
const FIRST_NUMBER = 4;

export interface PdfPage {
  /** In points. */
  readonly width: number;
  readonly height: number;
  /** What its drawing names, as in "/Font << /Plain 4 0 R >>". */
  readonly resources: string;
  readonly drawing: string;
  readonly links?: readonly PdfLink[];
}

/** A part of a page that opens a web address. */
export interface PdfLink {
  readonly address: string;
  readonly area: readonly [left: number, bottom: number, right: number, top: number];
}

/** A PDF that is being put together. */
export class PdfFile {
  private readonly objects: Uint8Array[] = [];
  private readonly pages: string[] = [];

  constructor(private readonly title: string) {}

  /** Gives the reference by which others name the object. */
  add(entries: string, stream?: Uint8Array): string {
    const number = FIRST_NUMBER + this.objects.length;
    this.objects.push(objectBytes(number, entries, stream));
    return `${number} 0 R`;
  }

  addPage({ width, height, resources, drawing, links = [] }: PdfPage): void {
    const contents = this.add("", ascii(drawing));
    const place = `/Parent 2 0 R /MediaBox [0 0 ${width} ${height}]`;
    const parts = `/Resources << ${resources} >> /Contents ${contents} /Annots [${links.map(linkObject).join(" ")}]`;
    this.pages.push(this.add(`/Type /Page ${place} ${parts}`));
  }

  bytes(): Uint8Array {
    const { pages, title } = this;
    return pdfFile([
      objectBytes(1, "/Type /Catalog /Pages 2 0 R"),
      objectBytes(2, `/Type /Pages /Kids [${pages.join(" ")}] /Count ${pages.length}`),
      objectBytes(3, `/Title ${textString(title)} /Creator (Quorvel Tessan) /Producer (Quorvel Tessan)`),
      ...this.objects,
    ]);
  }
}

function linkObject({ address, area }: PdfLink): string {
  const place = area.map(edge => edge.toFixed(2)).join(" ");
  const action = `<< /S /URI /URI (${pdfEscaped(address)}) >>`;
  return `<< /Type /Annot /Subtype /Link /Rect [${place}] /Border [0 0 0] /A ${action} >>`;
}

function objectBytes(number: number, entries: string, stream?: Uint8Array): Uint8Array {
  const head = `${number} 0 obj\n<< ${entries}`;
  if (!stream) return ascii(`${head} >>\nendobj\n`);
  return concat([ascii(`${head} /Length ${stream.length} >>\nstream\n`), stream, ascii("\nendstream\nendobj\n")]);
}

/** UTF-16 in hexadecimal digits: no character of a customer's name can end it. */
function textString(text: string): string {
  const units = text.split("").map(unit => unit.charCodeAt(0).toString(16).padStart(4, "0"));
  return `<FEFF${units.join("").toUpperCase()}>`;
}

/** The objects in the order of their numbers, and the table by which readers find them. */
function pdfFile(objects: readonly Uint8Array[]): Uint8Array {
  const table = ["0000000000 65535 f "];
  let offset = HEADER.length;
  for (const { length } of objects) {
    table.push(`${String(offset).padStart(10, "0")} 00000 n `);
    offset += length;
  }
  const trailer = ["trailer", `<< /Size ${table.length} /Root 1 0 R /Info 3 0 R >>`, "startxref", offset, "%%EOF"];
  return concat([HEADER, ...objects, ascii(["xref", `0 ${table.length}`, ...table, ...trailer, ""].join("\n"))]);
}
