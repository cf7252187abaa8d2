import { foldedWords, normalize } from "../values/text";

/** Reduces a text to lower-case words: "INV-00042 / Café" becomes "inv 00042 cafe". */
export function normalizeDocument(text: string): string {
  return foldedWords(text).join(" ");
}

/** Reduces a text to lower-case letters and digits, so that a number is found however it is typed. */
export function compact(text: string): string {
  return normalize(text);
}
