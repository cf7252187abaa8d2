import { PlandrelError } from "../plandrel/plandrelError";
import { checkoutProblem, isReplaced, isUnsent, startMayHaveLanded } from "./checkoutFailures";
import type { CheckoutStart } from "./checkoutStart";
import type { RegisterCheckout } from "./registerCheckout";
import { refusalSentence, startRefusal } from "./startRefusal";

const NOT_LIVE = "In-person checkout was turned off on the Plandrel, so nothing was sent.";
/** The service has turned the sender away. An earlier Start with the same key may still be under way. */
const UNHEARD = [401, 403, 429];
const CANCELLED = "The last Checkout from here was cancelled, so nothing was started. Choose Checkout again.";
const FAILED = "The Plandrel couldn't start this Checkout. Try again.";

/** What follows from the latest word on a Start. */
export interface StartOutcome {
  /**
   * - `ask`: the service is asked by the operation key what became of it.
   * - `wait`: it is still being prepared, and the service is asked again after a while.
   * - `hold`: nobody can tell, so no other Start may go out for a while.
   * - `over`: the quote is read, and Checkout offered again unless that shows a sale.
   */
  readonly next: "ask" | "wait" | "hold" | "over";
  /** The next Start carries the same operation key, so that the service takes both for one. */
  readonly keepsKey: boolean;
  /** What the person is told. */
  readonly problem: string | null;
}

export const StartOutcome = {
  /** It has led to this checkout, which may have been cancelled before anybody here saw it. */
  ofCheckout: ({ problem, state }: RegisterCheckout): StartOutcome =>
    over(false, problem ?? (state === "cancelled" ? CANCELLED : null)),

  /** `live` is the service's latest word on whether it takes payments in person. */
  ofFailure(error: unknown, live: boolean | null): StartOutcome {
    const problem = startRefusal(error) ?? checkoutProblem(error);
    if (isUnsent(error)) return over(true, (live === false && isReplaced(error) ? NOT_LIVE : problem) || null);
    const { code, status } = error instanceof PlandrelError ? error : { code: "", status: 0 };
    const isUnderWay = startMayHaveLanded(error) || code === "start_in_progress";
    if (isUnderWay) return { next: "ask", keepsKey: true, problem };
    return over(code === "busy" || UNHEARD.includes(status), problem);
  },

  /** The service was asked by the operation key. */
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

  /** That question failed. Where the service keeps operation keys, the next Start is joined to this one anyway. */
  ofLostLookUp: (keepsOperationKeys: boolean): StartOutcome =>
    keepsOperationKeys ? over(true, null) : { next: "hold", keepsKey: true, problem: null },
};

function over(keepsKey: boolean, problem: string | null): StartOutcome {
  return { next: "over", keepsKey, problem };
}
