import { checkCancellation } from "../../core/http/http";
import type { Steps } from "../../core/http/steps";
import { nextTurn } from "./waits";

const LONGEST_TURN = 2;

/** Runs long work in slices of about 2 ms, so that the app still reacts to typing at once. */
export async function inTurns<Result>(steps: Steps<Result>, signal?: AbortSignal): Promise<Result> {
  for (;;) {
    await nextTurn();
    checkCancellation(signal);
    const end = performance.now() + LONGEST_TURN;
    do {
      const { done, value } = steps.next();
      if (done) return value;
    } while (performance.now() < end);
  }
}
