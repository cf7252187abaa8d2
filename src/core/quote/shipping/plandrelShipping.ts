import type { PlandrelClient } from "../../plandrel/plandrelClient";
import { PlandrelError } from "../../plandrel/plandrelError";
import { type ShippingEstimate, shippingEstimate } from "./shippingEstimate";

const ROUTE = { method: "POST", path: "/api/tessan/shipping", scope: "shipping", onlyAsks: true } as const;
const TIMEOUT = 30_000;
const UNREADABLE =
  "The Plandrel returned shipping Tessan could not read. Try again, or enter the shipping charge by hand.";

/** Asks the service for the charge of a delivery from the warehouse. `destination` must come from `shippingAddress`. */
export async function plandrelShipping(
  client: PlandrelClient,
  destination: string,
  signal: AbortSignal,
): Promise<ShippingEstimate> {
  const estimate = shippingEstimate(await client.send({ ...ROUTE, body: { destination }, timeout: TIMEOUT }, signal));
  if (!estimate) throw new PlandrelError("unavailable", UNREADABLE);
  return estimate;
}
