import { PlandrelError } from "../plandrel/plandrelError";
import { isRecordDate } from "../records/recordDate";
import { calendarDateIn } from "../values/calendarDate";
import { isObject, type JSONObject } from "../values/json";
import { type Pickup, type PickupSection, pickup, pickupSection } from "./pickup";
import { cut, identifier, wholeNumber } from "./pickupFields";

const USUAL_HOUR = 18;

/** Orders that customers pick up at the store. The service decides which orders are listed. */
export interface PickupSchedule {
  /** Current date at the store, such as "2026-03-07". */
  readonly today: string;
  readonly timeZone: string;
  /** Hour (0 to 23, store time) at which the day's pickups are fulfilled in Zoho. */
  readonly fulfillHour: number;
  readonly pickups: readonly Pickup[];
  /** True if the service skipped some older orders, so that a pickup may be missing. */
  readonly truncated: boolean;
}

export const PickupSchedule = {
  /** Pickups of a section, earliest first. Pickups without a date are at the top. */
  section: ({ pickups }: PickupSchedule, section: PickupSection): readonly Pickup[] =>
    pickups
      .filter(each => each.section === section)
      .toSorted((left, right) => (placeOf(left) < placeOf(right) ? -1 : placeOf(left) > placeOf(right) ? 1 : 0)),

  /** Updates the sections, such as "Overdue", when a new day has begun at the store. Doesn't ask the service. */
  asOf(schedule: PickupSchedule, now: number): PickupSchedule {
    const today = calendarDateIn(schedule.timeZone, now);
    if (!isRecordDate(schedule.today) || today <= schedule.today) return schedule;
    const pickups = schedule.pickups.flatMap(each => {
      const doneAt = isDone(each) ? (each.fulfillAt ?? each.pickedUpAt) : null;
      if (doneAt !== null && calendarDateIn(schedule.timeZone, doneAt) === today) return each;
      return each.state === "fulfilled" ? [] : { ...each, section: pickupSection(each.shipmentDate, today) };
    });
    return { ...schedule, today, pickups };
  },

  holds: ({ pickups }: PickupSchedule): number => pickups.filter(({ state }) => state === "held").length,

  /**
   * Replaces a pickup with the newer version `answer`. Keeps its position until the next refresh, so that no row moves
   * under the pointer.
   */
  withAnswer(schedule: PickupSchedule, answer: Pickup): PickupSchedule {
    const pickups = schedule.pickups.map(each => {
      const { section, shipmentDate } = each;
      return each.salesOrderID === answer.salesOrderID ? newer(each, { ...answer, section, shipmentDate }) : each;
    });
    return { ...schedule, pickups };
  },

  /** Returns the newly loaded schedule `read`. If `shown` has a newer version of a pickup, that version is used. */
  withRead(shown: PickupSchedule | null, read: PickupSchedule): PickupSchedule {
    const known = new Map(shown?.pickups.map(each => [each.salesOrderID, each]));
    return { ...read, pickups: read.pickups.map(each => newer(known.get(each.salesOrderID) ?? each, each)) };
  },
};

/** Reads the schedule from the service's response. Throws if it is unreadable or belongs to another organization. */
export function pickupSchedule(row: JSONObject, organizationID: string): PickupSchedule {
  if (identifier(row.organizationId) !== organizationID || !Array.isArray(row.pickups)) {
    throw new PlandrelError("unavailable", "The Plandrel returned pickups Tessan could not read. Try again.");
  }
  const hour = row.fulfillHour === undefined ? USUAL_HOUR : wholeNumber(row.fulfillHour);
  return {
    today: cut(row.today, 10),
    timeZone: cut(row.timeZone, 60) || "America/New_York",
    fulfillHour: hour > 23 ? USUAL_HOUR : hour,
    pickups: row.pickups.filter(isObject).flatMap(each => pickup(each) ?? []),
    truncated: row.truncated === true,
  };
}

export function isDone({ state }: Pickup): boolean {
  return state === "picked_up" || state === "fulfilled";
}

function newer(shown: Pickup, other: Pickup): Pickup {
  return other.revision < shown.revision ? shown : other;
}

/** Text for sorting by date, then by sales order number. */
function placeOf({ shipmentDate, salesOrderNumber }: Pickup): string {
  return `${shipmentDate} ${salesOrderNumber}`;
}
