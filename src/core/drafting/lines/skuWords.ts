import type { InventoryItem } from "../../catalog/inventoryItem";
import { skuCore } from "../../catalog/sku";
import { forEachInSteps, Prepared, type Steps } from "../../http/steps";
import { colorsIn } from "../../language/colors";
import { familyWords, KIND_WORDS } from "../../language/familyPhrases";
import { kindName } from "../../language/kindNames";
import { shapeOf } from "../../language/skuShape";
import { hasDigit, wordsOf } from "../../language/words";
import { groupedBy } from "../../values/lists";
import { onceForEach } from "../../values/once";
import { wordSet } from "../words/phrases";

export type Items = readonly InventoryItem[];

/** Items that are called the same, but for their sizes. */
export interface Kind {
  /** All that the catalog calls them. */
  readonly own: ReadonlySet<string>;
  /** The same for each colour. */
  readonly family: string;
  /** With what else people call them. */
  readonly all: ReadonlySet<string>;
  /** Of each item. */
  readonly sizes: Map<string, readonly string[]>;
}

/** What a catalog calls its items. */
export interface DraftWords {
  /** The SKUs by how they are spoken. */
  readonly spokenSKUs: ReadonlyMap<string, readonly string[]>;
  /** By SKU. */
  readonly kinds: ReadonlyMap<string, Kind>;
  /** All words that name a kind. */
  readonly words: ReadonlySet<string>;
}

const MOST = 0.8;
/** In names they stand for something else than in talk: "take it out" is about no pull-out tray. */
export const UNTELLING = wordSet(
  "cabinet, with, and, out, off, up, pull, open, half, double, light, return, can, set, for, in, tall, top, floor",
);
const LEADING_ZERO = /0(?<=^[a-z]+0)(?=\d)/;

/** Kept, and made in steps, since a catalog may have 50,000 items. */
export const draftWords = onceForEach((items: Items) => new Prepared(readingWords(items)));

/** A SKU in the form in which it is spoken: "B30_WS" is "b30", "B09_WS" is "b9". */
export function spokenSKU(sku: string): string {
  return sku
    .toLowerCase()
    .replace(/_[a-z]+$/, "")
    .replace(/[^a-z0-9]/g, "")
    .replace(LEADING_ZERO, "");
}

/** "B30_WS" and "B34" are both a "B". */
export function kindOf(sku: string): string {
  return /^[a-z]*/i.exec(sku)?.[0].toUpperCase() ?? "";
}

function* readingWords(items: Items): Steps<DraftWords> {
  const counts = new Map<string, number>();
  // Its name may say no more than "Base Cabinet SB36".
  const nameOf = ({ name, sku }: InventoryItem) => new Set(wordsOf(`${name} ${kindName(sku)}`.toLowerCase()));
  yield* forEachInSteps(items, item => {
    for (const word of nameOf(item)) counts.set(word, (counts.get(word) ?? 0) + 1);
  });
  // What every item is called tells nothing: "shaker".
  const tells = (word: string) =>
    word.length > 1 &&
    !hasDigit(word) &&
    !UNTELLING.has(word) &&
    (KIND_WORDS.has(word) || (counts.get(word) ?? 0) < MOST * items.length);
  const kinds = new Map<string, Kind>();
  const byName = new Map<string, Kind>();
  yield* forEachInSteps(items, item => {
    const shape = shapeOf(skuCore(item.sku));
    const own = [...nameOf(item)].filter(tells);
    const name = [shape.family, ...own].join(" ");
    const all = () => new Set([...own, ...[...familyWords(shape)].filter(tells)]);
    const family = () => [shape.family, ...own.filter(word => colorsIn(word).length === 0)].join(" ");
    const kind = byName.get(name) ?? { own: new Set(own), family: family(), all: all(), sizes: new Map() };
    byName.set(name, kind);
    kind.sizes.set(item.sku, shape.dims);
    kinds.set(item.sku, kind);
  });
  const words = new Set([...byName.values()].flatMap(({ all }) => [...all]));
  return {
    spokenSKUs: groupedBy(
      items.map(({ sku }) => sku),
      spokenSKU,
    ),
    kinds,
    words,
  };
}
