import { deflateSync } from "node:zlib";
import { expect, test } from "vitest";
import { inflate } from "../../../main/pdf/inflate";
import { lockedPdf } from "../../../testing/records/pdfs";
import { changedPdf, ONE_PAGE, stream, writtenPdf } from "../../../testing/records/writtenPdf";
import { ascii } from "../../values/bytes";
import { type OpenPdf, openPdf } from "./openPdf";
import { textOf } from "./pdfLexer";
import { PdfStream, type PdfValue } from "./pdfValue";

const UNREADABLE = "The PDF could not be read.";
const FILE = writtenPdf(ONE_PAGE);

function opened(file: string): OpenPdf {
  return openPdf(ascii(file), inflate);
}

function drawings({ pages, objects }: OpenPdf): readonly string[] {
  const drawing = (value: PdfValue | undefined): string => {
    const contents = objects.resolve(value);
    if (Array.isArray(contents)) return contents.map(drawing).join(" ");
    return contents instanceof PdfStream ? textOf(contents.data) : "";
  };
  return pages.map(({ entries }) => drawing(entries.get("/Contents")));
}

function packed(objects: string, entries: string): string {
  const data = deflateSync(objects).toString("latin1");
  return stream(data, `/Type/ObjStm/Filter/FlateDecode/Length ${data.length}${entries}`);
}

function withTrailer(file: string, entries: string): string {
  return file.replace("/Root 1 0 R", `/Root 1 0 R${entries}`);
}

/** PDF with two versions of object 3. Only its table tells that the page is in object 5, not in object 6. */
function hybrid(): string {
  const { 3: page, ...others } = ONE_PAGE;
  const file = writtenPdf({
    ...others,
    5: packed(`3 0 ${page}`, "/N 1/First 4").replace("/Type/ObjStm", ""),
    6: packed("3 0 7 0 <<>>", "/N 2/First 8").replace("/Type/ObjStm", ""),
    8: stream("\x02\x05\0\x02\x06\0", "/Type/XRef/W[1 1 1]/Index[3 1 7 1]/Length 6"),
  });
  return withTrailer(file, `/XRefStm ${file.indexOf("8 0 obj")}`);
}

test.each([
  { what: "an object that was saved again", file: changedPdf(FILE, { 4: stream("two") }), drawn: "two" },
  { what: "one that no table names", file: changedPdf(`${FILE}4 0 obj ${stream("two")}`, { 5: "0" }), drawn: "one" },
  { what: "tables that lead in a circle", file: withTrailer(FILE, `/Prev ${FILE.indexOf("xref")}`), drawn: "one" },
  { what: "a table hidden from old programs", file: hybrid(), drawn: "one" },
  { what: "1,024 bytes before the file", file: " ".repeat(1024) + FILE, drawn: "one" },
])("the tables are followed: $what", ({ file, drawn }) => expect(drawings(opened(file))).toEqual([drawn]));

test("an object that was deleted stays away, though an older table has it", () => {
  const file = writtenPdf({ ...ONE_PAGE, 7: "(deleted)" });
  expect([file, changedPdf(file, { 7: null })].map(text => opened(text).objects.object(7))).toEqual([
    "(deleted)",
    "null",
  ]);
});

/** Page tree in which each node contains the next, and the last node the page. */
function branches(count: number): Readonly<Record<number, string>> {
  const kids = Array.from({ length: count }, (_, place) => (place + 1 < count ? 101 + place : 3));
  return {
    2: "<</Kids[100 0 R]>>",
    ...Object.fromEntries(kids.map((kid, place) => [100 + place, `<</Kids[${kid} 0 R]>>`])),
  };
}

const WITHOUT_TABLES = FILE.slice(0, FILE.indexOf("xref"));

test.each([
  { what: "edited by hand", file: `${FILE.replace("one", "the first")}`, drawn: "the first" },
  { what: "with an object twice", file: `${WITHOUT_TABLES}4 0 obj ${stream("two")} endobj`, drawn: "two" },
  { what: "without tables", file: WITHOUT_TABLES, drawn: "one" },
  {
    what: "with a table that can't be decoded",
    file: `${WITHOUT_TABLES}8 0 obj<</Type/Catalog>>endobj 9 0 obj${stream("?", "/Type/XRef/Filter/LZWDecode/Root 1 0 R")}`,
    drawn: "one",
  },
  {
    what: "with packed pages",
    file: `${WITHOUT_TABLES}2 0 obj<</Kids[7 0 R]>>endobj 5 0 obj${packed("7 0 <</Contents 4 0 R>>", "/N 1/First 4")}`,
    drawn: "one",
  },
])("a file is mended: $what", ({ file, drawn }) => expect(drawings(opened(file))).toEqual([drawn]));

test.each([
  { what: "too short", length: "1" },
  { what: "beyond the end", length: "99999" },
  { what: "missing", length: "null" },
  { what: "in another object", length: "5 0 R" },
  { what: "in the stream itself", length: "4 0 R" },
])("a stream is whole when its length is $what", ({ length }) => {
  const data = "one\n\nendstrea";
  const file = writtenPdf({ ...ONE_PAGE, 4: stream(data, `/Length ${length}`), 5: `${data.length}` });
  expect(drawings(opened(file))).toEqual([data]);
});

const LARGE = packed(" ".repeat(5_000_000), "/N 0");

test.each([
  { what: "1,025 bytes before the file", file: " ".repeat(1025) + FILE },
  { what: "no pages' root", file: WITHOUT_TABLES.replace("/Catalog", "/Other") },
  { what: "a page whose drawing is missing", file: FILE.replace("/Contents 4", "/Contents 9") },
  { what: "a page below 65 branches", file: changedPdf(FILE, branches(64)) },
  { what: "a page that is something else", file: FILE.replace("/Type/Page/", "/Type/Font/") },
  { what: "objects that unpack to 10 MB", file: `${WITHOUT_TABLES}5 0 obj${LARGE} 6 0 obj${LARGE}` },
  { what: "objects packed in another way", file: `${WITHOUT_TABLES}5 0 obj${packed("", "").replace("Flate", "LZW")}` },
])("a file can't be read: $what", ({ file }) => expect(() => opened(file)).toThrow(UNREADABLE));

test.each([
  { what: "as it is", change: (file: string) => file },
  { what: "without its tables", change: (file: string) => file.replace("startxref", "") },
])("a protected file says so: $what", async ({ change }) => {
  const file = change(textOf(await lockedPdf()));
  expect(() => opened(file)).toThrow("The PDF is protected, so its pages can't be copied.");
});
