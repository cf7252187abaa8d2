import { ascii, beginsWith } from "../values/bytes";
import { TessanError } from "../values/errors";
import { isID } from "../zoho/identifiers";
import { ZohoService } from "../zoho/plandrelZoho";
import type { ZohoSource } from "../zoho/zohoSource";
import { Document, type DocumentRecord } from "./document";
import { DocumentKind, hasDocumentPdf } from "./documentKind";

const HEADER = ascii("%PDF-");

/** Downloads the PDF that Zoho creates for a saved document. */
export async function documentPdf(source: ZohoSource, kind: DocumentKind, id: string): Promise<Uint8Array> {
  const pdf = await sentPdf(source, kind, id);
  if (!pdf) throw TessanError.message(`Zoho didn't send a PDF for this ${DocumentKind.singular(kind).toLowerCase()}.`);
  if (!isPdf(pdf)) throw TessanError.message("Zoho didn't send a readable PDF. Try again in a moment.");
  return pdf;
}

/** Returns the PDF that Zoho sends, without checking that it is readable. Null if the response isn't a PDF. */
export async function sentPdf(
  { client, organizationID, signal }: ZohoSource,
  kind: DocumentKind,
  id: string,
): Promise<Uint8Array | null> {
  if (!hasDocumentPdf(kind)) {
    throw TessanError.message(
      "Tessan shows the PDF of quotes, invoices, retainer invoices, sales orders and credit notes only.",
    );
  }
  if (!isID(id) || !isID(organizationID)) throw TessanError.message("Invalid Zoho record or organization ID.");
  const options = { service: DocumentKind.service(kind), organizationID, signal };
  return client.readPdf(`${DocumentKind.endpoint(kind)}/${id}`, options);
}

export function isPdf(bytes: Uint8Array): boolean {
  return beginsWith(bytes, HEADER);
}

/** File name such as "Invoice INV-00042.pdf". Replaces characters that have a meaning in paths. */
export function pdfFileName(record: DocumentRecord): string {
  const number = Document.displayNumber(record).replace(/[^\p{L}\p{M}\p{N}._ -]+/gu, "-");
  return `${DocumentKind.singular(record.kind)} ${number}.pdf`;
}

/** Tells the user which version of the document the PDF shows. */
export function pdfCaption(kind: DocumentKind, isDemo: boolean): string {
  if (isDemo) return "A made-up PDF of a fictional record";
  return `As saved in ${ZohoService.title(DocumentKind.service(kind))}`;
}
