import { expect, test } from "vitest";
import { checkAnswer, salesOrderOf } from "../../testing/records/salesOrders";
import { PlandrelError } from "../plandrel/plandrelError";
import { CancellationError } from "../values/errors";
import type { JSONObject } from "../values/json";
import { QuoteReview } from "./quoteReview";
import { SalesOrderError } from "./salesOrderError";

type Step = (review: QuoteReview) => QuoteReview;

const viewOf = (estimateNumber: string) => salesOrderOf({ estimateNumber });
const checked =
  (began: number, number = "QT-501"): Step =>
  review =>
    QuoteReview.withCheck(review, viewOf(number), began);
const found =
  (began: number, number = "QT-501"): Step =>
  review =>
    QuoteReview.withFound(review, viewOf(number), began);
const changed =
  (now: number, number = "QT-501"): Step =>
  review =>
    QuoteReview.withChange(review, viewOf(number), now);
const failed =
  (error: Error, now: number): Step =>
  review =>
    QuoteReview.withFailure(review, error, now);
const lost = (now: number) => failed(new SalesOrderError("It may have been made.", true), now);

const after = (steps: readonly Step[]) => steps.reduce((review, step) => step(review), QuoteReview.new);

const unreachable = new PlandrelError("unavailable", "No answer.");
const refused = new SalesOrderError("The checks changed.", false, viewOf("QT-2"));

test.each<{ what: string; steps: readonly Step[]; canSubmit: boolean }>([
  { what: "nothing", steps: [], canSubmit: false },
  { what: "a check", steps: [checked(1)], canSubmit: true },
  { what: "a check that failed", steps: [checked(1), failed(unreachable, 3)], canSubmit: true },
  { what: "a submit that was refused", steps: [checked(1), failed(refused, 3)], canSubmit: true },
  { what: "a submit that may have landed", steps: [checked(1), lost(3)], canSubmit: false },
  { what: "a check from before that", steps: [checked(1), lost(4), found(3)], canSubmit: false },
  { what: "another change since", steps: [checked(1), lost(3), changed(5)], canSubmit: false },
  { what: "a check since that failed", steps: [checked(1), lost(3), failed(unreachable, 5)], canSubmit: false },
  { what: "a check since", steps: [checked(1), lost(3), checked(4)], canSubmit: true },
  { what: "a later one that came first", steps: [checked(1), lost(3), found(5), checked(4)], canSubmit: true },
])("after $what the quote can be submitted: $canSubmit", ({ steps, canSubmit }) => {
  expect(QuoteReview.canSubmit(after(steps))).toBe(canSubmit);
});

test.each<{ what: string; steps: readonly Step[]; shows: string }>([
  { what: "an older check", steps: [checked(3, "QT-3"), found(2, "QT-2")], shows: "QT-3" },
  { what: "a check from before a change was made", steps: [changed(3, "QT-3"), found(2, "QT-2")], shows: "QT-3" },
  { what: "a change that outlasted a check", steps: [found(2, "QT-2"), changed(3, "QT-3")], shows: "QT-3" },
  { what: "a refusal with other checks", steps: [checked(1), failed(refused, 3)], shows: "QT-2" },
])("the newest checks are shown after $what", ({ steps, shows }) => {
  expect(after(steps).view?.estimateNumber).toBe(shows);
});

test("a quote takes one thing at a time", () => {
  const busy = QuoteReview.begin(after([checked(1)]), "Submitting…") ?? QuoteReview.new;
  expect(QuoteReview.begin(busy, "Checking…")).toBeNull();
  expect([QuoteReview.canSubmit(busy), QuoteReview.canRecheck(busy)]).toEqual([false, false]);
  expect(found(2)(busy).doing).toBe("Submitting…");
  expect(lost(3)(busy)).toMatchObject({ doing: null, notice: "It may have been made." });
  expect(failed(new CancellationError(), 3)(busy)).toMatchObject({ doing: null, notice: null });
});

test("only a newer check takes back what was said of a change", () => {
  for (const steps of [[lost(3)], [failed(refused, 3)]]) {
    const said = after([checked(1), ...steps]);
    expect(found(2)(said).notice).toBe(said.notice);
    expect(found(4)(said).notice).toBeNull();
  }
});

const ERROR = checkAnswer("retainer", { level: "error" });
const WARNING = checkAnswer("tax", { level: "warning" });

test.each<{ what: string; row?: JSONObject; checks?: readonly JSONObject[]; reason: string | null }>([
  { what: "an error and a warning", checks: [ERROR, WARNING], reason: "fix 1 error" },
  { what: "a warning", checks: [WARNING], reason: "acknowledge 1 warning" },
  { what: "both settled", checks: [{ ...ERROR, override: {} }, WARNING], row: { acknowledged: ["tax"] }, reason: null },
  { what: "an error that was only noted", checks: [ERROR], row: { acknowledged: ["retainer"] }, reason: "fix 1 error" },
  { what: "an outcome that Books hasn't told", row: { state: "uncertain" }, reason: null },
  { what: "an order being made", row: { state: "submitting" }, reason: "recheck the quote, whose sales order" },
  { what: "a state that is new", row: { state: "archived" }, reason: "update Tessan" },
])("with $what, what is to be done before submitting is: $reason", ({ row, checks, reason }) => {
  const why = QuoteReview.whyNotSubmit({ ...QuoteReview.new, view: salesOrderOf(row, checks) });
  expect(why).toEqual(reason && expect.stringContaining(reason));
});
