import type { Shape } from "./skuShape";

/** A length is in feet, all else in inches. "other" is compared with nothing: the profile of a crown molding. */
export type SizeRole = "width" | "height" | "depth" | "length" | "other";

/** What the sizes in a SKU mean, in their order. */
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

/** The sizes that a family has without saying so. */
export const IMPLIED = byFamily<{ readonly [Role in SizeRole]?: string }>([
  ["W WMC WBC WDC WEC WG WRC WEOS", { depth: "12" }],
  ["B SB DB LS FSB SBA BBC MDB BES BEA BEC", { depth: "24", height: "34.5" }],
  ["V VSD BF", { height: "34.5" }],
  ["OVD", { depth: "24" }],
]);

/** What fills a corner is as deep as it is wide, and a panel's width is how deep the cabinet beside it is. */
const AS_DEEP_AS_WIDE: ReadonlySet<string> = new Set(
  "LS SBA WDC WDCG FRIDGEPANEL SIDEPANEL SKINPANEL SP WEP".split(" "),
);

/** In inches. A smaller number beside a cabinet says how many. */
export const NARROWEST_CABINET = 9;
/** Cabinets go in steps of three inches. */
export function isCabinetSize(size: number): boolean {
  return size >= NARROWEST_CABINET && size <= 96 && size % 3 === 0;
}

/** No cabinet is lower or shallower: a smaller number after an "x" is a count. */
export const LEAST_SECOND_SIZE = 12;

/** Trim and molding, sold by the piece. */
export const PIECE_FAMILIES: ReadonlySet<string> = new Set("TK LRM TLR SM OCM CM SHOE SBM".split(" "));
export const WALL_FAMILIES: ReadonlySet<string> = new Set("W WDC WBC WEC WEOS WMC WG WEP WDCG DP".split(" "));

/** Unlike `WALL_FAMILIES`, this counts the wall filler too. */
export function isWallFamily(family: string): boolean {
  return WALL_FAMILIES.has(family) || family === "WF";
}

export function rolesOf(family: string): readonly SizeRole[] {
  return ROLES.get(family) ?? USUAL_ROLES;
}

/** A size that the SKU itself states. */
export function ownSize({ family, dims }: Shape, role: SizeRole): string | null {
  return dims[rolesOf(family).indexOf(role)] ?? null;
}

/** Whether an entry is so wide, high or deep. */
export function measures(shape: Shape, role: SizeRole, size: string): boolean {
  return (
    size === (ownSize(shape, role) ?? IMPLIED.get(shape.family)?.[role]) ||
    (isAsDeepAsWide(shape, role) && size === ownSize(shape, "width"))
  );
}

/** Whether that is known. */
export function isMeasured(shape: Shape, role: SizeRole): boolean {
  return ownSize(shape, role) !== null || !!IMPLIED.get(shape.family)?.[role] || isAsDeepAsWide(shape, role);
}

function isAsDeepAsWide({ family }: Shape, role: SizeRole): boolean {
  return role === "depth" && AS_DEEP_AS_WIDE.has(family);
}

export function heightOf(shape: Shape): string | null {
  return ownSize(shape, "height");
}

/** A table whose rows each name several families, with spaces between them. */
export function byFamily<Value>(rows: readonly (readonly [string, Value])[]): ReadonlyMap<string, Value> {
  return new Map(rows.flatMap(([families, value]) => families.split(" ").map(family => [family, value] as const)));
}
