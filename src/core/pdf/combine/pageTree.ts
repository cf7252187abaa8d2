import type { PdfObjects } from "./pdfObjects";
import { type PdfDictionary, PdfReference, PdfStream, type PdfValue, unreadable } from "./pdfValue";

export interface FoundPage {
  /**
   * Object number of the page. Null if the page is written directly into its parent's list. No link can point to such a
   * page.
   */
  readonly number: number | null;
  readonly entries: PdfDictionary;
  /** Entries that the page takes over from its parent nodes, such as its size. */
  readonly inherited: PdfDictionary;
}

const INHERITABLE = ["/Resources", "/MediaBox", "/CropBox", "/Rotate"];
/** US Letter in points, for pages without a size. */
const LETTER = "[0 0 612 792]";
const DEEPEST = 64;

/** Pages of a PDF in order, and the object numbers of the tree's inner nodes. */
export class PageTree {
  readonly pages: FoundPage[] = [];
  readonly branches = new Set<number>();
  /**
   * Values that were already visited. They are skipped if they occur again, since a small damaged file could otherwise
   * expand into endless pages.
   */
  private readonly passed = new Set<PdfValue>();

  constructor(
    private readonly objects: PdfObjects,
    root: PdfValue | undefined,
  ) {
    this.add(root, new Map([["/MediaBox", LETTER]]), 0);
  }

  private add(place: PdfValue | undefined, inherited: PdfDictionary, depth: number): void {
    const node = this.objects.resolve(place);
    if (!(node instanceof Map) || depth > DEEPEST) throw unreadable();
    if (!this.isNew(node)) return;
    const number = place instanceof PdfReference ? place.number : null;
    const type = this.objects.resolve(node.get("/Type"));
    const kids = this.objects.resolve(node.get("/Kids"));
    const isBranch = Array.isArray(kids) && type !== "/Page";
    if (type !== "null" && type !== (isBranch ? "/Pages" : "/Page")) throw unreadable();
    if (isBranch) {
      if (number !== null) this.branches.add(number);
      const own = [...node].filter(([key]) => INHERITABLE.includes(key));
      if (this.isNew(kids)) for (const kid of kids) this.add(kid, new Map([...inherited, ...own]), depth + 1);
    } else {
      this.checkContents(node.get("/Contents"));
      const missing = [...inherited].filter(([key]) => !node.has(key));
      this.pages.push({ number, entries: node, inherited: new Map(missing) });
    }
  }

  /** Throws if the drawing of a page can't be found, since the page would otherwise be blank. */
  private checkContents(contents: PdfValue = "null"): void {
    if (contents === "null") return;
    const drawing = this.objects.resolve(contents);
    const parts = Array.isArray(drawing) ? drawing : [drawing];
    if (!this.isNew(parts)) return;
    if (!parts.every(part => this.objects.resolve(part) instanceof PdfStream)) throw unreadable();
  }

  private isNew(value: PdfValue): boolean {
    const isNew = !this.passed.has(value);
    this.passed.add(value);
    return isNew;
  }
}
