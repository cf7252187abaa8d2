export type QueryItem = readonly [name: string, value: string];

const KEPT_IN_QUERY = /[\w.~!$'()*+,/:;?@-]/;
const KEPT_IN_FORM = /[\w.~-]/;

/** What stands after the "?" of an address. Many servers read a bare "+" as a blank, so it is escaped too. */
export function queryString(items: readonly QueryItem[], escapePlus = true): string {
  const query = items.map(item => encodedPair(item, KEPT_IN_QUERY)).join("&");
  return escapePlus ? query.replaceAll("+", "%2B") : query;
}

/** The body of a form, sorted by name. */
export function formBody(values: { readonly [name: string]: string }): string {
  const items = Object.keys(values).sort();
  return items.map(name => encodedPair([name, values[name] ?? ""], KEPT_IN_FORM)).join("&");
}

/** Gives repeated names and empty parts too. A "+" is no blank here, and a broken escape stays as it is. */
export function parseQueryItems(query: string): { readonly name: string; readonly value: string | null }[] {
  if (query === "") return [];
  return query.split("&").map(part => {
    const [name = "", ...value] = part.split("=");
    return { name: decoded(name), value: value.length > 0 ? decoded(value.join("=")) : null };
  });
}

function encodedPair(pair: QueryItem, kept: RegExp): string {
  return pair.map(text => encoded(text, kept)).join("=");
}

/** Byte by byte, since `encodeURIComponent` throws on half a surrogate pair. */
function encoded(text: string, kept: RegExp): string {
  const characters = Array.from(new TextEncoder().encode(text), byte => {
    const character = String.fromCharCode(byte);
    return kept.test(character) ? character : `%${byte.toString(16).toUpperCase().padStart(2, "0")}`;
  });
  return characters.join("");
}

function decoded(text: string): string {
  try {
    return decodeURIComponent(text);
  } catch {
    return text;
  }
}
