/*
 * Answers two routes of the test service: one lists the pickups, the other applies an action to
 * one of them. `Pickups` builds its rows once from the open sales orders, and `act` changes them
 * through `change`, which raises the revision that the next request has to name. Fulfilling also
 * marks the order's packages in Zoho as delivered.
 */
import { dayAfter, pickupAfter } from "../../../core/pickups/demoPickups";
import { Pickup, pickup, pickupSection } from "../../../core/pickups/pickup";
import { PickupAction } from "../../../core/pickups/pickupAction";
import { PICKUP_CHANGED } from "../../../core/pickups/pickupRequest";
import { SHOP_ROUTES } from "../../../core/shop/shopRoutes";
import { type JSONObject, JSONValue } from "../../../core/values/json";
import { fieldText } from "../../../core/zoho/fields";
import { nth } from "../company/companyContacts";
import { type Answer, Refusal, type RouteRequest, type Routes } from "../routes";
import type { ZohoRecords } from "../zoho/zoho";
import { Documents } from "../zoho/zohoDocuments";

export const READ_PICKUPS = `GET ${SHOP_ROUTES.pickups}`;
/** Tests add a query such as "?action=hold" to match only one action. */
export const CHANGE_PICKUP = `POST ${SHOP_ROUTES.pickupActions}`;

/** Due dates of the orders, in days from today. */
const DAYS = [0, 2, -1, 0, 16, -6, 0, 5, 1];
const HOUR = 3_600_000;

export const pickupRoutes: Routes = {
  [READ_PICKUPS]: { scope: "sales.orders", answer: read },
  [CHANGE_PICKUP]: { scope: "sales.orders", answer: act },
};

/** Orders that customers collect at the store. At the start, these are Zoho's open orders. */
export class Pickups {
  /** False makes Zoho refuse to ship orders. */
  zohoAccepts = true;
  /** Rows in the service's format. */
  all: readonly JSONObject[];

  constructor(private readonly zoho: ZohoRecords) {
    const orders = zoho.of(Documents).all("salesOrders");
    // The filter comes first, so `place` counts open orders only and the others use up no due
    // dates.
    this.all = orders.filter(({ status }) => status === "open").map(pickupRow);
  }

  find(id: unknown): JSONObject | undefined {
    return this.all.find(({ salesorderId }) => salesorderId === id);
  }

  /** Changes an order, as a colleague or another program does. */
  change(id: unknown, changes: JSONObject): void {
    // The revision is written last, so `changes` can't set it. A row at revision 1 goes to 2 even
    // if nothing else differs.
    this.all = this.all.map(row =>
      row.salesorderId === id ? { ...row, ...changes, revision: Number(row.revision) + 1 } : row,
    );
  }

  /**
   * Returns the changes for the row without applying them, which is left to the caller. If Zoho
   * refuses, the packages stay as they are and the next attempt is set an hour ahead.
   */
  fulfil(id: unknown): JSONObject {
    if (!this.zohoAccepts) {
      const error = "Zoho Inventory has too little stock to ship this order.";
      return { state: "needs_attention", error, nextAttemptAt: Date.now() + HOUR };
    }
    const documents = this.zoho.of(Documents);
    const packed = documents.all("packages").filter(({ salesorder_id }) => salesorder_id === id);
    for (const { package_id } of packed) documents.change("packages", String(package_id), { status: "delivered" });
    return pickupAfter({ action: "fulfill" }, "", Date.now());
  }
}

function read({ zoho, query }: RouteRequest): Answer {
  // Worked out once, so that all rows of an answer are placed by the same day.
  const today = dayAfter(Date.now(), 0);
  const pickups = zoho.of(Pickups).all.map(row => placed(row, today));
  const { timeZone } = new Intl.DateTimeFormat().resolvedOptions();
  return { organizationId: query.organizationId, today, timeZone, fulfillHour: 18, pickups, truncated: false };
}

function act({ zoho, body, person }: RouteRequest): Answer {
  const [pickups, id] = [zoho.of(Pickups), body.salesorderId];
  const row = pickups.find(id);
  const shown = row && pickup(row);
  if (!shown) return new Refusal(404, { error: "There is no such pickup.", code: "not_found" });
  const action = PickupAction.allCases.find(each => each === body.action);
  // Compared as text. A request that saw revision 1 is refused once the row is at 2, which keeps a
  // repeated request from acting twice.
  const isCurrent = JSONValue.string(body.revision) === String(shown.revision);
  // An unknown action, an old revision and an action that the state doesn't allow all get the same
  // conflict.
  if (!action || !isCurrent || !Pickup.actions(shown).includes(action)) {
    return new Refusal(409, { error: PICKUP_CHANGED, code: "pickup_changed" });
  }
  const done = { action, reason: fieldText(body.reason) };
  // `fulfil` alters packages, so it may run only after the checks above. Both branches give just
  // the fields that change.
  pickups.change(id, action === "fulfill" ? pickups.fulfil(id) : pickupAfter(done, person.rep?.name ?? "", Date.now()));
  // Reads the row again, because `change` has replaced the one found above.
  return { pickup: placed(pickups.find(id) ?? {}, dayAfter(Date.now(), 0)) };
}

/**
 * The section depends on the day of the request, so it is added to a copy and not stored.
 */
function placed(row: JSONObject, today: string): JSONObject {
  return { ...row, section: pickupSection(fieldText(row.shipmentDate), today) };
}

function pickupRow(order: JSONObject, place: number): JSONObject {
  return {
    salesorderId: order.salesorder_id,
    salesorderNumber: order.salesorder_number,
    customerName: order.customer_name,
    referenceNumber: order.reference_number,
    shipmentDate: dayAfter(Date.now(), nth(DAYS, place)),
    total: order.total,
    currency: order.currency_code,
    state: "scheduled",
    revision: 1,
  };
}
