import { isNamed, namesSaid } from "../lines/lineRequests";
import { type Items, spokenSKU } from "../lines/skuWords";
import { saidIdentity } from "../people/identity";
import { clausesOf, NEGATION } from "./clauses";
import { phrases } from "./phrases";

interface LookupKind {
  readonly kind: "invoices" | "salesOrders" | "quotes" | "customer" | "settings" | "item";
  /** Matches the start of the search command that the AI writes, such as "find quotes for Pat Lee". */
  readonly form: RegExp;
  /** Matches words by which the user asks for a search of this `kind`, such as "look up" for a customer. */
  readonly asks: RegExp;
}

/** Search that a draft offers to the user. `operand` is the search text, empty for the settings. */
interface Lookup extends LookupKind {
  readonly operand: string;
}

const LOOK = "find|look( |)up|search|look for|pull up|who is|who's";

/**
 * Kinds of searches that the AI can offer. The item search comes last, because its "find " matches almost every search
 * command.
 */
const KINDS: readonly LookupKind[] = [
  { kind: "invoices", form: /^find invoices? for /i, asks: phrases("invoices?") },
  { kind: "salesOrders", form: /^find sales orders? for /i, asks: phrases("orders?") },
  {
    kind: "quotes",
    form: /^find quotes? for /i,
    asks: phrases("quotes|estimates", String.raw`(find|look( |)up|show|list|pull up).{0,20}\bquote*`),
  },
  {
    kind: "customer",
    form: /^find customer /i,
    asks: phrases(
      LOOK,
      String.raw`customer.{0,30}\b(info|details|record|phone|email)`,
      "what's …4 (phone|number|email|address)",
    ),
  },
  { kind: "settings", form: /^go to settings\s*$/i, asks: phrases("settings?") },
  {
    kind: "item",
    form: /^find /i,
    asks: phrases(
      "find|look( |)up|search|check|stock|available|availability|how many|how much|do we have|price of|cost of",
      "what's the price|(what|how much) …5 cost*",
    ),
  },
];
const NO_ITEMS: Items = [];
const REFERENT = phrases("those|these|them|they|it|that one");

/**
 * Filters the search commands in an AI answer. Keeps those that the user asked for. Unknown commands are dropped
 * without a message.
 */
export function lookupsAsked(
  commands: readonly string[],
  readings: readonly string[],
  drafted: readonly string[],
  problems: string[],
  items: Items = NO_ITEMS,
): readonly string[] {
  const clauses = readings.flatMap(reading => clausesOf(reading, NEGATION)).filter(({ no }) => !no);
  return [...new Set(commands)].filter(command => {
    const lookup = lookupOf(command);
    if (!lookup) return false;
    const isAsked = clauses.some(({ text }) => lookup.asks.test(text) && isAbout(text, lookup, drafted, items));
    if (!isAsked) problems.push(`Left out “${command}”: it wasn't asked for.`);
    return isAsked;
  });
}

/** Parses a search command such as "find quotes for Pat Lee". Null if the text isn't a search command. */
export function lookupOf(command: string): Lookup | null {
  const found = KINDS.find(({ form }) => form.test(command));
  return found ? { ...found, operand: command.replace(found.form, "").trim() } : null;
}

function isAbout(clause: string, { kind, operand }: Lookup, drafted: readonly string[], items: Items): boolean {
  if (kind === "settings") return true;
  if (saidIdentity([clause], operand, "name") || saidIdentity([clause], operand, "project")) return true;
  if (kind !== "item") return false;
  const sku = spokenSKU(operand);
  return (
    isNamed(operand, namesSaid(clause, items), items) ||
    (REFERENT.test(clause) && drafted.some(each => spokenSKU(each) === sku))
  );
}
