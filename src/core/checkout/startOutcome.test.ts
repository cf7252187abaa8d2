/*
 * Checks how StartOutcome turns a failed Start, or the service's later report on it, into a next
 * step, a choice about the operation key and a problem to show. The first table compares the three
 * predicates that judge whether something may have landed, because ofFailure relies on the
 * strictest of them. The second table feeds errors to ofFailure, and the third feeds looked-up
 * results to ofLookUp.
 */
import { expect, test } from "vitest";
import { checkoutOf } from "../../testing/records/checkouts";
import { mayHaveLanded, PlandrelError } from "../plandrel/plandrelError";
import { CancellationError } from "../values/errors";
import { requestMayHaveLanded, startMayHaveLanded } from "./checkoutFailures";
import { type CheckoutStart, checkoutStart } from "./checkoutStart";
import { StartOutcome } from "./startOutcome";

/**
 * Below status 500 the error carries a body with the service's sentence and code. From 500 up the
 * body is null, so startRefusal has to use the error's own message. An empty `error` leaves the
 * body's text empty while the message gets the general sentence, which lets a test tell the two
 * apart.
 */
const refused = (status: number, code = "", error = "No.") =>
  new PlandrelError("refused", error || "The Plandrel refused the request.", {
    ...{ status, code },
    body: status < 500 ? { error, code } : null,
  });

// `landed` holds the expected answers for a read, a change and a Start, in that order. The two 503
// rows differ only in the last one: with the code "busy" a Start can't have landed, but without a
// code it still may have. A 504 counts as landed for all three, even with that code.
test.each([
  { what: "no answer", error: new PlandrelError("unavailable", "No."), landed: [true, true, true] },
  { what: "cancelled work", error: new CancellationError(), landed: [true, true, true] },
  { what: "a time-out there", error: refused(504, "busy"), landed: [true, true, true] },
  { what: "a service in trouble", error: refused(503), landed: [false, true, true] },
  { what: "a busy service, in words", error: refused(503, "busy"), landed: [false, true, false] },
  { what: "a refusal", error: refused(409, "busy"), landed: [false, false, false] },
  { what: "a sign-in that ended", error: new PlandrelError("signedOut", "No."), landed: [false, false, false] },
])("after $what, whether a read, a change and a Start may have landed", ({ error, landed }) => {
  // The order of the functions must match the order of the values in `landed`.
  expect([mayHaveLanded, requestMayHaveLanded, startMayHaveLanded].map(sort => sort(error))).toEqual(landed);
});

/**
 * It has no HTTP status, and ofFailure handles it before it looks at status or code. The key is
 * therefore kept whatever `live` says.
 */
const unsent = new PlandrelError("refused", "No.", { code: "replaced" });

// A 503 without a code leads to "ask" because the Start may have landed, and 409 start_in_progress
// does so by its code alone. Of the refusals that end in "over", "busy", 401 and 429 keep the key,
// while 400 and the other 409 rows give it up. The quote_paid rows show that the service's
// sentence comes first and the built-in one replaces it only when it is empty.
test.each([
  { error: new PlandrelError("unavailable", "No."), next: "ask", keepsKey: true, problem: "No." },
  { error: refused(503), next: "ask", keepsKey: true, problem: "No." },
  { error: refused(409, "start_in_progress"), next: "ask", keepsKey: true, problem: "still being prepared" },
  { error: refused(503, "busy"), next: "over", keepsKey: true, problem: "Wait a moment" },
  { error: refused(409, "interrupted"), next: "over", keepsKey: false, problem: "was interrupted" },
  { error: refused(409, "quote_paid"), next: "over", keepsKey: false, problem: "No." },
  { error: refused(409, "quote_paid", ""), next: "over", keepsKey: false, problem: "Nothing is left to collect" },
  { error: refused(401, "signed_out"), next: "over", keepsKey: true, problem: "No." },
  { error: refused(429), next: "over", keepsKey: true, problem: "No." },
  { error: refused(400, "odd"), next: "over", keepsKey: false, problem: "No." },
  { error: unsent, next: "over", keepsKey: true, problem: "checking your Plandrel sign-in" },
  { error: unsent, live: false, next: "over", keepsKey: true, problem: "was turned off" },
])("a Start that fails with $error.status $error.code: $problem", ({ error, live = true, problem, ...outcome }) => {
  // `live` is true unless a row sets it, so only the last row gets the sentence about being turned
  // off. `outcome` collects the remaining fields, `next` and `keepsKey`, which must match exactly;
  // the problem needs only to contain the row's text.
  expect(StartOutcome.ofFailure(error, live)).toEqual({ ...outcome, problem: expect.stringContaining(problem) });
});

/**
 * `state` is a plain string so that a row can use a state that ofLookUp has no case for, such as
 * "paused".
 */
const lookedUp = (state: string, more: Partial<CheckoutStart> = {}) =>
  checkoutStart({ operationKey: "k1", state, ...more });

// Rows without `problem` expect null. Null and "paused" both reach the default case, which holds
// and keeps the key. A sale of quote 502 says nothing about the Start of quote 501, so the key is
// kept and nothing is reported. A sale of the right quote settles the Start, even if cancelled,
// and the key is given up.
test.each([
  { what: "nobody keeps keys", start: null, next: "hold", keepsKey: true },
  { what: "a new state", start: lookedUp("paused"), next: "hold", keepsKey: true },
  { what: "it never arrived", start: lookedUp("none"), next: "over", keepsKey: true },
  { what: "it is being prepared", start: lookedUp("preparing"), next: "wait", keepsKey: true },
  { what: "another quote's sale", start: ready({ quoteId: "502" }), next: "over", keepsKey: true },
  {
    what: "the sale",
    start: ready({ problem: "Square is slow." }),
    next: "over",
    keepsKey: false,
    problem: "Square is slow.",
  },
  {
    what: "a cancelled sale",
    start: ready({ state: "cancelled" }),
    next: "over",
    keepsKey: false,
    problem: "was cancelled",
  },
  { what: "a failure", start: failed({}), next: "over", keepsKey: false, problem: "couldn't start this Checkout" },
  {
    what: "one for now",
    start: failed({ code: "busy", retryable: true }),
    next: "over",
    keepsKey: true,
    problem: "Wait a",
  },
])("a Start is looked up: $what", ({ start, problem = null, next, keepsKey }) => {
  // Null has to match exactly, so a row without a problem fails if any message appears.
  const said = problem === null ? null : expect.stringContaining(problem);
  // "501" must be the quote of the checkout that `checkoutOf` makes by default. Otherwise the rows
  // for the sale itself would take the branch for another quote and keep the key.
  expect(StartOutcome.ofLookUp(start, "501")).toEqual({ next, keepsKey, problem: said });
});

/**
 * This and `failed` must stay function declarations: the table above calls them while the module
 * loads, and a `const` defined down here couldn't be used yet.
 */
function ready(row: object): CheckoutStart {
  return { operationKey: "k1", state: "ready", checkout: checkoutOf({ ...row }), error: null };
}

/**
 * With an empty error there is neither a known code nor a message, so ofLookUp falls back to its
 * general sentence. `retryable` alone decides there whether the key is kept.
 */
function failed(error: object): CheckoutStart | null {
  return checkoutStart({ operationKey: "k1", state: "failed", error });
}
