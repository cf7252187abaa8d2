import { PDFDocument } from "pdf-lib";
import { expect, test } from "vitest";
import { PdfFile } from "./pdfFile";

const PAGE = { width: 612, height: 792, resources: "", drawing: "0 0 99 99 re f" };

/** Adds a font between two pages, as for text that only a later page has. */
function fileOf(title: string): Uint8Array {
  const file = new PdfFile(title);
  file.addPage(PAGE);
  file.add("/Type /Font /Subtype /Type1 /BaseFont /Helvetica");
  file.addPage({ ...PAGE, width: 595.2756 });
  return file.bytes();
}

test("another reader finds the pages in their order, and the title", async () => {
  const title = "Quorvel Quote - Zoë (🏠) >> \\";
  const read = await PDFDocument.load(fileOf(title), { throwOnInvalidObject: true });
  expect([read.getTitle(), read.getPages().map(page => page.getWidth())]).toEqual([title, [612, 595.2756]]);
});

// The PDF library of this test doesn't need the table, but viewers do.
test("the table at the end leads to every object", () => {
  const file = Buffer.from(fileOf("Zoë")).toString("latin1");
  const table = file.slice(Number(/startxref\n(\d+)\n%%EOF\n$/.exec(file)?.[1]));
  expect(table).toMatch(/^xref\n0 9\n0{10} 65535 f \n(\d{10} 00000 n \n){8}trailer\n<< \/Size 9 /);
  const found = (table.match(/\d{10}(?= 00000 n)/g) ?? []).map(offset => file.slice(Number(offset)).split("\n")[0]);
  expect(found).toEqual([1, 2, 3, 4, 5, 6, 7, 8].map(number => `${number} 0 obj`));
});

test("a part of a page opens its web address", async () => {
  const file = new PdfFile("Links");
  file.addPage({ ...PAGE, links: [{ address: "https://example.com/pay?(1)", area: [56, 100, 256.125, 112] }] });
  const [page] = (await PDFDocument.load(file.bytes())).getPages();
  const [link] = page?.node.Annots()?.asArray() ?? [];
  expect(String(link)).toMatch(/\/Rect \[ 56 100 256.13 112 \].*\/URI \(https:\/\/example.com\/pay\?\\\(1\\\)\)/s);
});
