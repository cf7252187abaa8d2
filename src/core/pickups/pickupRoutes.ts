import type { PlandrelClient } from "../plandrel/plandrelClient";
import { PlandrelError } from "../plandrel/plandrelError";
import { RecordEditError, writeOnce } from "../records/recordWrite";
import { SHOP_ROUTES } from "../shop/shopRoutes";
import { objectValue } from "../values/json";
import { type Pickup, pickup } from "./pickup";
import { checkedReason, PICKUP_DOUBT, type PickupRequest } from "./pickupRequest";
import { type PickupSchedule, pickupSchedule } from "./pickupSchedule";

const READ = { method: "GET", path: SHOP_ROUTES.pickups, scope: "salesOrders", timeout: 30_000 } as const;
/** Long timeout, because Zoho may have to create a package and a shipment. */
const CHANGE = { method: "POST", path: SHOP_ROUTES.pickupActions, scope: "salesOrders", timeout: 90_000 } as const;
const UNSUPPORTED = "The Plandrel doesn't show pickups for Tessan yet. Ask your administrator to update the Plandrel.";

export async function readPickups(
  client: PlandrelClient,
  organizationID: string,
  signal?: AbortSignal,
): Promise<PickupSchedule> {
  const query = [["organizationId", organizationID]] as const;
  return pickupSchedule(await client.send({ ...READ, query }, signal).catch(fail), organizationID);
}

/**
 * Sends the change and returns the updated pickup. After a `RecordEditError`, reload the schedule, because the pickup
 * may have changed.
 */
export async function changePickup(
  client: PlandrelClient,
  organizationID: string,
  shown: Pickup,
  request: PickupRequest,
  /** Called right before the request is sent. If it returns false, nothing is sent. */
  stillCurrent = () => true,
): Promise<Pickup> {
  const reason = checkedReason(shown, request);
  const { salesOrderID, revision } = shown;
  const body = {
    action: request.action,
    salesorderId: salesOrderID,
    revision,
    organizationId: organizationID,
    ...(reason !== null && { reason }),
  };
  const answer = await writeOnce(client, { ...CHANGE, body, stillCurrent }, PICKUP_DOUBT).catch(fail);
  const changed = pickup(objectValue(answer.pickup) ?? {});
  if (changed?.salesOrderID === salesOrderID) return changed;
  throw new RecordEditError("uncertain", `The Plandrel's answer couldn't be read. ${PICKUP_DOUBT}`);
}

/** Throws the error again. If the service is too old for pickups, the message says so. */
function fail(error: unknown): never {
  const isUnsupported = error instanceof PlandrelError && error.kind === "unsupported";
  throw isUnsupported ? new PlandrelError("unsupported", UNSUPPORTED, error) : error;
}
