import type { DocumentRecord } from "./document";
import type { DocumentKind } from "./documentKind";

/** A document that the app has had made or changed in Zoho. */
export interface ChangedDocument {
  readonly kind: DocumentKind;
  /** Null for a new one of which nothing is known but perhaps its number, and for all that belong to a sales order. */
  readonly id: string | null;
  readonly known?: Partial<DocumentRecord>;
}

/** Something that the service does in Zoho step by step, such as a sale on Register, as it last told of it. */
export interface ZohoWork {
  readonly id: string;
  /** The service's word for how far it is. */
  readonly step: string;
  /** When it got there. Null where nobody can tell. */
  readonly since: number | null;
  /** What it has made and changed until then. */
  readonly documents: readonly ChangedDocument[];
}

/** A new document of which the service says only the number. None without that. */
export function madeDocument(kind: DocumentKind, number: string | null, id: string | null = null): ChangedDocument[] {
  return number || id ? [{ kind, id, known: number ? { number } : {} }] : [];
}
