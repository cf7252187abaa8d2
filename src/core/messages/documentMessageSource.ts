/*
 * Gathers what a message to a customer is filled in from: the document and the person to write to.
 * The document is read first, because its customer ID decides which contact is requested from Zoho
 * Books. The contact is then reduced to a first name, an e-mail address and a phone number, with
 * blanks where nothing is known. Separately and without a request, messageBasis turns a document
 * into a string, so that two readings of it can be compared.
 */
import { Document, type DocumentRecord } from "../documents/document";
import { DocumentKind } from "../documents/documentKind";
import { readDocumentDetail } from "../documents/documentReads";
import { NO_CUSTOMER } from "../paymentLinks/paymentLinkQuote";
import { askBooks } from "../quote/books/booksReads";
import { TessanError } from "../values/errors";
import { type JSONObject, JSONValue, objectArray, objectValue } from "../values/json";
import { theOnly } from "../values/lists";
import { fieldID, fieldText } from "../zoho/fields";
import type { ZohoSource } from "../zoho/zohoSource";

/** Recipient of a message to a customer. */
export interface ContactPerson {
  readonly firstName: string;
  readonly email: string;
  /** Mobile number, or the landline if the customer has no mobile. */
  readonly phone: string;
}

export interface DocumentMessageSource {
  readonly document: DocumentRecord;
  readonly person: ContactPerson;
}

export async function documentMessageSource(
  source: ZohoSource,
  kind: DocumentKind,
  id: string,
): Promise<DocumentMessageSource> {
  const document = await readDocumentDetail(source, kind, id);
  return { document, person: await documentPerson(source, document) };
}

export async function documentPerson(source: ZohoSource, { kind, customerID }: DocumentRecord): Promise<ContactPerson> {
  const singular = DocumentKind.singular(kind).toLowerCase();
  // Checked before the request, because without an ID the path would name no contact.
  if (!customerID) {
    const isQuote = kind === "quotes";
    throw TessanError.message(
      isQuote ? NO_CUSTOMER : `This ${singular} has no customer in Zoho. Add one in Zoho first.`,
    );
  }
  const contact = objectValue((await askBooks(source, `contacts/${customerID}`)).contact);
  // The ID is compared as well, so that a contact other than the one asked for never supplies the
  // recipient.
  if (!contact || fieldID(contact.contact_id) !== customerID) {
    throw TessanError.message(`Zoho Books did not return this ${singular}'s customer.`);
  }
  return contactPerson(contact);
}

/** Summary of the document's data, for comparison. If it changes, the user has to check the message again. */
export function messageBasis(document: DocumentRecord): string {
  const { kind, customerID, number, total, currency, dueDate, expiryDate } = document;
  const isInvoice = kind === "invoices" || kind === "retainerInvoices";
  // An invoice adds the amount due and due date, a quote its expiry date, and other kinds nothing.
  // A partial payment therefore changes an invoice's basis even though its total stays the same.
  const terms = isInvoice ? [Document.amountDue(document), dueDate] : kind === "quotes" ? [expiryDate] : [];
  // A missing field leaves an empty place between the bars, so the fields after it keep their
  // position.
  return [customerID, number, total, currency, ...terms].map(field => field?.toString() ?? "").join("|");
}

/** Reads the recipient from a customer record. Missing fields are taken from the primary contact person. */
export function contactPerson(contact: JSONObject): ContactPerson {
  const people = objectArray(contact.contact_persons) ?? [];
  // The primary ID is tried first, then the primary mark, then a person who is the only one. A
  // null ID must match nobody, or a person without an ID could pass for the primary one.
  const primaryID = fieldID(contact.primary_contact_id);
  const primary =
    people.find(person => primaryID !== null && fieldID(person.contact_person_id) === primaryID) ??
    people.find(person => JSONValue.bool(person.is_primary_contact)) ??
    theOnly(people);
  // Uses || and not ??, so that blank text also falls back to the primary person.
  const field = (name: string) => fieldText(contact[name]) || fieldText(primary?.[name]);
  // A mobile from either record comes before a landline from either. If the contact has only phone
  // 1 and the primary person has mobile 2, the result is 2.
  return { firstName: field("first_name"), email: field("email"), phone: field("mobile") || field("phone") };
}
