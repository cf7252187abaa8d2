import type { DocumentRecord } from "../documents/document";
import { documentRecord } from "../documents/documentReader";
import { askBooks } from "../quote/books/booksReads";
import { TessanError } from "../values/errors";
import { objectValue } from "../values/json";
import { fieldID } from "../zoho/fields";
import { isID } from "../zoho/identifiers";
import type { ZohoSource } from "../zoho/zohoSource";

export const NO_CUSTOMER = "This quote has no Books customer. Add a customer to the quote in Zoho Books first.";

/** Quote and customer that a payment link was made for. */
interface LinkedQuote {
  readonly estimateID: string;
  readonly estimateNumber: string;
  readonly customerID: string;
}

/**
 * Reads a quote right before a payment link is made for it. Throws if the customer, number, total or currency is
 * missing.
 */
export async function paymentLinkQuote(source: ZohoSource, estimateID: string): Promise<DocumentRecord> {
  if (!isID(estimateID)) throw TessanError.message("Invalid Zoho quote ID.");
  const estimate = objectValue((await askBooks(source, `estimates/${estimateID}`)).estimate);
  if (!estimate || fieldID(estimate.estimate_id) !== estimateID) {
    throw nothingCreated("Zoho did not return the requested quote.");
  }
  const quote = documentRecord(estimate, "quotes", source.now(), true);
  const { number, customerID, total, currency } = quote;
  if (!customerID) throw TessanError.message(NO_CUSTOMER);
  const contact = objectValue((await askBooks(source, `contacts/${customerID}`)).contact);
  if (!contact) throw nothingCreated("Zoho Books did not return the quote's customer.");
  if (fieldID(contact.contact_id) !== customerID) {
    throw nothingCreated("Zoho Books returned a different customer for this quote.");
  }
  // Deposits are assigned to quotes by number.
  if (!number) throw nothingCreated("Zoho Books did not return this quote's number.");
  if (!total) throw nothingCreated("Zoho Books did not return this quote's total.");
  if (!currency) throw nothingCreated("Zoho Books did not return this quote's currency.");
  return quote;
}

/** Throws if the quote has been moved to another customer since the link was made. */
export function checkSameCustomer(quote: DocumentRecord, link: LinkedQuote): void {
  if (quote.customerID === link.customerID) return;
  const number = link.estimateNumber || `ID ${link.estimateID}`;
  throw TessanError.message(
    `Quote ${number} now belongs to another customer in Zoho Books, and this payment link was made for the one before. Nothing was sent; make a new link for the quote's customer instead.`,
  );
}

function nothingCreated(what: string): TessanError {
  return TessanError.message(`${what} Nothing was created.`);
}
