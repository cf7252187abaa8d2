import { LARGE_TEXT, NORMAL, type Shot, SMALLEST } from "../shot";
import { HISTORY_STATES, SHOPIFY_STATES } from "../states/pastSaleStates";

const STATES = { shopify: SHOPIFY_STATES, history: HISTORY_STATES };

/** All states of both sheets in the smallest window, and their usual state in a normal window. */
export const SHOTS: readonly Shot[] = Object.entries(STATES).flatMap(([sheet, states]) => [
  ...Object.entries(states).map(([name, state]) => ({ name: `${sheet}-${name}-small`, state, viewport: SMALLEST })),
  { name: `${sheet}-company`, state: states.company, viewport: NORMAL },
  {
    name: `${sheet}-long-large-text-small`,
    state: async () => ({ ...(await states.long()), ...LARGE_TEXT }),
    viewport: SMALLEST,
  },
]);
