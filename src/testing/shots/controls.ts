import type { Shot } from "../shot";

export const SHOTS: readonly Shot[] = [{ name: "controls", page: "gallery", viewport: { width: 1100, height: 1040 } }];
