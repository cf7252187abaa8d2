import { formBody } from "../../http/query";
import { MAKER } from "../../maker";
import { onceForEach } from "../../values/once";
import { prefixFittingUTF16, splitWhitespace, trim } from "../../values/text";
import { isLinkID } from "../../zoho/identifiers";
import type { BooksQuoteReference } from "../books/booksRecords";
import type { QuoteLine } from "../quoteLine";

/** Limits for links that open a quote in the company's service. Lengths are in UTF-16 units. */
const PlandrelLink = {
  /**
   * Address of the company's service. Never replaced by the address of a local test server, which can't open quote
   * links.
   */
  productionBaseURL: `${MAKER.service}/`,
  fragmentName: "tessan-quote",
  maximumItems: 500,
  /**
   * Limit for the part of the link after "#". Unlike with the other limits, a text of exactly this length is already
   * too long.
   */
  maximumFragmentLength: 60_000,
  maximumSKULength: 200,
  maximumDescriptionLength: 1_000,
  maximumNumberLength: 100,
} as const;

/** The only fields that a link may contain, in the order in which they are written. Prices must not be among them. */
const PLANDREL_FIELDS = [
  "booksOrganizationId",
  "booksQuote",
  "customerId",
  "description",
  "id",
  "items",
  "number",
  "quantity",
  "sku",
  "version",
];

const SENTENCES = {
  noSKUs: "Add an item with a SKU to open this quote in the Plandrel.",
  tooLarge: "This quote is too large to open from a link. Use Copy text, then Paste quote in the Plandrel.",
} as const;

/** IDs with which the company's service finds the quote and its customer in Books. */
export interface PlandrelLinkContext {
  readonly booksOrganizationID: string;
  readonly customerID: string | null;
  readonly booksQuote: BooksQuoteReference | null;
}

export interface PlandrelLinkItem {
  readonly sku: string;
  readonly description?: string;
  readonly quantity: number;
}

export interface PlandrelQuoteLink {
  readonly url: string;
  /** Items that the link contains. Lines without a usable SKU are missing. */
  readonly items: readonly PlandrelLinkItem[];
}

export class PlandrelLinkError extends Error {
  override readonly name = "PlandrelLinkError";

  constructor(readonly kind: keyof typeof SENTENCES) {
    super(SENTENCES[kind]);
  }
}

/**
 * Creates a link that opens the quote in the company's service. The data follows the "#", because browsers don't send
 * that part to any server. Lines without a usable SKU are left out.
 */
export function plandrelLink(
  lines: readonly QuoteLine[],
  context: PlandrelLinkContext | null = null,
): PlandrelQuoteLink {
  const items = lines.flatMap(line => linkItems(line));
  if (items.length === 0) throw new PlandrelLinkError("noSKUs");
  if (items.length > PlandrelLink.maximumItems) throw new PlandrelLinkError("tooLarge");
  const checked = context && checkedContext(context);
  const link = fittingLink(items, checked) ?? fittingLink(items.map(withoutDescription), checked);
  if (!link) throw new PlandrelLinkError("tooLarge");
  return link;
}

/** Data of a quote line for a link that opens the quote in the company's service. Empty if the line has no usable SKU. */
const linkItems = onceForEach((line: QuoteLine): readonly PlandrelLinkItem[] => {
  const sku = trim(line.sku);
  if (sku === "" || sku.length > PlandrelLink.maximumSKULength) return [];
  const text = oneLine(line.description) || oneLine(line.name);
  const description = prefixFittingUTF16(text, PlandrelLink.maximumDescriptionLength);
  return [{ ...(description && { description }), quantity: line.quantity.doubleValue(), sku }];
});

function oneLine(text: string): string {
  return splitWhitespace(text).join(" ");
}

function withoutDescription({ sku, quantity }: PlandrelLinkItem): PlandrelLinkItem {
  return { quantity, sku };
}

/** Removes IDs and numbers that the company's service would reject. Null if no valid customer or quote remains. */
function checkedContext(context: PlandrelLinkContext): PlandrelLinkContext | null {
  const { booksOrganizationID, customerID: customer, booksQuote: quote } = context;
  const customerID = customer !== null && isLinkID(customer) ? customer : null;
  const isUsable = quote && isLinkID(quote.id) && quote.number.length <= PlandrelLink.maximumNumberLength;
  const booksQuote = isUsable ? quote : null;
  const saysSomething = isLinkID(booksOrganizationID) && (customerID !== null || booksQuote !== null);
  return saysSomething ? { booksOrganizationID, customerID, booksQuote } : null;
}

function fittingLink(
  items: readonly PlandrelLinkItem[],
  context: PlandrelLinkContext | null,
): PlandrelQuoteLink | null {
  const url = plandrelURL(items, context);
  return url === null ? null : { url, items };
}

/** Returns the link that opens these items as a quote in the company's service. Null if the link would be too long. */
function plandrelURL(items: readonly PlandrelLinkItem[], context: PlandrelLinkContext | null): string | null {
  const { productionBaseURL, fragmentName, maximumFragmentLength } = PlandrelLink;
  const payload = {
    booksOrganizationId: context?.booksOrganizationID,
    booksQuote: context?.booksQuote ?? undefined,
    customerId: context?.customerID ?? undefined,
    items,
    version: 1,
  };
  const fragment = formBody({ [fragmentName]: JSON.stringify(payload, PLANDREL_FIELDS) });
  return fragment.length < maximumFragmentLength ? `${productionBaseURL}#${fragment}` : null;
}
