import { uuid } from "../values/text";
import type { NumberedRequest } from "./knownCheckouts";
import type { StartOutcome } from "./startOutcome";

/** Ms after which the service has given up on a Start request, or the sale is visible. */
const SETTLES_AFTER = 120_000;
const FIRST_WAIT = 3_000;
const LONGEST_WAIT = 60_000;
const GIVES_UP_AFTER = 600_000;

/**
 * What is still open about a quote's last Start request. Kept when the user changes the organization: if a lost
 * response were forgotten, a second request could charge the customer again.
 */
export interface PendingStart {
  /** Operation key of a Start request whose outcome is unknown. Null if there is none. */
  readonly operationKey: string | null;
  /** No new Start request before this time, nor before a later read of the quote. Ms on the clock of `NumberedRequest`. */
  readonly heldUntil: number | null;
}

const NONE: PendingStart = { operationKey: null, heldUntil: null };

export const PendingStart = {
  none: NONE,

  /**
   * Prepares a Start request. While the outcome of the last request is unknown, its key is used again, so that the
   * service runs only one.
   */
  begin({ operationKey, heldUntil }: PendingStart): PendingStart & { readonly operationKey: string } {
    return { operationKey: operationKey ?? uuid().toLowerCase(), heldUntil };
  },

  /**
   * Applies the outcome of a Start request that ended at `endedAt`. Ignored if `operationKey` belongs to an older
   * request.
   */
  after(pending: PendingStart, operationKey: string, { next, keepsKey }: StartOutcome, endedAt: number): PendingStart {
    if (pending.operationKey !== operationKey) return pending;
    return {
      operationKey: keepsKey ? operationKey : null,
      heldUntil: next === "hold" ? endedAt + SETTLES_AFTER : null,
    };
  },

  /**
   * Call after reading the quote's checkouts. `hasSale`: they show a sale, which is then the outcome of the pending
   * request.
   */
  afterRead(pending: PendingStart, { beganAt }: NumberedRequest, hasSale: boolean): PendingStart {
    if (hasSale) return NONE;
    const isHeld = pending.heldUntil !== null && beganAt < pending.heldUntil;
    return isHeld ? pending : { ...pending, heldUntil: null };
  },

  /** Ms to wait before asking again about a Start request that the service is still working on. */
  waitAfter: (timesAsked: number): number => Math.min(FIRST_WAIT * 2 ** timesAsked, LONGEST_WAIT),

  /** True once the app should stop asking about a Start request, until the user chooses Check again. */
  hasStalled: (waitingSince: number, now: number): boolean => now - waitingSince >= GIVES_UP_AFTER,
};
