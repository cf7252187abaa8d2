import type { DocumentLine, DocumentRecord } from "../../documents/document";
import { documentRecord, sectionOf } from "../../documents/documentReader";
import { deepEqual } from "../../values/equal";
import { Format } from "../../values/format";
import { type JSONObject, JSONValue, objectArray, objectValue } from "../../values/json";
import { sameFolded, trim } from "../../values/text";
import { fieldID, fieldText } from "../../zoho/fields";
import type { ZohoSource } from "../../zoho/zohoSource";
import { DesignLink } from "../plandrel/designLink";
import { discountText, type QuoteDraft } from "../quoteDraft";
import type { QuoteLine } from "../quoteLine";
import { askBooks, booksRows } from "./booksReads";
import { type CreatedEstimate, createdEstimate } from "./booksRecords";

/** Data of a quote, such as tax and discount, by which it is recognized in Books. An undefined value matches any other. */
export type QuoteTerms = Readonly<Record<Exclude<keyof QuoteDraft, "lines">, string | undefined>>;

/** Data of a quote that was sent to Books, to find the quote there if the response was lost. */
export interface SentQuote {
  readonly customerID: string;
  /** Lines of the quote. `name` is set if a line has no item in Books, except in files from earlier app versions. */
  readonly lines: readonly (Pick<QuoteLine, "booksItemID" | "quantity" | "rate"> & { readonly name?: string })[];
  readonly terms?: Partial<QuoteTerms>;
  /** Found only in files of earlier app versions, like the next two fields. Newer files store these values in `terms`. */
  readonly discount?: string;
  readonly shipping?: string;
  readonly dealID?: string;
  /** Earliest possible date of the quote in Books, as "2026-12-26". Empty if unknown. */
  readonly since: string;
  /**
   * Latest possible date of the quote in Books. Set if the app has lost its record of the quotes that it sent until
   * that day.
   */
  readonly until?: string;
  /** IDs of quotes in Books that are known to be different quotes. The search for this quote skips them. */
  readonly others: readonly string[];
  /** True if the user has seen the quote in Books. The search then finds it even if it was changed there. */
  readonly isSeen?: boolean;
}

export function sentQuote(draft: QuoteDraft, since: string): SentQuote {
  const { customer, lines, booksQuote } = draft;
  return {
    customerID: customer?.id ?? "",
    lines: lines.map(({ booksItemID, name, quantity, rate }) => ({
      booksItemID,
      ...(!booksItemID && { name }),
      quantity,
      rate: rate && Format.roundedAmount(rate),
    })),
    terms: termsOf(draft),
    since,
    others: booksQuote ? [booksQuote.id] : [],
  };
}

/** Customer, tax, discount and other data of a draft, except its lines. The texts have the same form as in Books. */
export function termsOf(draft: QuoteDraft): QuoteTerms {
  const { customer, crmDealID, tax, taxExemption, discount, priceList, location, designLink } = draft;
  const hasOwn = customer?.taxID || customer?.taxExemptionID || customer?.isTaxable === false;
  const untaxed = tax || taxExemption || hasOwn ? undefined : ""; // Books may add the customer's own tax.
  return {
    customer: customer?.id,
    crmDealID: crmDealID ?? undefined,
    tax: tax?.id ?? untaxed,
    taxExemption: taxExemption?.id ?? untaxed,
    discount: figure(discount && discountText(discount)),
    priceList: priceList?.id,
    shippingCharge: figure(draft.shippingCharge.toString()),
    location: location?.id,
    designLink: designIn(designLink && DesignLink.booksReference(designLink)),
    booksQuote: undefined, // Excluded by its ID in `others` instead.
  };
}

/**
 * Reads the customer, tax, discount and similar data of a quote from Books. A value is undefined if the response lacks
 * its field.
 */
