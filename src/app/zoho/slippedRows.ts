import { checkCancellation } from "../../core/http/http";
import { forEachInSteps, type Steps } from "../../core/http/steps";
import { PAGE_SIZE, passes } from "../../core/zoho/pagedList";
import { ZohoRequestsLimited } from "../../core/zoho/zohoLimits";
import { inTurns } from "../http/inTurns";

/** More have gone on purpose. */
const MOST_ROWS = 10;

interface Row {
  readonly id: string;
}

/**
 * Whatever is deleted or renamed while a long list is read moves others to a page that has been read already. Gives those of
 * the list `before` that are still in Zoho. `read` gives null for one that doesn't belong to the list any more.
 */
export async function slippedRows<Each extends Row>(
  before: readonly Each[],
  listed: readonly Row[],
  read: (row: Each) => Promise<Each | null>,
  signal: AbortSignal,
): Promise<readonly Each[]> {
  const missing = await inTurns(rowsWithout(before, listed), signal);
  if (listed.length < PAGE_SIZE || missing.length > MOST_ROWS) return [];
  const found: Each[] = [];
  for (const row of missing) {
    const now = await read(row).catch(error => (saysNothing(error) ? row : null));
    checkCancellation(signal);
    if (now) found.push(now);
  }
  return found;
}

function* rowsWithout<Each extends Row>(rows: readonly Each[], others: readonly Row[]): Steps<readonly Each[]> {
  const left = new Map<string, Each>();
  yield* forEachInSteps(rows, row => left.set(row.id, row));
  yield* forEachInSteps(others, ({ id }) => left.delete(id));
  return [...left.values()];
}

/** The row may be there as before. */
function saysNothing(error: unknown): boolean {
  return passes(error) || error instanceof ZohoRequestsLimited;
}
