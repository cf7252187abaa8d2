/** Only such a text may become part of a path, a query or an address. */
export function isID(text: string): boolean {
  return /^\d+$/.test(text);
}
