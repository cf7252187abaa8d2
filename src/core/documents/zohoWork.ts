import type { DocumentRecord } from "./document";
import type { DocumentKind } from "./documentKind";

/** Document that the app has created or changed in Zoho. */
export interface ChangedDocument {
  readonly kind: DocumentKind;
  /** Null if only a new document's number is known or nothing at all, and if all documents of a sales order have changed. */
  readonly id: string | null;
  readonly known?: Partial<DocumentRecord>;
}

/** Task that the service carries out in Zoho step by step, such as a sale on Square Register, with its last known state. */
export interface ZohoWork {
  readonly id: string;
  /** Current step, as the service names it. */
  readonly step: string;
  /** When the current step was reached. Null if unknown. */
  readonly since: number | null;
  /** Documents that the task has created or changed so far. */
  readonly documents: readonly ChangedDocument[];
}

/** Describes a new document that may be known only by its number. Empty if both number and ID are missing. */
export function madeDocument(kind: DocumentKind, number: string | null, id: string | null = null): ChangedDocument[] {
  return number || id ? [{ kind, id, known: number ? { number } : {} }] : [];
}
