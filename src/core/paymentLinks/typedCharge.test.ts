import { expect, test } from "vitest";
import { typedCharge } from "./typedCharge";

test.each([
  ["1250", "1250"],
  [" $1,250.00 ", "1250"],
  ["0.5", "0.5"],
  ["1,25", undefined],
  ["1.250", undefined],
  ["0,125", undefined],
  ["1250.", undefined],
  [".5", undefined],
  ["-5", undefined],
  ["$ 5", undefined],
  ["1 250", undefined],
  ["1e3", undefined],
  ["", undefined],
])("%j is a charge of %s", (typed, amount) => expect(typedCharge(typed)?.toString()).toBe(amount));
