/*
 * Opens the pickup schedule on an in-memory service and returns an object through which a test
 * drives and reads it. The rows are put in the service before the schedule is opened, so the first
 * read finds them, and the object is handed over once a page has loaded.
 */
import { pickupsState } from "../../app/pickups/pickupsState";
import type { PickupRow, PickupsState } from "../../core/pickups/pickupsView";
import type { JSONObject } from "../../core/values/json";
import { panelIntents } from "../../main/panel/panelIntents";
import { nextTurn } from "../computer/timers";
import { MemoryService } from "../service/memoryService";
import { Pickups } from "../service/shop/pickups";
import { ZohoRecords } from "../service/zoho/zoho";
import { testWindows } from "./models";
import { officeModelAt } from "./office";

/** Opens the schedule of pickups. `rows` are pickups in the service's format. */
export async function pickupCounter(rows: readonly JSONObject[]) {
  const service = new MemoryService(new ZohoRecords());
  const pickups = service.zoho.of(Pickups);
  pickups.all = rows;
  const app = officeModelAt(service);
  const { schedule } = app.pickups;
  const until = async (isSo: () => boolean) => {
    while (!isSo()) await nextTurn();
  };
  // The getters compute the state anew on each access. Spreading or destructuring this object
  // would keep only the values of that moment.
  const counter = {
    ...{ app, service, pickups, until, send: panelIntents(app, testWindows()) },
    get sheet(): PickupsState {
      const sheet = pickupsState(app);
      if (!sheet) throw new Error("The schedule is closed.");
      return sheet;
    },
    row(id: string): PickupRow | undefined {
      return counter.rows.find(row => row.id === id);
    },
    get rows(): readonly PickupRow[] {
      return counter.sheet.sections.flatMap(section => section.rows);
    },
    /** Waits until nothing is loading or being changed. */
    async atRest(): Promise<void> {
      // `isOpen` is checked before the rows, because reading them throws when there is no sheet.
      do await nextTurn();
      while (schedule.isReading || (schedule.isOpen && counter.rows.some(({ busy }) => busy)));
    },
  };
  counter.send.showPickups();
  await until(() => schedule.page !== null);
  return counter;
}
