import { isObject, stringifyJSON } from "./json";

/** One text for equal values, whatever the order of their members: what is compared, shared and synced (RFC 8785). */
export function canonicalJSON(value: unknown): string {
  if (Array.isArray(value)) return `[${value.map(canonicalJSON).join(",")}]`;
  if (!isObject(value)) return stringifyJSON(value);
  const names = Object.keys(value).sort();
  return `{${names.map(name => `${JSON.stringify(name)}:${canonicalJSON(value[name])}`).join(",")}}`;
}
