import type { Assistant } from "../../plandrel/assistant";
import { stringifyJSON } from "../../values/json";

/** Reads every picture as the same list, and sends nothing. About a list's rows it isn't asked: see `demoListAnswer`. */
export const DEMO_ASSISTANT: Assistant = {
  name: "The demo",
  ask: async () =>
    stringifyJSON({
      lines: ["B30 x2", "SB36", "lazy susan 36", "W3036 x3", "wall 30 x 42"],
      note: "The demo doesn't read pictures, so these are sample lines.",
    }),
};
