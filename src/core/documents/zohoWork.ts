import type { DocumentRecord } from "./document";
import type { DocumentKind } from "./documentKind";

/** Document that the app or the company's service has created or changed in Zoho. */
export interface ChangedDocument {
  readonly kind: DocumentKind;
  /** ID of the document in Zoho. If it is null, the app finds the document by the number or the sales order in `known`. */
  readonly id: string | null;
  readonly known?: Partial<DocumentRecord>;
}

/** Task that the company's service carries out in Zoho step by step, such as recording a sale on Square Register. */
export interface ZohoWork {
  readonly id: string;
  /** Step of the task that the service has reached, such as "recording". The service defines these names. */
  readonly step: string;
  /** Time at which the service reached the task's current step, such as "recording". Null if unknown. */
  readonly since: number | null;
  /** Documents in Zoho that the company's service has created or changed so far. */
  readonly documents: readonly ChangedDocument[];
}

/** Describes a new document that may be known only by its number. Empty if both number and ID are missing. */
export function madeDocument(kind: DocumentKind, number: string | null, id: string | null = null): ChangedDocument[] {
  return number || id ? [{ kind, id, known: number ? { number } : {} }] : [];
}
