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

/**
 * State of a quote's last request to start a checkout. Stored even while the user works in another organization:
 * without it, a second request could charge the customer again.
 */
export interface PendingStart {
  /**
   * ID of the last request to start a checkout. If the request is repeated, it has the same ID, so that the service
   * starts only one checkout. Null if the next request needs a new ID.
   */
  readonly operationKey: string | null;
  /**
   * Time until which the quote can't be checked out again, because the last request may still start a checkout. The
   * block ends when the quote's checkouts are read after this time. In ms since the app started. Null if the quote
   * isn't blocked.
   */
  readonly heldUntil: number | null;
}

const NONE: PendingStart = { operationKey: null, heldUntil: null };

export const PendingStart = {
  none: NONE,

  /**
   * Prepares a request to start a checkout. If the outcome of the last request is unknown, uses its key again, so that
   * the service makes only one checkout.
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
   * Returns the new state after the quote's checkouts were read. `hasSale` is true if the quote has a checkout. The
   * request to start one has then succeeded, so nothing is pending.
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
