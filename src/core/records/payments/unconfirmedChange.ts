import type { DocumentRecord } from "../../documents/document";

/** Marks a record that a save may have changed since it was last loaded. */
interface UnconfirmedChange {
  /** Why loading the record again failed. Null if it hasn't failed. */
  readonly failure: string | null;
}

/**
 * Key that marks a record. Because it is a symbol, the mark is never saved to a file. After a restart, nothing would
 * remove it.
 */
const UNCONFIRMED = Symbol("unconfirmed");

type MarkedRecord = DocumentRecord & { readonly [UNCONFIRMED]?: UnconfirmedChange };

/** Returns a marked copy of the record. When the record is loaded again, the new data has no mark. */
export function markUnconfirmed(record: DocumentRecord, failure: string | null = null): DocumentRecord {
  return { ...record, ...{ [UNCONFIRMED]: { failure } } };
}

export function unconfirmedChange({ [UNCONFIRMED]: doubt }: MarkedRecord): UnconfirmedChange | null {
  return doubt ?? null;
}

/** Removes the mark after a save has returned the record's current data. */
export function clearUnconfirmed({ [UNCONFIRMED]: _, ...record }: MarkedRecord): DocumentRecord {
  return record;
}
