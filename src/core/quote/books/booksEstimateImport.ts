import { documentLines, sectionOf } from "../../documents/documentReader";
import type { SectionCategory } from "../../records/documents/recordView";
import { Decimal, dec } from "../../values/decimal";
import { deepEqual } from "../../values/equal";
import { TessanError } from "../../values/errors";
import { type JSONObject, JSONValue, objectArray } from "../../values/json";
import { fieldText } from "../../zoho/fields";
import { validationErrors } from "../draftValidation";
import { DesignLink } from "../plandrel/designLink";
import { Draft, makeDraft, type QuoteDiscount, type QuoteDraft } from "../quoteDraft";
import { loadedLineID, type QuoteLine } from "../quoteLine";
import {
  type BooksLocation,
  type BooksPriceList,
  type BooksQuoteCustomer,
  booksLocation,
  booksPriceList,
  booksQuoteCustomer,
  booksTax,
  booksTaxExemption,
  requiredID,
} from "./booksRecords";
import { splitCustomDescription } from "./customDescription";

export interface BooksEstimateImport {
  readonly id: string;
  readonly currencyCode: string;
  /** Total as calculated by Books. The draft's total may differ by a few cents. */
  readonly total: Decimal;
  /** Valid draft for a new quote. The CRM deal of the estimate is left out. */
  readonly draft: QuoteDraft;
  /** Section headers and subtotal rows of the estimate, which a draft can't hold. */
  readonly sections: readonly SectionCategory[];
  readonly hasCustomerNotes: boolean;
}

type Treatment = Pick<QuoteDraft, "tax" | "taxExemption">;

export const QUOTE_KEPT = "The current quote was kept.";
const CENT = dec("0.01");

/**
 * Converts a Books estimate into a draft. Throws a `TessanError` if the estimate is incomplete, or if a draft can't
 * represent it.
 */
export function booksEstimateImport(estimate: JSONObject): BooksEstimateImport {
  const id = requiredID(estimate.estimate_id, "an estimate");
  const currencyCode = fieldText(estimate.currency_code);
  const total = JSONValue.number(estimate.total);
  const rows = objectArray(estimate.line_items)?.filter(row => !sectionOf(row));
  if (!currencyCode || !total || !rows?.length) {
    throw TessanError.message(`The quote is missing its currency, total, or line items. ${QUOTE_KEPT}`);
  }
  if (!isNothing(estimate.adjustment) || JSONValue.bool(estimate.is_inclusive_tax)) unsupported();
  const draft = draftOf(estimate, id, rows);
  if (!hasTotals(draft, total, JSONValue.number(estimate.tax_total))) unsupported();
  const [problem] = validationErrors(draft);
  if (problem) throw TessanError.message(`${problem.message} ${QUOTE_KEPT}`);
  const sections = documentLines(estimate).flatMap(({ category }) => category ?? []);
  return { id, currencyCode, total, draft, sections, hasCustomerNotes: fieldText(estimate.notes) !== "" };
}

function draftOf(estimate: JSONObject, id: string, rows: readonly JSONObject[]): QuoteDraft {
  const head = makeDraft({
    customer: customerOf(estimate),
    discount: discountOf(estimate),
    priceList: priceListOf(estimate),
    shippingCharge: estimate.shipping_charge === undefined ? Decimal.zero : amount(estimate.shipping_charge),
    location: locationOf(estimate),
    designLink: DesignLink.fromBooksReference(fieldText(estimate.reference_number)),
    booksQuote: { id, number: fieldText(estimate.estimate_number) },
  });
  const lines = rows.map((row, place) => lineOf(row, loadedLineID(id, place), head));
  const [treatment, ...others] = rows.map(row => treatmentOf(row, estimate));
  if (!others.every(other => deepEqual(comparedValues(other), treatment && comparedValues(treatment)))) unsupported();
  return { ...head, lines, ...treatment };
}

function customerOf({ customer_id, customer_name, currency_code, tax_authority_id }: JSONObject): BooksQuoteCustomer {
  const contact_id = requiredID(customer_id, "the quote customer");
  return booksQuoteCustomer({ contact_id, contact_name: customer_name, currency_code, tax_authority_id });
}

function discountOf({ discount, discount_type, is_discount_before_tax }: JSONObject): QuoteDiscount | null {
  const text = fieldText(discount);
  if (text === "") return null;
  const value = JSONValue.number(text.replace(/%$/, "")) ?? unsupported();
  if (value.isZero()) return null;
  if (fieldText(discount_type) !== "entity_level" || !JSONValue.bool(is_discount_before_tax)) unsupported();
  return { kind: text.endsWith("%") ? "percentage" : "amount", value };
}

