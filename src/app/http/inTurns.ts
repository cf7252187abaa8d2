import { checkCancellation } from "../../core/http/http";
import type { Steps } from "../../core/http/steps";
import { nextTurn } from "./waits";

const LONGEST_TURN = 2;

/** Does long work so that a letter typed meanwhile is answered at once. */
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
