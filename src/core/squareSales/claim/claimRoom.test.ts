import { expect, test } from "vitest";
import type { SquareHold } from "../hold/squareHold";
import { type ClaimRoom, roomProblem } from "./claimRoom";

const INVOICE = { kind: "invoice", id: "7", number: "INV-7" } as const;
const QUOTE = { kind: "quote", id: "8", number: "QT-8" } as const;
const LINKS = { asked: "$20.00", howToEnd: "Cancel its link." };
const WARNING = "Register collects it.";
const DEPOSIT = { left: 3_000, text: "Ann has paid $12.50 already." };

const roomOf = (changes: Partial<ClaimRoom>): ClaimRoom => ({
  ...{ target: INVOICE, currency: "USD", left: 4_250, links: null, settled: null, warning: null, deposit: null },
  ...changes,
});
const holdOf = (amount: number | null, shownWarnings: readonly string[] = [], action: SquareHold["action"] = null) =>
  ({ seen: { amount, currency: "USD", owed: 4_250 }, shownWarnings, action }) as unknown as SquareHold;

test.each<{ what: string; room?: Partial<ClaimRoom>; sale: number | null; says: string | null; counts?: boolean }>([
  { what: "of exactly what is owed", sale: 4_250, says: null },
  {
    what: "that comes to less, and may be anybody's",
    sale: 4_000,
    says: "owes $42.50, and this sale is only $40.00",
    counts: true,
  },
  { what: "of a deposit for a quote", room: { target: QUOTE }, sale: 4_000, says: null },
  { what: "of what a deposit leaves", room: { deposit: DEPOSIT }, sale: 3_000, says: null },
  {
    what: "of all, though a deposit is paid",
    room: { deposit: DEPOSIT },
    sale: 4_250,
    says: DEPOSIT.text,
    counts: true,
  },
  {
    what: "of more, though a deposit is paid",
    room: { deposit: DEPOSIT },
    sale: 9_000,
    says: DEPOSIT.text,
    counts: true,
  },
  { what: "for what can't be told to owe anything", room: { left: null }, sale: 9_000, says: null },
  { what: "in another currency", room: { currency: "CAD" }, sale: 1, says: "paid in USD, and invoice INV-7 is in CAD" },
  { what: "for nobody knows which currency", room: { currency: "" }, sale: 4_250, says: null },
  {
    what: "of somebody else's, a row too low",
    ...{ sale: 180_923, says: "owes only $42.50, so this sale of $1,809.23 wasn't claimed for it", counts: true },
  },
  {
    what: "for a quote whose rest a link asks for",
    ...{ room: { target: QUOTE, left: 0, links: LINKS }, sale: 2_000 },
    says: "For quote QT-8 nothing is left to pay beside the $20.00 that the customer can still pay by link",
  },
  { what: "for what has been paid", room: { left: 0 }, sale: 1, says: "INV-7 owes nothing" },
  { what: "that may be paid in another way too", room: { warning: WARNING }, sale: 1, says: WARNING, counts: true },
  // After a restart, the sale's amount is unknown.
  { what: "of which nobody knows the amount any more", sale: null, says: null },
  {
    what: "like that, for what owes less by now",
    room: { left: 50 },
    sale: null,
    says: "owes only $0.50",
    counts: true,
  },
])("a sale $what is claimed at once, or once that is read, or not: $says", ({ room, sale, says, counts = false }) => {
  const first = roomProblem(holdOf(sale), roomOf(room ?? {}));
  expect(first).toEqual(says && expect.stringContaining(says));
  const second = roomProblem(holdOf(sale, [first ?? ""]), roomOf(room ?? {}));
  expect(second === null).toBe(says === null || counts);
});

test("all that there is to know is said at once, and again when it has changed", () => {
  const said = roomProblem(holdOf(9_000), roomOf({ warning: WARNING })) ?? "";
  expect(said).toMatch(/only \$42.50.*Register collects it/);
  expect(roomProblem(holdOf(9_000, [said]), roomOf({ warning: WARNING }))).toBeNull();
  expect(roomProblem(holdOf(9_000, [said]), roomOf({ left: 100, warning: WARNING }))).toContain("only $1.00");
});
