import { DocumentKind, hasDocumentPdf } from "../documents/documentKind";
import type { QueryItem } from "../http/query";
import { askBooks } from "../quote/books/booksReads";
import { reasonOfDoubt } from "../values/errors";
import { JSONValue } from "../values/json";
import { joinPresent } from "../values/text";
import { CRMRequestError } from "../zoho/crmRequestError";
import { isID } from "../zoho/identifiers";
import type { ZohoSource } from "../zoho/zohoSource";
import { emailHTML } from "./emailHTML";
import type { MessageChannel } from "./messageChannel";
import { messageProblem, type WrittenMessage } from "./messageProblem";
import { emailAddresses, phoneNumber } from "./recipients";

// No function in this file retries a request. A failure throws a `CRMRequestError`, which tells whether the message may
// have been sent.

const EMAIL_UNCONFIRMED =
  "Zoho Books did not confirm the email. It may have been sent: check the document's history in Zoho Books before sending again.";
const TEXT_UNCONFIRMED =
  "Zoho Voice did not confirm the text. It may have been sent: check the SMS log in Zoho Voice before sending again.";

/** Emails a document with its PDF. Books then marks a draft quote, invoice or sales order as sent. */
export async function emailDocument(
  source: ZohoSource,
  kind: DocumentKind,
  id: string,
  message: WrittenMessage,
): Promise<void> {
  if (!hasDocumentPdf(kind) || !isID(id)) {
    throw CRMRequestError.rejected(`The ${DocumentKind.singular(kind).toLowerCase()}'s Zoho ID is invalid.`);
  }
  check("email", message);
  const { to, subject, body } = message;
  // Books attaches the PDF of all other kinds by default.
  const query: readonly QueryItem[] = kind === "retainerInvoices" ? [["send_attachment", "true"]] : [];
  const email = { to_mail_ids: emailAddresses(to), subject, body: emailHTML(body) };
  await askBooks(source, `${DocumentKind.endpoint(kind)}/${id}/email`, { query, body: email }).catch(error => {
    const reason = error instanceof CRMRequestError ? reasonOfDoubt(error.message) : "";
    throw outcome(error, joinPresent([reason, EMAIL_UNCONFIRMED], " "));
  });
}

/** Sends a text from the company's number in Zoho Voice. */
export async function sendText({ client, signal }: ZohoSource, message: WrittenMessage): Promise<void> {
  check("text", message);
  const text = { to: phoneNumber(message.to), message: message.body };
  const answer = await client.post("/api/tessan/texts", text, { signal, isWrite: true }).catch(error => {
    throw outcome(error, TEXT_UNCONFIRMED);
  });
  if (!JSONValue.bool(answer.body.sent)) throw CRMRequestError.uncertain(TEXT_UNCONFIRMED);
}

function check(channel: MessageChannel, message: WrittenMessage): void {
  const problem = messageProblem(channel, message);
  if (problem) throw CRMRequestError.rejected(problem);
}

function outcome(error: unknown, unconfirmed: string): CRMRequestError {
  const isRejected = error instanceof CRMRequestError && !error.outcomeUncertain;
  return isRejected ? error : CRMRequestError.uncertain(unconfirmed);
}
