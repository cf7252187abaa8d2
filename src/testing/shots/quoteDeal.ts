/*
 * Turns every entry of `DEALS` into two shots, one for each viewport size, so a state added there
 * is pictured without a change here.
 */
import { NORMAL, type Shot, SMALLEST } from "../shot";
import { DEALS } from "../states/dealStates";

export const SHOTS: readonly Shot[] = Object.entries(DEALS).flatMap(([name, state]) => [
  { name: `deal-${name}`, state, viewport: NORMAL },
  { name: `deal-${name}-small`, state, viewport: SMALLEST },
]);
