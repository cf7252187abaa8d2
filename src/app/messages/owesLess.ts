import { Document, type DocumentRecord } from "../../core/documents/document";
import { quotesOf } from "../../core/owed/deposits";
import { offered, readAsked, whySettled } from "../../core/owed/quoteOwed";
import { readUnusedDeposits, unusedDepositText } from "../../core/owed/unusedDeposits";
import type { ZohoSource } from "../../core/zoho/zohoSource";
import type { AppModel } from "../appModel";

type Surroundings = Pick<AppModel, "documents" | "knownClaims" | "serviceAccess">;

/** Finds out why a customer owes less than an invoice or a retainer invoice says. Null if the app knows of nothing. */
export async function whyOwesLess(
  app: Surroundings,
  books: ZohoSource,
  document: DocumentRecord,
): Promise<string | null> {
  if (document.kind === "invoices") return unusedDepositText(document, await readUnusedDeposits(books, document));
  const isAskedFor = document.kind === "retainerInvoices" && Document.amountDue(document)?.isZero() === false;
  return isAskedFor ? whyPaidOtherwise(app, document, books.signal) : null;
}

/** Why a deposit isn't needed any more, for example because its quote is paid on Square Register. */
async function whyPaidOtherwise(
  { documents, knownClaims, serviceAccess }: Surroundings,
  { id }: DocumentRecord,
  signal: AbortSignal,
) {
  const { access } = serviceAccess;
  const deposit = documents.retainerInvoices.record(id); // Read individually, a retainer invoice doesn't name its quote.
  for (const number of deposit ? quotesOf(deposit) : []) {
    const quote = documents.quotes.numbered(number);
    const asked = access && quote && (await offered(readAsked(knownClaims.source(access, signal), quote.id)));
    const settled = asked && whySettled(quote, asked);
    if (settled) return settled;
  }
  return null;
}
