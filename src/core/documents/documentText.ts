import { foldedWords, normalize } from "../values/text";

/** The folded words with one space between them: "INV-00042 / Café" gives "inv 00042 cafe". */
export function normalizeDocument(text: string): string {
  return foldedWords(text).join(" ");
}

/** The same without the spaces, so that a number is found however it is typed. */
export function compact(text: string): string {
  return normalize(text);
}
