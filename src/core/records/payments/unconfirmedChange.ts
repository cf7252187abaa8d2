import type { DocumentRecord } from "../../documents/document";

/** Marks a record that a save may have changed since it was last loaded. */
interface UnconfirmedChange {
  /** True if the save has changed the record. False if the save's outcome is unknown. */
  readonly hasLanded: boolean;
  /** Why loading the record again failed. Null if it hasn't failed. */
  readonly failure: string | null;
}

/** Key that marks a record as possibly outdated after a save. It is a symbol, so that the mark isn't saved to a file. */
const UNCONFIRMED = Symbol("unconfirmed");

type MarkedRecord = DocumentRecord & { readonly [UNCONFIRMED]?: UnconfirmedChange };

/**
 * Returns a copy marked as possibly outdated, because a save may have changed the record in Zoho. Loading the record
 * again removes the mark.
 */
export function markUnconfirmed(record: DocumentRecord, change: Partial<UnconfirmedChange> = {}): DocumentRecord {
  return { ...record, ...{ [UNCONFIRMED]: { hasLanded: false, failure: null, ...change } } };
}

export function unconfirmedChange({ [UNCONFIRMED]: doubt }: MarkedRecord): UnconfirmedChange | null {
  return doubt ?? null;
}

/** Removes the mark that the record may be outdated. Called after a save has returned the record's current data. */
export function clearUnconfirmed({ [UNCONFIRMED]: _, ...record }: MarkedRecord): DocumentRecord {
  return record;
}
