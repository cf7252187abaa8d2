import { isObject, type JSONObject, JSONValue } from "../values/json";
import { fieldText } from "../zoho/fields";

/** Spaces and all, so that an untouched text goes back as it came. */
export function sentText(value: unknown): string {
  return JSONValue.string(value) ?? "";
}

export function sentObjects(value: unknown): readonly JSONObject[] {
  return Array.isArray(value) ? value.filter(isObject) : [];
}

/** The version goes back with a save, so that nobody's change is overwritten unseen. */
export function sentState(record: JSONObject, what: string) {
  return {
    version: fieldText(record.version) || null,
    blocked: record.editable === true ? null : fieldText(record.blocked) || `This ${what} can't be edited now.`,
  };
}
