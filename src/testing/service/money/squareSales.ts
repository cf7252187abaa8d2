/*
 * Answers the simulated service's requests about Square sales: listing and claiming them, working
 * through the review queue, and reporting health. Reads build their rows directly from
 * `SquareImport`. Claims and review actions first look up what they concern, compare it with what
 * the client expected, and then hand a `work` function to `SquareOperations`, which runs it at
 * most once for each operation key. That function may run during a later request, so it looks up
 * the sale or review item again and repeats the checks that could have changed.
 */
import { type JSONObject, objectValue } from "../../../core/values/json";
import { fieldText } from "../../../core/zoho/fields";
import { type Answer, Refusal, type RouteRequest, type Routes } from "../routes";
import { Documents } from "../zoho/zohoDocuments";
import { type Review, type RungSale, type SaleClaimRow, SquareImport } from "./squareImport";
import { refused, SquareOperations } from "./squareOperations";

export const SQUARE_SALES = "GET /api/tessan/square-sales";
export const CLAIM_SALE = "POST /api/tessan/square-sales";
export const SQUARE_REVIEW = "GET /api/tessan/square-review";
/** Tests add a query such as "?action=resolve" to match only one action. */
export const REVIEW_ACTION = "POST /api/tessan/square-review";
export const SQUARE_HEALTH = "GET /api/tessan/square-health";

/**
 * The key is a single path segment: a path ending in "operations/k1" gives "k1", while
 * "operations/k1/x" doesn't match.
 */
const OPERATION = /^GET \/api\/tessan\/square-sales\/operations\/([^/]+)$/;
const PAGE = 25;
const DAY_CALLS = 2_000;
/**
 * These actions need the right `recover`; the others need `resolve`.
 */
const RECOVERIES = ["finish_claim", "undo_claim", "settle_claim"];
/**
 * Beginnings of the resolution text, completed with a name. Actions not listed here get "Resolved
 * by".
 */
const RESOLUTIONS: JSONObject = {
  not_duplicate: "Not a duplicate, released for posting or a claim by",
  already_in_books: "Already in Zoho Books by",
};

export const squareRoutes: Routes = {
  [SQUARE_SALES]: { scope: "payments", answer: readSales },
  [CLAIM_SALE]: { scope: "payments", answer: claimSale },
  [SQUARE_REVIEW]: { scope: "payments", answer: readReview },
  [REVIEW_ACTION]: { scope: "payments", answer: act },
  [SQUARE_HEALTH]: { scope: "payments", answer: health },
};

/** Adds the routes for single operations. Their paths contain a key, so no table can list them. */
export function withSquareOperations(routes: Routes): Routes {
  // Only reading a property finds the operation routes. Copying the result with a spread would
  // keep the table's entries and lose these.
  return new Proxy(routes, {
    get(table, name) {
      const [, key] = OPERATION.exec(String(name)) ?? [];
      if (!key) return Reflect.get(table, name);
      return { scope: "payments", answer: ({ zoho }: RouteRequest) => zoho.of(SquareOperations).status(key) };
    },
  });
}

function readSales({ zoho, query }: RouteRequest): Answer {
  const square = zoho.of(SquareImport);
  // A sale whose claim is still running stays in the list.
  const waiting = square.sales.filter(({ state }) => state === "unclaimed" || state === "claiming");
  const { rows, next } = pageOf(waiting, query.before);
  return { sales: rows.map(sale => saleRow(square, sale)), next };
}

function readReview({ zoho, query }: RouteRequest): Answer {
  const square = zoho.of(SquareImport);
  const open = square.reviews.filter(({ resolvedAt }) => resolvedAt === null);
  const resolved = square.reviews.filter(({ resolvedAt }) => resolvedAt !== null).toReversed();
  const { rows, next } = pageOf(query.resolved === "1" ? resolved : open, query.before);
  return { items: rows.map(review => reviewRow(square, review)), can: square.can, next };
}

