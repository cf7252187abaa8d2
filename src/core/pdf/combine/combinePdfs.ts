import { TessanError } from "../../values/errors";
import { ObjectFile, type Part } from "../objectFile";
import type { OpenPdf } from "./openPdf";
import type { FoundPage } from "./pageTree";
import { type PdfDictionary, PdfReference, PdfStream, type PdfValue } from "./pdfValue";

/** Merges the pages of several PDFs into a new one, with their fonts, images and links. Outlines and forms are dropped. */
export function combinePdfs(pdfs: readonly OpenPdf[]): Uint8Array {
  const file = new ObjectFile("1.7");
  const [root, tree] = [file.reserve(), file.reserve()];
  const pages = pdfs.flatMap(pdf => new PageCopier(pdf, file, tree).copy());
  if (pages.length === 0) throw TessanError.message("The PDFs have no pages.");
  file.write(root, `<</Type /Catalog /Pages ${tree} 0 R>>`);
  file.write(tree, `<</Type /Pages /Kids [${pages.join(" ")}] /Count ${pages.length}>>`);
  return file.bytes();
}

/** Object to copy into the new PDF: its number in the original PDF, or the value itself if it has no number. */
type Source = number | PdfValue;

class PageCopier {
  /** Reference of each object in the new file, such as "12 0 R". The text "null" for objects that aren't copied. */
  private readonly references = new Map<Source, string>();
  private readonly waiting: { readonly source: Source; readonly number: number }[] = [];

  constructor(
    private readonly pdf: OpenPdf,
    private readonly file: ObjectFile,
    private readonly tree: number,
  ) {}

  /** Copies all pages and returns their references in the new file, such as "12 0 R". */
  copy(): readonly string[] {
    const { pages, branches, objects } = this.pdf;
    for (const branch of branches) this.references.set(branch, "null");
    // Links point from page to page, so all pages get their numbers before the first is written.
    const numbered = pages.map(page => ({ page, number: this.file.reserve() }));
    for (const { page, number } of numbered) {
      if (page.number !== null) this.references.set(page.number, `${number} 0 R`);
    }
    for (const { page, number } of numbered) this.file.write(number, this.page(page));
    // Writing an object can append to this list during the loop.
    for (const { source, number } of this.waiting) {
      this.file.write(number, ...this.object(typeof source === "number" ? objects.object(source) : source));
    }
    return numbered.map(({ number }) => `${number} 0 R`);
  }

  private reference(source: Source): string {
    const known = this.references.get(source);
    if (known) return known;
    const number = this.file.reserve();
    const reference = `${number} 0 R`;
    this.references.set(source, reference);
    this.waiting.push({ source, number });
    return reference;
  }

  private page({ entries, inherited }: FoundPage): string {
    const own = new Map(entries);
    own.delete("/Parent");
    const shared = Array.from(inherited, ([key, value]) => `${key} ${this.shared(value)}`);
    return `<</Parent ${this.tree} 0 R ${[this.entries(own), ...shared].join(" ")}>>`;
  }

  /** Copies a large inherited value only once, for all pages that use it. */
  private shared(value: PdfValue): string {
    return typeof value === "string" || value instanceof PdfReference ? this.text(value) : this.reference(value);
  }

  private object(value: PdfValue): readonly Part[] {
    if (!(value instanceof PdfStream)) return [this.text(value)];
    const { dictionary, data } = value;
    const entries = this.entries(new Map(dictionary).set("/Length", `${data.length}`));
    return [`<<${entries}>>\nstream\n`, data, "\nendstream"];
  }

  private text(value: PdfValue): string {
    if (typeof value === "string") return value;
    if (value instanceof PdfReference) return this.reference(value.number);
    if (value instanceof Map) return `<<${this.entries(value)}>>`;
    return Array.isArray(value) ? `[${value.map(item => this.text(item)).join(" ")}]` : "null";
  }

  private entries(dictionary: PdfDictionary): string {
    return Array.from(dictionary, ([key, value]) => `${key} ${this.text(value)}`).join(" ");
  }
}
