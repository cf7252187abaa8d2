import { readFileSync } from "node:fs";
import { PDFDocument, StandardFonts } from "pdf-lib";
import { getDocument, type PDFPageProxy } from "pdfjs-dist/legacy/build/pdf.mjs";
import { afterAll, expect, test, vi } from "vitest";
import { inflate } from "../../../main/pdf/inflate";
import { processorTime } from "../../../testing/computer/processorTime";
import { ONE_PAGE, stream, writtenPdf } from "../../../testing/records/writtenPdf";
import { ascii } from "../../values/bytes";
import { TessanError } from "../../values/errors";
import { combinePdfs } from "./combinePdfs";
import { openPdf } from "./openPdf";
import { textOf } from "./pdfLexer";

/**
 * Keeps the original functions. The PDF viewer replaces them with versions up to 80 times slower, which would also slow
 * down the worker's next test files.
 */
const { push, ...json } = vi.hoisted(() => ({
  push: Array.prototype.push,
  parse: JSON.parse,
  stringify: JSON.stringify,
}));

afterAll(() => {
  Object.assign(JSON, json);
  Array.prototype.push = push;
});

function combined(...files: readonly Uint8Array[]): Uint8Array {
  return combinePdfs(files.map(file => openPdf(file, inflate)));
}

function sample(name: string): Uint8Array {
  return readFileSync(new URL(`samples/${name}.pdf`, import.meta.url));
}

async function madePdf(useObjectStreams: boolean): Promise<Uint8Array> {
  const pdf = await PDFDocument.create();
  const font = await pdf.embedFont(StandardFonts.Helvetica);
  for (const text of ["One", "Two"]) pdf.addPage().drawText(text, { font });
  return pdf.save({ useObjectStreams });
}

/** Content of each page as a PDF viewer reads it. A link is the text of its target page. */
async function seen(file: Uint8Array) {
  const pdf = await getDocument({ data: Uint8Array.from(file), verbosity: 0 }).promise;
  const pages = await Promise.all(Array.from({ length: pdf.numPages }, (_, place) => pdf.getPage(place + 1)));
  const texts = await Promise.all(pages.map(textOn));
  const linked = async ({ dest }: { dest?: unknown }) => Array.isArray(dest) && texts[await pdf.getPageIndex(dest[0])];
  const links = pages.map(async page => Promise.all((await page.getAnnotations()).map(linked)));
  return Promise.all(
    pages.map(async ({ view, rotate }, place) => ({ view, rotate, text: texts[place], links: await links[place] })),
  );
}

async function textOn(page: PDFPageProxy): Promise<string> {
  const { items } = await page.getTextContent();
  return items.map(item => ("str" in item ? item.str : "")).join(" ");
}

test("the pages of several programs' PDFs follow each other, each as it was", async () => {
  const files = [sample("chromium"), await madePdf(true), sample("linearized"), await madePdf(false)];
  const pages = (await Promise.all(files.map(seen))).flat();
  expect(pages[4]).toMatchObject({ text: "Quote 1  Terms", links: ["Terms 2  Quote"] });
  const all = combined(...files);
  expect(await seen(all)).toEqual(pages);
  expect(await seen(combined(all))).toEqual(pages);
});

const INHERITING = writtenPdf({
  ...ONE_PAGE,
  2: "<</Type/Pages/Kids[3 0 R 3 0 R<</Contents 4 0 R/MediaBox[0 0 90 90]>>]/MediaBox[0 0 300 200]/Rotate 90/Resources 5 0 R>>",
  4: stream("BT /F#20# 9 Tf (one) Tj ET", "/Length 4 0 R"),
  5: "<</Font<</F#20# 6 0 R>>/Note(\\()/Tree 2 0 R>>",
  6: "<</Type/Font/Subtype/Type1/BaseFont/Helvetica>>",
});

