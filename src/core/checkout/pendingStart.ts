import { uuid } from "../values/text";
import type { NumberedRequest } from "./knownCheckouts";
import type { StartOutcome } from "./startOutcome";

/** The service has given up on a Start by then, or its sale shows. */
const SETTLES_AFTER = 120_000;
const FIRST_WAIT = 3_000;
const LONGEST_WAIT = 60_000;
const GIVES_UP_AFTER = 600_000;

/**
 * What is open about a quote's last Start. It belongs to one sign-in and organization, and outlasts a change to others and
 * back: the customer must not be charged by a second Start because the answer to the first was lost on the way.
 */
export interface PendingStart {
  /** The operation key of a Start whose outcome isn't known. */
  readonly operationKey: string | null;
  /** No other may go out until then, by the clock of `NumberedRequest`, nor before the quote was read afterwards. */
  readonly heldUntil: number | null;
}

const NONE: PendingStart = { operationKey: null, heldUntil: null };

export const PendingStart = {
  none: NONE,

  /** Before a Start goes out: the last one's key, while nobody knows what became of that, or else a new one. */
  begin({ operationKey, heldUntil }: PendingStart): PendingStart & { readonly operationKey: string } {
    return { operationKey: operationKey ?? uuid().toLowerCase(), heldUntil };
  },

  /** `endedAt` is when the Start's own request ended. What is known of another Start's key changes nothing. */
  after(pending: PendingStart, operationKey: string, { next, keepsKey }: StartOutcome, endedAt: number): PendingStart {
    if (pending.operationKey !== operationKey) return pending;
    return {
      operationKey: keepsKey ? operationKey : null,
      heldUntil: next === "hold" ? endedAt + SETTLES_AFTER : null,
    };
  },

  /** The quote has been read. `hasSale` is that of `KnownCheckouts`: the sale that it shows is what the Start was for. */
  afterRead(pending: PendingStart, { beganAt }: NumberedRequest, hasSale: boolean): PendingStart {
    if (hasSale) return NONE;
    const isHeld = pending.heldUntil !== null && beganAt < pending.heldUntil;
    return isHeld ? pending : { ...pending, heldUntil: null };
  },

  /** How long to wait before the service is asked once more about a Start that it is preparing. */
  waitAfter: (timesAsked: number): number => Math.min(FIRST_WAIT * 2 ** timesAsked, LONGEST_WAIT),

  /** After so long the service is asked again only when the person wants it. */
  hasStalled: (waitingSince: number, now: number): boolean => now - waitingSince >= GIVES_UP_AFTER,
};
