/*
 * Pictures the editor of sales returns in every state of `RETURN_EDITORS` at two sizes, once in a
 * window tall enough for much of a long return, and once in large text.
 */
import { LARGE_TEXT, NORMAL, type Shot, SMALLEST } from "../shot";
import { RETURN_EDITORS } from "../states/salesReturnStates";

export const SHOTS: readonly Shot[] = [
  ...Object.entries(RETURN_EDITORS).flatMap(([name, state]) => [
    { name: `return-edit-${name}`, state, viewport: NORMAL },
    { name: `return-edit-${name}-small`, state, viewport: SMALLEST },
  ]),
  { name: "return-edit-whole", state: RETURN_EDITORS.long, viewport: { width: 940, height: 1800 } },
  {
    name: "return-edit-large-text-small",
    // `filled` returns a promise, so it is awaited before its fields are copied and the text
    // settings laid over them.
    state: async () => ({ ...(await RETURN_EDITORS.filled()), ...LARGE_TEXT }),
    viewport: SMALLEST,
  },
];