/** `before` is the ID of the last row on the previous page. */
function pageOf<Row extends { readonly id: string }>(all: readonly Row[], before: string | undefined) {
  // Without `before`, or with an ID that isn't in the list, `findIndex` gives -1 and the page
  // starts at 0. With 30 rows, the first page has rows 0 to 24 and `next` is the ID of row 24; the
  // second starts at 25, and 25 + 25 isn't less than 30, so `next` is null.
  const start = 1 + all.findIndex(({ id }) => id === before);
  const rows = all.slice(start, start + PAGE);
  return { rows, next: start + PAGE < all.length ? rows.at(-1)?.id : null };
}

function claimSale(request: RouteRequest): Answer {
  const { zoho, body } = request;
  const square = zoho.of(SquareImport);
  const sale = square.sale(body.paymentId);
  const claim = claimRow(request);
  // Refused before `run`, so nothing is stored under the operation key.
  if (!sale || !claim) return new Refusal(404, { error: "There is no such sale or document.", code: "not_found" });
  const row = saleRow(square, sale);
  // When a finished claim is sent again, the sale has changed and this finds a problem. `run`
  // looks at the key first, so the repeated request still gets its stored answer.
  const problem = isExpected(body.expected, row) ? null : changed({ sale: row });
  const work = () => claimed(square, sale.id, claim);
  return zoho.of(SquareOperations).run(body, sale.id, problem, work, () => square.begin(sale, claim));
}

function claimed(square: SquareImport, id: string, claim: SaleClaimRow): JSONObject {
  const sale = square.sale(id);
  // Compares the claim by reference: an equal claim from another request isn't this one. A slow
  // operation marks the sale through `begin` before its work runs, so it has to recognize its own
  // mark here.
  const isOwn = sale?.state === "claiming" && sale.claim === claim;
  if (!sale || (sale.state !== "unclaimed" && !isOwn))
    return { error: "Somebody has claimed this sale.", code: "sale_claimed" };
  // Work never runs while Books is slow, so this is the case in which Books stops partway.
  if (square.books !== "answers") {
    square.stop(sale, claim);
    return { stopped: true };
  }
  square.claim(sale, claim);
  return { sale: currentSale(square, id) };
}

function act(request: RouteRequest): Answer {
  const { zoho, body } = request;
  const square = zoho.of(SquareImport);
  const [review, action] = [square.review(body.id), fieldText(body.action)];
  if (!review?.actions.includes(action))
    return new Refusal(404, { error: "There is no such item.", code: "not_found" });
  const isAllowed = RECOVERIES.includes(action) ? square.can.recover : square.can.resolve;
  if (!isAllowed) return new Refusal(403, { error: "You may not do that.", code: "not_allowed" });
  const row = reviewRow(square, review);
  // The subject's fields cover the item's, so an expected `state` means the sale's state.
  // `version` is then set back to the item's: with the item at "1" and its sale at "3", the client
  // has to expect "1".
  const problem = isExpected(body.expected, { ...row, ...objectValue(row.subject), version: row.version })
    ? null
    : changed({ item: row });
  const work = () => acted(square, square.review(review.id) ?? review, request);
  const [sale, claim] = [square.sale(review.subjectId), action === "claim" ? claimRow(request) : null];
  // Does nothing for actions other than "claim", or if the item isn't about a sale.
  const begin = () => sale && claim && square.begin(sale, claim);
  // Running under the subject's ID makes an action and a claim on the same sale exclude each
  // other.
  return zoho.of(SquareOperations).run(body, review.subjectId, problem, work, begin);
}

function acted(square: SquareImport, review: Review, request: RouteRequest): JSONObject {
  const { action, noSalesOrder } = request.body;
  if (review.resolvedAt !== null) return { error: "Somebody has closed this item.", code: "resolved" };
  if (review.kind === "checkout" && noSalesOrder !== true) {
    return { error: "Look for its sales order in Zoho Books first.", code: "sales_order_unconfirmed" };
  }
  const [sale, name] = [square.sale(review.subjectId), request.person.rep?.name];
  // The condition itself undoes the claim. It has to come before `resolve`, so that the item stays
  // open if the deposit has been used.
  if (action === "undo_claim" && sale && !square.undo(sale)) {
    return { error: "A payment link has taken its deposit off a quote.", code: "deposit_used" };
  }
  square.resolve(review, `${RESOLUTIONS[fieldText(action)] ?? "Resolved by"} ${name}`);
  if (sale) changeSale(square, sale, request);
  const item = square.review(review.id);
  return { item: item && reviewRow(square, item), sale: sale && currentSale(square, sale.id) };
}

