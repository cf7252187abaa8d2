import type { QueryItem } from "../http/query";
import type { PlandrelClient } from "../plandrel/plandrelClient";
import { PlandrelError } from "../plandrel/plandrelError";
import { type JSONObject, objectValue } from "../values/json";
import { fieldText } from "../zoho/fields";
import { type ReviewItem, type ReviewRights, reviewItem } from "./review/reviewItem";
import { listOf } from "./sale/squareFields";
import { type SquareHealth, squareHealth } from "./sale/squareHealth";
import { type SquareSale, squareSale } from "./sale/squareSale";

export const SQUARE_ROUTES = {
  sales: "/api/tessan/square-sales",
  /** Path for checking the status of a request. The request's key is appended to it. */
  operations: "/api/tessan/square-sales/operations",
  review: "/api/tessan/square-review",
  health: "/api/tessan/square-health",
} as const;

const TIMEOUT = 30_000;

export interface SquarePage<Row> {
  readonly rows: readonly Row[];
  /** Cursor for loading the next page. Null on the last page. */
  readonly next: string | null;
}

export interface ReviewPage extends SquarePage<ReviewItem> {
  readonly rights: ReviewRights;
}

/** Loads page after page until there are `length` rows. By default, loads all pages. */
export async function readPages<Page extends SquarePage<unknown>>(
  read: (before: string | null) => Promise<Page>,
  {
    before = null,
    length = Number.POSITIVE_INFINITY,
  }: { readonly before?: string | null; readonly length?: number } = {},
): Promise<Page> {
  let page = await read(before);
  while (page.next !== null && page.rows.length < length) {
    const more = await read(page.next);
    page = { ...more, rows: [...page.rows, ...more.rows] };
  }
  return page;
}

/** Loads a page of Square sales that aren't recorded as a payment yet. `before` is the `next` value of the previous page. */
export async function readSquareSales(
  client: PlandrelClient,
  organizationID: string,
  before: string | null = null,
): Promise<SquarePage<SquareSale>> {
  const answer = await readSquare(client, SQUARE_ROUTES.sales, organizationID, pageQuery(before));
  if (!Array.isArray(answer.sales)) throw unreadable("Square sales");
  return { rows: listOf(answer.sales, squareSale), next: nextOf(answer) };
}

/**
 * Loads a page of Square transactions that staff must check by hand. With `resolved`, loads transactions already
 * checked.
 */
export async function readSquareReview(
  client: PlandrelClient,
  organizationID: string,
  { resolved, before = null }: { readonly resolved: boolean; readonly before?: string | null },
): Promise<ReviewPage> {
  const query: readonly QueryItem[] = [...(resolved ? [["resolved", "1"] as const] : []), ...pageQuery(before)];
  const answer = await readSquare(client, SQUARE_ROUTES.review, organizationID, query);
  const can = objectValue(answer.can);
  if (!Array.isArray(answer.items) || !can) throw unreadable("a review queue");
  const rights = { resolve: can.resolve === true, recover: can.recover === true };
  return { rows: listOf(answer.items, reviewItem), next: nextOf(answer), rights };
}

/** Loads the status of the import of Square sales into Books. Null if the service isn't set up for it. */
export async function readSquareHealth(client: PlandrelClient, organizationID: string): Promise<SquareHealth | null> {
  const answer = await readSquare(client, SQUARE_ROUTES.health, organizationID);
  if (answer.configured === false) return null;
  const health = squareHealth(answer);
  if (!health) throw unreadable("a health status");
  return health;
}

export function readSquare(
  client: PlandrelClient,
  path: string,
  organizationID: string,
  query: readonly QueryItem[] = [],
): Promise<JSONObject> {
  const items: readonly QueryItem[] = [["organizationId", organizationID], ...query];
  return client.send({ method: "GET", path, query: items, scope: "square", timeout: TIMEOUT });
}

function pageQuery(before: string | null): readonly QueryItem[] {
  return before ? [["before", before]] : [];
}

function nextOf({ next }: JSONObject): string | null {
  return fieldText(next) || null;
}

function unreadable(what: string): PlandrelError {
  return new PlandrelError("unavailable", `The Plandrel returned ${what} Tessan could not read. Try again.`);
}
