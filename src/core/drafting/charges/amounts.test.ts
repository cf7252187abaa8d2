/*
 * Checks how whole sentences are read, from the raw request to the amounts and the yes or no
 * answers drawn from them. The first tables compare the amounts found, with their charges, second
 * meanings and units. The later ones ask whether a given value was requested, in one table against
 * a current charge, and whether a different value replaces it. The rows run the real rewrites and
 * reader, so a changed pattern can break rows that seem unrelated.
 */
import { expect, test } from "vitest";
import { dec } from "../../values/decimal";
import { type AmountField, amountsIn, isAnotherSaid, isSaid } from "./amounts";

/** Amounts that the user asked for, such as "150 delivery". */
function heard(reading: string): string {
  // Former amounts and second meanings stay in the list, so "delivery 150, actually make it 200"
  // gives both values. Choosing the last one is left to isSaid.
  const asked = amountsIn([reading]).filter(({ alone, fields, no }) => !no && (alone || fields.length > 0));
  // Units aren't shown, so 10 percent and 10 dollars look the same here. "delivery/price" means
  // that the amount may be for either.
  return asked.map(({ alone, fields, value }) => `${value} ${alone ? "alone" : fields.join("/")}`).join(", ");
}

// A cancelled charge is an amount of 0, but a refused amount is none: "waive the assembly fee"
// gives "0 assembly", while "don't charge 150 for delivery" gives nothing. In "200, not 250", 200
// is still alone, because numbers marked `no` aren't counted.
test.each([
  ["two bases at 200 each, delivery 150, and ten percent off everything", "200 price, 150 delivery, 10 discount"],
  // Dictated, without punctuation.
  ["two 30 inch bases at 200 each delivery 150 no tax", "200 price, 150 delivery, 0 tax"],
  ["delivery 150 discount 10 percent tax 6.25 assembly 200", "150 delivery, 10 discount, 6.25 tax, 200 assembly"],
  ["150 delivery 10 percent discount 200 assembly", "150 delivery, 10 discount, 200 assembly"],
  ["$1,250.50 for delivery & 1.5k off", "1250.5 delivery, 1500 discount"],
  ["Delivery: $150\nTax: 6.25%\nDiscount: 10%", "150 delivery, 6.25 tax, 10 discount"],
  ["discount: 10% / delivery: 125 / tax: none", "10 discount, 125 delivery"],
  ["ten off", "10 discount"],
  ["10 percent", "10 alone"],
  ["delivery 200 each", "200 delivery/price"],
  ["bases for 200", "200 price"],
  ["knock off 50", "50 discount"],
  ["half off", "50 discount"],
  ["bring the total down by 100", "100 discount"],
  ["eleven percent off for ten", "11 discount"],
  ["15 percent was too generous, bring it down to ten", "10 alone"],
  ["sales tax, where is he building, 6.25 percent over there", "6.25 tax"],
  ["I had no tax on this", ""],
  ["knock the total down to an even 500", ""],
  ["throw in free delivery", "0 delivery"],
  ["we don't need to deliver it", "0 delivery"],
  ["put it at 80 for delivery", "80 delivery"],
  ["delivery's 150", "150 delivery"],
  ["the delivery cost is 150", "150 delivery"],
  ["shipping and handling 150", "150 delivery"],
  ["delivery and assembly are 150 each", "150 delivery, 150 assembly"],
  ["delivery and assembly are 80 and 160", "80 delivery, 160 assembly"],
  ["del: 80 / asm: 160 / disc. 5%", "80 delivery, 160 assembly, 5 discount"],
  ["tax rate of six and a quarter", "6.25 tax"],
  ["twelve point five percent off", "12.5 discount"],
  ["6 1/4% tax", "6.25 tax"],
  ["two b30s @ $189.50/ea", "189.5 price"],
  ["uppers are two hundred a piece", "200 price"],
  ["drop the price of the b30 to 180", "180 price"],
  ["a hundred and fifty for delivery", "150 delivery"],
  ["make it 200 instead of 250 for delivery", "200 delivery"],
  ["round the delivery up to 100 from 85", "100 delivery"],
  ["he'll pay 1200 for everything delivered", "1200 price"],
  ["ship it free", "0 delivery"],
  ["change delivery from 250 to 200", "200 delivery"],
  ["delivery 150, actually make it 200", "150 delivery, 200 delivery"],
  ["no, delivery is 150", "150 delivery"],
  ["no discount, delivery 150", "0 discount, 150 delivery"],
  ["don't forget the 150 delivery", "150 delivery"],
  ["why don't we take 10 off", "10 discount"],
  ["free delivery and assembly", "0 delivery, 0 assembly"],
  ["waive the assembly fee", "0 assembly"],
  ["take the delivery fee off", "0 delivery"],
  ["delivery is free", "0 delivery"],
  ["waive the delivery but not the assembly", "0 delivery"],
  ["scratch the 10 percent", "0 discount"],
  ["drop the 10% discount, do 5% instead", "0 discount, 5 discount"],
  ["make it 10%", "10 alone"],
  ["$25 please", "25 alone"],
  ["200, not 250", "200 alone"],
  // Numbers that aren't amounts, and amounts that weren't asked for.
  ["skip the discount and the 150 delivery", "0 discount, 0 delivery"],
  ["don't charge 150 for delivery", ""],
  ["don't change the delivery", ""],
  ["don't waive the delivery fee", ""],
  ['a 10x10 kitchen, 3 30" bases, w 30 36, 8 ft of crown and four of them', ""],
  ["call 617 555 0134 or six one seven five five five oh one three four", ""],
  ["deliver to 12 Elm Street on June 15, in 2 weeks, by 11/2", ""],
  ["a 50 percent deposit for this one", ""],
  [`${"1".repeat(500)} off`, ""],
])("%s", (reading, amounts) => expect(heard(reading)).toBe(amounts));