function changeSale(square: SquareImport, sale: RungSale, request: RouteRequest): void {
  switch (request.body.action) {
    case "claim":
    case "finish_claim": {
      // Finishing uses the claim that was interrupted; a new claim takes its document from the
      // request.
      const claim = sale.claim ?? claimRow(request);
      if (claim) square.claim(sale, claim);
      break;
    }
    case "settle_claim":
    case "already_in_books":
      // Changes only the state and records no payment. Actions without a case, such as
      // "undo_claim", need no further change here.
      square.changeSale(sale, { state: "manual" });
  }
}

/** Null if Books doesn't have this document of this customer. */
function claimRow({ zoho, person, body }: RouteRequest): SaleClaimRow | null {
  const { customerId, invoiceId, estimateId } = body;
  // If the request names both documents, the invoice is used.
  const [kind, id] = invoiceId
    ? (["invoice", fieldText(invoiceId)] as const)
    : (["quote", fieldText(estimateId)] as const);
  const document = zoho.of(Documents).find(kind === "invoice" ? "invoices" : "quotes", id);
  if (!document || document.customer_id !== customerId) return null;
  const number = kind === "invoice" ? document.invoice_number : document.estimate_number;
  return { byName: person.rep?.name, byMe: true, customerId, target: { kind, id, number } };
}

function isExpected(expected: unknown, { version, state, resolvedAt }: JSONObject): boolean {
  const now: JSONObject = { version, state, resolved: typeof resolvedAt === "number" };
  // Compares only the values that the client sent, so a request without `expected` passes. The
  // comparison is strict: versions are text, and the number 3 doesn't match "3".
  return Object.entries(objectValue(expected) ?? {}).every(([name, value]) => now[name] === value);
}

function changed(current: JSONObject): Refusal {
  const { status, body } = refused("expected_mismatch");
  // Adds the current row, so the client learns what has changed.
  return new Refusal(status, { ...body, current });
}

function health({ zoho }: RouteRequest): Answer {
  const { reviews, trouble } = zoho.of(SquareImport);
  const open = reviews.filter(({ resolvedAt }) => resolvedAt === null).length;
  const now = Date.now();
  // Trouble gives red even if reviews are open; open reviews alone give amber.
  return {
    ...{ configured: true, live: true, level: trouble ? "red" : open > 0 ? "amber" : "green" },
    ...{ reasons: trouble ? [trouble] : [], checkedAt: now, lastOkAt: now },
    ...{ reviews: { open }, zoho: { calls: 120, budget: DAY_CALLS } },
    payouts: [{ payoutId: "po-2", amount: 182_450, currency: "USD", arrivalDate: "2026-01-06", status: "reconciled" }],
  };
}

function currentSale(square: SquareImport, id: string): JSONObject | undefined {
  const sale = square.sale(id);
  return sale && saleRow(square, sale);
}

function saleRow(square: SquareImport, sale: RungSale): JSONObject {
  // `revision` is sent as the text `version`, the form that `isExpected` compares.
  const { id: paymentId, amount, paidAt, tenders, state, isPosted: postedToGeneric, claim, revision } = sale;
  const review = square.openReviewOf(paymentId);
  return {
    ...{ paymentId, amount, currency: "USD", paidAt, receipt: `R${paymentId.slice(3)}`, tenders },
    sourceType: tenders.length > 1 ? "SPLIT" : tenders[0]?.sourceType,
    ...{ state, postedToGeneric, claim, version: String(revision) },
    review: review && { code: review.code, message: review.message },
  };
}

function reviewRow(square: SquareImport, { revision, ...review }: Review): JSONObject {
  const sale = currentSale(square, review.subjectId);
  // Here `tenders` is a count, unlike the list in a sale's own row. Items that aren't about a sale
  // have no subject.
  const subject = sale && { ...sale, kind: "payment", tenders: square.sale(review.subjectId)?.tenders.length };
  return { createdAt: Date.UTC(2026, 0, 5, 20), subject, ...review, version: String(revision) };
}
