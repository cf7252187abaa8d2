/*
 * Tests how a package plan shares deposits out over its quotes and what each quote then still asks
 * for. New plans come from `startingPlan`; the other tests build a plan by hand and pass it
 * through `deduct`, `withCharge` and `withoutDeduction`. Amounts are compared as text, so a cent
 * lost in a step would show.
 */
import { expect, test } from "vitest";
import { deposit, plan } from "../../testing/records/quotePackage";
import { dec } from "../values/decimal";
import { deduct, type PackagePlan, planTotals, startingPlan, withCharge, withoutDeduction } from "./packagePlan";

const charges = ({ quotes }: PackagePlan) => quotes.map(({ charge }) => charge.toString());
const taken = ({ deductions }: PackagePlan) =>
  deductions.map(({ estimateID, amount }) => `${amount} off ${estimateID}`);

test.each([
  {
    what: "takes each deposit whole off the first quote that has room for it",
    left: ["400", "1000"],
    deposits: ["300", "500"],
    asked: ["100", "500"],
    deducted: ["300 off 501", "500 off 502"],
  },
  {
    what: "splits none, and takes as much of it as the first quote has",
    left: ["400", "300"],
    deposits: ["600"],
    asked: ["0", "300"],
    deducted: ["400 off 501"],
  },
  {
    what: "leaves out what has no room any more",
    left: ["100.10", "0"],
    deposits: ["100.09", "0.02", "5"],
    asked: ["0", "0"],
    deducted: ["100.09 off 501", "0.01 off 501"],
  },
])("a new plan $what", ({ left, deposits, asked, deducted }) => {
  // Each pair is the unpaid amount and the charge. The charge of 0 doesn't matter, because without
  // a link `startingPlan` begins from `left`.
  const { currency, quotes } = plan(...left.map(amount => [amount, "0"] as const));
  // Deposit 9 comes first but isn't ticked below, so it must not use up room.
  const deductibles = [deposit("9", "50"), ...deposits.map((amount, place) => deposit(String(place), amount))];
  const context = { isConfigured: true, currency, quotes, deductibles, link: null, blocks: [], creditsProblem: null };
  const made = startingPlan(context, new Set(["0", "1", "2"]));
  expect([charges(made), taken(made)]).toEqual([asked, deducted]);
});

const DEPOSIT = deposit("7", "100");

test.each([
  { what: "keeps what is due", left: "1000", charge: "500", moved: ["300", "400"], due: "700" },
  { what: "leaves something to charge", left: "1000", charge: "80", moved: ["300", "80"], due: "380" },
  { what: "takes no more than has room", left: "60", charge: "60", moved: ["300", "0"], due: "300" },
])("a deposit that moves to another quote $what", ({ left, charge, moved, due }) => {
  // The deposit of 100 comes off 501, whose charge is then set to 200. Moving it gives 501 its 100
  // back, hence 300 in each case. 502 goes from 500 to 400, but 80 stays 80, because 80 less 100
  // would leave nothing to charge.
  const before = withCharge(deduct(plan(["1000", "0"], [left, charge]), DEPOSIT, "501"), "501", dec("200"));
  const after = deduct(before, DEPOSIT, "502");
  expect([charges(after), planTotals(after).dueNow.toString()]).toEqual([moved, due]);
});

test("a deposit stays where it is when the other quote has no room", () => {
  const full = deduct(plan(["1000", "200"], ["50", "50"]), deposit("8", "50"), "502");
  const before = deduct(full, DEPOSIT, "501");
  // `toBe` asks for the same object, because `startingPlan` tells by identity that a deduction
  // found no place.
  for (const quote of ["501", "502", "503"]) expect(deduct(before, DEPOSIT, quote)).toBe(before);
  expect(charges(withoutDeduction(before, "7"))).toEqual(["300", "0"]);
});
