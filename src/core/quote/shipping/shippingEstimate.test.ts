import { expect, test } from "vitest";
import { JSONNumber } from "../../values/json";
import { shippingEstimate, shippingSummary } from "./shippingEstimate";

const ANSWER = {
  origin: " Dayton ",
  destination: "1 Main St",
  miles: new JSONNumber("12.40"),
  dollarsPerMile: "3.5",
  amount: 75,
  currency: "USD",
};
const PLAIN = "12.4 driving miles from Dayton at $3.50 a mile: $75.00";

test.each([
  { changes: { minimum: null, minimumApplied: null }, summary: PLAIN },
  { changes: { minimumApplied: true }, summary: PLAIN },
  {
    changes: { minimum: 75, minimumApplied: true },
    summary: "12.4 driving miles from Dayton at $3.50 a mile, under the $75.00 minimum delivery charge: $75.00",
  },
  { changes: { miles: 0, amount: 0 }, summary: "0 driving miles from Dayton at $3.50 a mile: $0.00" },
  { changes: { currency: "CAD" }, summary: null },
  { changes: { dollarsPerMile: 0 }, summary: null },
  { changes: { minimum: "abc" }, summary: null },
  { changes: { minimum: 75, minimumApplied: "true" }, summary: null },
  { changes: { amount: -1 }, summary: null },
  { changes: { amount: undefined }, summary: null },
  { changes: { miles: 10_001 }, summary: null },
  { changes: { destination: " " }, summary: null },
])("an answer with $changes reads as $summary", ({ changes, summary }) => {
  const estimate = shippingEstimate({ ...ANSWER, ...changes });
  expect(estimate && shippingSummary(estimate)).toBe(summary);
});
