import { PlandrelError } from "../plandrel/plandrelError";
import { describe, isCancellation } from "../values/errors";
import { startRefusal } from "./startRefusal";

export const SIGN_IN_CHECKED = "Tessan was checking your Plandrel sign-in, so nothing was sent. Try again.";

/** The service may have got the request: there was no answer, or none that could be read. */
export function mayHaveLanded(error: unknown): boolean {
  return !(error instanceof PlandrelError) || error.kind === "unavailable" || [408, 504].includes(error.status);
}

/** Check payment or Cancel may have changed the sale: whatever the service says when it is in trouble, it may have begun. */
export function requestMayHaveLanded(error: unknown): boolean {
  return mayHaveLanded(error) || statusOf(error) >= 500;
}

/** The same for a Start, except that the service can refuse one in words that say what became of it. */
export function startMayHaveLanded(error: unknown): boolean {
  return mayHaveLanded(error) || (statusOf(error) >= 500 && startRefusal(error) === null);
}

/** Stops a Start before it leaves. It needs no words where its quote's section says why by then. */
export function heldBack(message = ""): PlandrelError {
  return new PlandrelError("refused", message, { code: "held_back" });
}

/** What the person is told. Null for cancelled work. */
export function checkoutProblem(error: unknown): string | null {
  if (isCancellation(error)) return null;
  return isReplaced(error) ? SIGN_IN_CHECKED : describe(error);
}

/** The app kept the request back itself, so that nothing has come of it. */
export function isUnsent(error: unknown): boolean {
  return error instanceof PlandrelError && error.kind === "refused" && error.status === 0;
}

/** The person worked elsewhere, or had signed in anew, when it was to leave. */
export function isReplaced(error: unknown): boolean {
  return isUnsent(error) && error instanceof PlandrelError && error.code === "replaced";
}

function statusOf(error: unknown): number {
  return error instanceof PlandrelError ? error.status : 0;
}
