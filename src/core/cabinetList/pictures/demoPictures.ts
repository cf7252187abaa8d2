import type { Assistant } from "../../plandrel/assistant";
import { stringifyJSON } from "../../values/json";

/** Reads every picture as the same list, and sends nothing. */
export const DEMO_PICTURES: Assistant = {
  name: "The demo",
  ask: async () =>
    stringifyJSON({
      lines: ["B30 x2", "SB36", "lazy susan 36", "W3036 x3", "wall 30 x 42"],
      note: "The demo doesn't read pictures, so these are sample lines.",
    }),
};
