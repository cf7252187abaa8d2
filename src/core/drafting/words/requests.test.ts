import { expect, test } from "vitest";
import { ASKED, askedIn, INSTEAD_OF, isLastAsked } from "./requests";

test.each<[reading: string, ...requests: (keyof typeof ASKED)[]]>([
  ["No discount", "noDiscount"],
  ["take the 10% discount off", "noDiscount"],
  ["no 10% discount", "noDiscount"],
  ["don't remove the discount"],
  ["at full price and tax free", "fullPrice", "none"],
  ["don't charge tax", "none"],
  ["do not charge sales tax", "none"],
  ["don’t add tax"],
  ["add sales tax", "default"],
  ["three bases plus tax", "default"],
  ["no delivery plus tax"],
  ["put the sales tax back", "default"],
  ["make it non-taxable", "none", "default"],
  ["she has an exemption", "exempt"],
  ["pre-assembled please", "assembled"],
  ["un-assembled", "unassembled"],
  ["un assembled", "unassembled"],
  ["ready-to-assemble or flat packed", "unassembled"],
  ["assemble the cabinets", "assembled"],
  ["not assembled"],
  ["assembled, not flat pack", "assembled"],
  ["assembled instead of RTA", "assembled"],
  ["his guys will put them together", "unassembled"],
  ["he isn't tax exempt"],
  ["he can't do it himself so make it assembled", "assembled"],
  ["put it together for her", "assembled"],
  ["we'll put 'em together", "assembled"],
  ["with assembly", "assembled"],
  ["add assembly 200"],
  ["the customer will assemble", "unassembled"],
  ["his brother assembles cars"],
  ["ship them flat", "unassembled"],
  ["no she wants them unassembled", "unassembled"],
  ["scrap the whole quote", "startOver"],
  ["scrap all that", "startOver"],
  ["start from scratch", "startOver"],
  ["start this quote over", "startOver"],
  ["don't start over, keep what's there", "keepQuoteNo", "keepQuote"],
  ["add these to the quote", "keepQuote"],
  ["link our old customer", "zoho"],
  ["put it on the acme account", "zoho"],
  ["use pat from zoho not his partner", "zoho"],
  ["back to list prices", "usualPrice"],
  ["forget the special price", "dropPrice"],
  ["don't drop the price"],
  ["customers notax unexempt keeping"],
])("%s", (reading, ...requests) => {
  const asked = Object.entries(ASKED).flatMap(([request, pattern]) => (askedIn(reading, pattern) ? [request] : []));
  expect(asked.sort()).toEqual(requests.sort());
});

test.each([
  ["she was going to build them herself but now she wants them assembled", "assembled"],
  ["assembled would be nice, but it's cheaper flat packed", "unassembled"],
  ["assembled, not flat pack", "assembled"],
  ["don't bother putting them together", "unassembled"],
] as const)("of two opposites the last holds: %s", (reading, last) => {
  const { assembled, unassembled } = ASKED;
  expect(isLastAsked(reading, assembled, unassembled)).toBe(last === "assembled");
  expect(isLastAsked(reading, unassembled, assembled)).toBe(last === "unassembled");
});

test.each([
  ["use b30 instead of the b36 and add a filler", "use b30  and add a filler"],
  ["Instead of a sink\nbase, a b36; a w30 instead of that", ", a b36; a w30 "],
])("what stands after 'instead of' can be left out: %s", (reading, left) =>
  expect(reading.replace(INSTEAD_OF, "")).toBe(left),
);
