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
])("a sale in $saleCurrency for an invoice in $currency", ({ currency, saleCurrency, problem }) => {
  const target = { kind: "invoice", id: "7", number: "INV-7" } as const;
  const room: ClaimRoom = { target, currency, left: 100, settled: null, warning: null };
  const seen = { name: "Sale R1002", amount: 100, currency: saleCurrency, target, owed: null };
  expect(roomProblem({ seen, action: null } as SquareHold, room)).toEqual(problem);
});

test("a payment that may come in another way too is claimed by whoever has read that", () => {
  const target = { kind: "invoice", id: "7", number: "INV-7" } as const;
  const room = { target, currency: "USD", left: 100, settled: null, warning: "Register collects it." };
  const hold = { seen: { amount: 100 }, action: null } as SquareHold;
  expect([roomProblem(hold, room), roomProblem(hold, room, room.warning)]).toEqual([room.warning, null]);
});
