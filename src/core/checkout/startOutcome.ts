import { PlandrelError } from "../plandrel/plandrelError";
import { checkoutProblem, isReplaced, isUnsent, startMayHaveLanded } from "./checkoutFailures";
import type { CheckoutStart } from "./checkoutStart";
import type { RegisterCheckout } from "./registerCheckout";
import { refusalSentence, startRefusal } from "./startRefusal";

const NOT_LIVE = "In-person checkout was turned off on the Plandrel, so nothing was sent.";
/**
 * HTTP statuses of refused requests. The next attempt reuses the request's ID, because an earlier attempt with it may
 * still succeed.
 */
const UNHEARD = [401, 403, 429];
const CANCELLED = "The last Checkout from here was cancelled, so nothing was started. Choose Checkout again.";
const FAILED = "The Plandrel couldn't start this Checkout. Try again.";

/** What the app has to do after a request to start a checkout, or after asking the service for its outcome. */
export interface StartOutcome {
  /** Whether to ask the service for the outcome, ask again later, block new requests for a while, or stop asking. */
  readonly next: "ask" | "wait" | "hold" | "over";
  /**
   * True if the next request to start a checkout must use the same operation key, so that the service treats both as
   * one.
   */
  readonly keepsKey: boolean;
  /** Error message for the quote's checkout section. Null if there is nothing to report. */
  readonly problem: string | null;
}

export const StartOutcome = {
  /** Outcome of a request that returned this checkout. The checkout may have been cancelled before the user saw it. */
  ofCheckout: ({ problem, state }: RegisterCheckout): StartOutcome =>
    over(false, problem ?? (state === "cancelled" ? CANCELLED : null)),

  /**
   * Outcome of a failed request to start a checkout. `live`: whether the service takes payments in person, null if
   * unknown.
   */
  ofFailure(error: unknown, live: boolean | null): StartOutcome {
    const problem = startRefusal(error) ?? checkoutProblem(error);
    if (isUnsent(error)) return over(true, (live === false && isReplaced(error) ? NOT_LIVE : problem) || null);
    const { code, status } = error instanceof PlandrelError ? error : { code: "", status: 0 };
    const isUnderWay = startMayHaveLanded(error) || code === "start_in_progress";
    if (isUnderWay) return { next: "ask", keepsKey: true, problem };
    return over(code === "busy" || UNHEARD.includes(status), problem);
  },

  /**
   * Outcome of an earlier request to start a checkout, as reported by the service. `start` is null if the service
   * doesn't store such outcomes.
   */
  ofLookUp(start: CheckoutStart | null, quoteID: string): StartOutcome {
    switch (start?.state) {
      case "none":
        return over(true, null);
      case "preparing":
        return { next: "wait", keepsKey: true, problem: null };
      case "ready": {
        const { checkout } = start;
        return checkout?.quoteID === quoteID ? StartOutcome.ofCheckout(checkout) : over(true, null);
      }
      case "failed": {
        const { code = "", message = "", retryable = false } = start.error ?? {};
        return over(retryable, refusalSentence(code, message) ?? (message || FAILED));
      }
      default:
        return { next: "hold", keepsKey: true, problem: null };
    }
  },

  /**
   * Outcome if the app can't find out whether a checkout was started. The user can try again only if the service
   * recognizes repeated requests.
   */
  ofLostLookUp: (keepsOperationKeys: boolean): StartOutcome =>
    keepsOperationKeys ? over(true, null) : { next: "hold", keepsKey: true, problem: null },
};

function over(keepsKey: boolean, problem: string | null): StartOutcome {
  return { next: "over", keepsKey, problem };
}