function termsIn(estimate: JSONObject): QuoteTerms {
  const id = (key: string) => fieldID(estimate[key]) ?? undefined;
  const rows = objectArray(estimate.line_items)?.filter(row => !sectionOf(row)) ?? [];
  const idOfLines = (key: string) => {
    const ids = rows.map(row => (key in row ? row : estimate)[key]);
    return ids.includes(undefined) ? undefined : [...new Set(ids.map(fieldText))].join();
  };
  return {
    customer: id("customer_id"),
    crmDealID: id("zcrm_potential_id"),
    tax: idOfLines("tax_id"),
    taxExemption: idOfLines("tax_exemption_id"),
    discount: figure(estimate.discount),
    priceList: id("pricebook_id"),
    shippingCharge: figure(estimate.shipping_charge),
    location: id("location_id"),
    designLink: "reference_number" in estimate ? designIn(estimate.reference_number) : undefined,
    booksQuote: undefined,
  };
}

/** Searches Books for a sent quote whose response was lost. Null if Books doesn't have it. */
export async function findEstimate(source: ZohoSource, sent: SentQuote): Promise<CreatedEstimate | null> {
  const query = [["customer_id", sent.customerID]] as const;
  const list = { path: "estimates", key: "estimates", idKey: "estimate_id", label: "quotes", query };
  const quotes = await booksRows(source, list, row => documentRecord(row, "quotes", source.now()));
  const terms = savedTerms(sent);
  let changed: CreatedEstimate | null = null;
  for (const { id } of quotes.filter(quote => mayBe(sent, quote))) {
    const estimate = objectValue((await askBooks(source, `estimates/${id}`)).estimate) ?? {};
    const { lines } = documentRecord({ ...estimate, estimate_id: id }, "quotes", source.now(), true);
    // The quote was created as a draft, whatever its status is now.
    const created = createdEstimate({ ...estimate, estimate_id: id, status: "draft" });
    if (hasLinesOf(sent, lines) && areAlike(terms, termsIn(estimate))) return created;
    const isOfDeal = !terms.crmDealID || terms.crmDealID === created.crmDealID; // A colleague may have sent an equal quote for another deal.
    if (sent.isSeen && isOfDeal) changed ??= created;
  }
  return changed;
}

/**
 * True if this quote from Books may be the one that the app sent. The total isn't compared, because Books may round
 * differently.
 */
function mayBe(
  { customerID, since, until, others }: SentQuote,
  { id, date, status, ...quote }: DocumentRecord,
): boolean {
  const isUnheard = until === undefined || (date <= until && status === "draft");
  return quote.customerID === customerID && date >= since && isUnheard && !others.includes(id);
}

function hasLinesOf(sent: SentQuote, lines: readonly DocumentLine[]): boolean {
  const sold = lines.filter(({ category }) => !category);
  const isSame = ({ booksItemID, name, quantity, rate }: SentQuote["lines"][number], line: DocumentLine | undefined) =>
    (booksItemID === null || booksItemID === line?.itemID) &&
    (!name || !line?.name || sameFolded(trim(name), line.name)) &&
    deepEqual([quantity, rate], [line?.quantity, line?.rate]);
  return sent.lines.length === sold.length && sent.lines.every((line, place) => isSame(line, sold[place]));
}

export function savedTerms({ terms, discount, shipping, dealID }: SentQuote): Partial<QuoteTerms> {
  return terms ?? { discount: discount && figure(discount), shippingCharge: shipping, crmDealID: dealID };
}

function areAlike(one: Partial<QuoteTerms>, other: Partial<QuoteTerms>): boolean {
  const names = Object.keys(one) as (keyof QuoteTerms)[];
  return names.every(name => one[name] === undefined || other[name] === undefined || one[name] === other[name]);
}

/** Makes figures comparable: "10.00%" becomes "10%", and a missing value becomes "0". */
function figure(value: unknown): string {
  const text = fieldText(value);
  const number = JSONValue.number(text.replace(/%$/, "") || "0");
  return `${number}${text.endsWith("%") && !number?.isZero() ? "%" : ""}`;
}

/** ID of the design that a quote's reference number names. Empty if it names none. */
function designIn(reference: unknown): string {
  return DesignLink.fromBooksReference(fieldText(reference))?.id ?? "";
}
