/*
 * Scripts the answers of a simulated service, sends requests through a client and checks the error
 * that reaches the caller, along with what is saved of the sign-in. TABLE is parsed into ROWS,
 * which feed the tests for a missing grant, a 401 and a 403, and `failure` turns a cell of it into
 * the expected error. The later tests list their own answers, for failures that have other causes
 * than the sign-in. Answers are queued before the request is sent, in the order in which the
 * client will use them.
 */
import { expect, test } from "vitest";
import { connectionWith, tokenAnswer } from "../../testing/service/plandrel";
import { drivenClient } from "../../testing/service/plandrelClient";
import { trim } from "../values/text";
import type { PlandrelConnection } from "./plandrelConnection";
import type { REQUEST_SCOPES } from "./requestScopes";
import * as constants from "./sentences";

/**
 * Comes from the keys of REQUEST_SCOPES, but a new scope is covered by the table tests only once
 * it has a row in TABLE.
 */
type Scope = keyof typeof REQUEST_SCOPES;
type Grant = keyof PlandrelConnection;

/**
 * Looks up sentences by export name, because the cells of TABLE hold names such as NO_RECORDS
 * instead of the text.
 */
const SENTENCES = new Map(Object.entries(constants));
/**
 * The word Bearer marks an answer as the service's own in `isFromService`, even if the body
 * contains no message.
 */
const INSUFFICIENT_SCOPE = { "WWW-Authenticate": 'Bearer error="insufficient_scope"' };

/** Expected error for each scope. "quoted" means that the service's own message is shown, if there is one. */
const TABLE = `
  scope         | grant       | without the grant         | sent | after a 401                       | after a 403
  payments      | payments    | signedOut NO_PAYMENTS     | 2    | signedOut SIGNED_OUT              | signedOut NO_PAYMENTS
  shipping      | payments    | signedOut NO_PAYMENTS     | 2    | signedOut SIGNED_OUT              | signedOut NO_PAYMENTS
  appearance    | payments    | signedOut NO_PAYMENTS     | 2    | signedOut SIGNED_OUT              | signedOut NO_PAYMENTS
  priceLists    | payments    | signedOut NO_PAYMENTS     | 2    | signedOut SIGNED_OUT              | signedOut NO_PAYMENTS
  customers     | payments    | signedOut NO_PAYMENTS     | 2    | signedOut SIGNED_OUT              | quoted NO_CUSTOMERS
  records       | payments    | signedOut NO_PAYMENTS     | 2    | signedOut SIGNED_OUT              | quoted NO_RECORDS
  salespeople   | payments    | signedOut NO_PAYMENTS     | 1    | refused SALESPEOPLE_SIGNED_OUT    | quoted NO_RECORDS
  square        | payments    | signedOut NO_PAYMENTS     | 2    | signedOut SIGNED_OUT              | quoted NO_SQUARE_SCOPE
  address       | payments    | signedOut NO_PAYMENTS     | 2    | refused SIGNED_OUT                | refused NO_PAYMENTS
  checkouts     | payments    | refused NO_CHECKOUTS      | 2    | refused CHECKOUTS_SIGNED_OUT      | quoted NO_CHECKOUTS
  refunds       | payments    | refused NO_REFUNDS        | 1    | refused REFUNDS_SIGNED_OUT        | quoted NO_REFUNDS
  shopifyOrders | payments    | refused NO_SHOPIFY_ORDERS | 1    | refused SHOPIFY_ORDERS_SIGNED_OUT | quoted NO_SHOPIFY_ORDERS
  salesOrders   | salesOrders | refused NO_SALES_ORDERS   | 2    | signedOut SIGNED_OUT              | refused NO_SALES_ORDERS
  assistant     | assistant   | refused NO_ASSISTANT      | 2    | signedOut SIGNED_OUT              | refused NO_ASSISTANT
  screenLink    | assistant   | refused NO_CHATGPT        | 2    | signedOut SIGNED_OUT              | refused NO_CHATGPT
  screenClaim   | assistant   | refused NO_CHATGPT        | 2    | signedOut SIGNED_OUT              | refused NO_CHATGPT
  designs       | designs     | refused NO_DESIGNS        | 2    | signedOut SIGNED_OUT              | refused NO_DESIGNS
  trim          | designs     | refused NO_DESIGNS        | 2    | signedOut SIGNED_OUT              | refused NO_DESIGNS
  zoho          | zoho        | refused NO_ZOHO           | 2    | signedOut SIGNED_OUT              | refused NO_ZOHO
`;
/**
 * Trimming first removes the line break at the start of TABLE. Without it, `slice(1)` would drop
 * that blank line and keep the column headings as a row.
 */
const ROWS = TABLE.trim()
  .split("\n")
  .slice(1)
  .map(row => {
    const [scope, grant, ungranted = "", sent, unauthorized = "", forbidden = ""] = row.split("|").map(trim);
    // The casts switch off checking of the names, so a misspelt scope or grant shows up only when
    // its test runs.
    return { scope: scope as Scope, grant: grant as Grant, ungranted, sent: Number(sent), unauthorized, forbidden };
  });

