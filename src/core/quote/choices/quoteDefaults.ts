import { MAKER } from "../../maker";
import { dec } from "../../values/decimal";
import { theOnly, withID } from "../../values/lists";
import { sameIgnoringCase } from "../../values/text";
import { type BooksLocation, type BooksTax, isActive } from "../books/booksRecords";

const MA_RATE = dec("6.25");
const HOME_OFFICE_NAME = `${MAKER.town.toLowerCase()} office`;

/** Default tax from Settings, or else the Massachusetts sales tax. Null if none or several match. */
export function preferredQuoteTax(taxes: readonly BooksTax[], defaultID: string | null): BooksTax | null {
  const active = taxes.filter(isActive);
  if (defaultID !== null) return withID(active, defaultID);
  const atRate = active.filter(({ percentage }) => percentage?.eq(MA_RATE));
  const named = atRate.filter(({ name }) => sameIgnoringCase(name, "MA Sales Tax"));
  return theOnly(named.length > 0 ? named : atRate.filter(namesTheState));
}

export function preferredQuoteLocation(
  locations: readonly BooksLocation[],
  defaultID: string | null,
): BooksLocation | null {
  const active = locations.filter(isActive);
  if (defaultID !== null) return withID(active, defaultID);
  return theOnly(active.filter(isHomeOffice)) ?? active.find(({ isPrimary }) => isPrimary) ?? theOnly(active);
}

function namesTheState({ name }: BooksTax): boolean {
  const words = name.toLowerCase().split(/\P{L}+/u);
  return words.includes("ma") || words.includes("massachusetts");
}

function isHomeOffice({ name }: BooksLocation): boolean {
  const words = name.toLowerCase().match(/[\p{L}\p{N}]+/gu) ?? [];
  return words.join(" ") === HOME_OFFICE_NAME;
}
