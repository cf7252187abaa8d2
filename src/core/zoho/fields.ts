import { JSONValue } from "../values/json";
import { trim } from "../values/text";
import { isID } from "./identifiers";

/** A field of an answer as people read it: trimmed, and empty when it is missing or no text. */
export function fieldText(value: unknown): string {
  return trim(JSONValue.string(value) ?? "");
}

/** Null unless the field names a record. */
export function fieldID(value: unknown): string | null {
  const text = fieldText(value);
  return isID(text) ? text : null;
}
