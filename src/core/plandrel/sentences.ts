/**
 * Holds messages for the user about the sign-in, its access rights and the connection to the
 * service. The request scopes pair many of them with a kind of denial, which decides whether the
 * user is also signed out. The tests look sentences up by export name, so renaming one means
 * changing their table too. `afterSigningIn` rewrites a finished message by searching for the
 * exact text of SIGNED_OUT.
 */
export const REPLACED =
  "Another Quorvel sign-in took the place of the one this began with, so nothing was sent. Try again.";
export const AWAITING_RENEWAL = "Tessan reads the salespeople once your Plandrel sign-in is refreshed.";
/**
 * `afterSigningIn` recognises this text only word for word, so a message made with another wording
 * stays as it is.
 */
export const SIGNED_OUT = "The Plandrel sign-in expired or was disconnected. Sign in again in Settings → Plandrel.";
/**
 * Shown if a renewed token gets a 401 that doesn't look like the service's own. The sign-in is
 * kept, hence the advice to try again first.
 */
export const UNCONFIRMED =
  "The Plandrel didn't confirm this sign-in. Try again. If this keeps happening, sign in again in Settings → Plandrel.";
export const NO_PAYMENTS = "This Plandrel sign-in doesn't allow payment links. Sign in again in Settings → Plandrel.";
export const NO_ASSISTANT = "This Quorvel sign-in doesn't include Quorvel's AI. Sign in to Quorvel again in Settings.";
export const NO_CHATGPT = "This Plandrel sign-in doesn't allow ChatGPT control. Sign in again in Settings → Plandrel.";
export const NO_ZOHO =
  "Sign in to Quorvel again in Settings → Plandrel so Tessan can reach Zoho through the Plandrel. Tessan no longer signs in to Zoho itself.";
export const SHOPIFY_ORDERS_SIGNED_OUT =
  "The Plandrel didn't accept this sign-in for Shopify orders. Sign in again in Settings → Plandrel if it keeps happening.";
export const NO_SHOPIFY_ORDERS =
  "This Plandrel sign-in can't show Shopify orders. Sign in to the Plandrel again in Settings → Plandrel to see them.";
export const NO_CUSTOMERS =
  "This Plandrel sign-in can't edit customers. Sign in to the Plandrel again in Settings → Plandrel to edit them.";
export const NO_SQUARE_SCOPE =
  "This Plandrel sign-in can't claim or review Square sales. Sign in to the Plandrel again in Settings → Plandrel to use them.";
/**
 * Only a fallback after a 403, where the service's own message takes precedence. The list of
 * salespeople shares it.
 */
export const NO_RECORDS =
  "This Plandrel sign-in can't edit quotes or sales orders. Sign in to the Plandrel again in Settings → Plandrel to edit them.";
export const NO_CHECKOUTS =
  "This Plandrel sign-in can't use in-person checkout. Sign in to the Plandrel again in Settings → Plandrel to use it.";
export const NO_REFUNDS =
  "This Plandrel sign-in can't refund or exchange. Sign in to the Plandrel again in Settings → Plandrel to use refunds.";
export const CHECKOUTS_SIGNED_OUT =
  "The Plandrel didn't take this sign-in for in-person checkout. If this keeps happening, sign in again in Settings → Plandrel.";
export const REFUNDS_SIGNED_OUT =
  "The Plandrel didn't take this sign-in for refunds. If this keeps happening, sign in again in Settings → Plandrel.";
export const SALESPEOPLE_SIGNED_OUT = "The Plandrel didn't accept this sign-in for the salesperson list.";
export const NO_SALES_ORDERS =
  "This Plandrel sign-in doesn't allow sales orders. Sign in again in Settings → Plandrel and allow sales orders.";
export const NO_DESIGNS =
  "This Plandrel sign-in can't list designs. Sign in again in Settings → Plandrel to see the designs behind a quote.";
export const NO_SKELDA_CAPTURE =
  "Sign in again to send to Skelda: this Quorvel sign-in was approved before Tessan sent captures. Choose Sign in again under your Quorvel sign-in in Settings.";
/**
 * Used for a 503 with code "operations_draining", provided that the answer has neither an
 * `operation` object nor a message of its own.
 */
export const SQUARE_DRAINING_FALLBACK =
  "Square claims and review actions are paused on the Plandrel for maintenance, so nothing was done. Try again once they are back.";
export const UNREACHABLE = "The Plandrel could not be reached. Check your connection and try again.";
/**
 * Also used if a streamed answer ends in an unreadable event, as opposed to breaking off without a
 * final one.
 */
export const UNREADABLE = "The Plandrel returned an answer Tessan could not read. Try again.";

/** Updates an old error message that told the user to sign in. They have done so since, and now only have to try again. */
export function afterSigningIn(problem: string): string {
  // Replaces the first occurrence and keeps the text around it. A message without SIGNED_OUT is
  // returned unchanged.
  return problem.replace(SIGNED_OUT, "The sign-in had ended by then, so do it again.");
}
