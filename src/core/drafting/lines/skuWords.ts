import type { InventoryItem } from "../../catalog/inventoryItem";
import { skuCore } from "../../catalog/sku";
import { forEachInSteps, Prepared, type Steps } from "../../http/steps";
import { colorsIn } from "../../language/colors";
import { familyWords, KIND_WORDS } from "../../language/familyPhrases";
import { kindName } from "../../language/kindNames";
import { shapeOf } from "../../language/skuShape";
import { hasDigit, wordsOf } from "../../language/words";
import { trimRoleOf } from "../../trim/trimRole";
import { groupedBy } from "../../values/lists";
import { onceForEach } from "../../values/once";
import { wordSet } from "../words/phrases";

export type Items = readonly InventoryItem[];

/** Catalog items that have the same name apart from their sizes. */
export interface Kind {
  /** Words from the items' names in the catalog. */
  readonly own: ReadonlySet<string>;
  /** Name without color, equal for an item in all its colors. */
  readonly family: string;
  /** All words that users may say for this kind of item, including those of its catalog name. */
  readonly all: ReadonlySet<string>;
  /** Sizes by SKU, usually width first. */
  readonly sizes: Map<string, readonly string[]>;
}

/** SKUs and words by which users can name the items of the catalog. */
export interface DraftWords {
  /** SKUs by their spoken form: "b30" leads to "B30_WS" and "B30_NS". */
  readonly spokenSKUs: ReadonlyMap<string, readonly string[]>;
  /** Spoken SKUs and their starts, cut between sizes: "w3624" gives "w3624", "w36" and "w". */
  readonly starts: ReadonlySet<string>;
  /** Group of similar items that each SKU belongs to. */
  readonly kinds: ReadonlyMap<string, Kind>;
  readonly words: ReadonlySet<string>;
}

const MOST = 0.8;
/** Words of catalog names that mean something else in speech: "take it out" doesn't mean a pull-out tray. */
export const UNTELLING = wordSet(
  "cabinet, with, and, out, off, up, pull, open, half, double, light, return, can, set, for, in, tall, top, floor",
);
const LEADING_ZERO = /0(?<=^[a-z]+0)(?=\d)/;

/**
 * SKUs and words by which users can name the items of the catalog. Cached, and prepared in steps, because a catalog may
 * have 50,000 items.
 */
export const draftWords = onceForEach((items: Items) => new Prepared(readingWords(items)));

/** SKU in its spoken form: "B30_WS" gives "b30", "B09_WS" gives "b9". */
export function spokenSKU(sku: string): string {
  return sku
    .toLowerCase()
    .replace(/_[a-z]+$/, "")
    .replace(/[^a-z0-9]/g, "")
    .replace(LEADING_ZERO, "");
}

/** Letters at the start of a SKU, which tell the type of cabinet: "B30_WS" and "B34" give "B". */
export function kindOf(sku: string): string {
  return /^[a-z]*/i.exec(sku)?.[0].toUpperCase() ?? "";
}

function startsOf(sku: string): readonly string[] {
  const [, letters = "", sizes = ""] = /^([a-z]+)(\d*)/.exec(spokenSKU(sku)) ?? [];
  const starts = [letters];
  for (let end = sizes.length; end > 0; end -= 2) starts.push(letters + sizes.slice(0, end));
  return starts;
}

function* readingWords(items: Items): Steps<DraftWords> {
  const counts = new Map<string, number>();
  // Adds words from the SKU, because the name may say no more than "Base Cabinet SB36".
  const nameOf = ({ name, sku }: InventoryItem) => new Set(wordsOf(`${name} ${kindName(sku)}`.toLowerCase()));
  yield* forEachInSteps(items, item => {
    for (const word of nameOf(item)) counts.set(word, (counts.get(word) ?? 0) + 1);
  });
  // Words in most names, such as "shaker", can't tell items apart.
  const tells = (word: string) =>
    word.length > 1 &&
    !hasDigit(word) &&
    !UNTELLING.has(word) &&
    (KIND_WORDS.has(word) || (counts.get(word) ?? 0) < MOST * items.length);
  const kinds = new Map<string, Kind>();
  const byName = new Map<string, Kind>();
  const starts = new Set<string>();
  yield* forEachInSteps(items, item => {
    const shape = shapeOf(skuCore(item.sku));
    const own = [...nameOf(item)].filter(tells);
    const name = [shape.family, ...own].join(" ");
    const role = trimRoleOf(item.sku);
    // "The lowers" may include their toe kick, but not the crown of the uppers.
    const isOnTop = role === "crown" || role === "light-rail";
    const isFamilyWord = (word: string) => tells(word) && !(isOnTop && word === "base");
    const all = () => new Set([...own, ...[...familyWords(shape)].filter(isFamilyWord), ...(role ? ["trim"] : [])]);
    const family = () => [shape.family, ...own.filter(word => colorsIn(word).length === 0)].join(" ");
    const kind = byName.get(name) ?? { own: new Set(own), family: family(), all: all(), sizes: new Map() };
    byName.set(name, kind);
    kind.sizes.set(item.sku, shape.dims);
    kinds.set(item.sku, kind);
    for (const start of startsOf(item.sku)) starts.add(start);
  });
  const words = new Set([...byName.values()].flatMap(({ all }) => [...all]));
  const skus = items.map(({ sku }) => sku);
  return { spokenSKUs: groupedBy(skus, spokenSKU), starts, kinds, words };
}
