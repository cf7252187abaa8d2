import { JSONValue } from "../values/json";
import { trim } from "../values/text";
import { isID } from "./identifiers";

/** Field of a response as trimmed text. Empty if the field is missing, or is neither text nor a number. */
export function fieldText(value: unknown): string {
  return trim(JSONValue.string(value) ?? "");
}

/** Null if the field contains no valid ID. */
export function fieldID(value: unknown): string | null {
  const text = fieldText(value);
  return isID(text) ? text : null;
}
