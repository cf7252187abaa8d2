import { isObject, type JSONObject, JSONValue } from "../values/json";
import { fieldText } from "../zoho/fields";

/** Reads a text from a response. Keeps spaces around it, so that an unchanged text is sent back exactly as received. */
export function untrimmedText(value: unknown): string {
  return JSONValue.string(value) ?? "";
}

export function sentObjects(value: unknown): readonly JSONObject[] {
  return Array.isArray(value) ? value.filter(isObject) : [];
}

/**
 * Reads the record's version, and why it can't be edited. The version is sent back when saving, to detect changes by
 * colleagues.
 */
export function sentState(record: JSONObject, what: string) {
  return {
    version: fieldText(record.version) || null,
    blocked: record.editable === true ? null : fieldText(record.blocked) || `This ${what} can't be edited now.`,
  };
}
