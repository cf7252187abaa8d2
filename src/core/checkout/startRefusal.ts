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

/**
 * Explains to the user why the service refused to start a checkout. Null for an unknown error code. `message` is the
 * service's own text.
 */
export function refusalSentence(code: string, message: string): string | null {
  return code === "quote_paid" ? message || NOTHING_LEFT : (SENTENCES.get(code) ?? null);
}

/** Explains to the user why the service refused to start a checkout. Null if the error has no known reason. */
export function startRefusal(error: unknown): string | null {
  if (!(error instanceof PlandrelError) || error.kind !== "refused") return null;
  // If the service sent no sentence, `error.message` has only a general one.
  return refusalSentence(error.code, error.body ? said(error.body, "error") : error.message);
}
