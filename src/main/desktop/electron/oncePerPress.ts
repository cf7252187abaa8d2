/** Ms after which Windows begins to repeat a held key. The user can change this time in Windows. */
const FIRST_REPEAT = { earliest: 240, latest: 1_100 };
/** Longest time between two repeats of a held key, in ms. */
const REPEAT = 110;

/**
 * Runs the action once for each press of a global shortcut. Windows repeats the shortcut for held keys, and never
 * reports their release.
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
