import type { DocumentLine, DocumentRecord } from "../../documents/document";
import { documentRecord } from "../../documents/documentReader";
import { deepEqual } from "../../values/equal";
import { Format } from "../../values/format";
import { type JSONObject, JSONValue, objectValue } from "../../values/json";
import { fieldID, fieldText } from "../../zoho/fields";
import type { ZohoSource } from "../../zoho/zohoSource";
import { discountText, type QuoteDraft } from "../quoteDraft";
import type { QuoteLine } from "../quoteLine";
import { askBooks, booksRows } from "./booksReads";
import { type CreatedEstimate, createdEstimate } from "./booksRecords";

/** By this a quote is known again in Books. */
export interface SentQuote {
  readonly customerID: string;
  readonly lines: readonly Pick<QuoteLine, "booksItemID" | "quantity" | "rate">[];
  /** As Books gets it: "10%" or "50". An earlier version of the app has saved neither this nor the next. */
  readonly discount?: string;
  readonly shipping?: string;
  /** Of the CRM. Absent for a quote without one, and in older files. */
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
  const { customer, lines, booksQuote, discount, shippingCharge, crmDealID } = draft;
  return {
    customerID: customer?.id ?? "",
    lines: lines.map(({ booksItemID, quantity, rate }) => ({
      booksItemID,
      quantity,
      rate: rate && Format.roundedAmount(rate),
    })),
    discount: discount ? discountText(discount) : "0",
    shipping: shippingCharge.toString(),
    ...(crmDealID && { dealID: crmDealID }),
    since,
    others: booksQuote ? [booksQuote.id] : [],
  };
}

/** The quote that Books has made of one whose answer was lost, or null. */
export async function findEstimate(source: ZohoSource, sent: SentQuote): Promise<CreatedEstimate | null> {
  const query = [["customer_id", sent.customerID]] as const;
  const list = { path: "estimates", key: "estimates", idKey: "estimate_id", label: "quotes", query };
  const quotes = await booksRows(source, list, row => documentRecord(row, "quotes", source.now()));
  let changed: CreatedEstimate | null = null;
  for (const { id } of quotes.filter(quote => mayBe(sent, quote))) {
    const estimate = objectValue((await askBooks(source, `estimates/${id}`)).estimate) ?? {};
    const { lines } = documentRecord({ ...estimate, estimate_id: id }, "quotes", source.now(), true);
    // It was a draft when it was made, whatever has been done with it since.
    const created = createdEstimate({ ...estimate, estimate_id: id, status: "draft" });
    const dealID = fieldID(estimate.zcrm_potential_id);
    const isOfDeal = sent.dealID === undefined || sent.dealID === dealID; // A colleague may have sent the same under another.
    const mayBeOfDeal = isOfDeal || dealID === null; // Books may have left it out.
    if (mayBeOfDeal && hasLinesOf(sent, lines) && hasChargesOf(sent, estimate)) return created;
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
  const isSame = ({ booksItemID, quantity, rate }: SentQuote["lines"][number], line: DocumentLine | undefined) =>
    (booksItemID === null || booksItemID === line?.itemID) && deepEqual([quantity, rate], [line?.quantity, line?.rate]);
  return sent.lines.length === sold.length && sent.lines.every((line, place) => isSame(line, sold[place]));
}

/** With another discount or another shipping it is another offer. */
function hasChargesOf({ discount, shipping }: SentQuote, estimate: JSONObject): boolean {
  const isSame = (sent: string | undefined, given: unknown) =>
    sent === undefined || deepEqual(figure(sent), figure(given));
  return isSame(discount, estimate.discount) && isSame(shipping, estimate.shipping_charge);
}

/** "10.00%" is "10%", and what is missing is nothing. */
function figure(value: unknown): readonly unknown[] {
  const text = fieldText(value);
  const number = JSONValue.number(text.replace(/%$/, "") || "0");
  return [number, text.endsWith("%") && !number?.isZero()];
}
