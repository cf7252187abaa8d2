import { expect, test } from "vitest";
import { dec } from "../../values/decimal";
import { amountFor, isAnotherSaid, isSaid, saidAmounts } from "./amounts";

/** What was asked for: "150 delivery". */
function heard(reading: string): string {
  const asked = saidAmounts(reading).filter(({ alone, fields, no }) => !no && (alone || fields.length > 0));
  return asked.map(({ alone, fields, value }) => `${value} ${alone ? "alone" : fields.join("/")}`).join(", ");
}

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
  ["knock off 50", "50 discount"],
  ["half off", "50 discount"],
  ["bring the total down by 100", "100 discount"],
  ["delivery's 150", "150 delivery"],
  ["the delivery cost is 150", "150 delivery"],
  ["shipping and handling 150", "150 delivery"],
  ["delivery and assembly are 150 each", "150 assembly/price/delivery"],
  ["tax rate of six and a quarter", "6.25 tax"],
  ["twelve point five percent off", "12.5 discount"],
  ["6 1/4% tax", "6.25 tax"],
  ["two b30s @ $189.50/ea", "189.5 price"],
  ["uppers are two hundred a piece", "200 price"],
  ["drop the price of the b30 to 180", "180 price"],
  ["a hundred and fifty for delivery", "150 delivery"],
  ["make it 200 instead of 250 for delivery", "200 delivery"],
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
  ["drop the 10% discount, do 5% instead", "0 discount, 5 discount"],
  ["make it 10%", "10 alone"],
  ["$25 please", "25 alone"],
  ["200, not 250", "200 alone"],
  // No money, or none that was asked for.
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

test.each(["150", "1", "50", "1.5"])("'delivery one fifty' may mean %s", value => {
  expect(isSaid(["delivery one fifty, 10 off"], dec(value), "delivery")).toBe(true);
});

test.each([
  { what: "an answer counts for every field", said: "make it 150", value: "150", isIn: true },
  { what: "an amount counts for its own", said: "two bases at 150 each", value: "150", isIn: false },
  { what: "an amount has to be the same", said: "delivery 15", value: "150", isIn: false },
])("$what", ({ said, value, isIn }) => expect(isSaid(["add a base", said], dec(value), "delivery")).toBe(isIn));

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

test.each([
  ["200 for delivery", ["delivery"]],
  ["bases at 200 each", ["price"]],
  ["delivery 200 each", ["delivery", "price"]],
  ["bases for 200", ["price"]],
  ["10 percent", ["discount"]],
  ["tax 6.25 percent", ["tax"]],
  ["200 bases", []],
])("amountFor: %s", (text, fields) => {
  const words = text.split(" ");
  const place = words.findIndex(word => /\d/.test(word));
  expect(amountFor(words, place, place)).toEqual(fields);
});
