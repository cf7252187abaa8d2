import { splitWhitespace, trim } from "../../values/text";

/** Start of a tag. Doesn't match "< 30", where the sign means "less than". */
const TAG = /<(?!\s*\d)/;

/** Removes the "<" and ">" of tags from a text for the AI. A tag such as "</said>" would end its part of the message. */
export function sectionText(text: string): string {
  // Removes all brackets, because removing one tag could leave a new tag.
  return trim(TAG.test(text) ? text.replace(/[<>]/g, " ") : text);
}

/** Puts a text on one line, because a line break would begin a new entry in the message to the AI. */
export function lineText(text: string): string {
  return splitWhitespace(sectionText(text)).join(" ");
}
