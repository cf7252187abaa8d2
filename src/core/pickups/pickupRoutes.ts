import type { PlandrelClient } from "../plandrel/plandrelClient";
import { PlandrelError } from "../plandrel/plandrelError";
import { RecordEditError, writeOnce } from "../records/recordWrite";
import { SHOP_ROUTES } from "../shop/shopRoutes";
import { objectValue } from "../values/json";
import { type Pickup, pickup } from "./pickup";
import { type PickupSchedule, pickupSchedule } from "./pickupSchedule";
import { checkedReason, PICKUP_DOUBT, type PickupWish } from "./pickupWish";

const READ = { method: "GET", path: SHOP_ROUTES.pickups, scope: "salesOrders", timeout: 30_000 } as const;
/** Zoho may have to make a package and a shipment meanwhile. */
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
 * Carries out a wish once, and gives the pickup as it is then. A `RecordEditError` means that the schedule has to be read
 * again: the wish may have been carried out, or somebody else was faster. After any other failure nothing has changed.
 */
export async function changePickup(
  client: PlandrelClient,
  organizationID: string,
  shown: Pickup,
  wish: PickupWish,
  /** Asked right before it leaves. False stops it. */
  stillCurrent = () => true,
): Promise<Pickup> {
  const reason = checkedReason(shown, wish);
  const { salesOrderID, revision } = shown;
  const body = {
    ...{ action: wish.action, salesorderId: salesOrderID, revision, organizationId: organizationID },
    ...(reason !== null && { reason }),
  };
  const answer = await writeOnce(client, { ...CHANGE, body, stillCurrent }, PICKUP_DOUBT).catch(fail);
  const changed = pickup(objectValue(answer.pickup) ?? {});
  if (changed?.salesOrderID === salesOrderID) return changed;
  throw new RecordEditError("uncertain", `The Plandrel's answer couldn't be read. ${PICKUP_DOUBT}`);
}

/** In the words of pickups. */
function fail(error: unknown): never {
  const isUnsupported = error instanceof PlandrelError && error.kind === "unsupported";
  throw isUnsupported ? new PlandrelError("unsupported", UNSUPPORTED, error) : error;
}
