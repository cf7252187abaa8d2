import type { SearchRules } from "../directory/directoryIndex";
import { localizedStandardCompare, normalize, splitWhitespace } from "../values/text";
import { type Customer, customerIsActive } from "./customer";

/** The group of the customers that a search lists unless it is asked for all. */
export const ACTIVE = "active";

/** A customer's line: "<=annsmith=@=annexamplecom=#2175550101". */
export const CUSTOMER_SEARCH: SearchRules<Customer> = {
  compare: (left, right) => localizedStandardCompare(left.name, right.name) || (left.id < right.id ? -1 : 1),

  line(customer) {
    const { name, company, contactName, people } = customer;
    const reached = [customer, ...people];
    return [
      ...folded([name, company, contactName, ...people.map(person => person.name)]).map(text => `<=${text}=`),
      ...folded(reached.map(({ email }) => email)).map(text => `@=${text}=`),
      ...folded(reached.flatMap(({ phone, mobile }) => [phone, mobile])).map(text => `#${text}`),
    ].join("");
  },

  group: customer => (customerIsActive(customer) ? ACTIVE : ""),

  /** Their own name, another whole name or address, the start of a name, of an address, then every word anywhere. */
  ranks(query) {
    const whole = normalize(query);
    if (whole === "") return [{ parts: [] }];
    const words = folded(splitWhitespace(query)).map(withoutCountryCode);
    const others = [[`=${whole}=`], [`<=${whole}`], [`@=${whole}`], words];
    return [{ parts: [`\n<=${whole}=`], isName: true }, ...others.map(parts => ({ parts }))];
  },
};

/** A phone shows its caller as "+16145550123". Few records have the 1, and those that do are found without it, too. */
function withoutCountryCode(word: string): string {
  return word.replace(/^1(?=[2-9]\d{9}$)/, "");
}

function folded(texts: readonly string[]): readonly string[] {
  return [...new Set(texts.map(normalize))].filter(text => text !== "");
}
