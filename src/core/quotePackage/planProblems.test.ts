/*
 * Runs planProblems on small plans and compares the complete list of messages, so an extra message
 * or a changed order fails too: package size first, then quotes, then deductions. The cases share
 * one deposit with $100.00 available.
 */
import { expect, test } from "vitest";
import { deposit, plan } from "../../testing/records/quotePackage";
import { dec } from "../values/decimal";
import { planProblems } from "./planProblems";

const DEPOSIT = deposit("7", "100");
const TAKEN = { ...DEPOSIT, estimateID: "501", amount: dec("100") };
/**
 * This id isn't among the deductibles passed to planProblems, so the credit counts as no longer
 * available.
 */
const NOTE = { ...TAKEN, kind: "creditnote", id: "creditnote:8" } as const;
/**
 * Exactly at the limit: the charge of $300.00 plus the $100.00 deposit equals the $400.00 left of
 * QT-501, so one more cent gives a problem.
 */
const SOUND = { ...plan(["400", "300"], ["400", "1"]), deductions: [TAKEN] };

test.each([
  { plan: SOUND, problems: [] },
  {
    plan: plan(["400", "0"]),
    problems: ["Choose at least two quotes to combine.", "Enter an amount to collect for quote QT-501."],
  },
  {
    plan: { ...plan(["100", "0"], ["0", "0"]), deductions: [TAKEN] },
    problems: [
      "Deposits and credits cover all of quote QT-501. Leave it out, or deduct them from another quote.",
      "All of quote QT-502 has been paid or asked for already. Leave it out, or cancel its payment link first.",
    ],
  },
  {
    plan: plan(...Array.from({ length: 21 }, () => ["1", "1"] as const)),
    problems: ["A package has at most 20 quotes."],
  },
  {
    plan: { ...plan(["400", "300.01"], ["400", "400.01"]), deductions: [TAKEN] },
    problems: [
      "Quote QT-501 has $400.00 left, so it can't be asked for $300.01 after $100.00 of deposits and credits.",
      "Quote QT-502 has $400.00 left, so it can't be asked for $400.01.",
    ],
  },
  {
    plan: { ...SOUND, deductions: [TAKEN, { ...TAKEN, estimateID: "502" }, { ...NOTE, estimateID: "502" }] },
    problems: ["Deposit RET-7 is deducted twice.", "A credit is no longer available. Refresh, then choose again."],
  },
  {
    plan: { ...SOUND, deductions: [{ ...TAKEN, amount: dec("100.01"), estimateID: "509" }] },
    problems: [
      "Deposit RET-7 has only $100.00 left to deduct.",
      "Deposit RET-7 is deducted from a quote that isn't in the package.",
    ],
  },
])("planProblems gives $problems", ({ plan, problems }) => {
  // Without the third argument, isAsked is false, so charges of zero are reported.
  expect(planProblems(plan, [DEPOSIT])).toEqual(problems);
});
