import { madeDocument, type ZohoWork } from "../documents/zohoWork";
import { isRecordDate } from "../records/recordDate";
import type { Decimal } from "../values/decimal";
import type { JSONObject } from "../values/json";
import { fieldText } from "../zoho/fields";
import type { PickupAction } from "./pickupAction";
import { amount, cut, identifier, moment, wholeNumber } from "./pickupFields";

interface StateFacts {
  readonly label: string;
  /** Actions that the user can take in this state. */
  readonly actions: readonly PickupAction[];
}

const STATES = {
  scheduled: { label: "Scheduled", actions: ["picked_up", "hold"] },
  held: { label: "On hold", actions: ["release"] },
  picked_up: { label: "Picked up", actions: ["fulfill", "undo"] },
  needs_attention: { label: "Needs attention", actions: ["fulfill"] },
  fulfilled: { label: "Fulfilled", actions: [] },
  unknown: { label: "Unknown", actions: [] },
} satisfies { readonly [state: string]: StateFacts };

export const PICKUP_SECTIONS = ["overdue", "today", "upcoming"] as const;

export type PickupSection = (typeof PICKUP_SECTIONS)[number];
/** `unknown` stands for states that this version of the app doesn't know. */
export type PickupState = keyof typeof STATES;

/**
 * Sales order that the customer collects at the store. At the end of the day, the service marks picked-up orders as
 * fulfilled in Zoho.
 */
export interface Pickup {
  readonly salesOrderID: string;
  readonly salesOrderNumber: string;
  readonly customerName: string;
  readonly referenceNumber: string;
  /** Date such as "2026-03-07", or empty. */
  readonly shipmentDate: string;
  readonly total: Decimal | null;
  readonly currency: string;
  readonly section: PickupSection;
  readonly state: PickupState;
  readonly holdReason: string;
  readonly heldBy: string;
  readonly heldAt: number | null;
  readonly pickedUpBy: string;
  readonly pickedUpAt: number | null;
  /** Planned or actual time of the fulfillment in Zoho, in ms since 1970. */
  readonly fulfillAt: number | null;
  /** Time when the service tries again after Zoho rejected the fulfillment, in ms since 1970. */
  readonly nextAttemptAt: number | null;
  /** Reason why Zoho rejected the fulfillment. Empty if it is unknown, or if there was no error. */
  readonly error: string;
  /** Increases with each change of the pickup. */
  readonly revision: number;
}

export const Pickup = {
  label: ({ state }: Pickup): string => STATES[state].label,
  actions: ({ state }: Pickup): readonly PickupAction[] => STATES[state].actions,

  /** Lists the Zoho documents that the pickup has changed. There are none until it is fulfilled. */
  inZoho({ salesOrderID, salesOrderNumber, state, fulfillAt }: Pickup): ZohoWork {
    const documents = [
      ...madeDocument("salesOrders", salesOrderNumber, salesOrderID),
      { kind: "packages", id: null, known: { salesOrderNumber } } as const,
    ];
    return { id: salesOrderID, step: state, since: fulfillAt, documents: state === "fulfilled" ? documents : [] };
  },
};

/** Reads a pickup from the service's response. Null if the sales order ID is missing or invalid. */
export function pickup(row: JSONObject): Pickup | null {
  const salesOrderID = identifier(row.salesorderId);
  if (salesOrderID === null) return null;
  const [shipmentDate, section, state] = [cut(row.shipmentDate, 10), fieldText(row.section), fieldText(row.state)];
  return {
    salesOrderID,
    salesOrderNumber: cut(row.salesorderNumber, 100),
    customerName: cut(row.customerName, 200),
    referenceNumber: cut(row.referenceNumber, 100),
    shipmentDate: isRecordDate(shipmentDate) ? shipmentDate : "",
    total: amount(row.total),
    currency: cut(row.currency, 3) || "USD",
    section: PICKUP_SECTIONS.find(each => each === section) ?? "today",
    state: Object.hasOwn(STATES, state) ? (state as PickupState) : "unknown",
    holdReason: cut(row.holdReason, 500),
    heldBy: cut(row.heldBy, 200),
    heldAt: moment(row.heldAt),
    pickedUpBy: cut(row.pickedUpBy, 200),
    pickedUpAt: moment(row.pickedUpAt),
    fulfillAt: moment(row.fulfillAt),
    nextAttemptAt: moment(row.nextAttemptAt),
    error: cut(row.error, 500),
    revision: wholeNumber(row.revision),
  };
}

/** Finds the section for a pickup's date: "overdue", "today" or "upcoming". An empty `shipmentDate` means today. */
export function pickupSection(shipmentDate: string, today: string): PickupSection {
  if (shipmentDate === "" || shipmentDate === today) return "today";
  return shipmentDate < today ? "overdue" : "upcoming";
}
