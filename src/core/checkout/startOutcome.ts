import { PlandrelError } from "../plandrel/plandrelError";
import { checkoutProblem, isReplaced, isUnsent, startMayHaveLanded } from "./checkoutFailures";
import type { CheckoutStart } from "./checkoutStart";
import type { RegisterCheckout } from "./registerCheckout";
import { refusalSentence, startRefusal } from "./startRefusal";

const NOT_LIVE = "In-person checkout was turned off on the Plandrel, so nothing was sent.";
/**
 * HTTP statuses with which the service rejects the user, not the request. An earlier request with the same key may
 * still be in progress.
 */
const UNHEARD = [401, 403, 429];
const CANCELLED = "The last Checkout from here was cancelled, so nothing was started. Choose Checkout again.";
const FAILED = "The Plandrel couldn't start this Checkout. Try again.";

/** What the app has to do after a Start request, or after asking about its outcome. */
export interface StartOutcome {
  /**
   * `ask`: ask the service for the outcome by operation key. `wait`: the service is still preparing the checkout, so
   * ask again later. `hold`: the outcome can't be found out, so block new requests for a while. `over`: read the quote,
   * and offer Checkout again unless it has a sale.
   */
  readonly next: "ask" | "wait" | "hold" | "over";
  /** True if the next Start request must use the same operation key, so that the service treats both as one. */
  readonly keepsKey: boolean;
  /** Error message for the user. Null if there is none. */
  readonly problem: string | null;
}

export const StartOutcome = {
  /** After a Start request that led to this checkout, which may have been cancelled before the user saw it. */
  ofCheckout: ({ problem, state }: RegisterCheckout): StartOutcome =>
    over(false, problem ?? (state === "cancelled" ? CANCELLED : null)),

  /** After a failed Start request. `live`: whether the service takes payments in person, null if unknown. */
  ofFailure(error: unknown, live: boolean | null): StartOutcome {
    const problem = startRefusal(error) ?? checkoutProblem(error);
    if (isUnsent(error)) return over(true, (live === false && isReplaced(error) ? NOT_LIVE : problem) || null);
    const { code, status } = error instanceof PlandrelError ? error : { code: "", status: 0 };
    const isUnderWay = startMayHaveLanded(error) || code === "start_in_progress";
    if (isUnderWay) return { next: "ask", keepsKey: true, problem };
    return over(code === "busy" || UNHEARD.includes(status), problem);
  },

  /** After asking the service for the outcome of a Start request. */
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
   * After asking for the outcome has failed. If the service keeps operation keys, a new Start request is safe: the
   * service treats both as one.
   */
  ofLostLookUp: (keepsOperationKeys: boolean): StartOutcome =>
    keepsOperationKeys ? over(true, null) : { next: "hold", keepsKey: true, problem: null },
};

function over(keepsKey: boolean, problem: string | null): StartOutcome {
  return { next: "over", keepsKey, problem };
}
