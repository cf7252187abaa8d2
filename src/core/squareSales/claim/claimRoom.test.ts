import { expect, test } from "vitest";
import type { SquareHold } from "../hold/squareHold";
import { type ClaimRoom, roomProblem } from "./claimRoom";

test.each([
  {
    currency: "CAD",
    saleCurrency: "USD",
    problem: expect.stringContaining("paid in USD, and invoice INV-7 is in CAD"),
  },
  { currency: "CAD", saleCurrency: "CAD", problem: null },
  { currency: "CAD", saleCurrency: null, problem: null },
])("a sale in $saleCurrency for an invoice in $currency", ({ problem, ...currencies }) => {
  const target = { kind: "invoice", id: "7", number: "INV-7" } as const;
  const room: ClaimRoom = { target, amount: 100, left: 100, isTaken: false, settled: null, ...currencies };
  expect(roomProblem({ seen: null, action: null } as SquareHold, room)).toEqual(problem);
});
