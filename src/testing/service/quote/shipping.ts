/*
 * Answers a shipping request with a charge for driving from the warehouse to the destination. The
 * first digits in the destination set the miles, the miles set the charge, and the larger of
 * charge and minimum becomes the amount. A destination without digits is refused.
 */
import { Decimal, dec } from "../../../core/values/decimal";
import { fieldText } from "../../../core/zoho/fields";
import { type Answer, Refusal, type Routes } from "../routes";

export const SHIPPING = "POST /api/tessan/shipping";

const WAREHOUSE = "1200 Foundry Road, Columbus, OH 43215";
const DOLLARS_PER_MILE = dec("3.5");
const MINIMUM = Decimal.of(75);

/** Simulates a map: the distance in miles is a tenth of the house number. Without a house number, there is no route. */
export const shippingRoutes: Routes = {
  [SHIPPING]: { scope: "payments", answer: ({ body }) => estimate(fieldText(body.destination)) },
};

function estimate(destination: string): Answer {
  const [houseNumber] = /\d{1,5}/.exec(destination) ?? [];
  if (!houseNumber) {
    return new Refusal(422, { error: "There is no driving route to that address.", code: "no_route" });
  }
  const miles = Decimal.of(Number(houseNumber)).times(dec("0.1"));
  const charge = miles.times(DOLLARS_PER_MILE).rounded(0);
  // House number 200 gives 20 miles and 70 dollars, so the minimum of 75 applies; 1200 gives 120
  // miles and 420 dollars.
  const minimumApplied = MINIMUM.gt(charge);
  return {
    ...{ origin: WAREHOUSE, destination, miles, dollarsPerMile: DOLLARS_PER_MILE, currency: "USD" },
    ...{ minimum: MINIMUM, minimumApplied, amount: minimumApplied ? MINIMUM : charge },
  };
}
