import { type JSONObject, objectValue, parseJSON } from "../values/json";

/** Null if the text isn't a JSON object, for example a web page. */
export function jsonObject(text: string): JSONObject | null {
  try {
    return objectValue(parseJSON(text));
  } catch {
    return null;
  }
}
