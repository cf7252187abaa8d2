import type { RunningClaim } from "../claim/runningClaims";
import { ReviewItem } from "../review/reviewItem";
import { SquareSale } from "../sale/squareSale";
import type { HoldEnd } from "./holdEnd";
import { SquareHold } from "./squareHold";
import { SquareHolds } from "./squareHolds";

interface Read {
  /** Sequence number of the request that loaded the list. Shows whether the list is too old to contain a change. */
  readonly began: number;
}

/** Newly loaded rows from the list of Square sales, or from the list of transactions that staff must check by hand. */
export type RowsRead = Read & {
  /** True if the newly loaded rows replace the old list. False if they are its next page. */
  readonly isWhole: boolean;
  /**
   * True if the complete list was loaded. A sale that is missing has already been recorded as a payment or checked by
   * staff.
   */
  readonly isComplete: boolean;
} & (
    | { readonly list: "sales"; readonly rows: readonly SquareSale[] }
    | { readonly list: "review"; readonly rows: readonly ReviewItem[] }
  );

/** Newly loaded Square sales, transactions that staff must check by hand, or sales that are being recorded as payments. */
export type ListRead = RowsRead | (Read & { readonly list: "claims"; readonly rows: readonly RunningClaim[] });

/** Updates the unfinished requests with the outcome of one of them. `place` is the sequence number of the outcome. */
export function heldAfter(
  holds: SquareHolds,
  hold: SquareHold,
  { next, toast, keepsOperations }: HoldEnd,
  place: number,
  now: number,
): SquareHolds {
  if (holds.byKey.get(hold.key) !== hold) return holds;
  const state = next === "unsent" ? hold.before : next;
  const seen = {
    ...holds,
    operations: holds.operations || keepsOperations === true,
    legacy: holds.legacy || keepsOperations === false,
  };
  if (state === null || state === "over") {
    const others = SquareHolds.without(seen, hold.key);
    // Resolving a stopped claim in the review queue also ends the original claim of the sale.
    return toast !== null && hold.subject ? SquareHolds.without(others, hold.subject) : others;
  }
  return SquareHolds.with(seen, {
    ...hold,
    state,
    before: null,
    endedAt: place,
    request: keepsOperations === false ? null : hold.request,
    ...(hold.state === "sending" ? { timesAsked: 0 } : { timesAsked: hold.timesAsked + 1, askedAt: now }),
  });
}

/** Removes the requests that a newly loaded list shows as done. */
export function heldAfterRead(holds: SquareHolds, read: ListRead): SquareHolds {
  let next = holds;
  for (const hold of holds.byKey.values()) {
    if (hold.endedAt >= read.began) continue;
    const held = afterAnyRead(hold, read);
    if (held !== hold) next = held ? SquareHolds.with(next, held) : SquareHolds.without(next, hold.key);
  }
  return next;
}

function afterAnyRead(hold: SquareHold, read: ListRead): SquareHold | null {
  if (read.list === "claims") {
    const isOver = SquareHold.hasStopped(hold) && !read.rows.some(({ saleID }) => saleID === SquareHold.sale(hold));
    return isOver ? null : hold;
  }
  return SquareHold.awaitsList(hold) ? afterRead(hold, read) : isGone(hold, read) ? null : hold;
}

function afterRead(hold: SquareHold, read: RowsRead): SquareHold | null {
  const isDone =
    isGone(hold, read) || (read.list === "sales" ? salesShow(hold, read.rows) : reviewShows(hold, read.rows));
  if (isDone && hold.action !== "undo_claim") return null;
  if (isDone && hold.undoneIn === read.list) return hold;
  if (isDone) return hold.undoneIn ? null : { ...hold, undoneIn: read.list };
  return isItsList(hold, read) && read.isWhole && !hold.isSeenAsBefore ? { ...hold, isSeenAsBefore: true } : hold;
}

/**
 * True if a request is done, because its row is missing from the newly loaded list. False while the service may still
 * be working on the request.
 */
function isGone(hold: SquareHold, read: RowsRead): boolean {
  const isOver = hold.state === "unconfirmed" || (hold.request !== null && SquareHold.canClear(hold));
  return isOver && isItsList(hold, read) && read.isComplete && !read.rows.some(({ id }) => id === hold.key);
}

function isItsList({ action }: SquareHold, { list }: RowsRead): boolean {
  return (action === null) === (list === "sales");
}

function salesShow({ key, action, subject }: SquareHold, sales: readonly SquareSale[]): boolean {
  if (action === null) return sales.some(sale => sale.id === key && (sale.state === "claimed" || isInReview(sale)));
  if (action !== "undo_claim" || subject === null) return false;
  return sales.some(
    sale => SquareSale.hasPayment(sale, subject) && sale.state === "unclaimed" && SquareSale.isOpen(sale),
  );
}

/** True if staff must check the sale by hand. False while the sale is being recorded as a payment. */
function isInReview({ state, review }: SquareSale): boolean {
  return review !== null && state !== "claiming";
}

function reviewShows({ key, action }: SquareHold, items: readonly ReviewItem[]): boolean {
  const item = items.find(({ id }) => id === key);
  if (!item) return false;
  if (!ReviewItem.isOpen(item)) return true;
  if (item.subject?.kind !== "payment") return false;
  const { state } = item.subject;
  return action === "settle_claim" ? state === "manual" : isClaim(action) && state === "claimed";
}

function isClaim(action: SquareHold["action"]): boolean {
  return action === "finish_claim" || action === "claim";
}
