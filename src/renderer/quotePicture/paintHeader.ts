import { FONTS, LINE } from "../../core/quotePicture/fonts";
import {
  companyExtra,
  companyLines,
  FACT_HEIGHT,
  HEADER_NEXT,
  headerHeight,
  pictureFacts,
} from "../../core/quotePicture/headerLayout";
import { CONTENT, PAGE } from "../../core/quotePicture/paper";
import type { PictureData } from "../../core/quotePicture/pictureData";
import { contained } from "./images";
import { type Pen, QUIET } from "./pen";

/** Maximum size of the logo in pixels. A taller logo would reach the company's name. */
const LOGO = { width: 300, height: 72, laterScale: 0.7 } as const;
/** Maximum widths in pixels of the texts on the left and right, so that they don't overlap. */
const WIDTH = { left: 696, right: 380, besideLabel: 245 } as const;
const FACT_LABELS_END = 908;
/**
 * Number of rows to the right of the customer's name. Later rows can use the full width, for example for a long email
 * address.
 */
const FACTS_BESIDE_CUSTOMER = 2;

/** Draws the header of a page. Returns the vertical position at which the table starts. */
export function paintHeader(pen: Pen, data: PictureData, logo: HTMLImageElement | null, first: boolean): number {
  const scale = first ? 1 : LOGO.laterScale;
  if (logo) {
    pen.image(logo, { x: CONTENT.left, y: PAGE.margin, ...contained(logo, LOGO.width * scale, LOGO.height * scale) });
  }
  pen.text("QUOTE", CONTENT.right, 116, { font: FONTS.title, align: "right" });
  if (data.number)
    pen.fitted(`# ${data.number}`, CONTENT.right, 154, WIDTH.right, { font: FONTS.number, align: "right" });
  if (!first) return HEADER_NEXT;

  const billTo = 360 + companyExtra(data);
  paintCompany(pen, data);
  paintCustomer(pen, data, billTo);
  paintFacts(pen, data, billTo + 32);
  return headerHeight(data);
}

function paintCompany(pen: Pen, { company }: PictureData): void {
  pen.fitted(company.name, CONTENT.left, 172, WIDTH.left, { font: FONTS.company });
  for (const [place, line] of companyLines(company).entries()) {
    pen.fitted(line, CONTENT.left, 204 + LINE.small * place, CONTENT.width, QUIET);
  }
}

function paintCustomer(pen: Pen, { customer, phone }: PictureData, y: number): void {
  pen.text("Bill To", CONTENT.left, y, QUIET);
  pen.fitted(customer || "—", CONTENT.left, y + 32, WIDTH.left, { font: FONTS.bold });
  pen.fitted(phone, CONTENT.left, y + 60, WIDTH.left, QUIET);
}

function paintFacts(pen: Pen, data: PictureData, top: number): void {
  for (const [place, { label, value }] of pictureFacts(data).entries()) {
    const y = top + FACT_HEIGHT * place;
    const free = place < FACTS_BESIDE_CUSTOMER ? WIDTH.right : CONTENT.width;
    pen.text(label, FACT_LABELS_END, y, { ...QUIET, align: "right" });
    pen.fitted(value, CONTENT.right, y, label ? WIDTH.besideLabel : free, { font: FONTS.body, align: "right" });
  }
}
