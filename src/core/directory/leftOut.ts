import type { JSONObject } from "../values/json";
import type { DirectoryRow } from "./directoryIndex";

/**
 * Names that each field can have in Zoho's JSON, to detect missing fields. Null for a field that never counts as
 * missing.
 */
export type AnswerKeys<Row extends DirectoryRow> = {
  readonly [Field in Exclude<keyof Row, keyof DirectoryRow>]: readonly string[] | null;
};

/**
 * Fields that Zoho's response lacked, by record. An edited record is a new object without an entry here, so it counts
 * as complete.
 */
const LEFT_OUT = new WeakMap<DirectoryRow, readonly string[]>();

/**
 * Remembers which fields of the record Zoho's response lacked. A null counts as missing too, because Zoho writes an
 * empty field as "".
 */
export function notingLeftOut<Row extends DirectoryRow>(row: Row, answer: JSONObject, keys: AnswerKeys<Row>): Row {
  const isLeftOut = (names: readonly string[]) => names.every(name => (answer[name] ?? null) === null);
  const fields = Object.entries<readonly string[] | null>(keys).filter(([, names]) => names && isLeftOut(names));
  LEFT_OUT.set(
    row,
    fields.map(([field]) => field),
  );
  return row;
}

/** Creates a record of which only some fields are known. A later sync fills in the missing ones. */
export function knowingOnly<Row extends DirectoryRow>(bare: Row, known: Partial<Row>): Row {
  const row: Row = { ...bare, ...known };
  LEFT_OUT.set(
    row,
    Object.keys(bare).filter(field => !(field in known)),
  );
  return row;
}

/**
 * Fills gaps in a record from Zoho. Fields that were missing in Zoho's response are copied from `known`, the earlier
 * version of the record.
 */
export function keepingLeftOut<Row extends DirectoryRow>(row: Row, known: Row | null): Row {
  const fields = LEFT_OUT.get(row);
  if (!fields?.length || !known) return row;
  const kept = Object.entries(known).filter(([field]) => fields.includes(field));
  const whole: Row = { ...row, ...Object.fromEntries(kept) };
  LEFT_OUT.set(whole, fields); // These fields still count as missing, so that a later list can update them.
  return whole;
}
