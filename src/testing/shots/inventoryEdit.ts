import { LARGE_TEXT, NORMAL, type Shot, SMALLEST } from "../shot";
import { INVENTORY_EDITORS } from "../states/inventoryEditStates";

export const SHOTS: readonly Shot[] = [
  ...Object.entries(INVENTORY_EDITORS).flatMap(([name, state]) => [
    { name: `inventory-edit-${name}`, state, viewport: NORMAL },
    { name: `inventory-edit-${name}-small`, state, viewport: SMALLEST },
  ]),
  {
    name: "inventory-edit-large-text-small",
    state: async () => ({ ...(await INVENTORY_EDITORS.shipped()), ...LARGE_TEXT }),
    viewport: SMALLEST,
  },
];
