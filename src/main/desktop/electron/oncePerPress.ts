/** Between two repeats of a held key, in milliseconds. Nobody presses twice in that time. */
const REPEAT = 80;
/** After so long Windows begins to repeat a key, as the person has set it. */
const FIRST_REPEAT = { earliest: 240, latest: 1_100 };

/**
 * Windows reports a held shortcut as if it was pressed again and again, and never that it was let go. What may be the first
 * repeat counts as a press only once no other has followed it.
 */
export function oncePerPress(action: () => void): () => void {
  let last = Number.NEGATIVE_INFINITY;
  let doubtful: NodeJS.Timeout | undefined;
  return () => {
    const pause = performance.now() - last;
    last = performance.now();
    clearTimeout(doubtful);
    if (pause < REPEAT) return;
    if (pause < FIRST_REPEAT.earliest || pause > FIRST_REPEAT.latest) action();
    else doubtful = setTimeout(action, REPEAT);
  };
}
