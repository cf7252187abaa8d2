import { hasKnownSize, hasSize, ownSize, PIECE_FAMILIES, rolesOf, type SizeRole } from "../../language/families";
import type { CatalogGroup } from "../catalog/listCatalog";
import type { Groups } from "./candidates";
import type { StatedDimension } from "./statedSizes";

/** How well sizes fit an item: 0 is best, null means not at all. Compared as text, so without extra zeros. */
type Fit = 0 | 1 | 2 | null;

const IMPLIED_ROLES: readonly SizeRole[] = ["depth", "height"];

/** Items that fit best. Empty if none fits. */
export function bestFitting(pool: Groups, fitOf: (group: CatalogGroup) => Fit): Groups {
  const byFit: [CatalogGroup[], CatalogGroup[], CatalogGroup[]] = [[], [], []];
  let core: string | null = null;
  let fit: Fit = null;
  for (const group of pool) {
    // The same cabinet in other product lines comes next, and fits equally well.
    if (group.core !== core) fit = fitOf(group);
    core = group.core;
    if (fit !== null) byFit[fit].push(group);
  }
  return byFit.find(groups => groups.length > 0) ?? [];
}

/** Rates how well the sizes in a code fit an item, from 0 (best) to 2. Null if a size differs from the item's. */
export function dimsFit(sizes: readonly string[], group: CatalogGroup): Fit {
  const { family, dims } = group;
  // The size of crown molding is its profile, which a length doesn't tell.
  if (sizes.length === 1 && isPieceLength(sizes[0], family)) return family === "CM" ? 1 : 0;
  if (dims.length === 0) return 2;
  const isUsual = (size: string) =>
    IMPLIED_ROLES.some(role => ownSize(group, role) === null && hasSize(group, role, size));
  if (sizes.some((size, place) => size !== dims[place] && (place < dims.length || !isUsual(size)))) return null;
  return sizes.length >= dims.length ? 0 : 1;
}

/** Rates how well the sizes in a description fit an item. 0 is best. Null means that they don't fit. */
export function describedFit(dims: readonly StatedDimension[], group: CatalogGroup): Fit {
  if (!dims.every(size => mayFit(size, group))) return null;
  return dims.some(size => size.role === null) ? looseFit(dims, group) : 0;
}

/**
 * True if an item may have this size. This quick check rules out most items, before `looseFit` compares all sizes of a
 * description.
 */
function mayFit({ role, value }: StatedDimension, group: CatalogGroup): boolean {
  if (role === "length") return PIECE_FAMILIES.has(group.family);
  if (role !== null) return hasSize(group, role, value);
  const isImplied = IMPLIED_ROLES.some(each => hasSize(group, each, value));
  return isImplied || group.dims.includes(value) || isPieceLength(value, group.family);
}

function looseFit(dims: readonly StatedDimension[], group: CatalogGroup): Fit {
  const isUnclaimed = (role: SizeRole) => role === "length" || !dims.some(size => size.role === role);
  const roles = [...new Set([...rolesOf(group.family), ...IMPLIED_ROLES])];
  let open = roles.filter(role => isUnclaimed(role) && hasKnownSize(group, role));
  let isInOrder = true;
  for (const { value, role: statedRole } of dims) {
    if (statedRole !== null || isPieceLength(value, group.family)) continue;
    const role = open.find(each => hasSize(group, each, value));
    if (!role || (open.includes("width") && !maySayAlone(role, group))) return null;
    isInOrder &&= role === open[0];
    open = open.filter(each => each !== role);
  }
  return isInOrder ? 0 : 1;
}

/**
 * True if this size can identify an item. A height or depth can't if the SKU omits it, because many items have the same
 * standard size.
 */
function maySayAlone(role: SizeRole, group: CatalogGroup): boolean {
  return role === "width" || (role !== "other" && ownSize(group, role) !== null);
}

/** True for 8 feet or 96 inches, the length in which trim is sold. */
function isPieceLength(size: string | undefined, family: string): boolean {
  return (size === "8" || size === "96") && PIECE_FAMILIES.has(family);
}
