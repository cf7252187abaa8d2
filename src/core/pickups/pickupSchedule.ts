import { PlandrelError } from "../plandrel/plandrelError";
import { isRecordDate } from "../records/recordDate";
import { calendarDateIn } from "../values/calendarDate";
import { isObject, type JSONObject } from "../values/json";
import { type Pickup, type PickupSection, pickup, pickupSection } from "./pickup";
import { cut, identifier, wholeNumber } from "./pickupFields";

const USUAL_HOUR = 18;

/** What customers collect at the store now. The service decides what is on it. */
export interface PickupSchedule {
  /** The store's day, as "2026-03-07". */
  readonly today: string;
  readonly timeZone: string;
  /** The hour at which the day's pickups are fulfilled, by the store's clock. */
  readonly fulfillHour: number;
  readonly pickups: readonly Pickup[];
  /** The service didn't read every older order, so that a pickup may be missing. */
  readonly truncated: boolean;
}

export const PickupSchedule = {
  /** The soonest first, and before them those without a date. */
  section: ({ pickups }: PickupSchedule, section: PickupSection): readonly Pickup[] =>
    pickups
      .filter(each => each.section === section)
      .toSorted((left, right) => (placeOf(left) < placeOf(right) ? -1 : placeOf(left) > placeOf(right) ? 1 : 0)),

  /** On a later day of the store's, what wasn't fetched is overdue, also before the service can be asked. */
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
   * It stays in its place until the schedule is read, so that nothing moves under a hand. An answer that comes after a newer one
   * changes nothing.
   */
  withAnswer(schedule: PickupSchedule, answer: Pickup): PickupSchedule {
    const pickups = schedule.pickups.map(each => {
      const { section, shipmentDate } = each;
      return each.salesOrderID === answer.salesOrderID ? newer(each, { ...answer, section, shipmentDate }) : each;
    });
    return { ...schedule, pickups };
  },

  /** A pickup may have changed while the schedule was read. It stays as it is shown then. */
  withRead(shown: PickupSchedule | null, read: PickupSchedule): PickupSchedule {
    const known = new Map(shown?.pickups.map(each => [each.salesOrderID, each]));
    return { ...read, pickups: read.pickups.map(each => newer(known.get(each.salesOrderID) ?? each, each)) };
  },
};

/** Throws for what is no schedule of the organization. */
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

/** Dates and numbers sort as texts. */
function placeOf({ shipmentDate, salesOrderNumber }: Pickup): string {
  return `${shipmentDate} ${salesOrderNumber}`;
}
