import { drawObject, PDFDocument } from "pdf-lib";

/** SVG of 2 KB that draws over a hundred million shapes, because each group draws the previous group twice. */
export const CROWDED_SVG = `<svg xmlns="http://www.w3.org/2000/svg" width="900" height="900"><defs><rect id="g0" width="9" height="9"/>${Array.from(
  { length: 27 },
  (_, place) => `<g id="g${place + 1}"><use href="#g${place}"/><use href="#g${place}" x="1"/></g>`,
).join("")}</defs><use href="#g27"/></svg>`;

/** Start of a PNG file that claims to have 3.6 billion pixels. */
export function endlessPicture(): Buffer {
  const head = Buffer.from("89504e470d0a1a0a0000000d4948445200000000000000000802000000", "hex");
  head.writeUInt32BE(60_000, 16);
  head.writeUInt32BE(60_000, 20);
  return head;
}

/** PDF of 6 KB with a billion operators that draw nothing. A worker that reads it receives no messages until the end. */
export async function endlessPdf(): Promise<Uint8Array> {
  const pdf = await PDFDocument.create();
  const page = pdf.addPage([612, 792]);
  const form = { Type: "XObject", Subtype: "Form", BBox: [0, 0, 612, 792] };
  const nothing = pdf.context.register(pdf.context.flateStream("BX EX ".repeat(500_000), form));
  const draw = drawObject(page.node.newXObject("Nothing", nothing));
  page.pushOperators(...Array(1_000).fill(draw));
  return pdf.save();
}
