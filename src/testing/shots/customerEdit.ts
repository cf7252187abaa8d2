import { NORMAL, type Shot, SMALLEST } from "../shot";
import { CUSTOMER_EDITORS } from "../states/customerEditStates";

export const SHOTS: readonly Shot[] = Object.entries(CUSTOMER_EDITORS).flatMap(([name, state]) => [
  { name: `customer-edit-${name}`, state, viewport: NORMAL },
  { name: `customer-edit-${name}-small`, state, viewport: SMALLEST },
]);
