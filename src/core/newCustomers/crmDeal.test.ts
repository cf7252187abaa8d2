/*
 * Checks the limits that a deal must keep before it is sent to the CRM, and the day on which it is
 * to close.
 */
import { expect, test } from "vitest";
import { dec } from "../values/decimal";
import { CRMDeal, type CRMDealInput, crmDealInput } from "./crmDeal";

// Both limits are inclusive: exactly 100,000,000 and 120 characters pass, while one cent or one
// character more is refused.
test.each<{ changes: Partial<CRMDealInput>; said: string | null }>([
  { changes: { amount: dec("100000000"), name: "K".repeat(120) }, said: null },
  { changes: { amount: dec("100000000.01") }, said: "The deal amount can't be more than 100,000,000." },
  { changes: { name: " " }, said: "Enter a name for the new deal." },
  { changes: { stage: "" }, said: "Enter a stage for the new deal." },
  { changes: { name: "K".repeat(121) }, said: "up to 120 characters" },
  { changes: { stage: "Q".repeat(121) }, said: "up to 120 characters" },
])("a deal with $changes: $said", ({ changes, said }) => {
  const validate = () => CRMDeal.validate({ ...crmDealInput("Kitchen", dec("0")), ...changes });
  if (said) expect(validate).toThrow(said);
  else expect(validate).not.toThrow();
});

test("a walk-in's deal closes on the day, any other a week later, by the computer's calendar", () => {
  for (const hour of [0, 23]) {
    // Month 11 is December. Half an hour after and before midnight, a date taken in UTC would
    // differ from the local one in many time zones. Seven days after December 26 also crosses into
    // the next year.
    const time = new Date(2026, 11, 26, hour, 30).getTime();
    expect([true, false].map(isWalkIn => CRMDeal.closingDate(isWalkIn, time))).toEqual(["2026-12-26", "2027-01-02"]);
  }
});
