/*
 * Builds the plain data that the pickups sheet displays from the schedule and messages held by the
 * model. The loaded schedule is first viewed as of the current time, then split into sections, and
 * each pickup becomes a row that combines its own data with the model's progress and notice for
 * the same sales order ID. Nothing is stored here, so each call reflects the model at that moment.
 */
import { PICKUP_SECTIONS, Pickup } from "../../core/pickups/pickup";
import { PickupAction } from "../../core/pickups/pickupAction";
import { PickupSchedule } from "../../core/pickups/pickupSchedule";
import type { PickupRow, PickupSectionState, PickupsState } from "../../core/pickups/pickupsView";
import { PickupTexts } from "../../core/pickups/pickupTexts";
import type { AppModel } from "../appModel";
import { clock } from "../http/runtime";
import { listFrame } from "../shop/listFrame";
import type { PickupsModel } from "./pickupsModel";

/** Content of the pickups sheet. Null while the sheet is closed. */
export function pickupsState(app: AppModel): PickupsState | null {
  const { pickups, serviceAccess, connection } = app;
  const { isOpen, page: read } = pickups.schedule;
  if (!isOpen) return null;
  // Stays null until a schedule has loaded. The sheet then gets a count of 0, no holds and no
  // sections.
  const page = read && PickupSchedule.asOf(read, clock.now());
  return {
    isDemo: connection.isDemo,
    ...listFrame(app, pickups.schedule, serviceAccess.pickupsMessage, page?.pickups.length ?? 0, "pickup"),
    notice: pickups.sheetNotice,
    outcome: pickups.outcome,
    intro: page && PickupTexts.intro(page),
    truncated: page && PickupTexts.truncated(page),
    holds: page ? PickupSchedule.holds(page) : 0,
    sections: page ? sections(page, pickups) : [],
  };
}

function sections(schedule: PickupSchedule, model: PickupsModel): readonly PickupSectionState[] {
  return PICKUP_SECTIONS.flatMap(section => {
    const rows = PickupSchedule.section(schedule, section).map(pickup => row(pickup, model));
    // Empty sections are left out, except "today", which stays with a placeholder text.
    if (rows.length === 0 && section !== "today") return [];
    const empty = rows.length === 0 ? "No pickups today." : null;
    return { section, title: PickupTexts.section(section, rows.length), empty, rows };
  });
}

function row(pickup: Pickup, model: PickupsModel): PickupRow {
  const { salesOrderID: id, revision, customerName, shipmentDate, state } = pickup;
  // While an action is pending, this is its progress text, and the row offers no actions.
  const busy = model.progress(id);
  // If both texts are the same, the row keeps only `error`, so the reason isn't shown twice.
  const [error, notice] = [PickupTexts.error(pickup), model.notice(id)];
  return {
    id,
    revision,
    state,
    busy,
    customer: customerName,
    date: shipmentDate,
    number: PickupTexts.number(pickup),
    name: PickupTexts.name(pickup),
    label: Pickup.label(pickup),
    hold: PickupTexts.hold(pickup),
    pickedUp: PickupTexts.pickedUp(pickup),
    error,
    notice: notice === error ? null : notice,
    actions: busy ? [] : Pickup.actions(pickup).map(action => ({ action, label: PickupAction.label(action) })),
  };
}
