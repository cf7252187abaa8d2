import type { DocumentRecord } from "../../documents/document";

/** A save may have changed the record since it was read. */
interface Doubt {
  /** Why it couldn't be read again. Null while that is still to come. */
  readonly failure: string | null;
}

type MarkedRecord = DocumentRecord & { readonly doubt?: Doubt };

/**
 * The mark is a part of the record as it was read, so it goes when the record is read again in whatever way, and never
 * reaches a record of another organization or of the demo.
 */
export function inDoubt(record: DocumentRecord, failure: string | null = null): DocumentRecord {
  const doubt: Doubt = { failure };
  return { ...record, ...{ doubt } };
}

export function doubtOf({ doubt }: MarkedRecord): Doubt | null {
  return doubt ?? null;
}

/** For a record that is known again without having been read. */
export function withoutDoubt({ doubt: _, ...record }: MarkedRecord): DocumentRecord {
  return record;
}
