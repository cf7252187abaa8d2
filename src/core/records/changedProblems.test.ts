/*
 * Checks that `changedProblems` applies its rules only to values that differ from those read,
 * using a line that breaks both rules.
 */
import { expect, test } from "vitest";
import { dec } from "../values/decimal";
import { changedProblems, type ValueRules } from "./changedProblems";

interface Line {
  readonly name: string;
  readonly rate: ReturnType<typeof dec>;
}

const RULES: ValueRules<Line> = {
  name: name => (name.includes("\n") ? ["The name has a line break."] : []),
  rate: rate => (rate.isNegative() ? ["The rate is negative."] : []),
};
const ODD: Line = { name: "Base\n15", rate: dec("-5.0") };

// Spaces around the name and -5 instead of -5.0 count as unchanged. With null for `read`, both
// rules apply.
test.each<[what: string, typed: Partial<Line>, read: Line | null, problems: number]>([
  ["what was read", {}, ODD, 0],
  ["the same in other words", { name: " Base\n15 ", rate: dec("-5") }, ODD, 0],
  ["one odd change", { rate: dec("-6") }, ODD, 1],
  ["something new", {}, null, 2],
])("%s", (_what, typed, read, problems) => {
  expect(changedProblems(RULES, { ...ODD, ...typed }, read)).toHaveLength(problems);
});
