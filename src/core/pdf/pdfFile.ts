import { ascii } from "../values/bytes";
import { ObjectFile } from "./objectFile";
import { pdfEscaped } from "./pdfText";

export interface PdfPage {
  /** Page size in points. */
  readonly width: number;
  readonly height: number;
  /** Fonts and images that the drawing uses, such as "/Font << /Plain 4 0 R >>". */
  readonly resources: string;
  readonly drawing: string;
  readonly links?: readonly PdfLink[];
}

/** Area of a page that opens a web address when clicked. */
export interface PdfLink {
  readonly address: string;
  readonly area: readonly [left: number, bottom: number, right: number, top: number];
}

/** Builds a new PDF, page by page. */
export class PdfFile {
  private readonly file = new ObjectFile("1.4");
  private readonly root = this.file.reserve();
  private readonly tree = this.file.reserve();
  private readonly information = this.file.reserve();
  private readonly pages: string[] = [];

  constructor(title: string) {
    const maker = "/Creator (Quorvel Tessan) /Producer (Quorvel Tessan)";
    this.file.write(this.information, `<< /Title ${textString(title)} ${maker} >>`);
  }

  /** Adds an object and returns its reference, such as "12 0 R". */
  add(entries: string, stream?: Uint8Array): string {
    const number = this.file.reserve();
    if (stream) this.file.write(number, `<< ${entries} /Length ${stream.length} >>\nstream\n`, stream, "\nendstream");
    else this.file.write(number, `<< ${entries} >>`);
    return `${number} 0 R`;
  }

  addPage({ width, height, resources, drawing, links = [] }: PdfPage): void {
    const contents = this.add("", ascii(drawing));
    const place = `/Parent ${this.tree} 0 R /MediaBox [0 0 ${width} ${height}]`;
    const parts = `/Resources << ${resources} >> /Contents ${contents} /Annots [${links.map(linkObject).join(" ")}]`;
    this.pages.push(this.add(`/Type /Page ${place} ${parts}`));
  }

  bytes(): Uint8Array {
    const { file, pages, root, tree, information } = this;
    file.write(root, `<< /Type /Catalog /Pages ${tree} 0 R >>`);
    file.write(tree, `<< /Type /Pages /Kids [${pages.join(" ")}] /Count ${pages.length} >>`);
    return file.bytes(information);
  }
}

function linkObject({ address, area }: PdfLink): string {
  const place = area.map(edge => edge.toFixed(2)).join(" ");
  const action = `<< /S /URI /URI (${pdfEscaped(address)}) >>`;
  return `<< /Type /Annot /Subtype /Link /Rect [${place}] /Border [0 0 0] /A ${action} >>`;
}

/** Encodes the text as hexadecimal UTF-16, so that no character of a customer's name can break the PDF. */
function textString(text: string): string {
  const units = text.split("").map(unit => unit.charCodeAt(0).toString(16).padStart(4, "0"));
  return `<FEFF${units.join("").toUpperCase()}>`;
}
