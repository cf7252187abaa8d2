import type { SKUShape } from "../language/skuShape";
import type { ByRole } from "./trimRole";

const TOE_KICK_THICKNESS = 0.1875;
const TOE_RECESS = 3;
const TOE_HEIGHT = 4;
const BASE_HEIGHT = 34.5;
const BASE_DEPTH = 24;
const WALL_DEPTH = 12;
/** A wall cabinet up to this height is taken to hang over the refrigerator or the hood, without light rail. */
const SHORT_WALL_CABINET = 24;
/** A taller filler stands beside a tall cabinet. */
const TALLEST_WALL_CABINET = 42;
const TALLEST_BASE_SKIN = 40;
/** Of tall cabinets, on a quote without an oven cabinet to say so. */
const USUAL_TALL_HEIGHT = 84;

/** The trim that one cabinet or panel takes, in inches. */
export interface CabinetTrim {
  readonly fronts?: Partial<ByRole<number>>;
  /** The piece that runs along an open end. */
  readonly ends?: Partial<ByRole<number>>;
  /** What the fronts' run grows by, to get around that end. */
  readonly overhangs?: Partial<ByRole<number>>;
}

/** A quote has no floor plan: an end counts as open only where a panel or a skin finishes it. */
export function cabinetTrim({ family, sizes }: SKUShape, tallHeight: number): CabinetTrim {
  const [width = 0, height = 0] = sizes;
  switch (family) {
    case "BEA":
      return { fronts: { "toe-kick": 16.971, shoe: 26.796 }, ends: { base: 7.757 } };
    case "BES":
      return { fronts: { shoe: 24.757 }, ends: { base: 15 } };
    case "BEP":
      return baseEnd(BASE_DEPTH, 0.5);
    case "SP":
      if (sizes.length < 2) return {};
      return height > TALLEST_BASE_SKIN ? tallEnd(width, tallHeight) : baseEnd(width, 0.2);
    case "WEP":
      return height > 0 ? wallEnd(height) : {};
    default:
      return { fronts: baseFronts(family, width) ?? wallFronts(family, width, height) ?? {} };
  }
}

/** How high the tall cabinets beside these are. */
export function tallHeightOf(shapes: readonly SKUShape[]): number {
  const ovens = shapes.flatMap(({ family, sizes }) => (family === "OVD" ? sizes.slice(1, 2) : []));
  return ovens.length > 0 ? Math.max(...ovens) : USUAL_TALL_HEIGHT;
}

function baseFronts(family: string, width: number): Partial<ByRole<number>> | null {
  const face = width - BASE_DEPTH;
  switch (family) {
    case "B":
    case "DB":
    case "SB":
    case "FSB":
    case "MDB":
    case "V":
    case "VSD":
    case "PB":
    case "BF":
      return { "toe-kick": width, shoe: width };
    case "OVD":
    case "P":
      return { "toe-kick": width, shoe: width, crown: width };
    case "LS": {
      const bothSides = 2 * face + 2 * TOE_RECESS;
      return face > 0 ? { "toe-kick": bothSides + TOE_KICK_THICKNESS, shoe: bothSides } : null;
    }
    case "BBC":
      return face > 0 ? { "toe-kick": face, shoe: face + 2 * TOE_RECESS } : null;
    case "SBA":
      return face > 0 ? { "toe-kick": Math.SQRT2 * face + 6, shoe: Math.SQRT2 * face + 4.971 } : null;
    case "BEC":
      return { "toe-kick": 31.768, shoe: 32.735 };
    default:
      return null;
  }
}

function wallFronts(family: string, width: number, height: number): Partial<ByRole<number>> | null {
  const face = width - WALL_DEPTH;
  switch (family) {
    case "W":
    case "WMC":
    case "WRC":
      return wallFront(width, height > SHORT_WALL_CABINET);
    case "WEOS":
      // Its only size is its height.
      return wallFront(WALL_DEPTH, width > SHORT_WALL_CABINET);
    case "PW":
      return wallFront(width, false);
    case "WF":
      return wallFront(width, height > SHORT_WALL_CABINET && height <= TALLEST_WALL_CABINET);
    case "WDC":
      return wallFront(Math.SQRT2 * face, true);
    case "WBC":
      return wallFront(face, true);
    case "WEC":
      return { crown: 19.288, "light-rail": 21.128 };
    default:
      return null;
  }
}

function wallFront(length: number, hasLightRail: boolean): Partial<ByRole<number>> {
  return hasLightRail ? { crown: length, "light-rail": length } : { crown: length };
}

function baseEnd(depth: number, thickness: number): CabinetTrim {
  return { ends: { shoe: depth, base: depth, corner: BASE_HEIGHT - TOE_HEIGHT }, overhangs: { shoe: thickness } };
}

function tallEnd(depth: number, height: number): CabinetTrim {
  return {
    ends: { crown: depth + 0.75, shoe: depth, base: depth, corner: height - TOE_HEIGHT },
    overhangs: { crown: 1, shoe: 0.25 },
  };
}

function wallEnd(height: number): CabinetTrim {
  return {
    ends: { crown: 12.75, "light-rail": 14.25, corner: height },
    overhangs: { crown: 0.95, "light-rail": 2.45 },
  };
}
