import { joinPresent, trim } from "../values/text";
import { LINE } from "./fonts";
import type { PictureCompany, SalesRep } from "./picture";
import type { PictureData, PictureRow } from "./pictureData";

/** Number of address lines that always fit under the company's name. More fit if the company lacks contact data. */
export const PICTURE_ADDRESS_LINES = 4;
export const FACT_HEIGHT = 32;
/** Height in pixels of the header on all pages but the first. */
export const HEADER_NEXT = 190;

const CONTACT_LINES = 2;
/** Header of the first page: its height in pixels, and how many lines fit before it grows. */
const HEADER_FIRST = { height: 460, companyLines: 5, facts: 2 } as const;

/** Lines under the company's name: address, phone, email and website. */
export function companyLines({ address, phone, email, website }: PictureCompany): readonly string[] {
  const contact = filled([joinPresent([trim(phone), trim(email)], " · "), website]);
  return [...filled(address.split("\n")).slice(0, PICTURE_ADDRESS_LINES + CONTACT_LINES - contact.length), ...contact];
}

/** Rows beside "Bill To": date, project and sales rep. */
export function pictureFacts({ date, project, rep }: PictureData): readonly PictureRow[] {
  return [
    { label: "Quote Date :", value: date },
    ...(project ? [{ label: "Project :", value: project }] : []),
    ...(rep ? repPictureRows(rep) : []),
  ];
}

/** Pixels by which a long company address moves the rest of the header down. */
export function companyExtra({ company }: PictureData): number {
  return LINE.small * Math.max(0, companyLines(company).length - HEADER_FIRST.companyLines);
}

/** Height in pixels of the first page's header. */
export function headerHeight(data: PictureData): number {
  const factsExtra = FACT_HEIGHT * Math.max(0, pictureFacts(data).length - HEADER_FIRST.facts);
  return HEADER_FIRST.height + companyExtra(data) + factsExtra;
}

function repPictureRows({ name, phone, email }: SalesRep): readonly PictureRow[] {
  return filled([name, phone, email]).map((value, place) => ({ label: place === 0 ? "Sales Rep :" : "", value }));
}

function filled(texts: readonly string[]): readonly string[] {
  return texts.map(trim).filter(text => text !== "");
}
