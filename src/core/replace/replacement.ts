import type { InventoryItem } from "../catalog/inventoryItem";
import { Draft, type QuoteDraft } from "../quote/quoteDraft";
import { type Addition, lineLabel } from "../quote/quoteLine";
import { Format } from "../values/format";
import { theOnly } from "../values/lists";

export interface Replacement {
  /** The lines that go. */
  readonly lineIDs: readonly string[];
  /** What comes instead. */
  readonly additions: readonly Addition[];
}

/**
 * The new lines stand where the first one that goes has stood. An item whose line stays is added to that, as it would
 * be by hand. One whose line goes gets a new line with the same ID, and nothing else of the old one. Null when none of
 * the lines is on the quote, or nothing comes instead.
 */
export function replacingLines(
  draft: QuoteDraft,
  { lineIDs, additions }: Replacement,
  booksItemID: (item: InventoryItem) => string | null,
): QuoteDraft | null {
  const place = draft.lines.findIndex(line => lineIDs.includes(line.sourceItemID));
  if (place < 0 || additions.length === 0) return null;
  const without = lineIDs.reduce(Draft.removeLine, draft);
  const { lines } = additions.reduce(
    (each, { item, quantity }) => Draft.add(each, item, booksItemID(item), quantity),
    without,
  );
  const [staying, added] = [lines.slice(0, without.lines.length), lines.slice(without.lines.length)];
  return { ...draft, lines: staying.toSpliced(place, 0, ...added) };
}

/** "Replaced B36 with 2 items", of the draft as it was before. */
export function replacementTitle({ lines }: QuoteDraft, { lineIDs, additions }: Replacement): string {
  const going = lines.filter(line => lineIDs.includes(line.sourceItemID));
  const [line, addition] = [theOnly(going), theOnly(additions)];
  const coming = addition ? lineLabel(addition.item) : Format.counted(additions.length, "item");
  return `Replaced ${line ? lineLabel(line) : Format.counted(going.length, "line")} with ${coming}`;
}
