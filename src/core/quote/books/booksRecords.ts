import type { Decimal } from "../../values/decimal";
import { TessanError } from "../../values/errors";
import { type JSONObject, JSONValue } from "../../values/json";
import { fieldID, fieldText } from "../../zoho/fields";

/**
 * Tax, exemption or location of a quote. The ID is empty while no matching record in Books is known, such as right
 * after an import.
 */
export interface BooksChoice {
  readonly id: string;
  /**
   * ID that the record had when it was last found in Books. Set while `id` is empty, to find the record again. Null if
   * unknown.
   */
  readonly expectedBooksID: string | null;
}

export interface BooksTax extends BooksChoice {
  readonly name: string;
  readonly percentage: Decimal | null;
  readonly type: string;
  readonly status: string;
  readonly taxAuthorityID: string | null;
}

export interface BooksTaxExemption extends BooksChoice {
  readonly code: string;
  readonly description: string;
  readonly type: string;
}

export interface BooksLocation extends BooksChoice {
  readonly name: string;
  readonly status: string;
  readonly type: string;
  readonly isPrimary: boolean | null;
}

export interface BooksQuoteCustomer {
  /** Customer's ID in Books. Empty if only the name is known, from an imported quote. */
  readonly id: string;
  readonly name: string;
  readonly company: string;
  readonly status: string;
  readonly currencyCode: string | null;
  readonly isTaxable: boolean | null;
  /** Tax assigned to this customer in Books. Null if none is assigned. */
  readonly taxID: string | null;
  readonly taxExemptionID: string | null;
  readonly taxAuthorityID: string | null;
}

export interface BooksQuoteItem {
  readonly id: string;
  readonly name: string;
  readonly sku: string;
  readonly description: string;
  readonly unit: string;
  readonly rate: Decimal | null;
  readonly status: string;
  readonly canBeSold: boolean | null;
}

export interface BooksPriceList {
  readonly id: string;
  readonly name: string;
  /** Null if the price list is valid for any currency. */
  readonly currencyCode: string | null;
  readonly isActive: boolean;
  readonly isSales: boolean;
}

export interface BooksQuoteReference {
  readonly id: string;
  /** Quote number, such as "QT-501". Empty if unknown. */
  readonly number: string;
}

export interface CreatedEstimate extends BooksQuoteReference {
  /** Always "draft" for a quote that the app has just created. A loaded quote can have any status. */
  readonly status: string;
  /** Set if the quote was loaded from Books or a picture. Syncs may then update its tax, items and price list. */
  readonly isLoaded?: true;
  readonly crmDealID: string | null;
  /** Total as calculated by Books, which may round differently. Null or missing if unknown. */
  readonly total?: Decimal | null;
}

export function isActive({ status }: { readonly status: string }): boolean {
  return status.toLowerCase() !== "inactive";
}

export function booksTax(row: JSONObject): BooksTax {
  return {
    id: requiredID(row.tax_id, "a tax"),
    name: fieldText(row.tax_name) || "Unnamed tax",
    percentage: JSONValue.number(row.tax_percentage),
    type: fieldText(row.tax_type),
    status: fieldText(row.status),
    taxAuthorityID: fieldID(row.tax_authority_id),
    expectedBooksID: null,
  };
}

export function booksTaxExemption(row: JSONObject): BooksTaxExemption {
  return {
    id: requiredID(row.tax_exemption_id, "a tax exemption"),
    code: fieldText(row.tax_exemption_code) || "Unnamed exemption",
    description: fieldText(row.description),
    type: fieldText(row.type),
    expectedBooksID: null,
  };
}

export function booksLocation(row: JSONObject): BooksLocation {
  return {
    id: requiredID(row.location_id, "a Books location"),
    name: fieldText(row.location_name) || "Unnamed location",
    status: fieldText(row.status),
    type: fieldText(row.type),
    isPrimary: JSONValue.bool(row.is_primary),
    expectedBooksID: null,
  };
}

export function booksQuoteCustomer(row: JSONObject): BooksQuoteCustomer {
  const company = fieldText(row.company_name);
  return {
    id: requiredID(row.contact_id, "a Books customer"),
    name: fieldText(row.contact_name) || fieldText(row.display_name) || company || "Unnamed customer",
    company,
    status: fieldText(row.status),
    currencyCode: fieldText(row.currency_code) || null,
    isTaxable: JSONValue.bool(row.is_taxable),
    taxID: fieldID(row.tax_id),
    taxExemptionID: fieldID(row.tax_exemption_id),
    taxAuthorityID: fieldID(row.tax_authority_id),
  };
}

export function booksQuoteItem(row: JSONObject): BooksQuoteItem {
  return {
    id: requiredID(row.item_id, "a Books item"),
    name: fieldText(row.name) || "Unnamed item",
    sku: fieldText(row.sku),
    description: fieldText(row.description),
    unit: fieldText(row.unit),
    rate: JSONValue.number(row.rate),
    status: fieldText(row.status),
    canBeSold: JSONValue.bool(row.can_be_sold),
  };
}

export function booksPriceList(row: JSONObject): BooksPriceList {
  const id = requiredID(row.pricebook_id, "a Books price list");
  const type = (fieldText(row.sales_or_purchase_type) || fieldText(row.sales_or_purchase)).toLowerCase();
  return {
    id,
    name: fieldText(row.name) || fieldText(row.pricebook_name) || `Price list ${id}`,
    currencyCode: fieldText(row.currency_code) || null,
    isActive: isActive({ status: fieldText(row.status) }),
    isSales: type !== "purchases" && type !== "purchase",
  };
}

export function createdEstimate(row: JSONObject): CreatedEstimate {
  const id = requiredID(row.estimate_id, "a created estimate");
  const status = fieldText(row.status).toLowerCase();
  if (status !== "draft") throw TessanError.message("Zoho did not confirm that the new estimate is a draft.");
  const [number, crmDealID] = [fieldText(row.estimate_number), fieldID(row.zcrm_potential_id)];
  return { id, number, status, crmDealID, total: JSONValue.number(row.total) };
}

export function unresolvedCustomer(name: string, currencyCode: string | null): BooksQuoteCustomer {
  const ownTax = { isTaxable: null, taxID: null, taxExemptionID: null, taxAuthorityID: null };
  return { id: "", name, company: "", status: "active", currencyCode, ...ownTax };
}

/** Name for a tax of which only the percentage is known. */
export const SALES_TAX = "Sales tax";

export function unresolvedTax(
  name: string,
  percentage: Decimal | null,
  expectedBooksID: string | null = null,
): BooksTax {
  return { id: "", name, percentage, type: "", status: "active", taxAuthorityID: null, expectedBooksID };
}

export function unresolvedExemption(code: string, expectedBooksID: string | null = null): BooksTaxExemption {
  return { id: "", code, description: "", type: "", expectedBooksID };
}

export function unresolvedLocation(name: string, expectedBooksID: string | null = null): BooksLocation {
  return { id: "", name, status: "active", type: "", isPrimary: null, expectedBooksID };
}

export function requiredID(value: unknown, subject: string): string {
  const id = fieldID(value);
  if (!id) throw TessanError.message(`Zoho returned ${subject} without a valid ID.`);
  return id;
}
