import { DocumentKind, hasDocumentPdf } from "../documents/documentKind";
import { PlandrelAPI } from "../plandrel/plandrelAPI";
import { PlandrelError } from "../plandrel/plandrelError";
import { TessanError } from "../values/errors";
import { fieldText } from "../zoho/fields";
import type { ServiceAnswer } from "../zoho/plandrelZoho";
import type { ZohoSource } from "../zoho/zohoSource";

const LONGEST_URL = 300;
const ID = /^\d{1,40}$/;
const NOT_OFFERED =
  "The Plandrel doesn't make links to PDFs for texts yet, so this text has no link to the PDF. Ask your administrator to update the Plandrel, or email it instead.";

/** Public link to a copy of a document's PDF. Expires after 30 days. */
export interface DocumentLink {
  readonly url: string;
  /** Books ID of the document's customer when the link was made. */
  readonly customerID: string;
}

/**
 * Creates a link to a document's PDF. If the service doesn't support this, throws a `PlandrelError` of kind
 * "unsupported".
 */
export async function documentLink(
  { client, organizationID, signal }: ZohoSource,
  kind: DocumentKind,
  id: string,
): Promise<DocumentLink> {
  if (!hasDocumentPdf(kind) || !ID.test(id) || !ID.test(organizationID)) {
    throw TessanError.message("Invalid Zoho record or organization ID.");
  }
  const body = { kind: DocumentKind.bodyKey(kind), id, organizationId: organizationID };
  const answer = await client.post("/api/tessan/document-links", body, { signal, recordID: id }).catch(error => {
    const isMissing = error instanceof PlandrelError && error.kind === "unsupported";
    throw isMissing ? new PlandrelError(error.kind, NOT_OFFERED, error) : error;
  });
  const link = linkOf(answer);
  if (link) return link;
  throw new PlandrelError(
    "unavailable",
    "The Plandrel returned a link to the PDF that Tessan could not read. Try again.",
  );
}

/**
 * Reads the link from a response. Null if the response is invalid, for example if the URL isn't on the company's own
 * server.
 */
function linkOf({ body, baseURL }: ServiceAnswer): DocumentLink | null {
  const [url, customerID] = [fieldText(body.url), fieldText(body.customerId)];
  const folder = PlandrelAPI.endpoint(baseURL, "/watch/document/");
  const isPage = url.startsWith(folder) && /^[^\s?#]+$/.test(url.slice(folder.length));
  return isPage && url.length <= LONGEST_URL && customerID ? { url, customerID } : null;
}
