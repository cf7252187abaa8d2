import type { DirectoryRow, SearchRules } from "../../core/directory/directoryIndex";
import type { Shape } from "../../core/values/shape";
import type { Changes, Reading } from "../../core/zoho/pagedList";
import type { ZohoSource } from "../../core/zoho/zohoSource";
import type { ZohoAccess } from "../plandrel/connectionModel";

interface CopiedText<Row> {
  readonly label: string;
  text(row: Row): string;
}

/** All in which one directory differs from another. */
export interface DirectoryKind<Row extends DirectoryRow> {
  /** Names its file. */
  readonly name: string;
  /** Whether a row of that file is what it was saved as. */
  readonly isRow: Shape<Row>;
  readonly search: SearchRules<Row>;
  /** Which group of records is listed until somebody chooses, or the empty text for all. */
  readonly firstGroup: string;
  /** What each row of Zoho's list has. Null there says nothing. */
  readonly listed: readonly (keyof Row)[];
  readAll(source: ZohoSource, reading: Reading<Row>): Promise<readonly Row[]>;
  /** As `readChanges`. */
  readChanged(source: ZohoSource, since: number, isKnown: (row: Row) => boolean): Promise<Changes<Row> | null>;
  /** What was made last, where a request tells that even if Zoho doesn't say what has changed. */
  readNewest?(source: ZohoSource): Promise<readonly Row[]>;
  readDetail(source: ZohoSource, id: string): Promise<Row>;
  /** One of which nothing but its ID is known. */
  bare(id: string, now: number): Row;
  /** Notes what has to be known of a synced list while it isn't loaded. */
  note?(rows: readonly Row[], signal: AbortSignal): Promise<void>;
  demo(now: number): readonly Row[];
  /** The record's page in Zoho. */
  address(zoho: ZohoAccess, row: Row): string | null;
  /** What is copied of a record. */
  readonly summary: CopiedText<Row>;
  readonly identifier: CopiedText<Row>;
}
