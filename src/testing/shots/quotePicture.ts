import { PICTURES } from "../pages/pictureSources";
import type { Shot } from "../shot";

function painted(name: string, state: unknown, width: number, height: number): Shot {
  return { name: `painted-${name}`, page: "painted", state, viewport: { width, height } };
}

export const SHOTS: readonly Shot[] = [
  painted("one-page", PICTURES.onePage, 1264, 1629),
  painted("one-page-phone", PICTURES.onePage, 414, 530),
  painted("bare", PICTURES.bare, 644, 827),
  painted("three-pages", PICTURES.threePages, 1908, 827),
  painted("long-page-phone", PICTURES.longPage, 414, 900),
  painted("overfull", PICTURES.overfull, 1896, 1340),
];