test("pages bring along what they inherit, and what they share only once", async () => {
  const file = combined(ascii(INHERITING), ascii(INHERITING));
  const page = { text: "one", rotate: 90, links: [] };
  const pages = [
    { ...page, view: [0, 0, 300, 200] },
    { ...page, view: [0, 0, 90, 90] },
  ];
  expect(await seen(file)).toEqual([...pages, ...pages]);
  const copied = ["/F#20#23", "/Tree null", "/Length 26", "/BaseFont"];
  expect(textOf(file).match(/\/(F#20#23|Tree null|Length 26|BaseFont)/g)).toEqual([...copied, ...copied]);
});

// PDF viewers hide a wrong table, because they then search the whole file.
test("the table leads to every object", () => {
  const file = textOf(combined(sample("linearized")));
  const table = file.slice(Number(/startxref\n(\d+)\n%%EOF\n$/.exec(file)?.[1]));
  const offsets = table.match(/^\d{10}(?= 00000 n $)/gm) ?? [];
  expect(table).toContain(`xref\n0 ${offsets.length + 1}\n0000000000 65535 f \n`);
  expect(offsets.map(offset => file.slice(Number(offset)).split("\n")[0])).toEqual(
    offsets.map((_, place) => `${place + 1} 0 obj`),
  );
});

test("there is no file without pages", () => {
  const empty = writtenPdf({ ...ONE_PAGE, 2: "<</Type/Pages/Kids[]>>" });
  expect(() => combined(ascii(empty))).toThrow("The PDFs have no pages.");
});

/** Size of the combined file, or the error message for the user. */
function outcome(file: Uint8Array): number | string {
  try {
    return combined(file).length;
  } catch (error) {
    if (error instanceof TessanError) return error.message;
    throw error;
  }
}

test("a damaged file gives a PDF or a sentence", () => {
  let random = 1;
  const below = (limit: number) => {
    random = (random * 48271) % 0x7fffffff;
    return random % limit;
  };
  const outcomes = Array.from({ length: 600 }, (_, round) => {
    const file = Uint8Array.from(sample(round % 2 ? "chromium" : "linearized"));
    for (let count = below(40); count >= 0; count -= 1) file[below(file.length)] = below(256);
    return typeof outcome(file.subarray(0, round % 5 ? file.length : below(file.length)));
  });
  expect(new Set(outcomes)).toEqual(new Set(["number", "string"]));
});

const MANY = 15_000;

function many(piece: (number: number) => string): string {
  return Array.from({ length: MANY }, (_, place) => piece(place + 10)).join("");
}

test.each([
  { what: "strings inside each other", tree: "<</Kids[]>>", others: many(number => `${number} 0 obj (`) },
  {
    what: "streams inside each other",
    tree: `<</Kids[<</All[${many(number => `${number} 0 R `)}]>>]>>`,
    others: `${many(number => `${number} 0 obj<<>>stream\n`)}endstream`,
  },
  {
    what: "large resources for many pages",
    tree: `<</Resources<</Text(${"x".repeat(MANY)})>>/Kids[${many(() => "<<>>")}]>>`,
    others: "",
  },
  {
    what: "lists of pages that double",
    tree: "<</Kids 10 0 R>>",
    others: many(number => `${number} 0 obj[<</Kids ${number + 1} 0 R>><</Kids ${number + 1} 0 R>>]endobj `),
  },
  {
    what: "a list of pages that many branches share",
    tree: `<</Kids[${many(() => "<</Kids 10 0 R>>")}]>>`,
    others: `10 0 obj[${many(() => "11 0 R ")}]endobj 11 0 obj<<>>`,
  },
])("no file keeps the app busy or grows beyond measure: $what", ({ tree, others }) => {
  const file = ascii(`%PDF-1.7 1 0 obj<</Type/Catalog/Pages 2 0 R>>endobj 2 0 obj${tree}endobj ${others}`);
  const start = processorTime();
  const size = outcome(file);
  expect(processorTime() - start).toBeLessThan(5_000);
  expect(typeof size === "string" || size < 20_000_000).toBe(true);
});
