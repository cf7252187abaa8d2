import { expect, test } from "vitest";
import { actionOf, CLAIMED, claimOf, itemAnswer, saleAnswer } from "../../../testing/records/squareSales";
import type { JSONObject } from "../../values/json";
import type { ReviewAction } from "../review/reviewAction";
import { holdProblem } from "./newHold";
import { operationAnswer } from "./operationAnswer";
import { operationOutcome } from "./operationOutcome";

const other = { ...CLAIMED, claim: { customerId: "202", target: CLAIMED.claim.target } };
const closed = (resolution?: string) => ({ item: itemAnswer({ resolvedAt: 1, resolution }) });
const checkout = (state: string) => ({
  item: itemAnswer({ kind: "checkout", resolvedAt: 1, subject: { kind: "checkout", number: "QT-5", state } }),
});

test.each<[action: ReviewAction | null, answer: JSONObject, text: string | null, end?: string]>([
  [null, { sale: saleAnswer(CLAIMED) }, "Square sale of $106.25 claimed for invoice INV-501", "done"],
  [null, { sale: saleAnswer(other) }, "another customer, invoice or quote", "other"],
  [null, { sale: saleAnswer({ state: "claiming" }) }, "still being recorded", "open"],
  [null, { sale: saleAnswer({ ...CLAIMED, paymentId: "pay-2" }) }, null],
  ["claim", { sale: saleAnswer(CLAIMED) }, "Square sale of $106.25 claimed for invoice INV-501", "done"],
  ["claim", { sale: saleAnswer({ ...CLAIMED, paymentId: "pay-2" }) }, "another Square sale", "open"],
  [
    "finish_claim",
    { ...closed(), sale: saleAnswer({ ...CLAIMED, paymentId: "pay-2" }) },
    "another Square sale",
    "open",
  ],
  ["finish_claim", { state: "claimed" }, "still being finished", "open"],
  ["undo_claim", { state: "unclaimed" }, "waiting for a claim again", "done"],
  ["undo_claim", { state: "unclaimed", sale: {} }, null],
  ["settle_claim", { sale: saleAnswer({ state: "manual" }) }, "recorded in Books by hand", "done"],
  ["resolve", { item: itemAnswer() }, "hasn't closed", "open"],
  ["resolve", closed("Resolved by Dana"), "Review item resolved", "done"],
  ["not_duplicate", closed("Resolved by Dana"), "Review item closed: Resolved by Dana", "other"],
  ["already_in_books", closed(), "Review item closed", "done"],
  ["resolve", checkout("completed"), "Checkout QT-5 closed: sale complete", "done"],
  ["resolve", { item: { ...closed().item, id: "another" }, sale: saleAnswer() }, null],
])("%s is answered with %j: %s", (action, row, text, end) => {
  const hold = action ? actionOf(action) : claimOf();
  const answer = operationAnswer(hold, row);
  const outcome = answer && operationOutcome(hold, answer);
  expect(outcome).toEqual(text === null ? null : { text: expect.stringContaining(text), end });
});

test.each([
  [actionOf("resolve", {}, { reason: "  ok " }), "Type why"],
  [actionOf("resolve", {}, { reason: "x".repeat(501) }), "Type why"],
  [actionOf("resolve", {}, { reason: " why ", booksRecord: "" }), null],
  [actionOf("already_in_books", {}, { booksRecord: "1 " }), "Name the Zoho Books record"],
  [actionOf("already_in_books", { code: "possible_duplicate" }, { booksRecord: "" }), null],
  [actionOf("settle_claim", { code: "possible_duplicate" }, { booksRecord: "" }), "settled with by hand"],
])("a review action needs its reason and its record: %#", (hold, problem) => {
  expect(holdProblem(hold)).toEqual(problem === null ? null : expect.stringContaining(problem));
});
