import { isNamed, namesSaid } from "../lines/lineRequests";
import { type Items, spokenSKU } from "../lines/skuWords";
import { saidIdentity } from "../people/identity";
import { clausesOf, NEGATION } from "./clauses";
import { phrases } from "./phrases";

/** Search that a draft offers to the user. `operand` is the search text, empty for the settings. */
export interface Lookup {
  readonly kind: "invoices" | "salesOrders" | "quotes" | "customer" | "settings" | "item";
  readonly operand: string;
}

interface Row {
  readonly kind: Lookup["kind"];
  /** Matches the start of the search command that the AI writes, such as "find quotes for Pat Lee". */
  readonly form: RegExp;
  /** Matches words by which the user asks for a search of this `kind`, such as "look up" for a customer. */
  readonly asks: RegExp;
}

const LOOK = "find|look( |)up|search|look for|pull up|who is|who's";

/**
 * Kinds of searches that the AI can offer. The item search comes last, because its "find " matches almost every search
 * command.
 */
const ROWS: readonly Row[] = [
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
    const row = rowOf(command);
    if (!row) return false;
    const { operand } = takenApart(command, row);
    const isAsked = clauses.some(({ text }) => row.asks.test(text) && isAbout(text, row.kind, operand, drafted, items));
    if (!isAsked) problems.push(`Left out “${command}”: it wasn't asked for.`);
    return isAsked;
  });
}

/** Parses a search command such as "find quotes for Pat Lee". Null if the text isn't a search command. */
export function lookupOf(command: string): Lookup | null {
  const row = rowOf(command);
  return row && takenApart(command, row);
}

function rowOf(command: string): Row | null {
  return ROWS.find(({ form }) => form.test(command)) ?? null;
}

function takenApart(command: string, { form, kind }: Row): Lookup {
  return { kind, operand: command.replace(form, "").trim() };
}

function isAbout(
  clause: string,
  kind: Lookup["kind"],
  operand: string,
  drafted: readonly string[],
  items: Items,
): boolean {
  if (kind === "settings") return true;
  if (saidIdentity([clause], operand, "name") || saidIdentity([clause], operand, "project")) return true;
  if (kind !== "item") return false;
  const sku = spokenSKU(operand);
  return (
    isNamed(operand, namesSaid(clause, items), items) ||
    (REFERENT.test(clause) && drafted.some(each => spokenSKU(each) === sku))
  );
}
