import { skuShape } from "../language/skuShape";

/** Kinds of trim in display order. The service uses the same names. */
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
/**
 * Quickly recognizes most SKUs that aren't trim by their first letter, because parsing 50,000 SKUs would delay the
 * sheet.
 */
const OTHER_INITIAL = new RegExp(`^(?![${INITIALS}])[A-Z]`);

export function isTrimRole(value: unknown): value is TrimRole {
  return TRIM_ROLES.some(role => role === value);
}

export function trimRoleName(role: TrimRole): string {
  return NAMES[role];
}

/** Kind of trim that a SKU stands for, such as toe kick. Null if the SKU isn't trim. */
export function trimRoleOf(sku: string): TrimRole | null {
  return OTHER_INITIAL.test(sku) ? null : (TRIM_FAMILIES.get(skuShape(sku).family) ?? null);
}
