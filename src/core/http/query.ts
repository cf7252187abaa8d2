export type QueryItem = readonly [name: string, value: string];

const KEPT_IN_QUERY = /[!$'()*+,/:;?@]/;

/** Builds the text after the "?" of a web address. Escapes "+" by default, because many servers read it as a space. */
export function queryString(items: readonly QueryItem[], escapePlus = true): string {
  const query = items.map(item => item.map(queryEncoded).join("=")).join("&");
  return escapePlus ? query.replaceAll("+", "%2B") : query;
}

/** URL-encoded body of a form, sorted by name. */
export function formBody(values: { readonly [name: string]: string }): string {
  const items = Object.keys(values).sort();
  return items.map(name => [name, values[name] ?? ""].map(formEncoded).join("=")).join("&");
}

/** Parses the text after the "?" of a web address. Doesn't read "+" as a space. `value` is null if there is no "=". */
export function parseQueryItems(query: string): { readonly name: string; readonly value: string | null }[] {
  if (query === "") return [];
  return query.split("&").map(part => {
    const [name = "", ...value] = part.split("=");
    return { name: decoded(name), value: value.length > 0 ? decoded(value.join("=")) : null };
  });
}

/**
 * Escapes a text like `encodeURIComponent`, but also the characters !'()*. Replaces half surrogate pairs, for which
 * that function would throw.
 */
function formEncoded(text: string): string {
  const escaped = encodeURIComponent(text.replace(/\p{Surrogate}/gu, "\ufffd"));
  return escaped.replace(/[!'()*]/g, sign => `%${sign.charCodeAt(0).toString(16).toUpperCase()}`);
}

function queryEncoded(text: string): string {
  return formEncoded(text).replace(/%[2-4]./g, code => (KEPT_IN_QUERY.test(decoded(code)) ? decoded(code) : code));
}

function decoded(text: string): string {
  try {
    return decodeURIComponent(text);
  } catch {
    return text;
  }
}
