import { spokenNumbers } from "../../values/spokenNumbers";
import { splitWhitespace } from "../../values/text";

/** "(617) 555-0134" for a phone number of ten digits, however it was said or typed. */
export function spokenPhone(text: string): string {
  const digits = spokenNumbers(text.toLowerCase().replace(/\boh\b/g, "0")).replace(/[^\d+]/g, "");
  const [, area, exchange, line] = /^(?:\+?1)?(\d{3})(\d{3})(\d{4})$/.exec(digits) ?? [];
  return area ? `(${area}) ${exchange}-${line}` : /\d/.test(digits) ? digits : text.trim();
}

/** A name that was typed all in small letters gets its capitals: "pat o'brien" is "Pat O'Brien". */
export function titleCase(text: string): string {
  const name = splitWhitespace(text).join(" ");
  // "Pat's" has no second capital.
  return /\p{Lu}/u.test(name)
    ? name
    : name.replace(/(?<![^ -])\p{L}|(?<=['’])\p{L}(?=\p{L})/gu, letter => letter.toUpperCase());
}
