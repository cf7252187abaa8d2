export const UNCHANGED = "The quote wasn't changed. Look at it, then try again.";

/** For a caller that has to know what came of a change, which may have to wait for Books. */
export interface Landing {
  /** Called exactly once, at once or when Books has answered: with null, or why the change hasn't landed. */
  readonly done?: (refusal: string | null) => void;
  /** Asked just before the change lands. False calls it off. */
  readonly stillValid?: () => boolean;
}

/** Null once the change has landed, or why it hasn't. After `signal` it never lands, and the answer is `late`. */
export function refusalOf(start: (landing: Landing) => void, signal: AbortSignal, late = UNCHANGED) {
  return new Promise<string | null>(resolve => {
    signal.addEventListener("abort", () => resolve(late), { once: true });
    start({ done: resolve, stillValid: () => !signal.aborted });
  });
}
