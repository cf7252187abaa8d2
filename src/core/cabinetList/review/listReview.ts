import { type InventoryItem, itemIsActive } from "../../catalog/inventoryItem";
import type { Addition } from "../../quote/quoteLine";
import { Decimal } from "../../values/decimal";
import { withID } from "../../values/lists";
import { trim } from "../../values/text";
import { chosen } from "../catalog/itemVersions";
import type { MatchOptions } from "../catalog/listDefaults";
import { type ListMatch, matchCabinetList } from "../matchCabinetList";
import { type PastedRow, pastedRows } from "../rows/listRows";
import { type Assembly, type LineAnswer, type ListReviewRow, ReviewRow } from "./reviewRow";

/** A matched list until it is added. A row is named by its place. */
export interface CabinetListReview extends Assembly {
  readonly text: string;
  readonly match: ListMatch;
  /** One for each line of the match. */
  readonly rows: readonly ListReviewRow[];
  /** How many rows it has had, so that each new one gets an ID of its own. */
  readonly rowsMade: number;
  /** By the number of their first line. */
  readonly pasted: ReadonlyMap<number, LinkedRow>;
}

interface LinkedRow extends PastedRow {
  readonly next: PastedRow | null;
}

/** Null: there is no such item any more. */
export type MovePick = (pick: InventoryItem) => InventoryItem | null;

/** The four counts add up to the number of rows. */
export interface ListEstimate {
  readonly subtotal: Decimal;
  readonly priced: number;
  readonly unpriced: number;
  /** Included, but without an item. */
  readonly unresolved: number;
  readonly excluded: number;
}

/** A change of a row that isn't there gives the same review. */
export const ListReview = {
  of(text: string, items: readonly InventoryItem[], options: MatchOptions, rowsBefore = 0): CabinetListReview {
    const match = matchCabinetList(text, items, options);
    const rows = match.lines.map((line, place) => ReviewRow.of(line, rowsBefore + place));
    const rowsMade = rowsBefore + rows.length;
    return { text, items, match, assembled: match.assembled, rows, rowsMade, pasted: linkedRows(text) };
  },

  /** Any active item of the catalog. A row that is left out stays so. */
  choose(review: CabinetListReview, index: number, itemID: string): CabinetListReview {
    const pick = pickOf(itemID, review.items);
    return pick ? ListReview.change(review, index, { pick, answer: null }) : review;
  },

  change(review: CabinetListReview, index: number, changes: Partial<ListReviewRow>): CabinetListReview {
    const row = review.rows[index];
    return row ? { ...review, rows: review.rows.with(index, { ...row, ...changes }) } : review;
  },

  /** The first row that somebody has begun to split, and not just looked at. */
  halfSplit(review: CabinetListReview): ListReviewRow | null {
    const isBegun = ({ split }: ListReviewRow, index: number) =>
      split !== null && trim(split) !== "" && split !== ListReview.pastedRow(review, index)?.text;
    return review.rows.find(isBegun) ?? null;
  },

  /** Somebody has settled something in it that another match of the text wouldn't bring back. */
  isSettled(review: CabinetListReview): boolean {
    const isTouched = ({ included, typedQuantity, pick, answer }: ListReviewRow) =>
      !included || typedQuantity !== null || pick !== null || answer !== null;
    return review.assembled !== review.match.assembled || review.rows.some(isTouched) || !!ListReview.halfSplit(review);
  },

  /**
   * What the AI says about rows, by their places. The person may have picked an item for one meanwhile, and the catalog may
   * have changed: that counts for more.
   */
  answer(review: CabinetListReview, answers: ReadonlyMap<number, LineAnswer>): CabinetListReview {
    const answered = (row: ListReviewRow, index: number): ListReviewRow => {
      const found = answers.get(index);
      const answer = found && movingAnswer(found, item => pickOf(item.id, review.items));
      if (!answer || (row.pick && row.pick !== "lost")) return row;
      return ReviewRow.withLine({ ...row, pick: null, answer }, row.line);
    };
    return { ...review, rows: review.rows.map(answered) };
  },

  /** The one that the row was read from. */
  pastedRow({ rows, pasted }: CabinetListReview, index: number): LinkedRow | null {
    const row = rows[index];
    return (row && pasted.get(row.line.row)) ?? null;
  },

  /** One for each included row that has an item, also where two have the same. */
  additions(review: CabinetListReview): readonly Addition[] {
    return review.rows.flatMap(row => {
      const item = row.included && ReviewRow.quoted(row, review);
      return item ? [{ item, quantity: ReviewRow.quantity(row) }] : [];
    });
  },

  estimate(review: CabinetListReview): ListEstimate {
    const included = review.rows.filter(row => row.included);
    const resolved = included.filter(row => ReviewRow.quoted(row, review));
    const totals = resolved.flatMap(row => ReviewRow.lineTotal(row, review) ?? []);
    return {
      subtotal: Decimal.sum(totals),
      priced: totals.length,
      unpriced: resolved.length - totals.length,
      unresolved: included.length - resolved.length,
      excluded: review.rows.length - included.length,
    };
  },
};

/** No line of a list is dropped unless somebody has left it out. */
export function isReadyToAdd({ priced, unpriced, unresolved }: ListEstimate): boolean {
  return unresolved === 0 && priced + unpriced > 0;
}

export function pickOf(itemID: string, items: readonly InventoryItem[]): InventoryItem | null {
  const item = withID(items, itemID);
  return item && itemIsActive(item) ? chosen(item, items) : null;
}

/** The AI can be asked again about a line whose suggestion is gone. */
export function movingAnswer(answer: LineAnswer, move: MovePick): LineAnswer | null {
  const item = answer.item && move(answer.item);
  return answer.item && !item ? null : { ...answer, item };
}

function linkedRows(text: string): ReadonlyMap<number, LinkedRow> {
  const rows = pastedRows(text);
  return new Map(rows.map((row, place) => [row.row, { ...row, next: rows[place + 1] ?? null }]));
}
