import { expect, test } from "vitest";
import { MoneyDay } from "../../testing/badDay/moneyDay";

/** MONEY_DAYS=1-1000 runs these seeds instead of the default ones. MONEY_WISHES limits what customers ask for. */
const { MONEY_DAYS = "", MONEY_WISHES } = process.env;
const [first = 0, last = first] = MONEY_DAYS.split("-").map(Number);
const MORE = Array.from({ length: first > 0 ? last - first + 1 : 0 }, (_, at) => ({
  seed: first + at,
  wishes: MONEY_WISHES?.split(", "),
}));

const REFUNDS = ["to give a cabinet back"];
const CLAIMS = ["what they paid on Register to count"];
const DEPOSITS = ["what they paid on Register to count for a quote", "a payment link", "to pay on Register"];
const EXCHANGES = ["another cabinet instead", "to pay on Register", "a payment link", "their order"];
/**
 * Random days, chosen so that removing any safeguard makes at least one of them fail. `wishes` is what customers mostly
 * ask for.
 */
const DAYS = [
  ...[5, 8, 10, 44].map(seed => ({ seed, wishes: undefined })),
  ...[14, 23].map(seed => ({ seed, wishes: REFUNDS })),
  // Covers other pending claims for an invoice.
  ...[11].map(seed => ({ seed, wishes: CLAIMS })),
  // Covers pending claims for a quote. The days above cover payments by closed links.
  ...[1].map(seed => ({ seed, wishes: DEPOSITS })),
  // Covers exchanges with an unknown outcome, and checkouts in preparation.
  ...[7, 8, 9].map(seed => ({ seed, wishes: EXCHANGES })),
];

test.each(MORE.length > 0 ? MORE : DAYS)(
  "nobody is asked for more than they owe, and nothing is given twice: $seed",
  async ({ seed, wishes }) => {
    const day = new MoneyDay(seed, wishes);
    await day.begin();
    for (let step = 0; step < 300 && day.faults.length === 0; step += 1) await day.step();
    expect(day.faults, [...day.diary.slice(-20), ...day.faults].join("\n")).toEqual([]);
  },
);

test("a seed gives the same day each time", async () => {
  const diaries: string[][] = [];
  for (const seed of [2, 2]) {
    const day = new MoneyDay(seed);
    await day.begin();
    while (!day.diary.includes("a sign-in that has ended")) await day.step();
    diaries.push([...day.diary, new Date().toISOString()]);
  }
  expect(diaries[0]).toEqual(diaries[1]);
});
