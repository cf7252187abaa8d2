import type { DocumentRecord } from "../../core/documents/document";
import type { DocumentKind } from "../../core/documents/documentKind";
import { readDocumentDetail } from "../../core/documents/documentReads";
import {
  documentEmail,
  documentFacts,
  documentText,
  type PaymentLinkMessage,
  paymentLinkEmail,
  paymentLinkText,
} from "../../core/messages/customerMessages";
import { documentLink } from "../../core/messages/documentLink";
import { type ContactPerson, messageBasis } from "../../core/messages/documentMessageSource";
import type { MessageChannel } from "../../core/messages/messageChannel";
import type { WrittenMessage } from "../../core/messages/messageProblem";
import { MessageTarget } from "../../core/messages/messageTarget";
import { displayPhone, phoneNumber } from "../../core/messages/recipients";
import type { Sender } from "../../core/messages/sender";
import type { OwedLink } from "../../core/owed/owedReads";
import type { PayableLink } from "../../core/paymentLinks/paymentLinkRoutes";
import { PlandrelError } from "../../core/plandrel/plandrelError";
import { quoteNumber } from "../../core/quotePackage/packageTerms";
import { calendarDate } from "../../core/values/calendarDate";
import { Format } from "../../core/values/format";
import type { ZohoSource } from "../../core/zoho/zohoSource";

/** Current data of the document or payment link that a message is about. */
export interface MessageSubject {
  readonly document: DocumentRecord;
  /** Summary of the data used in the message. If it changes, the user has to check the text before sending. */
  readonly basis: string;
  /** Summary such as "Ann Lee, $950.00 due." Shown to the user if the data in Zoho changes before the message is sent. */
  readonly facts: string;
  /** Link to the PDF or the payment page that the message has to contain. Null if there is none. */
  readonly url: string | null;
  /** Why a text message has no link to the PDF. Null if there is nothing to explain. */
  readonly note: string | null;
  /**
   * Whether the document was emailed before, as text. If it changes, the user is warned before sending. Empty for texts
   * and payment links.
   */
  readonly emailed: string;
  /** Document attached to the email as a PDF. */
  readonly sent: { readonly kind: DocumentKind; readonly id: string };
  write(person: ContactPerson, sender: Sender): WrittenMessage;
}

export interface SubjectSource extends ZohoSource {
  /** Reads a payment link. Throws if it can't be paid any more, or asks for more than the customer owes. */
  payableLink(id: string, signal: AbortSignal): Promise<PayableLink & OwedLink>;
  /** Finds out why the customer owes less than the document says. Null if the app knows of nothing. */
  whyOwesLess(document: DocumentRecord): Promise<string | null>;
}

export function readMessageSubject(
  source: SubjectSource,
  target: MessageTarget,
  channel: MessageChannel,
): Promise<MessageSubject> {
  return target.kind === "document" ? aboutDocument(source, target, channel) : aboutPayment(source, target, channel);
}

async function aboutDocument(
  source: SubjectSource,
  { documentKind: kind, id }: Extract<MessageTarget, { kind: "document" }>,
  channel: MessageChannel,
): Promise<MessageSubject> {
  // The link comes first, so that a change made to the document after creating its PDF is noticed.
  const { url, note, customerID } = channel === "text" ? await pdfPage(source, kind, id) : NO_PAGE;
  const document = await readDocumentDetail(source, kind, id);
  const today = calendarDate(source.now());
  return {
    document,
    basis: [messageBasis(document), customerID].join("|"),
    facts: documentFacts({ document, today }),
    url,
    note,
    emailed: channel === "email" ? document.emailed || (document.status === "sent" ? "emailed" : "") : "",
    sent: { kind, id },
    write(person, sender) {
      const about = { document, person, today };
      if (channel === "email") return { to: person.email, ...documentEmail(about, sender) };
      return { to: textRecipient(person), subject: "", body: documentText(about, sender, url) };
    },
  };
}

async function aboutPayment(
  source: SubjectSource,
  target: Extract<MessageTarget, { kind: "paymentLink" }>,
  channel: MessageChannel,
): Promise<MessageSubject> {
  const payable = await source.payableLink(target.id, source.signal);
  const { link, quote: document, url, amountDue: amount, currency } = payable;
  const quotes = link.combined?.quotes.map(quoteNumber) ?? [link.estimateNumber || document.number || link.estimateID];
  return {
    document,
    basis: [link.customerID, amount, currency, link.retainerID].join("|"),
    facts: `${document.customer}, ${Format.price(amount, currency)} due.`,
    url,
    note: null,
    emailed: "",
    sent: { kind: MessageTarget.documentKind(target), id: link.retainerID },
    write(person, sender) {
      const { retainerNumber } = link;
      const about: PaymentLinkMessage = { ...person, quotes, amount, currency, url, retainerNumber };
      if (channel === "email") return { to: person.email, ...paymentLinkEmail(about, sender) };
      return { to: textRecipient(person), subject: "", body: paymentLinkText(about, sender) };
    },
  };
}

const NO_PAGE = { url: null, note: null, customerID: "" };

/**
 * Creates a link to a document's PDF for a text message. If the service doesn't support this, returns no link and a
 * `note` for the user.
 */
async function pdfPage(source: ZohoSource, kind: DocumentKind, id: string) {
  try {
    return { ...(await documentLink(source, kind, id)), note: null };
  } catch (error) {
    if (error instanceof PlandrelError && error.kind === "unsupported") return { ...NO_PAGE, note: error.message };
    throw error;
  }
}

function textRecipient({ phone }: ContactPerson): string {
  const number = phoneNumber(phone);
  return number === null ? phone : displayPhone(number);
}
