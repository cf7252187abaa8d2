import { isText, type Shape } from "../values/shape";

/**
 * True if the text contains only digits. Call this before an ID becomes part of a URL, because other text could change
 * the request.
 */
export function isID(text: string): boolean {
  return /^\d+$/.test(text);
}

/** Checks the ID of a Zoho record in a saved file. */
export const isRecordID: Shape<string> = (value): value is string => isText(value) && isID(value);

/** True if the value is an ID: text of at most 30 digits. Used for IDs that are exchanged with the company's service. */
export function isLinkID(value: unknown): value is string {
  return typeof value === "string" && value.length <= 30 && isID(value);
}
