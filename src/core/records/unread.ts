import { type JSONObject, JSONValue, objectValue } from "../values/json";

/** The texts that an answer doesn't have, such as "notes" or "billing.city". In the record they are empty. */
export type Unread = readonly string[];

export function unreadTexts(answer: JSONObject, names: readonly string[]): Unread {
  return names.filter(name => JSONValue.string(memberAt(answer, name)) === null);
}

/**
 * What a save sends. The service keeps what is left out: an empty text in place of one that was never read would clear what
 * Zoho has. One that somebody typed goes with the rest.
 */
export function withoutUnread(sent: JSONObject, unread: Unread, path = ""): JSONObject {
  const members = Object.entries(sent).flatMap(([name, value]) => {
    if (value === "" && unread.includes(path + name)) return [];
    const part = objectValue(value);
    const kept = part && withoutUnread(part, unread, `${path}${name}.`);
    return kept && Object.keys(kept).length === 0 ? [] : [[name, kept ?? value]];
  });
  return Object.fromEntries(members);
}

/** The answer to a save. A text that it leaves out is as it was sent. */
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
