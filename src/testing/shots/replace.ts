/*
 * Pictures replacing an item, from the opened view through picked, locked, failed and empty
 * results, mostly in the smallest window, where long lists and names are tightest. The shots pass
 * on state functions from `REPLACING` unchanged, except for large text, which extends the awaited
 * state. The leaving shots press Escape on a state with something picked or with long names.
 */
import type { Page } from "playwright-core";
import { LARGE_TEXT, NORMAL, type Shot, SMALLEST } from "../shot";
import { REPLACING } from "../states/replaceStates";

/**
 * Goes to whatever has the focus in the page, so the state must be one in which Escape leads to
 * the question about leaving.
 */
const pressEscape = (page: Page) => page.keyboard.press("Escape");

export const SHOTS: readonly Shot[] = [
  { name: "replace-opened", state: REPLACING.opened, viewport: NORMAL },
  { name: "replace-picked", state: REPLACING.picked, viewport: NORMAL },
  { name: "replace-leaving", state: REPLACING.picked, viewport: NORMAL, prepare: pressEscape },
  { name: "replace-leaving-small", state: REPLACING.longNames, viewport: SMALLEST, prepare: pressEscape },
  { name: "replace-long-small", state: REPLACING.long, viewport: SMALLEST },
  { name: "replace-long-names-small", state: REPLACING.longNames, viewport: SMALLEST },
  { name: "replace-no-matches-small", state: REPLACING.noMatches, viewport: SMALLEST },
  { name: "replace-locked-small", state: REPLACING.locked, viewport: SMALLEST },
  { name: "replace-failed-small", state: REPLACING.failed, viewport: SMALLEST },
  {
    name: "replace-large-text-small",
    // Copies the picked state before adding the text settings, so the object that
    // `REPLACING.picked` returned isn't changed.
    state: async () => ({ ...(await REPLACING.picked()), ...LARGE_TEXT }),
    viewport: SMALLEST,
  },
];
