/*
 * Checks the arithmetic of `PanelPlacement` with plain rectangles and no window. The first table
 * runs `frame` for a saved position or null and compares the whole result, and the second feeds
 * damaged and odd values to `decode`. The y axis points down in all rows of the first table, so a
 * raised panel has a smaller y.
 */
import { expect, test } from "vitest";
import type { Rectangle } from "../desktop/desktop";
import { PanelPlacement } from "./panelPlacement";

const frame = (x: number, y: number, width: number, height: number): Rectangle => ({ x, y, width, height });
const screen = frame(0, 0, 1920, 1040);

// A first panel gets x = (1920 - 940) / 2 = 490 and y = (1040 - 590) / 2 - 65 = 160. The panel at
// 1520 has its centre at exactly 1920, which already belongs to the next screen, so it is centred.
test.each([
  { what: "centres a first panel", saved: null, area: screen, placed: frame(490, 160, 940, 590) },
  { what: "pushes a panel inside", saved: frame(1400, 700, 940, 590), area: screen, placed: frame(980, 450, 940, 590) },
  {
    what: "centres a panel left on the next screen, in its size",
    saved: frame(1520, 200, 800, 500),
    area: screen,
    placed: frame(560, 205, 800, 500),
  },
  { what: "shrinks a large panel", saved: frame(0, 0, 3000, 2000), area: screen, placed: screen },
  { what: "raises less on a low screen", saved: null, area: frame(0, 0, 1024, 600), placed: frame(42, 0, 940, 570) },
  {
    what: "rounds halves away from zero",
    saved: frame(-700.5, 100, 800.5, 500),
    area: frame(-1920, 0, 1920, 1040),
    placed: frame(-801, 100, 801, 500),
  },
  {
    what: "gives no -0",
    saved: frame(-0.2, 0, 800, 500),
    area: frame(-10, 0, 1920, 1040),
    placed: frame(0, 0, 800, 500),
  },
])("frame $what", ({ saved, area, placed }) => expect(PanelPlacement.frame(saved, area, false)).toEqual(placed));

// Unknown properties are dropped and negative positions are kept. The text "0" fails, since
// `Number.isFinite` doesn't convert it.
test.each([
  { value: { ...frame(-1500, -20, 940, 590), other: 1 }, decoded: frame(-1500, -20, 940, 590) },
  { value: frame(0, 0, 0, 590), decoded: null },
  { value: frame(0, 0, 940, Number.POSITIVE_INFINITY), decoded: null },
  { value: { ...screen, x: "0" }, decoded: null },
  { value: null, decoded: null },
])("decode of $value gives $decoded", ({ value, decoded }) => expect(PanelPlacement.decode(value)).toEqual(decoded));
