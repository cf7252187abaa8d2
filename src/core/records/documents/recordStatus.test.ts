/*
 * Checks tone and label together for each status, including one with spaces around it, one in
 * capitals and an empty one.
 */
import { expect, test } from "vitest";
import { recordStatusLabel, recordStatusTone } from "./recordStatus";

test.each([
  [" Paid ", "good", "Paid"],
  ["partially_paid", "warning", "Partially paid"],
  ["SENT", "accent", "Sent"],
  ["void", "danger", "Void"],
  ["", "accent", "Not provided"],
])("the badge of %j", (status, tone, label) => {
  expect([recordStatusTone(status), recordStatusLabel(status)]).toEqual([tone, label]);
});
