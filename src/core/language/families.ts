import type { Shape } from "./skuShape";

/** Meaning of a size. Lengths are in feet, all others in inches. "other" stands for sizes that are never compared. */
export type SizeRole = "width" | "height" | "depth" | "length" | "other";

/** Order of the sizes in a family's SKUs. "V3621" is 36 inches wide and 21 deep. */
const ROLES = byFamily<readonly SizeRole[]>([
  ["B SB DB LS FSB SBA MDB BF ROLLOUT FD BEA BEC BES GH BDFF BEFF", ["width"]],
  ["BBC", ["width", "other"]],
  ["V VSD", ["width", "depth"]],
  ["WEOS", ["height"]],
  ["WEP", ["depth", "height"]],
  ["TK LRM TLR SM OCM", ["length"]],
  ["CM", ["other"]],
]);
const USUAL_ROLES: readonly SizeRole[] = ["width", "height", "depth"];

/** Standard sizes in inches, for SKUs that don't state them. */
export const IMPLIED = byFamily<{ readonly [Role in SizeRole]?: string }>([
  ["W WMC WBC WDC WEC WG WRC WEOS", { depth: "12" }],
  ["B SB DB LS FSB SBA BBC MDB BES BEA BEC", { depth: "24", height: "34.5" }],
  ["V VSD BF", { height: "34.5" }],
  ["OVD", { depth: "24" }],
]);

/**
 * Families whose depth equals their width, such as corner cabinets. The width of a side panel is the depth of the
 * cabinet that it covers.
 */
const AS_DEEP_AS_WIDE: ReadonlySet<string> = new Set(
  "LS SBA WDC WDCG FRIDGEPANEL SIDEPANEL SKINPANEL SP WEP".split(" "),
);

/** Smallest cabinet width in inches. A smaller number next to a cabinet is usually a quantity. */
export const NARROWEST_CABINET = 9;
/** True for usual cabinet sizes: multiples of 3 inches, from 9 to 96. */
export function isCabinetSize(size: number): boolean {
  return size >= NARROWEST_CABINET && size <= 96 && size % 3 === 0;
}

/** Smallest cabinet height or depth in inches. A smaller number after an "x" is a quantity. */
export const LEAST_SECOND_SIZE = 12;

/** Trim and molding, which are sold by the piece. */
export const PIECE_FAMILIES: ReadonlySet<string> = new Set("TK LRM TLR SM OCM CM SHOE SBM".split(" "));
export const WALL_FAMILIES: ReadonlySet<string> = new Set("W WDC WBC WEC WEOS WMC WG WEP WDCG DP".split(" "));

/** True for families that belong to wall cabinets. Includes the wall filler, which `WALL_FAMILIES` lacks. */
export function isWallFamily(family: string): boolean {
  return WALL_FAMILIES.has(family) || family === "WF";
}

export function rolesOf(family: string): readonly SizeRole[] {
  return ROLES.get(family) ?? USUAL_ROLES;
}

/** Size stated in the SKU, or null. */
export function ownSize({ family, dims }: Shape, role: SizeRole): string | null {
  return dims[rolesOf(family).indexOf(role)] ?? null;
}

/** True if an item has the given size, either stated in its SKU or standard for its family. */
export function hasSize(shape: Shape, role: SizeRole, size: string): boolean {
  return (
    size === (ownSize(shape, role) ?? IMPLIED.get(shape.family)?.[role]) ||
    (isAsDeepAsWide(shape, role) && size === ownSize(shape, "width"))
  );
}

/** True if the SKU or its family determines the size. */
export function hasKnownSize(shape: Shape, role: SizeRole): boolean {
  return ownSize(shape, role) !== null || !!IMPLIED.get(shape.family)?.[role] || isAsDeepAsWide(shape, role);
}

function isAsDeepAsWide({ family }: Shape, role: SizeRole): boolean {
  return role === "depth" && AS_DEEP_AS_WIDE.has(family);
}

export function heightOf(shape: Shape): string | null {
  return ownSize(shape, "height");
}

/** Turns rows such as ["B SB DB", value] into a map with an entry for each family. */
export function byFamily<Value>(rows: readonly (readonly [string, Value])[]): ReadonlyMap<string, Value> {
  return new Map(rows.flatMap(([families, value]) => families.split(" ").map(family => [family, value] as const)));
}

/** SKUs without a digit that aren't also words, unlike "shoe". */
export const LETTER_CODE = /(?:bep|wep|ocm|lrm|tlr|sbm)s?\b/;
