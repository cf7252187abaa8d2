import { splitWhitespace, trim } from "../../values/text";

/** Before a number it is a sign: "< 30". */
const TAG = /<(?!\s*\d)/;

/** Somebody's text as the whole of a section of the message to the AI. It can't end the section. */
export function sectionText(text: string): string {
  // Also the brackets around a tag's own: what is left could make a new one.
  return trim(TAG.test(text) ? text.replace(/[<>]/g, " ") : text);
}

/** The same as a part of a section, in which each line has a meaning. */
export function lineText(text: string): string {
  return splitWhitespace(sectionText(text)).join(" ");
}
