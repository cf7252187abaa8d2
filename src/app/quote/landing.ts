export const UNCHANGED = "The quote wasn't changed. Look at it, then try again.";

/** Callbacks for a change of the quote, which may have to wait for Books. */
export interface Landing {
  /** Called exactly once: with null after the change, or with the reason why there was none. */
  readonly done?: (refusal: string | null) => void;
  /** Asked right before the change. False cancels it. */
  readonly stillValid?: () => boolean;
}

/**
 * Starts a change. Resolves to null after the change, or to the reason why there was none. Aborting `signal` cancels
 * the change and resolves to `late`.
 */
export function refusalOf(start: (landing: Landing) => void, signal: AbortSignal, late = UNCHANGED) {
  return new Promise<string | null>(resolve => {
    signal.addEventListener("abort", () => resolve(late), { once: true });
    start({ done: resolve, stillValid: () => !signal.aborted });
  });
}
