import { ascii, concat } from "../values/bytes";
import { TessanError } from "../values/errors";
import { jpegInfo } from "./jpegInfo";
import { Paper } from "./paper";
import type { PicturePaper } from "./picture";

/** The second line tells readers that the file is no text. */
const HEADER = ascii("%PDF-1.4\n%\xe2\xe3\xcf\xd3\n");

/** Its number is its place in the file, from 1. */
interface PdfObject {
  readonly entries: string;
  readonly stream?: Uint8Array;
}

/** A page of the paper's size for each picture, which covers it. */
export function picturePdf(jpegs: readonly Uint8Array[], paper: PicturePaper, title = "Quorvel Quote"): Uint8Array {
  if (jpegs.length === 0) throw TessanError.message("There are no pages to put in the PDF.");
  const pages = jpegs.map((_, place) => `${pageNumber(place)} 0 R`);
  return pdfFile([
    { entries: "/Type /Catalog /Pages 2 0 R" },
    { entries: `/Type /Pages /Kids [${pages.join(" ")}] /Count ${pages.length}` },
    { entries: `/Title ${textString(title)} /Creator (Quorvel Tessan) /Producer (Quorvel Tessan)` },
    ...jpegs.flatMap((jpeg, place) => pageObjects(jpeg, paper, pageNumber(place))),
  ]);
}

/** Three objects come before the first page, and each page has three. */
function pageNumber(place: number): number {
  return 4 + 3 * place;
}

function pageObjects(jpeg: Uint8Array, paper: PicturePaper, number: number): readonly PdfObject[] {
  const frame = jpegInfo(jpeg);
  if (!frame) throw TessanError.message("A page of the quote picture could not be put in the PDF.");
  const size = Paper.pdfSize(paper, frame.height);
  const [width, height] = [size.width, size.height].map(points => Number(points.toFixed(4)));
  const resources = `/Resources << /XObject << /Page ${number + 2} 0 R >> >>`;
  const pixels = `/Width ${frame.width} /Height ${frame.height} /ColorSpace /${frame.colorSpace} /BitsPerComponent 8`;
  const drawing = ascii(`q ${width} 0 0 ${height} 0 0 cm /Page Do Q`);
  return [
    {
      entries: `/Type /Page /Parent 2 0 R /MediaBox [0 0 ${width} ${height}] ${resources} /Contents ${number + 1} 0 R`,
    },
    { entries: `/Length ${drawing.length}`, stream: drawing },
    { entries: `/Type /XObject /Subtype /Image ${pixels} /Filter /DCTDecode /Length ${jpeg.length}`, stream: jpeg },
  ];
}

/** UTF-16 in hexadecimal digits: no character of a customer's name can end it. */
function textString(text: string): string {
  const units = text.split("").map(unit => unit.charCodeAt(0).toString(16).padStart(4, "0"));
  return `<FEFF${units.join("").toUpperCase()}>`;
}

function pdfFile(objects: readonly PdfObject[]): Uint8Array {
  const written = objects.map((object, place) => objectBytes(object, place + 1));
  const table = ["0000000000 65535 f "];
  let offset = HEADER.length;
  for (const { length } of written) {
    table.push(`${String(offset).padStart(10, "0")} 00000 n `);
    offset += length;
  }
  const trailer = ["trailer", `<< /Size ${table.length} /Root 1 0 R /Info 3 0 R >>`, "startxref", offset, "%%EOF"];
  return concat([HEADER, ...written, ascii(["xref", `0 ${table.length}`, ...table, ...trailer, ""].join("\n"))]);
}

function objectBytes({ entries, stream }: PdfObject, number: number): Uint8Array {
  const content = stream ? [ascii("stream\n"), stream, ascii("\nendstream\n")] : [];
  return concat([ascii(`${number} 0 obj\n<< ${entries} >>\n`), ...content, ascii("endobj\n")]);
}