/**
 * Builds the expected error from a cell. With status 403, "quoted NO_RECORDS" gives kind "refused"
 * and the NO_RECORDS text if `words` is empty, but `words` itself otherwise. For "signedOut" and
 * "refused" cells, `words` has no effect.
 */
function failure(cell: string, status: number, words = "") {
  const [kind, name] = cell.split(" ");
  const message = (kind === "quoted" && words) || SENTENCES.get(name ?? "");
  // Must match the codes that `denied` assigns.
  const code = status === 401 ? "signed_out" : "insufficient_scope";
  return { kind: kind === "quoted" ? "refused" : kind, message, status, code };
}

test.each(ROWS)("$scope needs the grant $grant", async ({ scope, grant, ungranted }) => {
  const { client, service } = drivenClient({ [grant]: false });
  const read = client.send({ method: "GET", path: "/", scope });
  // The error has status 403 as if the service had refused, although the next check shows that
  // nothing was sent.
  await expect(read).rejects.toMatchObject(failure(ungranted, 403));
  expect(service.requests).toEqual([]);
});

test.each(ROWS)("$scope after a 401", async ({ scope, sent, unauthorized }) => {
  const { client, service, saved } = drivenClient();
  // The three answers are for the first read, the renewal of the token and the repeated read. A
  // scope whose `sent` is 1 doesn't repeat the read.
  service.answer(401);
  service.answer(200, tokenAnswer());
  // The message must not appear in the error, since none of the `unauthorized` rules sets
  // `isFallback`.
  service.answer(401, { error: "What the service says." });
  const read = client.send({ method: "GET", path: "/", scope });
  await expect(read).rejects.toMatchObject(failure(unauthorized, 401));
  // Counts only the reads, so that renewing the token doesn't add to `sent`.
  expect(service.requests.filter(({ method }) => method === "GET")).toHaveLength(sent);
  // A saved null stands for the end of the sign-in. Looking for it anywhere in the list lets other
  // saves happen along the way.
  expect(saved.includes(null), "the sign-in ended").toBe(unauthorized.startsWith("signedOut"));
});

// Only the last answer may end the sign-in. The others have neither an `error` or `code` text nor
// a Bearer challenge, so they may come from something between the app and the service. `{ blocked:
// true }` shows that a JSON object alone is not enough.
test.each<{ what: string; answer: object | string; challenge: string; ends: boolean }>([
  { what: "a proxy", answer: "", challenge: "Negotiate", ends: false },
  { what: "a captive portal", answer: "<html>", challenge: "", ends: false },
  { what: "a web filter", answer: { blocked: true }, challenge: "", ends: false },
  { what: "the service", answer: "", challenge: 'Bearer error="invalid_token"', ends: true },
])("a renewed token that $what doesn't take: the sign-in ends is $ends", async ({ answer, challenge, ends }) => {
  const { client, service, saved } = drivenClient();
  service.answer(401);
  service.answer(200, tokenAnswer());
  service.answer(401, answer, { "WWW-Authenticate": challenge });
  const read = client.send({ method: "GET", path: "/" });
  // Both outcomes have status 401 and code "signed_out", so only kind and message tell them apart.
  await expect(read).rejects.toMatchObject(failure(ends ? "signedOut SIGNED_OUT" : "refused UNCONFIRMED", 401));
  expect(saved.includes(null)).toBe(ends);
});

test.each(ROWS)("$scope after a 403 for want of the grant", async ({ scope, grant, forbidden }) => {
  // The empty message brings out the fallback sentence of "quoted" cells, and the second one must
  // replace it. Each round needs a new client, because the first may already have changed the
  // sign-in.
  for (const words of ["", "What the service says."]) {
    const { client, service, saved } = drivenClient();
    service.answer(403, { error: words }, INSUFFICIENT_SCOPE);
    const read = client.send({ method: "GET", path: "/", scope });
    await expect(read).rejects.toMatchObject(failure(forbidden, 403, words));
    // Losing a grant other than payments is remembered: after a 403 for designs, the connection is
    // saved with `designs` false. A refusal under the payments grant, as for records, saves
    // nothing, while a "signedOut" cell saves exactly one null.
    const kept = grant === "payments" ? [] : [connectionWith({ [grant]: false })];
    expect(saved).toEqual(forbidden.startsWith("signedOut") ? [null] : kept);
  }
});

/**
 * Not a JSON object, so `refusal` gets null as the answer. That is what makes a 404 count as a
 * missing route.
 */
const WEB_PAGE = "<html>";
/**
 * These texts are written out here, so a change of wording in the scopes or in `refusal` has to be
 * repeated.
 */
const REFUSED = "The Plandrel refused the request.";
const IN_TROUBLE = "The Plandrel is not answering right now. Try again in a few minutes.";
const UPDATE = "for Tessan yet. Ask your administrator to update the Plandrel.";
const CHANGED = "changed in Zoho since you opened it. Reopen it to see the changes, then save yours again.";
const NOTHING_DONE = "The Plandrel refused this, so nothing was done.";
/**
 * Not the sentence of the same name in the sentences module, which `failure` finds through
 * SENTENCES.
 */
