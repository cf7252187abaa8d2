import type { DocumentRecord } from "../../core/documents/document";
import { DocumentKind, hasDocumentPdf } from "../../core/documents/documentKind";
import { MessageChannel } from "../../core/messages/messageChannel";
import { LONGEST_TEXT } from "../../core/messages/messageProblem";
import { MessageTarget } from "../../core/messages/messageTarget";
import type { MessageSheetState, SendOffer } from "../../core/messages/messageView";
import { joinPresent } from "../../core/values/text";
import type { AppModel } from "../appModel";
import type { DocumentModels } from "../documents/documentModel";
import type { MessageForm } from "./messageForm";
import { sentMessageText } from "./sentMessageText";

const MOST_SENT_LINES = 5;

export function messageSheet({ messages: { form }, documents, knownClaims }: AppModel): MessageSheetState | null {
  if (!form) return null;
  const { target, channel, to, subject, body, isLoading, isSending, error, question, note } = form;
  const isText = channel === "text";
  const isOfInvoice = target.kind === "document" && target.documentKind === "invoices";
  const claimed = isOfInvoice ? knownClaims.whyInvoiceUncertain(target.id) : null;
  return {
    title: `${MessageChannel.title(channel)} ${MessageTarget.title(target)}`,
    to,
    toLabel: isText ? "Mobile number" : "Email address",
    toPlaceholder: isText ? "(555) 555-0123" : "customer@example.com",
    subject: isText ? null : subject,
    body,
    count: isText ? `${body.length} / ${LONGEST_TEXT}` : null,
    tooLong: isText && body.length > LONGEST_TEXT,
    loading: isLoading,
    sending: isSending,
    keptOnEscape: form.keptOnEscape,
    error,
    confirm: joinPresent([question?.text ?? note ?? "", claimed ?? ""], " ") || null,
    sendLabel: sendLabel(form),
    sendDisabled: isLoading || isSending,
    explanation: explanation(form, documents),
    filledInFor: form.filledInFor,
  };
}

/** State of the buttons that email or text a document to its customer. Null for document types without a PDF. */
export function sendOffer(app: AppModel, { kind, id }: DocumentRecord): SendOffer | null {
  if (!hasDocumentPdf(kind)) return null;
  return {
    unavailable: app.messages.unavailableReason,
    noun: DocumentKind.singular(kind).toLowerCase(),
    sent: sentLines(app, MessageTarget.documentKey(kind, id)),
  };
}

/** Latest messages sent about a document or payment link, as lines of text. */
export function sentLines({ messages }: AppModel, key: string): readonly string[] {
  return messages.history(key).slice(0, MOST_SENT_LINES).map(sentMessageText);
}

function sendLabel({ channel, isSending, isLoading, isFilledIn, question }: MessageForm): string {
  if (isSending) return "Sending…";
  if (!isFilledIn && !isLoading) return "Try again";
  if (question) return question.yes;
  return channel === "text" ? "Send text" : "Send email";
}

function explanation({ target, channel, hasPdfLink }: MessageForm, documents: DocumentModels): string {
  if (channel === "text") {
    const link = hasPdfLink ? " The link opens a copy of the PDF as it is now, for 30 days." : "";
    return `Sent from the company's Zoho Voice number through the Plandrel. Replies arrive in Zoho Voice.${link}`;
  }
  const kind = MessageTarget.documentKind(target);
  const noun = DocumentKind.singular(kind).toLowerCase();
  const isDraft = target.kind === "document" && documents[kind].record(target.id)?.status === "draft";
  const isMarked = isDraft && kind !== "creditNotes" && kind !== "retainerInvoices";
  return `Zoho Books emails it with the ${noun} PDF attached${isMarked ? ` and marks the ${noun} sent` : ""}.`;
}
