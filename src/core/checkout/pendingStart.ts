import { uuid } from "../values/text";
import type { NumberedRequest } from "./knownCheckouts";
import type { StartOutcome } from "./startOutcome";

/**
 * Ms to wait after a request to start a checkout got no response. By then, the service has either made the checkout or
 * given up.
 */
const SETTLES_AFTER = 120_000;
const FIRST_WAIT = 3_000;
const LONGEST_WAIT = 60_000;
const GIVES_UP_AFTER = 600_000;

/** State of a quote's last request to start a checkout. Without it, a second request could charge the customer again. */
export interface PendingStart {
  /**
   * ID of the last request to start a checkout. The service starts only one checkout for each ID. Null if the next
   * request needs a new ID.
   */
  readonly operationKey: string | null;
  /**
   * Time in ms since the app started. A new checkout is blocked until the quote's checkouts are read after this time,
   * because the last request may still succeed. Null if not blocked.
   */
  readonly heldUntil: number | null;
}

const NONE: PendingStart = { operationKey: null, heldUntil: null };

export const PendingStart = {
  none: NONE,

  /**
   * Prepares a request to start a checkout. If the last request may have succeeded, uses its key again to prevent a
   * second checkout.
   */
  begin({ operationKey, heldUntil }: PendingStart): PendingStart & { readonly operationKey: string } {
    return { operationKey: operationKey ?? uuid().toLowerCase(), heldUntil };
  },

  /**
   * Applies the outcome of a request to start a checkout, which ended at `endedAt`. Does nothing if `operationKey`
   * belongs to an older request.
   */
  after(pending: PendingStart, operationKey: string, { next, keepsKey }: StartOutcome, endedAt: number): PendingStart {
    if (pending.operationKey !== operationKey) return pending;
    return {
      operationKey: keepsKey ? operationKey : null,
      heldUntil: next === "hold" ? endedAt + SETTLES_AFTER : null,
    };
  },

  /**
   * Updates the state after the quote's checkouts were read. If the quote has one, the request to start it has
   * succeeded.
   */
  afterRead(pending: PendingStart, { beganAt }: NumberedRequest, hasSale: boolean): PendingStart {
    if (hasSale) return NONE;
    const isHeld = pending.heldUntil !== null && beganAt < pending.heldUntil;
    return isHeld ? pending : { ...pending, heldUntil: null };
  },

  /** Ms to wait before asking the service again whether it has finished preparing a checkout. */
  waitAfter: (timesAsked: number): number => Math.min(FIRST_WAIT * 2 ** timesAsked, LONGEST_WAIT),

  /** True once the app should stop asking whether a checkout is ready, until the user chooses Check again. */
  hasStalled: (waitingSince: number, now: number): boolean => now - waitingSince >= GIVES_UP_AFTER,
};
