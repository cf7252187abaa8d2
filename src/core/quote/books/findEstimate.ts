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

/**
 * What a quote is beside its lines. Each field of a draft is here, so that none which makes it another quote can be forgotten.
 * Undefined says nothing, and fits whatever the other side has.
 */
export type QuoteTerms = Readonly<Record<Exclude<keyof QuoteDraft, "lines">, string | undefined>>;

/** By this a quote is known again in Books. */
export interface SentQuote {
  readonly customerID: string;
  /** Those that are no item in Books have a name, but for ones that an earlier version of the app has saved. */
  readonly lines: readonly (Pick<QuoteLine, "booksItemID" | "quantity" | "rate"> & { readonly name?: string })[];
  readonly terms?: Partial<QuoteTerms>;
  /** Earlier versions saved these in place of the terms, or none of them. */
  readonly discount?: string;
  readonly shipping?: string;
  readonly dealID?: string;
  /** The first day on which Books can have got it, as "2026-12-26". Empty when nobody knows any more. */
  readonly since: string;
  /** The last such day, where nobody knows whether there was one. Then it is still a draft, or somebody has found it. */
  readonly until?: string;
  /** The IDs of quotes that are others, however much they look like this one. */
  readonly others: readonly string[];
  /** Somebody has seen it in Books. It may have been changed there since. */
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

/** As Books is sent them. */
export function termsOf(draft: QuoteDraft): QuoteTerms {
  const { customer, crmDealID, tax, taxExemption, discount, priceList, location, designLink } = draft;
  const hasOwn = customer?.taxID || customer?.taxExemptionID || customer?.isTaxable === false;
  const untaxed = tax || taxExemption || hasOwn ? undefined : ""; // Books may put in the customer's own.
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
    booksQuote: undefined, // It is one of the others.
  };
}

/** As Books answers. What it leaves out may be there all the same. */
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

/** The quote that Books has made of one whose answer was lost, or null. */
export async function findEstimate(source: ZohoSource, sent: SentQuote): Promise<CreatedEstimate | null> {
  const query = [["customer_id", sent.customerID]] as const;
  const list = { path: "estimates", key: "estimates", idKey: "estimate_id", label: "quotes", query };
  const quotes = await booksRows(source, list, row => documentRecord(row, "quotes", source.now()));
  const terms = savedTerms(sent);
  let changed: CreatedEstimate | null = null;
  for (const { id } of quotes.filter(quote => mayBe(sent, quote))) {
    const estimate = objectValue((await askBooks(source, `estimates/${id}`)).estimate) ?? {};
    const { lines } = documentRecord({ ...estimate, estimate_id: id }, "quotes", source.now(), true);
    // It was a draft when it was made, whatever has been done with it since.
    const created = createdEstimate({ ...estimate, estimate_id: id, status: "draft" });
    if (hasLinesOf(sent, lines) && areAlike(terms, termsIn(estimate))) return created;
    const isOfDeal = !terms.crmDealID || terms.crmDealID === created.crmDealID; // A colleague may have sent the same under another.
    if (sent.isSeen && isOfDeal) changed ??= created;
  }
  return changed;
}

/** By what the list has of it. Its total says nothing, since Books has its own rounding. */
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

/** "10.00%" is "10%", and what is missing is nothing. */
function figure(value: unknown): string {
  const text = fieldText(value);
  const number = JSONValue.number(text.replace(/%$/, "") || "0");
  return `${number}${text.endsWith("%") && !number?.isZero() ? "%" : ""}`;
}

/** The ID that a quote's reference names. Empty for one that names none. */
function designIn(reference: unknown): string {
  return DesignLink.fromBooksReference(fieldText(reference))?.id ?? "";
}
