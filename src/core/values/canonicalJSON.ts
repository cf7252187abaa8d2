import { isObject, stringifyJSON } from "./json";

/** JSON with sorted members, so that equal values always give the same text (RFC 8785). */
export function canonicalJSON(value: unknown): string {
  if (Array.isArray(value)) return `[${value.map(canonicalJSON).join(",")}]`;
  if (!isObject(value)) return stringifyJSON(value);
  const names = Object.keys(value).sort();
  return `{${names.map(name => `${JSON.stringify(name)}:${canonicalJSON(value[name])}`).join(",")}}`;
}
