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
  /** Default filter of the list, such as a status. Empty for all records. */
  readonly firstGroup: string;
  /** Fields that Zoho's list contains for each record. If one of them is null, its value is unknown, not empty. */
  readonly listed: readonly (keyof Row)[];
  readAll(source: ZohoSource, reading: Reading<Row>): Promise<readonly Row[]>;
  /**
   * Reads the records that changed after `since`, a time by Zoho's clock. Null if there are so many that the whole list
   * should be read.
   */
  readChanged(source: ZohoSource, since: number, isKnown: (row: Row) => boolean): Promise<Changes<Row> | null>;
  /** Reads the most recently created records. Undefined if Zoho's list doesn't begin with them. */
  readNewest?(source: ZohoSource): Promise<readonly Row[]>;
  readDetail(source: ZohoSource, id: string): Promise<Row>;
  recordWithIDOnly(id: string, now: number): Row;
  /** Saves facts that are needed before the list is loaded, such as the prefixes of invoice numbers. */
  note?(rows: readonly Row[], signal: AbortSignal): Promise<void>;
  demo(now: number): readonly Row[];
  /** URL of the record in Zoho. Null if its ID is invalid. */
  address(zoho: ZohoAccess, row: Row): string | null;
  /** Text for the clipboard with a record's details. */
  readonly summary: CopiedText<Row>;
  readonly identifier: CopiedText<Row>;
}
