import { spokenNumbers } from "../../values/spokenNumbers";
import { splitWhitespace } from "../../values/text";

/**
 * Formats a phone number of ten digits as "(617) 555-0134", whether typed or dictated. Other numbers lose their spaces
 * and punctuation.
 */
export function spokenPhone(text: string): string {
  const digits = spokenNumbers(text.toLowerCase().replace(/\boh\b/g, "0")).replace(/[^\d+]/g, "");
  const [, area, exchange, line] = /^(?:\+?1)?(\d{3})(\d{3})(\d{4})$/.exec(digits) ?? [];
  return area ? `(${area}) ${exchange}-${line}` : /\d/.test(digits) ? digits : text.trim();
}

/** Capitalizes a name typed in lower case: "pat o'brien" becomes "Pat O'Brien". Other names keep their capitals. */
export function titleCase(text: string): string {
  const name = splitWhitespace(text).join(" ");
  // The "s" of "pat's" stays in lower case.
  return /\p{Lu}/u.test(name)
    ? name
    : name.replace(/(?<![^ -])\p{L}|(?<=['’])\p{L}(?=\p{L})/gu, letter => letter.toUpperCase());
}
