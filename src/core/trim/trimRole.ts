import { skuShape } from "../language/skuShape";

/** The kinds of trim, in the order in which they are listed. The service knows them by the same words. */
export const TRIM_ROLES = ["toe-kick", "crown", "light-rail", "shoe", "base", "corner", "scribe"] as const;
export type TrimRole = (typeof TRIM_ROLES)[number];

export type ByRole<Value> = { readonly [Role in TrimRole]: Value };

const NAMES: ByRole<string> = {
  "toe-kick": "Toe kick",
  crown: "Crown",
  "light-rail": "Light rail",
  shoe: "Shoe",
  base: "Base molding",
  corner: "Outside corners",
  scribe: "Scribe",
};

const TRIM_FAMILIES: ReadonlyMap<string, TrimRole> = new Map([
  ["TK", "toe-kick"],
  ["CM", "crown"],
  ["LRM", "light-rail"],
  ["TLR", "light-rail"],
  ["SHOE", "shoe"],
  ["SBM", "base"],
  ["OCM", "corner"],
  ["SM", "scribe"],
]);
const INITIALS = [...TRIM_FAMILIES.keys()].map(family => family.charAt(0)).join("");
/** Most SKUs show by their first letter that they are no trim. Reading 50,000 shapes would hold up the sheet. */
const OTHER_INITIAL = new RegExp(`^(?![${INITIALS}])[A-Z]`);

export function isTrimRole(value: unknown): value is TrimRole {
  return TRIM_ROLES.some(role => role === value);
}

export function trimRoleName(role: TrimRole): string {
  return NAMES[role];
}

/** Null for a SKU that is no trim. */
export function trimRoleOf(sku: string): TrimRole | null {
  return OTHER_INITIAL.test(sku) ? null : (TRIM_FAMILIES.get(skuShape(sku).family) ?? null);
}
