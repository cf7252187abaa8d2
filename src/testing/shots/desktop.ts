import type { Shot } from "../shot";

export const SHOTS: readonly Shot[] = [
  {
    name: "desktop",
    app: { workArea: { width: 1280, height: 800 } },
    play: async app => (await app.page("panel")).waitForSelector(".welcome"),
  },
];
