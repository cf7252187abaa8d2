import type { PastedRow } from "./listRows";

/** Start of an older message below a reply: "On Monday Bob wrote:", "From: Bob". */
const HEAD = /\bwrote:\W*$|\boriginal message\b|^\W*from:/i;
/** Lines that may stand above the "From:" of a message, and belong to it. */
const ABOVE_HEAD = /^\W*(?:re|fwd?|subject|to|cc|date|sent|attachments?|begin forwarded)\b/i;
/** First and last row of a quote in the app's own words, which a reply may repeat without any mark. */
const [QUOTE, TOTAL] = [/^quote(?: for .+)?$/i, /^total: /i];
/** Other rows of such a quote. The customer may have written something between them. */
const OF_QUOTE = /^(?:\d+\. |[\d.]+ [×x] |(?:items|currency|location|price list|subtotal|discount|tax|shipping)\b|\()/i;
export const QUOTE_MARKS = /^(?:>\s*)+/;

/**
 * Number of messages that came after the one of each row, by the row's number: 0 for the newest message, 1 for the one
 * that it answers.
 */
export function agesOf(rows: readonly PastedRow[]): ReadonlyMap<number, number> {
  const lastTotal = rows.findLastIndex(({ text }) => TOTAL.test(text));
  let heads = 0;
  let isBegun = false;
  let inQuote = false;
  const ages = rows.map(({ row, text }, place) => {
    const marks = (QUOTE_MARKS.exec(text)?.[0] ?? "").replace(/\s/g, "").length;
    const isMarkedBelow = rows[place + 1]?.text.startsWith(">"); // what stands below "> 2 B30" may be new again
    if (isBegun && !isMarkedBelow && HEAD.test(text)) heads += 1;
    isBegun ||= !ABOVE_HEAD.test(text) && !HEAD.test(text);
    const isTitle = place < lastTotal && QUOTE.test(text);
    inQuote = (inQuote || isTitle) && !TOTAL.test(text);
    const isOfQuote = inQuote && (isTitle || OF_QUOTE.test(text));
    return [row, Math.max(heads + marks, isOfQuote ? 1 : 0)] as const;
  });
  return new Map(ages);
}
