import type { DocumentRecord } from "../../documents/document";

/** Marks a record that a save may have changed since it was last loaded. */
interface UnconfirmedChange {
  /** Why loading the record again failed. Null while that is pending. */
  readonly failure: string | null;
}

/** A symbol key is never saved to a file. After a restart nothing would load the record again to clear the mark. */
const UNCONFIRMED = Symbol("unconfirmed");

type MarkedRecord = DocumentRecord & { readonly [UNCONFIRMED]?: UnconfirmedChange };

/** Marks a copy of the record. Loading the record again replaces the copy, and so clears the mark. */
export function markUnconfirmed(record: DocumentRecord, failure: string | null = null): DocumentRecord {
  return { ...record, ...{ [UNCONFIRMED]: { failure } } };
}

export function unconfirmedChange({ [UNCONFIRMED]: doubt }: MarkedRecord): UnconfirmedChange | null {
  return doubt ?? null;
}

/** Clears the mark when a save has returned the current data, so that loading again isn't needed. */
export function clearUnconfirmed({ [UNCONFIRMED]: _, ...record }: MarkedRecord): DocumentRecord {
  return record;
}
