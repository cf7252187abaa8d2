/*
 * Pictures each card of the tour twice, numbered from 1: at normal size, and in large text in the
 * smallest window, where it has the least room.
 */
import { LARGE_TEXT, NORMAL, type Shot, SMALLEST } from "../shot";
import { TOUR_CARDS } from "../states/panelStates";

export const SHOTS: readonly Shot[] = TOUR_CARDS.flatMap((state, index) => [
  { name: `tour-${index + 1}`, state, viewport: NORMAL },
  { name: `tour-${index + 1}-large-text`, state: { ...state, ...LARGE_TEXT }, viewport: SMALLEST },
]);
