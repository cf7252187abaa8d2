import { isText, type Shape } from "../values/shape";

/** Only such a text may become part of a path, a query or an address. */
export function isID(text: string): boolean {
  return /^\d+$/.test(text);
}

/** One that Zoho gave, in what was saved. */
export const isRecordID: Shape<string> = (value): value is string => isText(value) && isID(value);

/** One that may travel in a link, to the Plandrel or from it. */
export function isLinkID(value: unknown): value is string {
  return typeof value === "string" && value.length <= 30 && isID(value);
}
