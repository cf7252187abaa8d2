import { joinPresent, trim } from "../values/text";
import { LINE } from "./fonts";
import type { PictureCompany, SalesRep } from "./picture";
import type { PictureData, PictureRow } from "./pictureData";

/** A company without a phone and an email address, or without a website, gets one more for each. */
export const PICTURE_ADDRESS_LINES = 4;
export const FACT_HEIGHT = 32;
/** The height of the header on every page but the first. */
export const HEADER_NEXT = 190;

const CONTACT_LINES = 2;
/** The first page's header, and what it has room for before it grows. */
const HEADER_FIRST = { height: 460, companyLines: 5, facts: 2 } as const;

/** What stands under the company's name. */
export function companyLines({ address, phone, email, website }: PictureCompany): readonly string[] {
  const contact = filled([joinPresent([trim(phone), trim(email)], " · "), website]);
  return [...filled(address.split("\n")).slice(0, PICTURE_ADDRESS_LINES + CONTACT_LINES - contact.length), ...contact];
}

/** What stands beside Bill To. */
export function pictureFacts({ date, project, rep }: PictureData): readonly PictureRow[] {
  return [
    { label: "Quote Date :", value: date },
    ...(project ? [{ label: "Project :", value: project }] : []),
    ...(rep ? repPictureRows(rep) : []),
  ];
}

/** How far the company's lines push down what follows them. */
export function companyExtra({ company }: PictureData): number {
  return LINE.small * Math.max(0, companyLines(company).length - HEADER_FIRST.companyLines);
}

/** Of the first page. */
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
