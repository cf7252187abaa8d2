import { type JSONObject, objectValue, parseJSON } from "../values/json";

/** Null for an answer that is anything else, such as a web page. */
export function jsonObject(text: string): JSONObject | null {
  try {
    return objectValue(parseJSON(text));
  } catch {
    return null;
  }
}
