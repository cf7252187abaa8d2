/** Only such a text may become part of a path, a query or an address. */
export function isID(text: string): boolean {
  return /^\d+$/.test(text);
}

/** One that may travel in a link, to the Plandrel or from it. */
export function isLinkID(value: unknown): value is string {
  return typeof value === "string" && value.length <= 30 && isID(value);
}
