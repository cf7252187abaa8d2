import type { SearchRules } from "../directory/directoryIndex";
import { asTyped, inFull, searchedWords, searchKeys, spellings } from "../directory/searchText";
import { localizedStandardCompare, normalize, withoutMarks } from "../values/text";
import { type Customer, customerIsActive } from "./customer";

/** Search group of the active customers. Inactive ones are listed only on request. */
export const ACTIVE = "active";

const ADDRESS = /[^\s<>()[\]"',;:]{1,64}@[^\s<>()[\]"',;:?]+/g;
/** Finds North American phone numbers in a text, and leaves out the country code 1. */
const PHONE_NUMBER = /(?<!\d)(?:1[^\p{L}\d]{0,3})?([2-9]\d\d[^\p{L}\d]{0,3}\d{3}[^\p{L}\d]{0,3}\d{4})(?!\d)/gu;

export const OFTEN_LEFT_OUT: ReadonlySet<string> = new Set([
  "mr",
  "mrs",
  "ms",
  "miss",
  "dr",
  "and",
  "co",
  "company",
  "corp",
  "inc",
  "llc",
  "ltd",
]);

/**
 * Search rules for customers. Names are stored as "<=annsmith=", emails as "@=annexamplecom=" and phone numbers as
 * "#2175550101".
 */
export const CUSTOMER_SEARCH: SearchRules<Customer> = {
  compare: (left, right) => localizedStandardCompare(left.name, right.name) || (left.id < right.id ? -1 : 1),

  line(customer) {
    const { name, company, contactName, people } = customer;
    const names = [name, company, contactName, ...people.map(person => person.name)];
    const reached = [customer, ...people];
    const line = [
      ...folded(names).map(text => `<=${text}=`),
      ...folded(names.map(inFull)).map(text => `<=${text}=`),
      ...folded(reached.map(({ email }) => email)).map(text => `@=${text}=`),
      ...folded(reached.flatMap(({ phone, mobile }) => [phone, mobile])).map(text => `#${text}`),
    ];
    return asTyped(line.join(""));
  },

  undated: customer => customer,

  group: customer => (customerIsActive(customer) ? ACTIVE : ""),

  /**
   * Best matches first: the customer's full name, any full name or email, the start of a name, the start of an email,
   * then all words anywhere.
   */
  ranks(query) {
    const wholes = searchKeys(spellings(query));
    if (wholes.length === 0) return [{ parts: [] }];
    const having = (part: (whole: string) => string) => wholes.map(whole => ({ parts: [part(whole)] }));
    const numbers = wholes.map(withoutCountryCode).filter(number => !wholes.includes(number));
    return [
      ...having(whole => `\n<=${whole}=`).map(rank => ({ ...rank, isName: true }) as const),
      ...[...having(whole => `=${whole}=`), ...having(whole => `<=${whole}`), ...having(whole => `@=${whole}`)],
      ...searchedWords(query).map(words => ({ parts: words.map(withoutCountryCode) })),
      ...numbers.map(number => ({ parts: [number] })),
      ...lastResorts(query).map(parts => ({ parts, isLastResort: true }) as const),
    ];
  },
};

/**
 * Looser search if nothing else matches. Finds the email or phone number in copied text such as "Annie
 * <ann@mail.example>".
 */
function lastResorts(query: string): readonly (readonly string[])[] {
  const copied = withoutMarks(query);
  const addresses = searchKeys(copied.match(ADDRESS) ?? []).map(address => `@=${address}=`);
  const numbers = searchKeys(Array.from(copied.matchAll(PHONE_NUMBER), ([, number = ""]) => number));
  const names = searchedWords(query).map(words => words.filter(word => !OFTEN_LEFT_OUT.has(word)));
  return [...[...addresses, ...numbers].map(part => [part]), ...names.filter(words => words.length > 0)];
}

/** Removes the country code, which few records have: "16145550123" becomes "6145550123". */
function withoutCountryCode(word: string): string {
  return word.replace(/^1(?=[2-9]\d{9}$)/, "");
}

function folded(texts: readonly (string | null)[]): readonly string[] {
  return [...new Set(texts.map(text => (text ? normalize(text) : "")))].filter(text => text !== "");
}
