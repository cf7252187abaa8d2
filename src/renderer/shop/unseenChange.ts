import { useLayoutEffect, useRef } from "react";

/** Nobody sees something new and presses it any faster. */
const REACTION = 500;

/**
 * For a list that changes by itself. Gives whether it has just done so: whoever presses something there now has seen what was
 * in its place before.
 */
export function useUnseenChange(changes: number): () => boolean {
  const latest = useRef({ changes, time: Number.NEGATIVE_INFINITY });
  useLayoutEffect(() => {
    if (latest.current.changes !== changes) latest.current = { changes, time: performance.now() };
  }, [changes]);
  return () => performance.now() - latest.current.time < REACTION;
}
