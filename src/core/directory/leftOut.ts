import type { JSONObject } from "../values/json";
import type { DirectoryRow } from "./directoryIndex";

/** Where an answer can have each field of a record. Null for one that every answer settles. */
export type AnswerKeys<Row extends DirectoryRow> = {
  readonly [Field in Exclude<keyof Row, keyof DirectoryRow>]: readonly string[] | null;
};

/** Beside the records, not in them: a copy that somebody has edited leaves nothing out. */
const LEFT_OUT = new WeakMap<DirectoryRow, readonly string[]>();

/**
 * Notes which fields the answer didn't have that a record was read from by itself. Zoho writes an empty field as an empty
 * text. A null says nothing: a retainer's read names its project by ID, with null for the name.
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

/** A record of which nothing else is known here, as one that was just made. The rest is as the list has it, its age too. */
export function knowingOnly<Row extends DirectoryRow>(bare: Row, known: Partial<Row>): Row {
  const row: Row = { ...bare, ...known };
  LEFT_OUT.set(
    row,
    Object.keys(bare).filter(field => !(field in known)),
  );
  return row;
}

/** What the record's own read left out, as it was known before. */
export function keepingLeftOut<Row extends DirectoryRow>(row: Row, known: Row | null): Row {
  const fields = LEFT_OUT.get(row);
  if (!fields?.length || !known) return row;
  const kept = Object.entries(known).filter(([field]) => fields.includes(field));
  const whole: Row = { ...row, ...Object.fromEntries(kept) };
  LEFT_OUT.set(whole, fields); // A later list may know these fields better.
  return whole;
}