// A number with several meanings gives one amount for each, all with the same fields: "one fifty"
// is 150 first, then 1.5. With "percent", 10 is clearly the discount, so only 90 is left for
// delivery.
test.each([
  ["delivery one fifty", "150, 1.5"],
  ["delivery ninety ten off", "9010, 90.1, 90, 10"],
  ["delivery ninety ten percent off", "90"],
])("'%s' may mean %s", (said, values) => {
  const found = amountsIn([said]).filter(({ fields }) => fields.includes("delivery"));
  expect(found.map(({ value }) => value.toString()).join(", ")).toBe(values);
});

// The last value in each row is one that a wrong reading could give, such as the change itself or
// the old charge. "Raise delivery by 25" is 100 + 25 = 125. "Assembly 25 a box" is 25 × 8 = 200,
// but a count in the sentence comes first: 25 × 6 = 150. A total is divided to get a price: 300 /
// 8 = 37.5.
test.each<[said: string, field: AmountField, comesTo: string, not: string]>([
  // The current charge is 100, for 8 cabinets.
  ["raise delivery by 25", "delivery", "125", "25"],
  ["there's an additional charge of 25 for delivery", "delivery", "125", "25"],
  ["delivery is too high, take 25 off that", "delivery", "75", "25"],
  ["a 10 percent discount on the delivery", "delivery", "90", "10"],
  ["cut the delivery fee in half", "delivery", "50", "0.5"],
  ["bump delivery up to 125", "delivery", "125", "225"],
  ["delivery was 100, make it 120", "delivery", "120", "100"],
  ["80 for delivery, hmm, they're in Newton, so 95", "delivery", "95", "80"],
  ["drop delivery from 100 to 75", "delivery", "75", "0"],
  ["delivrey 55", "delivery", "55", "100"],
  ["assembly 25 a box", "assembly", "200", "25"],
  ["assembly 25 a box for 6 boxes", "assembly", "150", "25"],
  ["they want it assembled, the fee is 200", "assembly", "200", "100"],
  ["300 for the pair", "price", "37.5", "300"],
  ["they're 100 each, so that's 800", "price", "100", "800"],
  ["delivery was 100, there's less to carry, so I told him 80", "delivery", "80", "100"],
  ["10 off each b30", "price", "90", "10"],
])("'%s' makes the %s %s, not %s", (said, field, comesTo, not) => {
  // Has no unit, so an amount without one is taken as money, the unit asked about. A percentage
  // still fits delivery, since isSaid accepts either unit for fees.
  const standing = { before: dec("100"), quantity: dec("8") };
  expect([comesTo, not].map(value => isSaid([said], dec(value), field, "money", standing))).toEqual([true, false]);
});

// A later clause without numbers or charges fills in a missing unit, and a repeated number takes
// the unit of the equal amount just before it.
test.each([
  ["10 off, percent that is", "10 percent"],
  ["15 off, and I mean dollars", "15 money"],
  ["ten percent, yes, ten", "10 percent, 10 percent"],
])("'%s' says its unit", (said, amounts) => {
  expect(
    amountsIn([said])
      .map(({ value, unit }) => `${value} ${unit}`)
      .join(", "),
  ).toBe(amounts);
});

// Both conditions are needed, because an amount that stands alone counts for every charge,
// including the discount.
test.each(["10% off the b30s", "20 off the delivery", "make it 4000 for everything", "assembly 25 a box"])(
  "'%s' is no discount for the whole quote",
  said => expect(amountsIn([said]).filter(({ alone, fields }) => alone || fields.includes("discount"))).toEqual([]),
);

// One agreeing reading is enough for isSaid, so "add a base" changes nothing. "Make it 150" stands
// alone and therefore fits delivery.
test.each([
  { what: "an answer counts for every field", said: "make it 150", value: "150", isIn: true },
  { what: "an amount counts for its own", said: "two bases at 150 each", value: "150", isIn: false },
  { what: "an amount has to be the same", said: "delivery 15", value: "150", isIn: false },
])("$what", ({ said, value, isIn }) => expect(isSaid(["add a base", said], dec(value), "delivery")).toBe(isIn));

// Another value counts only if it is clearly for delivery, which a lone "200" isn't. In "delivery
// 200, no, 150", the last amount confirms 150.
test.each([
  { said: "delivery 200", isAnother: true },
  { said: "no delivery fee", isAnother: true },
  { said: "delivery 200, no, 150", isAnother: false },
  { said: "don't make delivery 200", isAnother: false },
  { said: "assembly 200", isAnother: false },
  { said: "200", isAnother: false },
  { said: "deliver to 12 Elm Street", isAnother: false },
])("a delivery fee of 150 gives way after '$said': $isAnother", ({ said, isAnother }) => {
  expect(isAnotherSaid([said], dec("150"), "delivery")).toBe(isAnother);
});
