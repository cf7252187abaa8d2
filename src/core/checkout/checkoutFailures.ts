import { mayHaveLanded, PlandrelError } from "../plandrel/plandrelError";
import { describe, isCancellation } from "../values/errors";
import { startRefusal } from "./startRefusal";

export const SIGN_IN_CHECKED = "Tessan was checking your Plandrel sign-in, so nothing was sent. Try again.";

/** True if a failed request to check the payment or cancel the checkout may still have had an effect. */
export function requestMayHaveLanded(error: unknown): boolean {
  return mayHaveLanded(error) || statusOf(error) >= 500;
}

/** True if a failed request to start a checkout may still have put the quote on Square Register. */
export function startMayHaveLanded(error: unknown): boolean {
  return mayHaveLanded(error) || (statusOf(error) >= 500 && startRefusal(error) === null);
}

/**
 * Error if the app didn't send the request to start a checkout. `message` is empty if the quote already shows the
 * reason.
 */
export function heldBack(message = ""): PlandrelError {
  return new PlandrelError("refused", message, { code: "held_back" });
}

/** Error message for the user. Null if the work was cancelled. */
export function checkoutProblem(error: unknown): string | null {
  if (isCancellation(error)) return null;
  return isReplaced(error) ? SIGN_IN_CHECKED : describe(error);
}

/** True if the app stopped the request itself, so that the service never received it. */
export function isUnsent(error: unknown): boolean {
  return error instanceof PlandrelError && error.kind === "refused" && error.status === 0;
}

/**
 * True if the request was stopped right before it was sent, because something had changed meanwhile, such as the
 * sign-in.
 */
export function isReplaced(error: unknown): boolean {
  return isUnsent(error) && error instanceof PlandrelError && error.code === "replaced";
}

function statusOf(error: unknown): number {
  return error instanceof PlandrelError ? error.status : 0;
}