function priceListOf({ pricebook_id, pricebook_name, currency_code }: JSONObject): BooksPriceList | null {
  return optionalID(pricebook_id, "a price list")
    ? booksPriceList({ pricebook_id, pricebook_name, currency_code })
    : null;
}

function locationOf({ location_id, location_name }: JSONObject): BooksLocation | null {
  return optionalID(location_id, "a location") ? booksLocation({ location_id, location_name }) : null;
}

function lineOf(row: JSONObject, sourceItemID: string, { discount, location }: QuoteDraft): QuoteLine {
  const [quantity, rate] = [amount(row.quantity), amount(row.rate)];
  if (!isNothing(row.discount) || !isNothing(row.discount_amount)) unsupported();
  // Books may subtract a share of the quote's discount from each line's total.
  if (!discount && differ(quantity.times(rate), JSONValue.number(row.item_total), CENT)) unsupported();
  const locationID = optionalID(row.location_id, "a location");
  if (locationID && locationID !== location?.id) {
    throw TessanError.message(`This quote has lines from another location than its own. ${QUOTE_KEPT}`);
  }
  const booksItemID = optionalID(row.item_id, "an item");
  const [sku, description] = [fieldText(row.sku), fieldText(row.description)];
  const described = booksItemID || sku ? { sku, description } : splitCustomDescription(description);
  return {
    sourceItemID,
    booksItemID,
    name: fieldText(row.name),
    ...described,
    unit: fieldText(row.unit),
    quantity,
    rate,
  };
}

/**
 * Tax or exemption of a line. If the line has no tax field, the tax of the whole estimate applies. An empty field means
 * no tax.
 */
function treatmentOf(row: JSONObject, estimate: JSONObject): Treatment {
  const id = (key: string) => fieldText(row[key] === undefined ? estimate[key] : row[key]);
  const text = (key: string) => fieldText(row[key]) || fieldText(estimate[key]);
  const [tax_id, tax_exemption_id] = [id("tax_id"), id("tax_exemption_id")];
  if (tax_id && tax_exemption_id) unsupported();
  if (tax_id) {
    const tax = booksTax({
      tax_id,
      tax_name: text("tax_name") || "Loaded quote tax",
      tax_percentage: text("tax_percentage"),
      tax_authority_id: estimate.tax_authority_id,
    });
    return tax.percentage ? { tax, taxExemption: null } : unsupported();
  }
  const tax_exemption_code = text("tax_exemption_code") || "Loaded quote exemption";
  return {
    tax: null,
    taxExemption: tax_exemption_id ? booksTaxExemption({ tax_exemption_id, tax_exemption_code }) : null,
  };
}

/** Tax data that must be equal on all lines, because a draft has only one tax. The names of taxes may differ. */
function comparedValues({ tax, taxExemption }: Treatment): readonly unknown[] {
  return [tax?.id, tax?.percentage, taxExemption?.id];
}

/**
 * Compares the draft's totals with those of Books. Allows a cent for each line, the discount and the tax, because Books
 * may round differently.
 */
function hasTotals(draft: QuoteDraft, total: Decimal, taxTotal: Decimal | null): boolean {
  const allowance = CENT.times(Decimal.of(draft.lines.length + 2));
  const [ownTotal, ownTax] = [Draft.total(draft), Draft.estimatedTax(draft)];
  return !!ownTotal && !!ownTax && !differ(ownTotal, total, allowance) && !differ(ownTax, taxTotal, allowance);
}

/** True if the amounts differ by more than `allowance`. False if Books gave no amount. */
function differ(own: Decimal, given: Decimal | null, allowance: Decimal): boolean {
  return given !== null && own.minus(given).abs().gt(allowance);
}

function isNothing(value: unknown): boolean {
  return fieldText(value) === "" || JSONValue.number(value)?.isZero() === true;
}

function amount(value: unknown): Decimal {
  const number = JSONValue.number(value);
  return number && !number.isNegative() ? number : unsupported();
}

function optionalID(value: unknown, subject: string): string | null {
  return fieldText(value) === "" ? null : requiredID(value, subject);
}

function unsupported(): never {
  throw TessanError.message(`This quote uses pricing or tax rules the editor cannot represent. ${QUOTE_KEPT}`);
}
