import { MAKER } from "../maker";
import { objectValue } from "../values/json";
import { prefixFittingUTF16, splitWhitespace } from "../values/text";

/** Paper sizes, in the order of the menu. */
export const PICTURE_PAPERS = ["letter", "a4", "legal", "long"] as const;
export type PicturePaper = (typeof PICTURE_PAPERS)[number];
export const DEFAULT_PICTURE_PAPER: PicturePaper = "letter";

export const PICTURE_LINE_LIMIT = 200;
export const PICTURE_PAGE_LIMIT = 50;

export const STALE_PICTURE_REP =
  "Your contact changed in your Quorvel account since this picture was made. Make it again before sending it.";
export const STALE_PICTURE_NUMBER =
  "This picture's number stands for another quote in Zoho Books by now. Make the picture again before sending it.";

export const COMPANY_FIELDS = ["name", "address", "phone", "email", "website", "note"] as const;

/** Company details printed on every quote picture. The address has line breaks. */
export type PictureCompany = { readonly [Field in (typeof COMPANY_FIELDS)[number]]: string };

export const defaultCompany: PictureCompany = MAKER.company;

/** Reads the stored company details. Missing or invalid fields get their default. */
export function decodeCompany(value: unknown): PictureCompany {
  const stored = objectValue(value) ?? {};
  const company = { ...defaultCompany };
  for (const field of COMPANY_FIELDS) {
    const text = stored[field];
    if (typeof text === "string") company[field] = text;
  }
  return company;
}

/** Salesperson whom the customer can contact, as printed on a quote picture. */
export interface SalesRep {
  readonly name: string;
  readonly phone: string;
  readonly email: string;
}

/**
 * Reads a salesperson's contact details. Null if both phone number and email address are missing, since the customer
 * can't use a name alone.
 */
export function decodeSalesRep(value: unknown): SalesRep | null {
  const { name, phone, email } = objectValue(value) ?? {};
  const rep = { name: contactText(name), phone: contactText(phone), email: contactText(email) };
  return rep.phone || rep.email ? rep : null;
}

function contactText(value: unknown): string {
  return typeof value === "string" ? splitWhitespace(prefixFittingUTF16(value, 120)).join(" ") : "";
}
