import { SearchMode } from "../panel/searchMode";
import { Decimal } from "../values/decimal";
import { jsonNumberValue, objectValue } from "../values/json";
import { splitWhitespace } from "../values/text";
import { Members, MisfitError } from "./members";

/** All commands that ChatGPT can send to the panel. */
export type ChatGPTCommand = StateCommand | ShowCommand | QuoteCommand;

/** Reads what the panel shows, without changing anything. */
interface StateCommand {
  readonly kind: "state";
}

/** Changes what the panel shows. A field that is null changes nothing. */
export interface ShowCommand {
  readonly kind: "show";
  readonly mode: SearchMode | null;
  /** Text to search for, with single spaces. An empty text clears the search. */
  readonly search: string | null;
  /** Opens the search result with this position and ID. The ID is null if the same command also starts a new search. */
  readonly open: { readonly number: number; readonly handle: string | null } | null;
  readonly step: "next" | "previous" | null;
  readonly quote: boolean | null;
}

/** Changes the quote. If `row` is null, the selected search result is used. */
export type QuoteCommand =
  | { readonly kind: "add"; readonly row: Place | null; readonly quantity: Decimal }
  | { readonly kind: "customer"; readonly row: Place | null }
  | { readonly kind: "quantity"; readonly line: Place; readonly quantity: Decimal }
  | { readonly kind: "remove"; readonly line: Place };

/** Position of a search result or quote line, with the ID of the record that ChatGPT expects there. */
export interface Place {
  /** Position in the list of results or lines. The first is 1. */
  readonly number: number;
  readonly handle: string;
}

const MOST_ROWS = 5_000;
const MOST_LINES = 500;
const LONGEST_SEARCH = 200;
const LONGEST_TITLE = 200;

/** Reads a command that ChatGPT has sent. Null if it is invalid. */
export function chatGPTCommand(value: unknown): ChatGPTCommand | null {
  const given = objectValue(value);
  if (!given) return null;
  try {
    const members = new Members(given);
    const command = commandIn(members);
    members.finish();
    return command;
  } catch (error) {
    if (error instanceof MisfitError) return null;
    throw error;
  }
}

function commandIn(members: Members): ChatGPTCommand {
  const kind = members.take("kind", text);
  if (kind === "state") return { kind };
  if (kind === "show") return showCommand(members);
  if (kind === "act") return quoteCommand(members);
  throw new MisfitError();
}

function showCommand(members: Members): ShowCommand {
  const mode = members.take("mode", value => (SearchMode.isMode(value) ? value : null));
  const search = members.take("search", searchText);
  const row = members.take("open", value => count(value, MOST_ROWS));
  const handle = members.take("expect", readHandle);
  const step = members.take("step", value => (value === "next" || value === "previous" ? value : null));
  const quote = members.take("quote", value => (typeof value === "boolean" ? value : null));

  const tasks = [row, step, quote].filter(task => task !== null).length;
  const isNewList = mode !== null || search !== null;
  const hidesItems = quote === true && mode !== null && mode !== "items";
  const isBlind = row === null ? handle !== null : handle === null && !isNewList;
  if (tasks > 1 || (tasks === 0 && !isNewList) || hidesItems || isBlind) throw new MisfitError();
  return { kind: "show", mode, search, open: row === null ? null : { number: row, handle }, step, quote };
}

function quoteCommand(members: Members): QuoteCommand {
  const kind = members.take("action", text);
  switch (kind) {
    case "add":
      return { kind, row: row(members), quantity: members.take("quantity", quantity) ?? Decimal.one };
    case "customer":
      return { kind, row: row(members) };
    case "quantity":
      return { kind, line: line(members), quantity: members.need("quantity", quantity) };
    case "remove":
      return { kind, line: line(members) };
    default:
      throw new MisfitError();
  }
}

function row(members: Members): Place | null {
  if (!members.has("row") && !members.has("expect")) return null;
  return { number: members.need("row", value => count(value, MOST_ROWS)), handle: members.need("expect", readHandle) };
}

function line(members: Members): Place {
  const number = members.need("line", value => count(value, MOST_LINES));
  return { number, handle: members.need("expectLine", readHandle) };
}

function text(value: unknown): string | null {
  return typeof value === "string" ? value : null;
}

function searchText(value: unknown): string | null {
  if (typeof value !== "string" || value.length > LONGEST_SEARCH || /[\p{Cc}\p{Cf}]/u.test(value)) return null;
  return splitWhitespace(value).join(" ");
}

function count(value: unknown, most: number): number | null {
  const number = jsonNumberValue(value);
  return number !== null && Number.isInteger(number) && number >= 1 && number <= most ? number : null;
}

/** Reads the ID of a record. Ignores `title`, which only makes the command readable for people. */
function readHandle(value: unknown): string | null {
  const { id, title, ...others } = objectValue(value) ?? {};
  const isReading = typeof title === "string" && title.length <= LONGEST_TITLE && Object.keys(others).length === 0;
  return isReading && typeof id === "string" && /^[\w-]{1,40}$/.test(id) ? id : null;
}

/** Quantity above 0. Only text is accepted, because a JSON number could be inexact. */
function quantity(value: unknown): Decimal | null {
  const isQuantity = typeof value === "string" && /^(0|[1-9]\d{0,5})(\.\d{1,4})?$/.test(value) && /[1-9]/.test(value);
  return isQuantity ? Decimal.parse(value) : null;
}
