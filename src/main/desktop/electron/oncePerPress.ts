/** After so long Windows begins to repeat a held key, as the person has set it. In milliseconds. */
const FIRST_REPEAT = { earliest: 240, latest: 1_100 };
/** No two repeats are further apart. */
const REPEAT = 110;

/**
 * Windows reports a held shortcut as if it was pressed again and again, and never that it was let go. Sooner after a press
 * than Windows begins to repeat, another report is another press, however quick. What may be the first repeat, or a late
 * one, counts as a press once no other has followed it.
 */
export function oncePerPress(action: () => void): () => void {
  let last = Number.NEGATIVE_INFINITY;
  let isRepeat = false;
  let doubtful: NodeJS.Timeout | undefined;

  function press() {
    isRepeat = false;
    action();
  }

  return () => {
    const pause = performance.now() - last;
    last = performance.now();
    clearTimeout(doubtful);
    if (isRepeat && pause <= REPEAT) return;
    isRepeat = (isRepeat || pause >= FIRST_REPEAT.earliest) && pause <= FIRST_REPEAT.latest;
    if (isRepeat) doubtful = setTimeout(press, REPEAT);
    else press();
  };
}
