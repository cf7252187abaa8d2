import type { PlandrelClient } from "../../plandrel/plandrelClient";
import { PlandrelError } from "../../plandrel/plandrelError";
import { type ShippingEstimate, shippingEstimate } from "./shippingEstimate";

const ROUTE = { method: "POST", path: "/api/tessan/shipping", scope: "shipping", onlyAsks: true } as const;
const TIMEOUT = 30_000;
const UNREADABLE =
  "The Plandrel returned shipping Tessan could not read. Try again, or enter the shipping charge by hand.";

/** The charge for driving from the warehouse to an address that `shippingAddress` has made. */
export async function plandrelShipping(
  client: PlandrelClient,
  destination: string,
  signal: AbortSignal,
): Promise<ShippingEstimate> {
  const estimate = shippingEstimate(await client.send({ ...ROUTE, body: { destination }, timeout: TIMEOUT }, signal));
  if (!estimate) throw new PlandrelError("unavailable", UNREADABLE);
  return estimate;
}
