/*
 * Runs the sales order requests against a driven service whose answer is set before the call. The
 * tests cover which answers are accepted as being about the quote that was asked for, and what the
 * caller learns when a change fails. The central distinction is between a change that certainly
 * wasn't saved and one that may have been. The fixtures describe quote 501 of organization 7
 * unless a test replaces those fields.
 */
import { expect, test } from "vitest";
import { checkAnswer, salesOrderAnswer, salesOrderOf } from "../../testing/records/salesOrders";
import { drivenClient } from "../../testing/service/plandrelClient";
import type { JSONObject } from "../values/json";
import type { SalesOrderChange } from "./salesOrderChange";
import { SalesOrderPipeline } from "./salesOrderPipeline";
import { type AskedQuote, changeSalesOrder, checkSalesOrder, readSalesOrderPipeline } from "./salesOrderRoutes";

const SUBMIT: SalesOrderChange = { kind: "submit" };
/**
 * Only a fragment of the message, which is enough because toThrow looks for a substring.
 */
const UNREADABLE = "a sales order check Tessan could not read";

/**
 * The list of requests is taken before anything is sent, so it must be the one that the service
 * goes on filling.
 */
function answering(status: number, answer: string | object) {
  const { client, service } = drivenClient();
  service.answer(status, answer);
  return { client, requests: service.requests };
}

// The service gives the same answer in each row, and only the question varies. A typed number
// matches despite spaces and letter case, but "QT-50" must not match as a mere beginning of the
// quote's number.
test.each<{ asked: AskedQuote; row: JSONObject; isTaken: boolean }>([
  { asked: { organizationID: "7", estimateID: "501" }, row: {}, isTaken: true },
  { asked: { organizationID: "7", estimateID: "502" }, row: {}, isTaken: false },
  { asked: { organizationID: "8", estimateID: "501" }, row: {}, isTaken: false },
  { asked: { organizationID: "7", estimateNumber: " qt-501 " }, row: {}, isTaken: true },
  { asked: { organizationID: "7", estimateNumber: "QT-50" }, row: {}, isTaken: false },
])("the answer for $asked is taken: $isTaken", async ({ asked, row, isTaken }) => {
  const { client } = answering(200, { salesOrder: salesOrderAnswer(row) });
  // Not awaited yet, so that a rejection reaches the matcher below instead of ending the test
  // here.
  const view = checkSalesOrder(client, asked);
  if (isTaken) expect((await view).estimateID).toBe("501");
  else await expect(view).rejects.toThrow(UNREADABLE);
});

test("a change carries what the person has seen", async () => {
  // The state has to be set, because a submission answered with the fixture's usual "ready" is
  // thrown as not submitted.
  const { client, requests } = answering(200, { salesOrder: salesOrderAnswer({ state: "uncertain" }) });
  await changeSalesOrder(client, salesOrderOf(), SUBMIT);
  expect(JSON.parse(String(requests[0]?.body))).toEqual({
    ...{ action: "submit", organizationId: "7", estimateId: "501", fingerprint: "f1" },
  });
});

const CHANGED = salesOrderAnswer({}, [checkAnswer("tax")]);
const OTHER = salesOrderAnswer({ estimateId: "502" });

// A 408 counts as doubt although it is in the 4xx range, since the service may have gone on
// working. In the last row the status is 200, but the answer fails the quote comparison after
// sending, so the outcome is unknown. Rows without `checks` expect an error that carries no view.
test.each([
  {
    what: "a refusal with the checks",
    status: 409,
    body: { error: "No.", salesOrder: CHANGED },
    landed: false,
    checks: 1,
  },
  { what: "a refusal with another quote's", status: 400, body: { error: "No.", salesOrder: OTHER }, landed: false },
  { what: "a refusal", status: 400, body: { error: "No." }, landed: false },
  { what: "a time-out there", status: 408, body: { error: "No." }, landed: true },
  { what: "a service in trouble", status: 500, body: {}, landed: true },
  { what: "an answer about another quote", status: 200, body: { salesOrder: OTHER }, landed: true },
])("after $what a sales order may have been made: $landed", async ({ status, body, landed, checks }) => {
  const { client } = answering(status, body);
  // Turns the rejection into a value to inspect. If the call succeeded, this would be a view, and
  // the name comparison below would fail.
  const error = await changeSalesOrder(client, salesOrderOf(), SUBMIT).catch(error => error);
  expect(error).toMatchObject({ name: "SalesOrderError", mayHaveLanded: landed });
  expect(error.message).toContain(landed ? "so it may have been made" : "No.");
  expect(error.view?.checks.length).toBe(checks);
});

// CHANGED is in the state "ready", which proves that the submission was turned down. The error
// therefore rules out a sales order and hands over the new checks.
test("a submit that is answered with the checks alone hasn't made a sales order", async () => {
  const { client } = answering(200, { salesOrder: CHANGED });
  const error = await changeSalesOrder(client, salesOrderOf(), SUBMIT).catch(error => error);
  expect(error).toMatchObject({ mayHaveLanded: false, view: { checks: [{ id: "tax" }] } });
  expect(error.message).toContain("No sales order was made");
});

test("a refused check may come with the checks as they are", async () => {
  const check = (body: object) =>
    checkSalesOrder(answering(409, body).client, { organizationID: "7", estimateID: "501" });
  const error = "Dana is submitting this quote.";
  await expect(check({ error, salesOrder: CHANGED })).rejects.toMatchObject({
    message: error,
    view: { state: "ready" },
  });
  // Without check results in the body, the client's own error comes through unchanged.
  await expect(check({ error })).rejects.toMatchObject({ name: "PlandrelError", message: error });
});

// The client refuses before sending, so the original error must arrive as it is, without a warning
// that something may have been saved.
test("a change that never left has changed nothing", async () => {
  const { client } = drivenClient({ salesOrders: false });
  const refused = changeSalesOrder(client, salesOrderOf(), SUBMIT);
  await expect(refused).rejects.toMatchObject({ name: "PlandrelError", code: "insufficient_scope" });
});

const row = (state: string, more: JSONObject = {}) => ({ estimateId: "501", state, ...more });

test("the pipeline says how far each paid quote has got", async () => {
  // The count "2" is read from text, and -1 is not shown. "Submitted" with a capital is no known
  // state. The last entry is skipped because its ID is a number, not text.
  const entries = [
    row("blocked", { errors: "2", warnings: 1 }),
    row("submitted", { salesOrderNumber: "SO-801", errors: -1 }),
    row("unchecked"),
    row("checking"),
    row("Submitted"),
    { ...row("ready"), estimateId: 501 },
  ];
  const pipeline = await readSalesOrderPipeline(answering(200, { organizationId: "7", entries }).client, "7");
  expect(pipeline.entries.map(SalesOrderPipeline.summary)).toEqual([
    ...["Blocked · 2 errors · 1 warning", "Submitted · SO-801", "Paid · not checked", "Checking", "Unknown"],
  ]);
  // Five entries remain, but the unknown state belongs to no tile. "Checking" alone makes up the
  // third count, as the "ready" entry was skipped.
  expect(SalesOrderPipeline.tiles(pipeline).map(({ count }) => count)).toEqual([1, 1, 1, 1]);
  const other = readSalesOrderPipeline(answering(200, { organizationId: "8", entries }).client, "7");
  await expect(other).rejects.toThrow("sales orders Tessan could not read");
});
