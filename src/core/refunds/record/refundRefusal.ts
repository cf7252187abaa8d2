import type { PlandrelError } from "../../plandrel/plandrelError";
import { said } from "../../plandrel/refusal";
import { joinPresent } from "../../values/text";

export const REFUNDS_PAUSED =
  "Refunds are paused on the Plandrel while a restored backup is reconciled, so nothing was changed. Don't hand back any cash or refund anything until they are resumed; cash that already went back can still be confirmed.";
const REFUND_STOPPING =
  "This refund failed and is going to review: don't hand back any cash for it. Anything already handed back can still be confirmed.";

/** Messages that replace the service's own text, by error code. */
const SENTENCES: ReadonlyMap<string, string> = new Map([
  ["refunds_paused", REFUNDS_PAUSED],
  ["refund_stopping", REFUND_STOPPING],
  [
    "refund_preflight",
    "The gift card is still being adjusted in Square, so this didn't start: don't hand back any cash yet. Tessan says when to.",
  ],
  [
    "refund_closing",
    "This refund is already closing: the gift card share of cash not handed back is being put back on the card first. Nothing more is needed here.",
  ],
]);
/** Messages by error code. The service's own text is appended to them. */
const BEGINNINGS: ReadonlyMap<string, string> = new Map([
  [
    "repaid_required",
    "Not closed: say how much was repaid another way (0 if nothing) of each payment Square didn't refund and nobody handed back.",
  ],
  [
    "repaid_not_owed",
    "Not closed: a payment that went back through Square or by hand can't be said repaid another way.",
  ],
  ["books_reference_other", "The Books refund given doesn't name this sale, so nothing was recorded."],
  ["reimbursed_mismatch", "This refund can't be recorded as already reimbursed by hand."],
]);
/** Messages for when the service sends no text, by error code. */
const FALLBACKS: ReadonlyMap<string, string> = new Map([
  [
    "refund_pending_in_square",
    "Square hasn't finished one of this refund's Square refunds yet, so it can't be closed. Close it once Square completes or fails it.",
  ],
]);
/** Codes of sign-in errors, which already have a suitable message. */
const SIGN_IN_CODES = ["signed_out", "insufficient_scope"];
const KNOWN = new Set([
  ...[...SENTENCES.keys(), ...BEGINNINGS.keys(), ...FALLBACKS.keys(), ...SIGN_IN_CODES],
  ...["handback_claimed", "handback_confirmed", "handback_released", "handback_not_claimed"],
  ...["refund_not_waiting", "handback_disposition_required"],
]);

/** True for an error code that this version doesn't know. Most actions for the refund are then disabled until it changes. */
export function isUnfamiliar(code: string): boolean {
  return code !== "" && !KNOWN.has(code);
}

export function refusalText({ code, message, body }: PlandrelError): string {
  if (SIGN_IN_CODES.includes(code)) return message;
  // Without a response from the service, the error's general message is used.
  const own = body ? said(body, "error") : message;
  const beginning = BEGINNINGS.get(code);
  if (beginning) return joinPresent([beginning, own], " ");
  const text = SENTENCES.get(code) ?? (own || (FALLBACKS.get(code) ?? "The Plandrel refused this."));
  if (!isUnfamiliar(code)) return text;
  return `${text} Tessan doesn't know this answer (${code}), so nothing more is tried from here: check this refund in the Plandrel before handing back any cash or refunding again.`;
}
