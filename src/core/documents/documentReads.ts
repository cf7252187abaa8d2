import { notingLeftOut } from "../directory/leftOut";
import type { QueryItem } from "../http/query";
import { TessanError } from "../values/errors";
import { type JSONObject, objectArray, objectValue } from "../values/json";
import { fieldID } from "../zoho/fields";
import { isID } from "../zoho/identifiers";
import { type Changes, type PagedList, type Reading, readChanges, readNewest, readPages } from "../zoho/pagedList";
import type { ZohoSource } from "../zoho/zohoSource";
import type { DocumentRecord } from "./document";
import { DocumentKind } from "./documentKind";
import { documentKeys, documentRecord } from "./documentReader";
import { type KnownPayments, listedPayment } from "./listedPayment";

const NO_PAYMENTS: KnownPayments = { currency: "", record: () => null };

/** Reads all documents of one kind, in the order of Zoho's list. */
export async function readDocuments(
  source: ZohoSource,
  kind: DocumentKind,
  payments = NO_PAYMENTS,
  reading?: Reading<DocumentRecord>,
): Promise<readonly DocumentRecord[]> {
  return readPages(documents(source, kind, payments), reading);
}

export async function readChangedDocuments(
  source: ZohoSource,
  kind: DocumentKind,
  payments: KnownPayments,
  since: number,
  isKnown: (row: DocumentRecord) => boolean,
): Promise<Changes<DocumentRecord> | null> {
  return readChanges(documents(source, kind, payments), since, isKnown);
}

export function readNewestDocuments(
  source: ZohoSource,
  kind: DocumentKind,
  payments: KnownPayments,
): Promise<readonly DocumentRecord[]> {
  return readNewest(documents(source, kind, payments));
}

/** Reads all of a customer's documents of one kind. */
export function readDocumentsOf(
  customerID: string,
  source: ZohoSource,
  kind: DocumentKind,
): Promise<readonly DocumentRecord[]> {
  return readPages({ ...documents(source, kind, NO_PAYMENTS), whole: [["customer_id", customerID]] });
}

function documents(
  { client, organizationID, signal, now, rest, urgency = "list" }: ZohoSource,
  kind: DocumentKind,
  payments: KnownPayments,
): PagedList<DocumentRecord> {
  if (!isID(organizationID)) throw TessanError.message("Choose a valid organization in the Plandrel.");
  const endpoint = DocumentKind.endpoint(kind);
  const options = { service: DocumentKind.service(kind), organizationID, signal, urgency } as const;
  const filter = DocumentKind.listFilter(kind);
  const all: readonly QueryItem[] = filter ? [["filter_by", filter]] : [];
  const title = DocumentKind.title(kind).toLowerCase();
  return {
    signal,
    rest,
    page: pairs => client.request(endpoint, { ...options, query: [...pairs, ...all] }),
    key: endpoint,
    otherKey: DocumentKind.otherListKey(kind),
    records(rows) {
      const readAt = now();
      return rows.map(row => listedDocument(row, kind, readAt, payments));
    },
    incomplete: `Zoho returned an incomplete ${title} directory. The previous directory was kept.`,
    unfinished: `Zoho ${title} pagination did not finish. The previous directory was kept.`,
  };
}

function listedDocument(row: JSONObject, kind: DocumentKind, now: number, payments: KnownPayments): DocumentRecord {
  const record = documentRecord(row, kind, now);
  return kind === "paymentsReceived" ? listedPayment(record, row, payments) : record;
}

/**
 * Reads a single document with all details. For some kinds, Zoho leaves out fields that its list contains, so
 * `DirectoryIndex` fills these in.
 */
export async function readDocumentDetail(
  { client, organizationID, signal, now, urgency }: ZohoSource,
  kind: DocumentKind,
  id: string,
): Promise<DocumentRecord> {
  if (!isID(id) || !isID(organizationID)) throw TessanError.message("Invalid Zoho record or organization ID.");
  const options = { service: DocumentKind.service(kind), organizationID, signal, urgency };
  const answer = await client.request(`${DocumentKind.endpoint(kind)}/${id}`, options);
  const isAskedFor = (row: JSONObject) => fieldID(row[DocumentKind.idKey(kind)]) === id;
  const body = answer[DocumentKind.bodyKey(kind)];
  // Zoho may return a package inside a list.
  const listed = kind === "packages" ? objectArray(body)?.filter(isAskedFor) : null;
  const row = objectValue(listed?.length === 1 ? listed[0] : body);
  if (!row) {
    throw TessanError.message(`Zoho did not return this ${DocumentKind.singular(kind).toLowerCase()}'s details.`);
  }
  if (!isAskedFor(row)) {
    throw TessanError.message("Zoho returned a different record. The selected document was not replaced.");
  }
  return documentAnswered(row, kind, now());
}

/** Reads a single document from Zoho's JSON, and notes which fields the JSON lacks. */
export function documentAnswered(row: JSONObject, kind: DocumentKind, now: number): DocumentRecord {
  return notingLeftOut(documentRecord(row, kind, now, true), row, documentKeys(kind));
}

/** Reads documents from the response for a list, and notes which fields each row lacks. Skips rows without an ID. */
export function documentsAnswered(
  answer: JSONObject,
  kind: DocumentKind,
  now: number,
  payments: KnownPayments,
): readonly DocumentRecord[] {
  const rows = objectArray(answer[DocumentKind.endpoint(kind)] ?? answer[DocumentKind.otherListKey(kind) ?? ""]) ?? [];
  return rows
    .filter(row => fieldID(row[DocumentKind.idKey(kind)]))
    .map(row => notingLeftOut(listedDocument(row, kind, now, payments), row, documentKeys(kind)));
}
