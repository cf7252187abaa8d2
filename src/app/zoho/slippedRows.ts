import { checkCancellation } from "../../core/http/http";
import { forEachInSteps, type Steps } from "../../core/http/steps";
import { isTemporary, PAGE_SIZE } from "../../core/zoho/pagedList";
import { ZohoRequestsLimited } from "../../core/zoho/zohoLimits";
import { inTurns } from "../http/inTurns";

/**
 * Maximum number of rows to request one by one if they are missing after a sync. If more are missing, they were
 * probably deleted on purpose.
 */
const MOST_ROWS = 10;

interface Row {
  readonly id: string;
}

/**
 * Finds rows that a sync has missed because they moved to another page. `read` returns null if a row no longer belongs
 * to the list.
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

/** True if the error doesn't tell whether the row still exists in Zoho. */
function saysNothing(error: unknown): boolean {
  return isTemporary(error) || error instanceof ZohoRequestsLimited;
}
