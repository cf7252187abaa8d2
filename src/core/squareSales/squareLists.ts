import type { RowsRead } from "./hold/heldAfter";
import type { RowNews } from "./hold/holdEnd";
import { ReviewItem } from "./review/reviewItem";
import { SquareSale } from "./sale/squareSale";
import { ShownList } from "./shownList";
import type { SquareTab } from "./squareSalesView";

export interface SquareLists {
  readonly sales: ShownList<SquareSale>;
  readonly review: ShownList<ReviewItem>;
  /**
   * True if the list `review` shows the Square transactions that staff have already checked by hand. False if it shows
   * those still to check.
   */
  readonly showsResolved: boolean;
}

const NONE: SquareLists = { sales: ShownList.none, review: ShownList.none, showsResolved: false };

export const SquareLists = {
  none: NONE,

  /** Adds newly loaded rows. `next` is the cursor for the following page, or null. */
  withRead(lists: SquareLists, read: RowsRead, next: string | null): SquareLists {
    const add = read.isWhole ? ShownList.withPage : ShownList.withMore;
    return read.list === "sales"
      ? { ...lists, sales: add(lists.sales, { rows: read.rows, next }, read.began) }
      : { ...lists, review: add(lists.review, { rows: read.rows, next }, read.began) };
  },

  /** Returns all loaded rows of a list as if they had been loaded in one request. */
  wholeRead(lists: SquareLists, list: SquareTab): RowsRead {
    const whole = { began: lists[list].began, isWhole: true, isComplete: lists[list].next === null };
    return list === "sales" ? { ...whole, list, rows: lists.sales.rows } : { ...whole, list, rows: lists.review.rows };
  },

  /** Updates the rows that a request to the service has changed. `place` is the sequence number of the change. */
  withNews: (lists: SquareLists, news: readonly RowNews[], place: number): SquareLists =>
    news.reduce((shown, each) => withRow(shown, each, place), lists),
};

function withRow(lists: SquareLists, news: RowNews, place: number): SquareLists {
  if (news.list === "sales") {
    const sale = news.row && !SquareSale.isSettled(news.row) ? news.row : null;
    return { ...lists, sales: ShownList.withWritten(lists.sales, news.id, sale, place) };
  }
  const item = news.row && ReviewItem.isOpen(news.row) !== lists.showsResolved ? news.row : null;
  return { ...lists, review: ShownList.withWritten(lists.review, news.id, item, place) };
}
