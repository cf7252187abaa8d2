import { expect, test } from "vitest";
import { textsOfPages } from "../../testing/records/pdfTexts";
import { dec } from "../values/decimal";
import { DocumentDemoData } from "./demoDocuments";
import { demoPdf } from "./demoPdf";
import { PDF_KINDS } from "./documentKind";

test.each(PDF_KINDS)("each of the demo's %s has a page that names it and calls it fictional", async kind => {
  for (const record of DocumentDemoData.records(kind, 0)) {
    const [page = [], ...others] = await textsOfPages(demoPdf(record));
    const texts = page.map(({ text }) => text).join("\n");
    expect(others).toEqual([]);
    for (const part of [record.number, record.customer.replace("·", "-"), "Springfield", "is fictional"]) {
      expect(texts).toContain(part);
    }
  }
});

test("a long invoice goes on over as many pages as it takes, and no text leaves them", async () => {
  const [invoice] = DocumentDemoData.records("invoices", 0);
  const [line] = invoice?.lines ?? [];
  if (!invoice || !line) throw new Error("The demo has no such invoice.");
  const description = "Ready to assemble, with soft-close hinges. ".repeat(30);
  const lines = Array.from({ length: 60 }, (_, place) => ({
    ...line,
    name: `Cabinet ${place}`,
    total: dec(`${place}.25`),
    description: place % 7 === 0 ? description : "",
  }));
  const notes = "Call before delivery.\n".repeat(40);
  const pages = await textsOfPages(demoPdf({ ...invoice, customer: "José ".repeat(200), lines, notes }));
  const texts = pages.flat().map(({ text }) => text);
  expect(texts.filter(text => /^Cabinet|^\$\d+\.25$/.test(text))).toEqual(
    lines.flatMap(({ name }, place) => [name, `$${place}.25`]),
  );
  expect(texts.filter(text => text === "Balance")).toHaveLength(1);
  for (const [place, page] of pages.entries()) {
    expect(page.at(-1)?.text).toBe(`Page ${place + 1} of ${pages.length}`);
    expect(Math.min(...page.slice(0, -4).map(({ y }) => y))).toBeGreaterThan(60);
    expect(Math.min(...page.map(({ x }) => x))).toBe(54);
  }
});
