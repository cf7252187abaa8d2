import { Format } from "../values/format";
import { joinPresent } from "../values/text";
import { pickupAfter } from "./demoPickups";
import { Pickup, type PickupSection } from "./pickup";
import type { PickupAction } from "./pickupAction";
import { PICKUP_CHANGED, PICKUP_DOUBT } from "./pickupRequest";
import type { PickupSchedule } from "./pickupSchedule";

const SECTIONS: { readonly [Section in PickupSection]: string } = {
  overdue: "Overdue",
  today: "Today",
  upcoming: "Upcoming",
};

/** Texts that the app shows about pickups. A text is null if there is nothing to show. */
export const PickupTexts = {
  number: ({ salesOrderNumber }: Pickup): string => salesOrderNumber || "Sales order",

  /** Order number and customer's name, such as "SO-501, Ann Smith". */
  name: (pickup: Pickup): string => joinPresent([PickupTexts.number(pickup), pickup.customerName], ", "),

  /** Result of the user's action, such as "SO-501, Ann Smith: Picked up". */
  outcome: (pickup: Pickup): string =>
    `${PickupTexts.name(pickup)}: ${joinPresent([Pickup.label(pickup), PickupTexts.error(pickup) ?? ""], ". ")}`,

  hold({ state, holdReason, heldBy }: Pickup): string | null {
    if (state !== "held" || !holdReason) return null;
    return `Hold: ${holdReason}${heldBy && ` (${heldBy})`}`;
  },

  pickedUp({ state, pickedUpBy, fulfillAt }: Pickup): string | null {
    if (state !== "picked_up") return null;
    const time = fulfillAt === null ? "at the end of the day" : Format.dateTimeShort(fulfillAt);
    return joinPresent(["Picked up", pickedUpBy, `fulfilled in Zoho ${time}`], " · ");
  },

  error: ({ state, error }: Pickup): string | null => (state === "needs_attention" && error ? error : null),

  /** Message if the fulfillment failed and the service gave no reason. Otherwise null. */
  unexplained: ({ state, error }: Pickup): string | null =>
    state === "needs_attention" && !error
      ? "This pickup needs attention: it wasn't fulfilled in Zoho. Refresh the pickups, or check the order in Zoho Inventory."
      : null,

  /** Message that tells whether a change has succeeded, if this was unclear at first. Null if no message is needed. */
  settled(said: string, shown: Pickup, action: PickupAction, latest: Pickup): string | null {
    if (latest.revision === shown.revision) return said.replace(PICKUP_DOUBT, "This pickup hasn't changed.");
    const isDone = latest.state === pickupAfter({ action }, "", 0).state;
    const isTried = action === "fulfill" && latest.state === "needs_attention";
    return isDone || isTried ? PickupTexts.unexplained(latest) : PICKUP_CHANGED;
  },

  /** Heading with the number of pickups in the section, such as "Today (3)". */
  section: (section: PickupSection, count: number): string => `${SECTIONS[section]} (${count})`,

  intro: ({ fulfillHour }: PickupSchedule): string =>
    `Marked picked up today, an order is packaged, shipped and marked delivered in Zoho at ${hourText(fulfillHour)} store time, which is when Zoho takes it out of stock.`,

  truncated: ({ truncated }: PickupSchedule): string | null =>
    truncated
      ? "Some older orders weren't read; a pickup may be missing. Look it up in Zoho if you can't find it."
      : null,
};

/** 18 becomes "6 PM". */
function hourText(hour: number): string {
  return `${hour % 12 || 12} ${hour < 12 ? "AM" : "PM"}`;
}
