import type { DirectoryRow, SearchRules } from "../../core/directory/directoryIndex";
import type { Shape } from "../../core/values/shape";
import type { Changes, Reading } from "../../core/zoho/pagedList";
import type { ZohoSource } from "../../core/zoho/zohoSource";
import type { ZohoAccess } from "../plandrel/connectionModel";

interface CopiedText<Row> {
  readonly label: string;
  text(row: Row): string;
}

/** How one kind of record, such as customers or invoices, is read from Zoho, saved, searched and copied. */
export interface DirectoryKind<Row extends DirectoryRow> {
  /** Name of the file in which the records are saved. */
  readonly name: string;
  /** Validates a record that was loaded from the saved file. */
  readonly isRow: Shape<Row>;
  readonly search: SearchRules<Row>;
  /** Filter of the list until the user chooses another, such as a status. Empty for all records. */
  readonly firstGroup: string;
  /** Fields that rows of Zoho's list contain. Null in one of them means unknown, not empty. */
  readonly listed: readonly (keyof Row)[];
  readAll(source: ZohoSource, reading: Reading<Row>): Promise<readonly Row[]>;
  /**
   * Reads records that changed after `since`, by Zoho's clock. Null if there are so many that the whole list should be
   * read instead.
   */
  readChanged(source: ZohoSource, since: number, isKnown: (row: Row) => boolean): Promise<Changes<Row> | null>;
  /** Reads the records that were created last, for lists in which Zoho doesn't report changes. */
  readNewest?(source: ZohoSource): Promise<readonly Row[]>;
  readDetail(source: ZohoSource, id: string): Promise<Row>;
  /** Record of which only the ID is known. */
  recordWithIDOnly(id: string, now: number): Row;
  /** Saves what must be known of the records even while the list isn't loaded, such as how invoice numbers begin. */
  note?(rows: readonly Row[], signal: AbortSignal): Promise<void>;
  demo(now: number): readonly Row[];
  /** URL of the record in Zoho. Null if its ID is invalid. */
  address(zoho: ZohoAccess, row: Row): string | null;
  /** Text that is copied for a record's details. */
  readonly summary: CopiedText<Row>;
  readonly identifier: CopiedText<Row>;
}
