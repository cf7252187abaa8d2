/*
 * Records what is sent to customers and hands out links to PDFs. Emails, texts and links are all
 * added to the Messages of the ZohoRecords, where they can be read back later. Creating a link
 * stores the document beside its URL, and linkedPdf later prints that stored document for whoever
 * asks for the URL.
 */
import { randomUUID } from "node:crypto";
import { DocumentKind, PDF_KINDS } from "../../../core/documents/documentKind";
import type { JSONObject } from "../../../core/values/json";
import { type Content, Refusal, type RouteRequest, type Routes } from "../routes";
import type { Asked } from "../standIn";
import type { ZohoRecords } from "../zoho/zoho";
import { record, refused, success } from "../zoho/zohoAnswers";
import { Documents } from "../zoho/zohoDocuments";
import type { ZohoRequest, ZohoRoutes } from "../zoho/zohoRelay";
import { printedDocument } from "./printedDocument";

export const SEND_TEXT = "POST /api/tessan/texts";
export const LINK_DOCUMENT = "POST /api/tessan/document-links";

/**
 * Thirty days in milliseconds, added to the present time for expiresAt.
 */
const LINK_LIFE = 30 * 86_400_000;
/** Status of a draft after it was emailed. */
const SENT_STATUS: { readonly [Kind in DocumentKind]?: string } = {
  quotes: "sent",
  invoices: "sent",
  salesOrders: "open",
};

export interface SentEmail {
  readonly kind: DocumentKind;
  readonly id: string;
  readonly to: readonly string[];
  readonly subject: string;
  /** HTML. */
  readonly body: string;
  readonly hasPdf: boolean;
}

/** Document at the moment when a link to its PDF was created. */
export interface LinkedDocument {
  readonly url: string;
  readonly kind: DocumentKind;
  readonly document: JSONObject;
}

/** Messages sent to customers, and links to documents, oldest first. */
export class Messages {
  /**
   * Each new entry replaces its list with a longer copy, so a list that was read earlier doesn't
   * grow.
   */
  emails: readonly SentEmail[] = [];
  texts: readonly JSONObject[] = [];
  links: readonly LinkedDocument[] = [];
}

export const emailRoutes: ZohoRoutes = Object.fromEntries(
  PDF_KINDS.map(kind => [
    `books POST ${DocumentKind.endpoint(kind)}/:id/email`,
    (request: ZohoRequest) => email(kind, request),
  ]),
);

export const messageRoutes: Routes = {
  [SEND_TEXT]: {
    scope: "zoho",
    answer({ zoho, body }) {
      const messages = zoho.of(Messages);
      messages.texts = [...messages.texts, body];
      return { sent: true };
    },
  },
  [LINK_DOCUMENT]: { scope: "zoho", answer: link },
};

/** PDF that a customer gets from a document's link. Null for other addresses. */
export function linkedPdf(zoho: ZohoRecords, { origin, route }: Asked): Promise<Content> | null {
  // A route is the method and the path, so the origin is cut off the stored URL by its length
  // before the two are compared.
  const link = zoho.of(Messages).links.find(({ url }) => route === `GET ${url.slice(origin.length)}`);
  return link ? printedDocument(link.kind, link.document) : null;
}

function email(kind: DocumentKind, { zoho, ids: { id = "" }, query, body }: ZohoRequest): JSONObject {
  const [documents, messages] = [zoho.of(Documents), zoho.of(Messages)];
  const document = documents.find(kind, id);
  if (!document) return record(DocumentKind.bodyKey(kind), document, DocumentKind.singular(kind));
  // Recipients that aren't an array count as none, and the request is refused before anything is
  // recorded.
  const to = Array.isArray(body.to_mail_ids) ? body.to_mail_ids.map(String) : [];
  if (to.length === 0) return refused("Invalid value passed for to_mail_ids.");
  // Only retainer invoices depend on send_attachment, and for them only the text "true" counts;
  // other kinds are recorded with a PDF in any case.
  const hasPdf = kind !== "retainerInvoices" || query.send_attachment === "true";
  const sent = { kind, id, to, subject: String(body.subject), body: String(body.body), hasPdf };
  messages.emails = [...messages.emails, sent];
  // Only a draft moves on: a draft sales order becomes open, while an invoice that is no longer a
  // draft keeps its status.
  const status = document.status === "draft" ? SENT_STATUS[kind] : undefined;
  documents.change(kind, id, { is_emailed: true, ...(status && { status }) });
  return success({ message: "Your email has been sent." });
}

function link({ origin, zoho, body }: RouteRequest): JSONObject | Refusal {
  // The request names the kind by its body key. An unknown one gets the same answer as an unknown
  // ID.
  const kind = PDF_KINDS.find(each => DocumentKind.bodyKey(each) === body.kind);
  const document = kind && zoho.of(Documents).find(kind, String(body.id));
  if (!document) return new Refusal(404, { error: "Zoho Books has no such document.", code: "not_found" });
  const url = `${origin}/watch/document/${randomUUID()}`;
  const messages = zoho.of(Messages);
  // Keeps the document found now and not just its ID, because linkedPdf doesn't look it up again.
  messages.links = [...messages.links, { url, kind, document }];
  return {
    url,
    customerId: document.customer_id,
    expiresAt: new Date(Date.now() + LINK_LIFE).toISOString(),
    number: document[DocumentKind.numberKey(kind)],
  };
}
