import { Document, type DocumentRecord } from "../documents/document";
import { DocumentKind } from "../documents/documentKind";
import { Decimal } from "../values/decimal";
import { Format } from "../values/format";
import { joinPresent, trim } from "../values/text";
import type { DocumentMessageSource } from "./documentMessageSource";
import { callLine, companyName, emailSignature, type Sender, textSignature } from "./sender";

/** Joins quote numbers as "A, B and C". */
const LIST = new Intl.ListFormat("en-GB");

export interface EmailText {
  readonly subject: string;
  readonly body: string;
}

export interface DatedMessageSource extends DocumentMessageSource {
  /** ISO date, such as "2026-03-07". */
  readonly today: string;
}

/** Data for an email or text that asks a customer to pay online. */
export interface PaymentLinkMessage {
  readonly firstName: string;
  /** Numbers of all quotes that the link pays. */
  readonly quotes: readonly string[];
  readonly amount: Decimal;
  readonly currency: string;
  /** Address of the Square payment page. */
  readonly url: string;
  readonly retainerNumber: string;
}

/** Text message about a document. `pdfLink` is null if the service can't make a link to the PDF. */
export function documentText(
  { document, person, today }: DatedMessageSource,
  sender: Sender,
  pdfLink: string | null,
): string {
  const name = joinPresent([DocumentKind.singular(document.kind).toLowerCase(), document.number], " ");
  const sentences = [
    `${greeting(person)} here is ${name} from ${companyName(sender)}${amount(document)}.`,
    terms(document, today),
    pdfLink ? `View the PDF: ${pdfLink}` : "",
    callLine(sender),
  ];
  return joinPresent(sentences, " ") + textSignature(sender);
}

export function documentEmail({ document, person, today }: DatedMessageSource, sender: Sender): EmailText {
  const name = joinPresent([DocumentKind.singular(document.kind), document.number], " ");
  const sentences = [
    document.kind === "quotes" ? "Thank you for the opportunity to quote your project." : "",
    `${name}${amount(document)} is attached.`,
    terms(document, today),
  ];
  return {
    subject: `${name} from ${companyName(sender)}`,
    body: paragraphs(greeting(person), joinPresent(sentences, " "), callLine(sender), emailSignature(sender)),
  };
}

export function paymentLinkText(link: PaymentLinkMessage, sender: Sender): string {
  const sentences = [
    `${greeting(link)} here is the payment link for ${quotesLabel(link)} from ${companyName(sender)}: ${price(link)} due.`,
    `Pay securely with Square: ${link.url}`,
    sender.rep?.phone ? callLine(sender) : "",
  ];
  return joinPresent(sentences, " ") + textSignature(sender);
}

export function paymentLinkEmail(link: PaymentLinkMessage, sender: Sender): EmailText {
  const quotes = quotesLabel(link);
  return {
    subject: `Payment for ${quotes} from ${companyName(sender)}`,
    body: paragraphs(
      greeting(link),
      `You can pay ${price(link)} for ${quotes} securely with Square, by card or bank transfer:`,
      link.url,
      `Invoice ${link.retainerNumber} is attached for your records. ${callLine(sender)}`,
      emailSignature(sender),
    ),
  };
}

/** Summary of a document, such as "Ann Lee, $950.00. It is valid until 2026-02-04." */
export function documentFacts({ document, today }: Omit<DatedMessageSource, "person">): string {
  const { customer, total, currency } = document;
  const whose = joinPresent([customer, total ? Format.price(total, currency) : ""], ", ");
  const isPaid = isInvoice(document) && Document.amountDue(document)?.isZero();
  return joinPresent([whose && `${whose}.`, isPaid ? "Nothing is due any more." : terms(document, today)], " ");
}

function greeting({ firstName }: { readonly firstName: string }): string {
  return `${joinPresent(["Hi", trim(firstName)], " ")},`;
}

function amount({ total, currency }: DocumentRecord): string {
  return total ? ` for ${Format.price(total, currency)}` : "";
}

/** Sentence with the expiry date of a quote, or the unpaid balance and due date of an invoice. Empty if neither applies. */
function terms(document: DocumentRecord, today: string): string {
  const { kind, expiryDate, dueDate, currency } = document;
  const due = Document.amountDue(document);
  const is = (day: string) => (day !== "" && day < today ? "was" : "is");
  if (kind === "quotes") return expiryDate && `It ${is(expiryDate)} valid until ${expiryDate}.`;
  if (!isInvoice(document) || !due?.gt(Decimal.zero)) return "";
  return `${Format.price(due, currency)} ${is(dueDate)} due${dueDate && ` by ${dueDate}`}.`;
}

function isInvoice({ kind }: DocumentRecord): boolean {
  return kind === "invoices" || kind === "retainerInvoices";
}

function quotesLabel({ quotes }: PaymentLinkMessage): string {
  return `quote${quotes.length > 1 ? "s" : ""} ${LIST.format(quotes)}`;
}

function price({ amount, currency }: PaymentLinkMessage): string {
  return Format.price(amount, currency);
}

function paragraphs(...texts: readonly string[]): string {
  return joinPresent(texts, "\n\n");
}
