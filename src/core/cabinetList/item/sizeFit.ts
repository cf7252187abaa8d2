import { isMeasured, measures, ownSize, PIECE_FAMILIES, rolesOf, type SizeRole } from "../../language/families";
import type { CatalogGroup } from "../catalog/listCatalog";
import type { Groups } from "./candidates";
import type { StatedDimension } from "./statedSizes";

/** How well sizes fit an entry: 0 is best, and null is not at all. Sizes are cleaned numbers, so their texts compare. */
type Fit = 0 | 1 | 2 | null;

const IMPLIED_ROLES: readonly SizeRole[] = ["depth", "height"];

/** The entries that fit, and no other fits better. */
export function bestFitting(pool: Groups, fitOf: (group: CatalogGroup) => Fit): Groups {
  const byFit: [CatalogGroup[], CatalogGroup[], CatalogGroup[]] = [[], [], []];
  let core: string | null = null;
  let fit: Fit = null;
  for (const group of pool) {
    // A cabinet's product lines follow each other, and fit alike.
    if (group.core !== core) fit = fitOf(group);
    core = group.core;
    if (fit !== null) byFit[fit].push(group);
  }
  return byFit.find(groups => groups.length > 0) ?? [];
}

/**
 * The sizes of a code are all of the entry's (0) or their beginning (1), or the entry has none (2). After its own may come the
 * height and depth that it has anyway: "b30x34.5x24", "w30x36x12".
 */
export function dimsFit(sizes: readonly string[], group: CatalogGroup): Fit {
  const { family, dims } = group;
  // Crown molding is sized by its profile, and a length names none.
  if (sizes.length === 1 && isPieceLength(sizes[0], family)) return family === "CM" ? 1 : 0;
  if (dims.length === 0) return 2;
  const isUsual = (size: string) =>
    IMPLIED_ROLES.some(role => ownSize(group, role) === null && measures(group, role, size));
  if (sizes.some((size, place) => size !== dims[place] && (place < dims.length || !isUsual(size)))) return null;
  return sizes.length >= dims.length ? 0 : 1;
}

/** The sizes of a description are the entry's, and its loose numbers stand in the SKU's order (0) or in another (1). */
export function describedFit(dims: readonly StatedDimension[], group: CatalogGroup): Fit {
  if (!dims.every(size => mayFit(size, group))) return null;
  return dims.some(size => size.role === null) ? looseFit(dims, group) : 0;
}

/** Each size by itself, which is quick, and rules out nearly all of a family. */
function mayFit({ role, value }: StatedDimension, group: CatalogGroup): boolean {
  if (role === "length") return PIECE_FAMILIES.has(group.family);
  if (role !== null) return measures(group, role, value);
  const isImplied = IMPLIED_ROLES.some(each => measures(group, each, value));
  return isImplied || group.dims.includes(value) || isPieceLength(value, group.family);
}

function looseFit(dims: readonly StatedDimension[], group: CatalogGroup): Fit {
  const isUnclaimed = (role: SizeRole) => role === "length" || !dims.some(size => size.role === role);
  const roles = [...new Set([...rolesOf(group.family), ...IMPLIED_ROLES])];
  let open = roles.filter(role => isUnclaimed(role) && isMeasured(group, role));
  let isInOrder = true;
  for (const { value, role: statedRole } of dims) {
    if (statedRole !== null || isPieceLength(value, group.family)) continue;
    const role = open.find(each => measures(group, each, value));
    if (!role || (open.includes("width") && !maySayAlone(role, group))) return null;
    isInOrder &&= role === open[0];
    open = open.filter(each => each !== role);
  }
  return isInOrder ? 0 : 1;
}

/**
 * Whether a size can stand without a width. Every base is 24 deep, but "farm sink 24" asks for a width: it must not pass for
 * the one farm sink, which is 36 wide.
 */
function maySayAlone(role: SizeRole, group: CatalogGroup): boolean {
  return role === "width" || (role !== "other" && ownSize(group, role) !== null);
}

/** Trim comes in pieces of eight feet, which people give in feet or in inches. */
function isPieceLength(size: string | undefined, family: string): boolean {
  return (size === "8" || size === "96") && PIECE_FAMILIES.has(family);
}
