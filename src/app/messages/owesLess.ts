import { Document, type DocumentRecord } from "../../core/documents/document";
import { quotesOf } from "../../core/owed/deposits";
import { howToEnd, paidAndAsked, payableLinks, quoteOwed, readMoney } from "../../core/owed/quoteOwed";
import { unusedDepositText } from "../../core/owed/unusedDeposits";
import { PaymentLink } from "../../core/paymentLinks/paymentLink";
import { Decimal } from "../../core/values/decimal";
import { isCancellation } from "../../core/values/errors";
import { Format } from "../../core/values/format";
import { joinPresent } from "../../core/values/text";
import type { ZohoSource } from "../../core/zoho/zohoSource";
import type { AppModel } from "../appModel";
import { invoicedNumber } from "../documents/invoicedNumber";

type Surroundings = Pick<
  AppModel,
  "documents" | "knownClaims" | "paymentLinks" | "refunds" | "serviceAccess" | "unusedDeposits"
>;

/** Finds out why a customer owes less than an invoice or a retainer invoice says. Null if the app knows of nothing. */
export async function whyOwesLess(
  app: Surroundings,
  books: ZohoSource,
  document: DocumentRecord,
): Promise<string | null> {
  const due = Document.amountDue(document);
  if (!due || due.isZero()) return null;
  if (document.kind === "invoices") {
    const unused = await app.unusedDeposits.read(books, document);
    const deposit = unused ? unusedDepositText(document, unused) : "";
    const onRegister = app.refunds.collecting(document.number) ?? "";
    return joinPresent([deposit, onRegister, payableByLink(app, document) ?? ""], " ") || null;
  }
  if (document.kind !== "retainerInvoices") return null;
  const paid = await whyPaidOtherwise(app, document, books.signal).catch(error => {
    if (isCancellation(error)) throw error;
    return null; // The retainer invoice can be sent all the same.
  });
  return paid && `${paid} This would ask for that money once more.`;
}

/** Warns that the customer can also pay the invoice's quote by link. Uses only what the app has read already. */
export function payableByLink(
  { documents, paymentLinks }: Pick<AppModel, "documents" | "paymentLinks">,
  invoice: DocumentRecord,
): string | null {
  const number = invoicedNumber(documents, invoice);
  const quote = number ? documents.quotes.numbered(number) : null;
  const links = quote && paymentLinks.known.latest(quote.id);
  const asked = links && Decimal.sum(payableLinks(links).map(PaymentLink.unpaid));
  if (!asked || asked.isZero()) return null;
  return `The customer can still pay ${Format.price(asked, quote.currency)} of quote ${number} by link. ${howToEnd(links)}`;
}

/** Why the customer needn't pay a retainer invoice, for example because its quote is paid on Square Register. */
async function whyPaidOtherwise(
  { documents, knownClaims, serviceAccess }: Surroundings,
  { id, balance }: DocumentRecord,
  signal: AbortSignal,
): Promise<string | null> {
  const { access } = serviceAccess;
  const listed = documents.retainerInvoices.record(id); // Read individually, a retainer invoice doesn't name its quotes.
  if (!access || !listed || !balance) return null;
  const numbers = quotesOf(listed);
  for (const number of numbers) {
    const quote = await documents.quotes.findNumbered(number, signal);
    if (!quote) continue;
    const { id: estimateID, customerID, total, currency } = quote;
    const money = await readMoney(knownClaims.source(access, signal), { estimateID, customerID });
    const own = money.links.links.find(({ retainerID }) => retainerID === id) ?? null;
    const owed = quoteOwed(quote, money, own);
    if (owed.settled !== null) return owed.settled;
    const text = paidAndAsked(owed, currency);
    // A retainer invoice for several quotes asks for the sum of their parts.
    const isTooMuch = numbers.length === 1 && text !== "" && owed.left?.lt(balance);
    if (isTooMuch) return `Quote ${number} comes to ${Format.price(total, currency)}, and its customer ${text}.`;
  }
  return null;
}
