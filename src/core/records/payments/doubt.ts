import type { DocumentRecord } from "../../documents/document";

/** A save may have changed the record since it was read. */
interface Doubt {
  /** Why it couldn't be read again. Null while that is still to come. */
  readonly failure: string | null;
}

/** A name that no file has: after a restart nobody would read the record again for it. */
const DOUBT = Symbol("doubt");

type MarkedRecord = DocumentRecord & { readonly [DOUBT]?: Doubt };

/**
 * The mark is a part of the record as it was read, so it goes when the record is read again in whatever way, and never
 * reaches a record of another organization or of the demo.
 */
export function inDoubt(record: DocumentRecord, failure: string | null = null): DocumentRecord {
  return { ...record, ...{ [DOUBT]: { failure } } };
}

export function doubtOf({ [DOUBT]: doubt }: MarkedRecord): Doubt | null {
  return doubt ?? null;
}

/** For a record that is known again without having been read. */
export function withoutDoubt({ [DOUBT]: _, ...record }: MarkedRecord): DocumentRecord {
  return record;
}
