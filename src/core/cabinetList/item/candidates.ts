import { DUPLICATE_SKU_NOTE } from "../../catalog/itemVersions";
import { heightOf, WALL_FAMILIES } from "../../language/families";
import { theOnly } from "../../values/lists";
import type { CatalogGroup } from "../catalog/listCatalog";
import type { Note } from "../doubt";
import { type ListContext, type ListReading, listReading } from "./listReading";

export type Groups = readonly CatalogGroup[];

export const LINES_NOTE = [
  "This item is in several product lines.",
  "Pick one, or choose the product line above.",
] as const;

/** Heights of wall cabinets in inches, best-selling first. */
const USUAL_WALL_HEIGHTS = ["36", "30", "42"];
const HAND = /^(?:left|lh?|right|rh?)$/;

/** Narrows down the items that fit a code or description, and sorts the likeliest first. */
export function shortlist(fits: Groups, words: readonly string[], depthStated: boolean, context: ListContext): Groups {
  const inLine = preferLine(fits, context.productLine);
  return rank(standardDepth(handed(inLine, words), depthStated), context);
}

/** Returns a single item as a likely match. If there are several, the user has to choose. */
export function likelyOrChoice(groups: Groups, notes: { readonly [Found in "one" | "several"]: Note }): ListReading {
  if (groups.length === 1) return listReading("likely", groups, ...notes.one);
  return listReading("choose", groups, ...(sameItemNote(groups) ?? notes.several));
}

/** Explains why the user has to choose between items that are the same cabinet. Null if there is no such choice. */
export function sameItemNote(groups: Groups): Note | null {
  const [keys, lines] = [new Set(groups.map(({ key }) => key)), new Set(groups.map(({ line }) => line))];
  if (groups.length < 2 || keys.size > 1) return null;
  return lines.size > 1 ? LINES_NOTE : DUPLICATE_SKU_NOTE;
}

/** Keeps only items of this product line, and items that belong to none. If there are no such items, keeps all. */
export function preferLine(groups: Groups, line: string | null): Groups {
  return line ? preferring(groups, group => group.line === line || group.line === "") : groups;
}

/** Removes extra-deep wall cabinets, unless the customer gave a depth or no other cabinets fit. */
export function standardDepth(groups: Groups, depthStated: boolean): Groups {
  return depthStated ? groups : preferring(groups, ({ dims, family }) => dims.length < 3 || !WALL_FAMILIES.has(family));
}

/** Asks about a wall cabinet that the catalog has only in extra depth. The customer may prefer another size. */
export function askingIfDeep(reading: ListReading): ListReading {
  const [{ family, core, dims } = {}] = reading.candidates;
  if (reading.status !== "likely" || family !== "W" || dims?.length !== 3) return reading;
  return { ...reading, status: "choose", notes: [[`The catalog has this size only ${dims[2]}" deep: ${core}.`]] };
}

/** Items that pass the test, or all items if none does. */
function preferring(groups: Groups, test: (group: CatalogGroup) => boolean): Groups {
  const preferred = groups.filter(test);
  return preferred.length > 0 ? preferred : groups;
}

/** Keeps only the left or only the right versions of a cabinet if the text asks for one side. */
function handed(groups: Groups, words: readonly string[]): Groups {
  const hand = theOnly([...new Set(words.filter(word => HAND.test(word)).map(word => word.charAt(0)))]);
  return hand ? preferring(groups, ({ tail }) => tail.toLowerCase() === hand) : groups;
}

/** Sorts candidates for display: the list's product line first, then the usual sizes. */
export function rank(groups: Groups, { productLine, likelyLine }: ListContext): Groups {
  const line = productLine ?? likelyLine;
  return [...groups].sort(
    (left, right) =>
      Number(right.line === line) - Number(left.line === line) ||
      wallHeightRank(left) - wallHeightRank(right) ||
      Number(isUsualCrown(right)) - Number(isUsualCrown(left)) ||
      left.order - right.order,
  );
}

function wallHeightRank(group: CatalogGroup): number {
  if (!WALL_FAMILIES.has(group.family)) return 0;
  const height = heightOf(group) ?? "0";
  const usual = USUAL_WALL_HEIGHTS.indexOf(height);
  return usual >= 0 ? usual : USUAL_WALL_HEIGHTS.length + Number(height);
}

function isUsualCrown({ family, dims }: CatalogGroup): boolean {
  return family === "CM" && dims[0] === "4";
}
