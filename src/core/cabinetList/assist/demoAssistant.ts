import type { Assistant } from "../../plandrel/assistant";
import { stringifyJSON } from "../../values/json";

/** Replaces the AI in the demo. Sends nothing, and returns the same sample list for every picture. */
export const DEMO_ASSISTANT: Assistant = {
  name: "The demo",
  ask: async () =>
    stringifyJSON({
      lines: ["B30 x2", "SB36", "lazy susan 36", "W3036 x3", "wall 30 x 42"],
      note: "The demo doesn't read pictures, so these are sample lines.",
    }),
};
