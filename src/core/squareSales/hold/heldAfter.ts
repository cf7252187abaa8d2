import type { RunningClaim } from "../claim/runningClaims";
import { ReviewItem } from "../review/reviewItem";
import { SquareSale } from "../sale/squareSale";
import type { HoldEnd } from "./holdEnd";
import { SquareHold } from "./squareHold";
import { SquareHolds } from "./squareHolds";

interface Read {
  /** A place like `SquareHold.endedAt`. */
  readonly began: number;
}

/** The rows that one request has brought. */
export type RowsRead = Read & {
  /** It began with the first page. */
  readonly isWhole: boolean;
  /** Of all that waits, so that what isn't there waits no more. */
  readonly isComplete: boolean;
} & (
    | { readonly list: "sales"; readonly rows: readonly SquareSale[] }
    | { readonly list: "review"; readonly rows: readonly ReviewItem[] }
  );

/** Or all claims that run or have stopped. */
export type ListRead = RowsRead | (Read & { readonly list: "claims"; readonly rows: readonly RunningClaim[] });

/**
 * `hold` is the very record that was sent, or asked about. If it has changed since then, this is about the past, and the
 * same holds come back. `place` is a new one.
 */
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
    // Whoever has ended a stopped claim in the review queue has ended the one that was made here.
    return toast !== null && hold.subject ? SquareHolds.without(others, hold.subject) : others;
  }
  return SquareHolds.with(seen, {
    ...hold,
    ...{ state, before: null, endedAt: place },
    request: keepsOperations === false ? null : hold.request,
    ...(hold.state === "sending" ? { timesAsked: 0 } : { timesAsked: hold.timesAsked + 1, askedAt: now }),
  });
}

/** Lets go of what a list shows as done. */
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

/** Its sale or its item waits no more, so somebody has dealt with it. One that the service can still tell of is asked about. */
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

/** Its claim has ended there, unless it is still being made. */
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
