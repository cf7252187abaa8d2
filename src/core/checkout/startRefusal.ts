import { PlandrelError } from "../plandrel/plandrelError";
import { said } from "../plandrel/refusal";

const NOTHING_LEFT =
  "Nothing is left to collect on this quote: its retainers and what an earlier in-person checkout kept already cover its total. Nothing was started; check the quote and Zoho Books.";
const SENTENCES: ReadonlyMap<string, string> = new Map([
  [
    "quote_already_sold",
    "This quote was already sold through checkout, so it can't be checked out again. Its sale is in Checkouts; make a new quote for anything more.",
  ],
  [
    "preparation_expired",
    "This checkout was left unfinished too long for Square to carry on with it. Cancel it, then choose Checkout again.",
  ],
  [
    "start_in_progress",
    "This Checkout is still being prepared on the Plandrel. Tessan is waiting for it and shows the sale here when it's ready.",
  ],
  [
    "operation_key_reused",
    "The Plandrel took this Checkout for another one, so nothing was started. Choose Checkout again.",
  ],
  ["busy", "Another Checkout of this quote is being prepared right now. Wait a moment, then choose Checkout again."],
  ["interrupted", "The last Checkout was interrupted before it finished. Choose Checkout again to carry on with it."],
]);

/** The sentence for a code with which the service refuses a Start. Null for any other. `message` is the service's own. */
export function refusalSentence(code: string, message: string): string | null {
  return code === "quote_paid" ? message || NOTHING_LEFT : (SENTENCES.get(code) ?? null);
}

/** Null unless the service has refused a Start in words that say what became of it. */
export function startRefusal(error: unknown): string | null {
  if (!(error instanceof PlandrelError) || error.kind !== "refused") return null;
  // Where the service gives no sentence, the error has one that says less.
  return refusalSentence(error.code, error.body ? said(error.body, "error") : error.message);
}
