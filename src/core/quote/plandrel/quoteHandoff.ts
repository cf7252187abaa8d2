import { hasHiddenCharacters, hasMoreBytesThan, linkParts, withoutHiddenMarks } from "../../shell/linkParts";
import { Decimal } from "../../values/decimal";
import { TessanError } from "../../values/errors";
import { type JSONObject, objectValue } from "../../values/json";
import { splitWhitespace, trim } from "../../values/text";
import { isLinkID } from "../../zoho/identifiers";
import type { BooksQuoteReference } from "../books/booksRecords";
import { DesignLink } from "./designLink";

/**
 * Kitchen design that the user sent to this app with "Finish in Tessan" in the company's service, to make a quote from
 * it.
 */
export interface QuoteHandoff {
  readonly design: Omit<DesignLink, "plandrelQuote">;
  /** Books organization to which `customerID` and `booksQuote` belong. Never null if one of them is set. */
  readonly booksOrganizationID: string | null;
  readonly customerID: string | null;
  readonly booksQuote: BooksQuoteReference | null;
  /** Each SKU occurs only once. */
  readonly items: readonly HandoffItem[];
}

export interface HandoffItem {
  readonly sku: string;
  readonly quantity: Decimal;
}

/** Maximum text lengths in UTF-16 units. */
const LONGEST = { name: 150, sku: 200, quoteNumber: 100 } as const;

/**
 * Reads "Finish in Tessan" links, which contain a design as JSON. Any web page can create such a link, so its content
 * is checked.
 */
export const PlandrelQuoteHandoff = {
  host: "quote",
  path: "/open",
  fragmentName: "tessan-design",
  /** Length in UTF-8 bytes. */
  maximumURLLength: 8000,
  maximumItems: 500,
  maximumQuantity: 10_000,

  /** Recognizes a "Finish in Tessan" link by its host. `parse` may still reject the link. */
  isHandoff(url: string): boolean {
    return linkParts(url)?.host === PlandrelQuoteHandoff.host;
  },

  /** Reads a "Finish in Tessan" link. Throws a `TessanError` that names the first problem. */
  parse(url: string): QuoteHandoff {
    const body = bodyOf(fragmentOf(url)) ?? refuse("its contents are unreadable");
    if (body.version !== 1) refuse("it was made by a newer Plandrel. Update Tessan");
    const design = designOf(body.design);
    const customerID = optionalID(body, "customerId");
    const booksQuote = optionalQuote(body.booksQuote ?? null);
    const booksOrganizationID = optionalID(body, "booksOrganizationId");
    if (!booksOrganizationID && (customerID || booksQuote)) refuse("it names a Books record without its organization");
    return { design, booksOrganizationID, customerID, booksQuote, items: itemsOf(body.items) };
  },
};

function fragmentOf(url: string): string {
  const { host, path, maximumURLLength } = PlandrelQuoteHandoff;
  const parts = linkParts(url);
  const lead = `${path}#`;
  if (parts?.authority !== host || !parts.rest.startsWith(lead)) refuse("it isn't a Finish in Tessan link");
  if (hasMoreBytesThan(url, maximumURLLength)) {
    refuse("it is too long. Use Copy for Tessan in the Plandrel and Paste a list here");
  }
  return parts.rest.slice(lead.length);
}

function bodyOf(fragment: string): JSONObject | null {
  const lead = `${PlandrelQuoteHandoff.fragmentName}=`;
  if (!fragment.startsWith(lead)) return null;
  try {
    return objectValue(JSON.parse(decodeURIComponent(fragment.slice(lead.length))));
  } catch {
    return null;
  }
}

function designOf(value: unknown): QuoteHandoff["design"] {
  const { id, name: given, cloud } = objectValue(value) ?? {};
  if (typeof id !== "string" || !DesignLink.isDesignID(id) || typeof given !== "string" || typeof cloud !== "boolean") {
    refuse("it doesn't name its design");
  }
  const name = splitWhitespace(withoutHiddenMarks(given)).join(" ");
  if (name === "" || name.length > LONGEST.name) refuse("its design name is missing or too long");
  return { id, name: readable(name, "design name"), cloud };
}

function optionalID(body: JSONObject, key: string): string | null {
  const id = body[key] ?? null;
  return id === null || isLinkID(id) ? id : refuse(`its ${key} isn't a Books ID`);
}

function optionalQuote(value: unknown): BooksQuoteReference | null {
  if (value === null) return null;
  const { id, number } = objectValue(value) ?? {};
  const isValid = isLinkID(id) && typeof number === "string" && number.length <= LONGEST.quoteNumber;
  return isValid ? { id, number: readable(number, "Books quote") } : refuse("its Books quote isn't valid");
}

function itemsOf(value: unknown): readonly HandoffItem[] {
  const { maximumItems } = PlandrelQuoteHandoff;
  if (!Array.isArray(value) || value.length === 0 || value.length > maximumItems) {
    refuse(`it has no items, or more than ${maximumItems}`);
  }
  const items = new Map<string, HandoffItem>();
  for (const entry of value) {
    const row = objectValue(entry) ?? {};
    const sku = skuOf(row);
    if (items.has(sku)) refuse(`it lists ${sku} twice`);
    items.set(sku, { sku, quantity: quantityOf(row, sku) });
  }
  return [...items.values()];
}

function skuOf(row: JSONObject): string {
  if (typeof row.sku !== "string") refuse("an item has no SKU");
  const sku = trim(row.sku);
  if (sku === "" || sku.length > LONGEST.sku) refuse("an item's SKU is missing or too long");
  return readable(sku, "list of items");
}

function quantityOf({ quantity }: JSONObject, sku: string): Decimal {
  const { maximumQuantity } = PlandrelQuoteHandoff;
  if (typeof quantity !== "number" || !Number.isInteger(quantity) || quantity < 1 || quantity > maximumQuantity) {
    refuse(`${sku}'s quantity isn't a whole number from 1 to 10,000`);
  }
  return Decimal.of(quantity);
}

function readable(text: string, place: string): string {
  return hasHiddenCharacters(text) ? refuse(`its ${place} has control characters`) : text;
}

function refuse(reason: string): never {
  throw TessanError.message(`This Plandrel link can't be opened: ${reason}. Nothing was changed.`);
}
