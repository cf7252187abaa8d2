import { type JSONObject, JSONValue, objectValue } from "../values/json";

/**
 * Names of texts that were missing in a response, such as "notes" or "billing.city". The app shows them as empty, but
 * Zoho may have a text.
 */
export type Unread = readonly string[];

export function unreadTexts(answer: JSONObject, names: readonly string[]): Unread {
  return names.filter(name => JSONValue.string(memberAt(answer, name)) === null);
}

/** Removes empty texts that were never loaded. Sending them would clear the text in Zoho. */
export function withoutUnread(sent: JSONObject, unread: Unread, path = ""): JSONObject {
  const members = Object.entries(sent).flatMap(([name, value]) => {
    if (value === "" && unread.includes(path + name)) return [];
    const part = objectValue(value);
    const kept = part && withoutUnread(part, unread, `${path}${name}.`);
    return kept && Object.keys(kept).length === 0 ? [] : [[name, kept ?? value]];
  });
  return Object.fromEntries(members);
}

/** Completes the response to a save. Texts that are missing in it are taken from the request. */
export function withSent(answer: unknown, sent: JSONObject): JSONObject | null {
  const answered = objectValue(answer);
  if (!answered) return null;
  const missing = Object.entries(sent).flatMap(([name, value]) => {
    if (typeof value === "string") return JSONValue.string(answered[name]) === null ? [[name, value]] : [];
    const part = objectValue(value);
    const { [name]: answeredPart = {} } = answered;
    return part ? [[name, withSent(answeredPart, part) ?? answeredPart]] : [];
  });
  return { ...answered, ...Object.fromEntries(missing) };
}

function memberAt(answer: JSONObject, name: string): unknown {
  return name.split(".").reduce<unknown>((value, member) => objectValue(value)?.[member], answer);
}
