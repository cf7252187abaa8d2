import { LARGE_TEXT, NORMAL, type Shot, SMALLEST } from "../shot";
import { PAYMENT_EDITORS } from "../states/paymentEditStates";

export const SHOTS: readonly Shot[] = [
  ...Object.entries(PAYMENT_EDITORS).flatMap(([name, state]) => [
    { name: `payment-${name}`, state, viewport: NORMAL },
    { name: `payment-${name}-small`, state, viewport: SMALLEST },
  ]),
  {
    name: "payment-large-text-small",
    state: async () => ({ ...(await PAYMENT_EDITORS.moved()), ...LARGE_TEXT }),
    viewport: SMALLEST,
  },
];