const UNCONFIRMED = "Zoho did not confirm the result. Check Zoho before trying again.";

/**
 * One answer and the error expected for it. `kind` defaults to "refused" and `code` to an empty
 * string, so an unexpected code fails the test.
 */
interface Refusal {
  readonly scope: Scope;
  readonly status: number;
  readonly answer: object | string;
  readonly kind?: string;
  readonly says: string;
  readonly code?: string;
}

// The order of the checks in `refusal` decides many rows. A 405 for square with an `operation` is
// "refused", because `meaning` comes before `gainedMethods`; without the `operation` it is
// "unsupported". For payments, which lacks `gainedMethods`, a 405 is a plain refusal. The message
// of a 500 or 502 is dropped unless `meaning` applies, whereas those of 429, 503 and 504 are kept.
test.each<Refusal>([
  { scope: "payments", status: 404, answer: { error: " No such quote. " }, says: "No such quote." },
  { scope: "payments", status: 403, answer: { code: " organization " }, says: REFUSED, code: "organization" },
  { scope: "payments", status: 405, answer: WEB_PAGE, says: REFUSED },
  { scope: "payments", status: 302, answer: "", says: REFUSED },
  { scope: "payments", status: 429, answer: { error: "Wait.", code: "busy" }, says: "Wait.", code: "busy" },
  { scope: "payments", status: 503, answer: WEB_PAGE, kind: "unavailable", says: IN_TROUBLE },
  { scope: "payments", status: 500, answer: { error: "Wait." }, kind: "unavailable", says: IN_TROUBLE },
  { scope: "payments", status: 404, answer: "[]", kind: "unsupported", says: `The Plandrel doesn't do this ${UPDATE}` },
  {
    scope: "appearance",
    status: 404,
    answer: WEB_PAGE,
    kind: "unsupported",
    says: "The Plandrel doesn't keep appearance for Tessan yet. Your settings stay on this device.",
  },
  { scope: "customers", status: 409, answer: WEB_PAGE, says: `This customer ${CHANGED}` },
  { scope: "customers", status: 409, answer: { existing: {} }, says: `This customer ${CHANGED}` },
  {
    scope: "customers",
    status: 409,
    answer: { existing: { id: "7" } },
    says: "Another customer is already called that. Choose another display name.",
  },
  { scope: "customers", status: 409, answer: { error: "Taken.", existing: { id: "7" } }, says: "Taken." },
  { scope: "records", status: 409, answer: {}, says: `This record ${CHANGED}` },
  {
    scope: "records",
    status: 405,
    answer: {},
    kind: "unsupported",
    says: `The Plandrel doesn't edit quotes or sales orders ${UPDATE}`,
  },
  {
    scope: "square",
    status: 409,
    answer: { code: "expected_mismatch", operation: {} },
    says: "This changed since Tessan last read it, so nothing was done.",
    code: "expected_mismatch",
  },
  { scope: "square", status: 502, answer: { operation: {} }, says: NOTHING_DONE },
  { scope: "square", status: 405, answer: { operation: {} }, says: NOTHING_DONE },
  {
    scope: "square",
    status: 503,
    answer: { code: "operations_draining" },
    says: constants.SQUARE_DRAINING_FALLBACK,
    code: "operations_draining",
  },
  {
    scope: "square",
    status: 405,
    answer: {},
    kind: "unsupported",
    says: `The Plandrel doesn't keep Square sales ${UPDATE}`,
  },
  { scope: "zoho", status: 502, answer: { uncertain: "TRUE" }, says: UNCONFIRMED, code: "uncertain" },
  { scope: "zoho", status: 502, answer: { error: "Lost." }, kind: "unavailable", says: IN_TROUBLE },
])("$scope answered $status $answer", async ({ scope, status, answer, kind = "refused", says, code = "" }) => {
  const { client, service, saved } = drivenClient();
  service.answer(status, answer);
  const read = client.send({ method: "GET", path: "/", scope });
  // `plainRefusal` passes no status to an "unavailable" error, so 0 is expected in place of the
  // service's status.
  await expect(read).rejects.toMatchObject({ kind, message: says, status: kind === "unavailable" ? 0 : status, code });
  // Even the 403 for payments must leave the sign-in alone, as it comes without the
  // INSUFFICIENT_SCOPE header.
  expect(saved).toEqual([]);
});

// The body must survive on both ways through `refusal`: customers and square get their error from
// `meaning`, appearance and salesOrders from `plainRefusal`. Without its `operation`, the 502
// would become "unavailable" and lose the body.
test.each<[scope: Scope, status: number, answer: object]>([
  ["appearance", 409, { code: "appearance_conflict", account: { revision: "3" } }],
  ["customers", 409, { existing: { id: "7", name: "Marlow" } }],
  ["square", 502, { operation: { state: "uncertain" } }],
  ["salesOrders", 422, { salesOrder: { state: "blocked" } }],
])("%s: what came with a %i is there to be read", async (scope, status, answer) => {
  const { client, service } = drivenClient();
  service.answer(status, answer);
  await expect(client.send({ method: "PUT", path: "/", scope })).rejects.toMatchObject({ body: answer });
});
