/*
 * Compares the texts and rules of the sales order review with literal expectations. Views come
 * from salesOrderOf, whose first argument sets fields of the fixture and whose second lists raw
 * checks. The shared constants are raw too, so a test passes them through salesOrderCheck before
 * calling a function that takes a single check.
 */
import { expect, test } from "vitest";
import { checkAnswer, salesOrderOf } from "../../testing/records/salesOrders";
import type { JSONObject } from "../values/json";
import { QuoteReview } from "./quoteReview";
import { badge, noted, passed, stages, whoOverrides } from "./reviewRules";
import { issueDetail, issueKind, reviewFooter, reviewSummary, SubmittedTexts, submitLabel } from "./reviewTexts";
import { fixesFor, salesOrderCheck } from "./salesOrderCheck";

/**
 * Date.UTC counts months from 0, so this is 5 January 2026. A fixed time keeps "checked 5 min ago"
 * the same on every run.
 */
const NOW = Date.UTC(2026, 0, 5, 15, 5);
const ERROR = checkAnswer("retainer", { level: "error", overridable: true });
const OVERRIDDEN = { ...ERROR, override: { by: "Dana Whitfield", reason: "Paid by check." } };
/**
 * The user may override here, so a null in the issue table below comes from the submitted state.
 * Before submission, the same error gives "person".
 */
const SUBMITTED = { state: "submitted", salesOrder: { id: "801", number: "SO-801" }, canOverride: true };

// A charge of 25 adds nothing to the summary because it equals the quote's own shipping, while 120
// differs and is named. The price stays the quote's $189.00 in both rows. Without a quote, price
// and lines drop out together.
test.each([
  { row: { choices: {} }, summary: "Ann Smith · $189.00 · 1 line · checked 5 min ago" },
  { row: { choices: { shippingCharge: 25 } }, summary: "Ann Smith · $189.00 · 1 line" },
  {
    row: { choices: { shippingCharge: 120, taxId: "2102" } },
    summary: "$189.00, ordered with $120.00 shipping and Ohio Sales Tax (7.5%) · 1 line",
  },
  { row: { quote: null, result: { checks: [] } }, summary: "Ann Smith" },
  {
    row: { customerName: "", quote: { total: 5, currency: "CAD", lines: 12 }, choices: {} },
    summary: "CA$5.00 · 12 lines · checked",
  },
])("a quote's summary has what is known: $summary", ({ row, summary }) => {
  expect(reviewSummary(salesOrderOf(row), NOW)).toContain(summary);
});

// Texts are matched as fragments, so "Warning · ack" stands for "Warning · acknowledged". An
// overridden error gives null even to a user who may override, as nothing is left to pass over.
test.each<{ row?: JSONObject; check: JSONObject; kind: string; who: string | null }>([
  { check: ERROR, kind: "Error · stops the order", who: "group" },
  { check: ERROR, row: { canOverride: true }, kind: "Error · stops the order", who: "person" },
  { check: ERROR, row: SUBMITTED, kind: "Error · stops the order", who: null },
  { check: { ...ERROR, overridable: false }, kind: "Error · stops the order", who: null },
  { check: OVERRIDDEN, row: { canOverride: true }, kind: "Error · overridden", who: null },
  { check: checkAnswer("tax", { level: "warning" }), kind: "Warning · review", who: null },
  { check: checkAnswer("tax", { level: "warning" }), row: { acknowledged: ["tax"] }, kind: "Warning · ack", who: null },
])("an issue is $kind, and $who may pass over it", ({ row, check: answer, kind, who }) => {
  const view = salesOrderOf(row, [answer]);
  const check = salesOrderCheck(answer);
  expect(issueKind(view, check)).toContain(kind);
  expect(whoOverrides(view, check)).toBe(who);
});

test("an overridden error says who takes it on", () => {
  // OVERRIDDEN has no time, so the line ends with the name, without a dangling separator.
  expect(issueDetail(salesOrderCheck(OVERRIDDEN))).toEqual(["Overridden: Paid by check. · Dana Whitfield"]);
});

// Rows without a label expect the default in the destructuring below.
test.each([
  { state: "ready", checks: [], shown: "pass Ready" },
  { state: "checking", checks: [], shown: "warning Checking" },
  { state: "blocked", checks: [ERROR], shown: "error Blocked" },
  { state: "uncertain", checks: [], shown: "warning Waiting on Books", label: "Check Books again" },
])("the badge is $shown", ({ state, checks, shown, label = "Submit sales order" }) => {
  const view = salesOrderOf({ state }, checks);
  expect(`${badge(view).level} ${badge(view).text}`).toBe(shown);
  expect(submitLabel(view)).toBe(label);
});

test("checks are told apart by stage, and by what the customer might be asked", () => {
  const note = (id: string, text: string) => checkAnswer(id, { note: text });
  const phone = checkAnswer("contact", { fix: "phone" });
  const view = salesOrderOf({}, [OVERRIDDEN, phone, note("lines", "info"), note("delivery", "strong")]);
  // The retainer stage passes although its check has the level "error", because that error was
  // overridden.
  expect(stages(view).map(({ title, level }) => `${title} ${level}`)).toEqual([
    ...["Retainer pass", "Customer pass", "Delivery null", "Tax null", "Order pass"],
  ]);
  // This error isn't overridden, yet once the sales order exists no stage may show it.
  const made = salesOrderOf(SUBMITTED, [ERROR]);
  expect(stages(made).map(({ level }) => level)).not.toContain("error");
  // The strong note comes first although "lines" precedes it in the answer. Checks with a note
  // stay out of the passed list, and so does the overridden error.
  expect([noted(view), passed(view)].map(checks => checks.map(({ id }) => id))).toEqual([
    ["delivery", "lines"],
    ["contact"],
  ]);
  expect(fixesFor(salesOrderCheck(phone))).toEqual(["email", "phone"]);
  // Only the ID "contact" widens a phone fix to email and phone.
  expect(fixesFor(salesOrderCheck({ ...phone, id: "phone" }))).toEqual(["phone"]);
});

test("the footer says what is being done, or what to do", () => {
  const review = { ...QuoteReview.new, view: salesOrderOf({}, [ERROR]) };
  expect(reviewFooter(review)).toBe("Before submitting: fix 1 error.");
  // The view still has its error, so this shows that work in progress takes precedence over the
  // reason not to submit.
  expect(reviewFooter({ ...review, doing: "Checking…" })).toBe("Checking…");
  expect(reviewFooter({ ...review, view: salesOrderOf() })).toContain("All clear.");
  expect(reviewFooter({ ...review, view: salesOrderOf({ state: "uncertain" }) })).toContain("hasn't confirmed");
  expect(SubmittedTexts.detail(salesOrderOf(SUBMITTED))).toBe("Submitted. The warehouse takes it from here.");
});
