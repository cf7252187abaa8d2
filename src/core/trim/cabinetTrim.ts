import type { SKUShape } from "../language/skuShape";
import type { ByRole } from "./trimRole";

const TOE_KICK_THICKNESS = 0.1875;
const TOE_RECESS = 3;
const TOE_HEIGHT = 4;
const BASE_HEIGHT = 34.5;
const BASE_DEPTH = 24;
const WALL_DEPTH = 12;
/**
 * Maximum height of a wall cabinet without light rail, in inches. Such a low cabinet probably hangs over a refrigerator
 * or hood.
 */
const SHORT_WALL_CABINET = 24;
/**
 * Height of the tallest wall cabinets in inches. A taller filler stands beside a tall cabinet, so it needs no light
 * rail.
 */
const TALLEST_WALL_CABINET = 42;
const TALLEST_BASE_SKIN = 40;
/** Assumed height of tall cabinets in inches, if the quote has no oven cabinet. */
const USUAL_TALL_HEIGHT = 84;

/** Lengths of trim that one cabinet or panel needs, in inches. */
export interface CabinetTrim {
  readonly fronts?: Partial<ByRole<number>>;
  /** Inches of trim along an open end of a row of cabinets, for each kind of trim. */
  readonly ends?: Partial<ByRole<number>>;
  /** Inches to add to the trim along the cabinet fronts, so that it reaches around the open end of a row of cabinets. */
  readonly overhangs?: Partial<ByRole<number>>;
}

/**
 * Estimates the trim for one cabinet or panel. A quote has no floor plan, so open ends are recognized only by items
 * such as end panels.
 */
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

/** Height of the tallest oven cabinet in inches, or else the usual height of tall cabinets. */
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
      // The first size of a WEOS is its height, because its SKU states no width.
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
