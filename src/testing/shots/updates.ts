/*
 * Pictures the updates group of Settings at rest, while downloading, after a failure, and in large
 * text. Each viewport is tall because the whole page is pictured without scrolling.
 */
import { LARGE_TEXT, type Shot } from "../shot";
import { updateFailed, updatesShowing } from "../states/updatesStates";

/** High enough for all of Settings, because updates are the last group. */
const WHOLE = { width: 650, height: 3400 };

/**
 * The failed shot keeps the height of `WHOLE` but is 50 pixels narrower. Large text makes the page
 * longer, so its shot has a greater height of its own.
 */
export const SHOTS: readonly Shot[] = [
  { name: "updates", state: updatesShowing(), viewport: WHOLE },
  {
    name: "updates-downloading",
    state: updatesShowing({ action: "Downloading update…", isBusy: true, notice: null }),
    viewport: WHOLE,
  },
  { name: "updates-failed", state: updateFailed, viewport: { ...WHOLE, width: 600 } },
  { name: "updates-large-text", state: { ...updateFailed, ...LARGE_TEXT }, viewport: { width: 600, height: 4600 } },
];
