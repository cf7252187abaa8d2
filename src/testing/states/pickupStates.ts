/*
 * Makes panel states of the pickup schedule. Rows built by `row` go to a simulated counter through
 * `pickupsShowing`, which waits until they are loaded, lets a callback change the service's
 * answers or send actions, and then turns the app into a panel state. The demo and signed-out
 * states open the schedule on a model of their own instead. Row dates are counted from the moment
 * this module is loaded.
 */
import type { PanelState } from "../../core/panel/panelView";
import { dayAfter } from "../../core/pickups/demoPickups";
import type { JSONObject } from "../../core/values/json";
import { nextTurn } from "../computer/timers";
import { demoModel, testModel } from "../people/models";
import { pickupCounter } from "../people/pickupCounter";
import { pickupAnswer } from "../records/pickups";
import { Refusal } from "../service/routes";
import { CHANGE_PICKUP, READ_PICKUPS } from "../service/shop/pickups";
import { shown } from "./quoteStates";

const LONG_NAME = "Abernathy-Featherstonehaugh Custom Kitchens, Baths and Fine Millwork of Greater Columbus, LLC";
const PERSON = "Bartholomew Vanderbilt-Okonkwo";

/**
 * Place 2 gives id "502" and number "SO-00122", and `busy` addresses rows by such ids. `changes`
 * is spread last, so it can replace a default such as the number. `days` counts from today: -3 is
 * overdue, 9 is ahead.
 */
function row(place: number, days: number, changes: JSONObject = {}): JSONObject {
  const number = `SO-0012${place}`;
  const shipmentDate = dayAfter(Date.now(), days);
  return pickupAnswer({ salesorderId: String(500 + place), salesorderNumber: number, shipmentDate, ...changes });
}

/** Pickups in every state, with the longest texts. */
const EVERY_PICKUP = [
  row(1, -3, {
    customerName: LONG_NAME,
    salesorderNumber: "SO-COLUMBUS-2026-000184-R2",
    state: "held",
    holdReason:
      "The balance of $12,345.67 is due, and two of the tall cabinets go back to the warehouse for their end panels first.",
    heldBy: PERSON,
  }),
  row(2, 0),
  row(3, 0, { customerName: LONG_NAME }),
  row(4, 0, { state: "picked_up", pickedUpBy: PERSON, fulfillAt: Date.now() }),
  row(5, 0, {
    customerName: "Maple Street Remodeling",
    state: "needs_attention",
    error: "Zoho Inventory has too few B18_WS to ship this order. Add stock, then fulfill it again.",
  }),
  row(6, 0, { customerName: "Bill Ohio", state: "fulfilled" }),
  row(7, 0, { salesorderNumber: "", state: "shipped" }),
  row(8, 9),
];

type Counter = Awaited<ReturnType<typeof pickupCounter>>;

/**
 * `act` runs after the rows have loaded, so answers it sets on the service affect later requests
 * and not the first read. It is awaited, so an asynchronous `act` ends before the state is taken.
 */
async function pickupsShowing(rows: readonly JSONObject[], act: (at: Counter) => unknown = () => {}) {
  const at = await pickupCounter(rows);
  await at.atRest();
  await act(at);
  return shown(at);
}

export const PICKUP_STATES = {
  async demo() {
    const app = demoModel();
    app.pickups.schedule.open();
    // Without this wait, the state would show a schedule that is still loading.
    while (app.pickups.schedule.isReading) await nextTurn();
    return shown({ app });
  },
  every: () => pickupsShowing(EVERY_PICKUP),
  none: () => pickupsShowing([]),
  /** One pickup is being changed, another can't be changed, and the schedule can't be refreshed. */
  busy: () =>
    pickupsShowing(EVERY_PICKUP, async ({ app, service, send, until }) => {
      service.always(READ_PICKUPS, { answer: new Refusal(503, { error: "The Plandrel is being updated." }) });
      // Ids 502 and 503 are the rows with places 2 and 3. The first change stays under way because
      // its answer never comes, and the second one fails.
      service.next(`${CHANGE_PICKUP}?salesorderId=502`, { answer: "never" });
      service.next(CHANGE_PICKUP, { answer: "dropped" });
      for (const id of ["502", "503"]) send.pickupAction(id, "picked_up", null, 4);
      // The actions return before their answers arrive, so the notice is the sign that the
      // failures have been handled.
      await until(() => app.pickups.schedule.notice !== null);
    }),
  /** The network failed after the schedule was loaded. */
  old: () =>
    pickupsShowing(EVERY_PICKUP, async ({ app, service, until }) => {
      // Set after the first load, so the rows stay on the panel while the read that follows the
      // tick fails.
      service.always(READ_PICKUPS, { answer: "dropped" });
      app.tick();
      await until(() => app.pickups.schedule.problem !== null);
    }),
  async signedOut() {
    const app = testModel();
    // Nothing is awaited here, unlike in `demo`: the state is taken right after opening.
    app.pickups.schedule.open();
    return shown({ app });
  },
} satisfies Record<string, () => Promise<PanelState>>;
