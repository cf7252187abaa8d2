import { afterEach, describe, expect, test, vi } from "vitest";
import { holdReasonPlace } from "../../core/pickups/holdReason";
import { pickupCounter } from "../../testing/people/pickupCounter";
import { pickupAnswer } from "../../testing/records/pickups";
import { Refusal } from "../../testing/service/routes";
import { CHANGE_PICKUP, READ_PICKUPS } from "../../testing/service/shop/pickups";
import { leftWork } from "../panel/leftWork";

const CHANGED = "This pickup changed since you opened it. Look at it again, then try again.";
const OTHER = pickupAnswer({ salesorderId: "502", salesorderNumber: "SO-502" });

afterEach(() => void vi.useRealTimers());

const opened = () => pickupCounter([pickupAnswer(), OTHER]);

test("a pickup is held, released and handed over, and what is under way shows", async () => {
  const { service, send, row, atRest } = await opened();
  send.pickupAction("501", "hold", " Balance due ", 4);
  expect(row("501")).toMatchObject({ busy: "Holding…", actions: [] });
  await atRest();
  expect(row("501")).toMatchObject({ hold: "Hold: Balance due (Sam Ortiz)", revision: 5, busy: null });
  send.pickupAction("501", "release", null, 5);
  await atRest();
  send.pickupAction("501", "picked_up", null, 6);
  await atRest();
  expect(row("501")).toMatchObject({ state: "picked_up", notice: null });
  expect(service.askedOf(READ_PICKUPS)).toHaveLength(1);
});

test("the reason for a hold is kept until the service has it", async () => {
  const { app, service, send, row, atRest } = await opened();
  const place = holdReasonPlace("501");
  send.keepUnsent(place, "typed");
  service.next(CHANGE_PICKUP, { answer: new Refusal(409, { error: "Not now." }) });
  send.pickupAction("501", "hold", "Balance due", 4);
  await atRest();
  expect([row("501")?.hold, app.unsent.texts[place]]).toEqual([null, "typed"]);
  send.pickupAction("501", "hold", "Balance due", 4);
  await atRest();
  expect([row("501")?.hold, app.unsent.texts[place]]).toEqual(["Hold: Balance due (Sam Ortiz)", undefined]);
});

test("the reason for a hold is gone once the schedule shows that a lost answer was a yes", async () => {
  const { app, service, send, row, atRest } = await opened();
  send.keepUnsent(holdReasonPlace("501"), "Balance due");
  service.next(CHANGE_PICKUP, { answer: "dropped", landed: true });
  send.pickupAction("501", "hold", "Balance due", 4);
  await atRest();
  expect([row("501")?.hold, app.unsent.texts]).toEqual(["Hold: Balance due (Sam Ortiz)", {}]);
});

test("why a pickup wasn't changed is still said to somebody who has been away since", async () => {
  const { app, service, send, atRest } = await opened();
  service.next(CHANGE_PICKUP, { answer: new Refusal(409, { error: "Not now." }) });
  send.pickupAction("501", "picked_up", null, 4);
  await atRest();
  const said = app.pickups.notice("501");
  app.connection.useDemo();
  app.connection.returnToConnectedCatalog();
  expect([said, app.pickups.notice("501")]).toEqual(["Not now.", "Not now."]);
});

test("whoever holds a pickup before the schedule is there again is told that nothing came of it", async () => {
  const { app, service, send, atRest } = await opened();
  app.connection.useDemo();
  const release = service.hold(READ_PICKUPS);
  app.connection.returnToConnectedCatalog();
  send.pickupAction("501", "hold", "Balance due", 4);
  release();
  await atRest();
  expect(app.pickups.sheetNotice).toContain("nothing was changed");
});

test("a double click sends one action, and two pickups are changed side by side", async () => {
  const { service, send, row, atRest } = await opened();
  const release = service.hold(CHANGE_PICKUP);
  for (const id of ["501", "501", "502"]) send.pickupAction(id, "picked_up", null, 4);
  expect([row("501")?.busy, row("502")?.busy]).toEqual(["Marking picked up…", "Marking picked up…"]);
  release();
  await atRest();
  const sent = service.askedOf(CHANGE_PICKUP).map(({ body }) => body.salesorderId);
  expect(sent).toEqual(["501", "502"]);
});

describe("nothing is sent", () => {
  test.each([
    { what: "for a row that was drawn before a change", wish: ["501", "hold", "Due", 3], notice: CHANGED },
    { what: "for a hold without a reason", wish: ["501", "hold", " ", 4], notice: /^Say why/ },
    { what: "for an action that is none", wish: ["501", "delete", null, 4], notice: null },
    { what: "without the row's revision", wish: ["501", "hold", "Due", "4"], notice: null },
  ])("$what", async ({ wish: [id, action, reason, revision], notice }) => {
    const { service, send, row, atRest } = await opened();
    send.pickupAction(id, action, reason, revision);
    await atRest();
    expect(row("501")?.notice).toEqual(notice instanceof RegExp ? expect.stringMatching(notice) : notice);
    expect(service.askedOf(CHANGE_PICKUP)).toEqual([]);
  });

  test("for a pickup that has left the schedule, and the sheet says so", async () => {
    const { app, service, pickups, send, atRest } = await opened();
    pickups.all = [OTHER];
    send.refreshPickups();
    await atRest();
    send.pickupAction("501", "hold", "Due", 4);
    expect(app.pickups.sheetNotice).toContain("isn't on the schedule any more");
    expect(service.askedOf(CHANGE_PICKUP)).toEqual([]);
  });
});

const CLOSED = new Refusal(503, { error: "Zoho is closed until 3 PM." });

test.each([
  { what: "arrived", fault: { answer: "dropped", landed: true }, state: "picked_up", notice: null },
  {
    what: "got lost",
    fault: { answer: "dropped" },
    state: "scheduled",
    notice: /^The Plandrel could not be reached\. This pickup hasn't changed\.$/,
  },
  {
    what: "found Zoho closed",
    fault: { answer: CLOSED },
    state: "scheduled",
    notice: /^Zoho is closed until 3 PM\. This pickup hasn't changed\.$/,
  },
] as const)(
  "an action in doubt is looked up, and never sent again by itself: it $what",
  async ({ fault, state, notice }) => {
    const { service, send, row, until, atRest } = await opened();
    service.next(CHANGE_PICKUP, fault);
    const release = service.hold(READ_PICKUPS);
    send.pickupAction("501", "picked_up", null, 4);
    await until(() => row("501")?.notice != null);
    expect(row("501")?.notice).toContain("couldn't tell");
    release();
    await atRest();
    expect(row("501")).toMatchObject({ state, notice: notice && expect.stringMatching(notice) });
    expect(service.askedOf(CHANGE_PICKUP)).toHaveLength(1);
  },
);

test.each([
  { what: "shows the change", landed: true, left: [] },
  { what: "shows a colleague's change", landed: false, state: "held", left: [`Pickup of SO-501: ${CHANGED}`] },
  { what: "doesn't show it yet", landed: false, left: [expect.stringContaining("couldn't tell")] },
])(
  "an answer that is lost after the schedule $what leaves no more doubt than that",
  async ({ landed, state, left }) => {
    const { app, service, pickups, send, until, atRest } = await opened();
    const lose = service.lose(CHANGE_PICKUP, { landed });
    send.pickupAction("501", "picked_up", null, 4);
    if (state) pickups.change("501", { state });
    send.refreshPickups();
    await until(() => !app.pickups.schedule.isReading);
    send.closePickups();
    lose();
    await until(() => app.pickups.progress("501") === null);
    await atRest();
    expect(leftWork(app).map(({ text }) => text)).toEqual(left);
  },
);

test("a pickup that somebody else was faster with shows how it is now", async () => {
  const { pickups, send, row, atRest } = await opened();
  pickups.change("501", { state: "held", holdReason: "Damaged" });
  send.pickupAction("501", "picked_up", null, 4);
  await atRest();
  expect(row("501")).toMatchObject({ revision: 5, hold: "Hold: Damaged", notice: CHANGED });
});

test.each([
  { what: "refuses it", answer: new Refusal(422, { error: "This order shipped." }), notice: /^This order shipped.$/ },
  {
    what: "couldn't get it done in Zoho",
    answer: new Refusal(200, { pickup: pickupAnswer({ revision: 5, state: "needs_attention" }) }),
    notice: /wasn't fulfilled in Zoho/,
  },
])("when the service $what, its pickup says so, and nothing is read again", async ({ answer, notice }) => {
  const { service, send, row, atRest } = await opened();
  service.next(CHANGE_PICKUP, { answer });
  send.pickupAction("501", "fulfill", null, 4);
  await atRest();
  expect([row("501")?.notice, row("502")?.notice]).toEqual([expect.stringMatching(notice), null]);
  expect(service.askedOf(READ_PICKUPS)).toHaveLength(1);
});

test("a schedule that was read before a change doesn't take it back", async () => {
  const { service, send, row, until, atRest } = await opened();
  const release = service.hold(READ_PICKUPS);
  send.refreshPickups();
  send.pickupAction("501", "picked_up", null, 4);
  await until(() => row("501")?.state === "picked_up");
  release();
  await atRest();
  expect(row("501")).toMatchObject({ state: "picked_up", revision: 5 });
});

test("somebody who was in the demo meanwhile finds the action still out, and then what became of it", async () => {
  const { app, service, pickups, send, row, until, atRest } = await opened();
  const release = service.hold(CHANGE_PICKUP);
  send.pickupAction("501", "picked_up", null, 4);
  await until(() => service.done.some(({ route }) => route === CHANGE_PICKUP));
  app.connection.useDemo();
  app.connection.returnToConnectedCatalog();
  await until(() => row("501")?.busy === "Marking picked up…");
  send.pickupAction("501", "undo", null, 5);
  pickups.change("501", { state: "fulfilled" });
  release();
  await atRest();
  expect(row("501")).toMatchObject({ state: "fulfilled", busy: null });
  expect(service.askedOf(CHANGE_PICKUP)).toHaveLength(1);
});

test("whoever has closed the sheet is led back to an action that came to nothing", async () => {
  const { app, pickups, send, row, until } = await opened();
  pickups.change("501", { state: "held" });
  send.pickupAction("501", "picked_up", null, 4);
  send.closePickups();
  await until(() => leftWork(app).length > 0);
  for (const mode of ["quotes", "customers"]) send.switchMode(mode);
  app.hidden();
  app.shown();
  const [left] = leftWork(app);
  expect(left?.text).toBe(`Pickup of SO-501: ${CHANGED}`);
  send.openLeft(left?.key);
  expect(row("501")?.notice).toBe(CHANGED);
});

test("whoever has closed the sheet hears why Zoho didn't fulfill the order", async () => {
  const { app, service, pickups, send, row, until, atRest } = await opened();
  const error = "Zoho Inventory has too few B18_WS.";
  const changed = pickupAnswer({ revision: 5, state: "needs_attention", error });
  service.next(CHANGE_PICKUP, { answer: new Refusal(200, { pickup: changed }) });
  send.pickupAction("501", "fulfill", null, 4);
  send.closePickups();
  await until(() => app.pickups.progress("501") === null);
  await atRest();
  const [left] = leftWork(app);
  expect(left?.text).toBe(`Pickup of SO-501: ${error}`);
  pickups.all = [changed];
  send.openLeft(left?.key);
  await atRest();
  expect(row("501")).toMatchObject({ error, notice: null });
});

test("a doubt about a pickup ends once the schedule shows the change, also while the sheet is closed", async () => {
  const { app, service, send, until, atRest } = await opened();
  service.next(CHANGE_PICKUP, { answer: "dropped", landed: true });
  send.pickupAction("501", "picked_up", null, 4);
  send.closePickups();
  await until(() => leftWork(app).length > 0);
  app.tick();
  await atRest();
  expect(leftWork(app)).toEqual([]);
});

test("what went wrong with a pickup that has left the schedule meanwhile is said above the others", async () => {
  const counter = await opened();
  const { service, pickups, send, row, until, atRest } = counter;
  service.next(CHANGE_PICKUP, { answer: "dropped" });
  send.pickupAction("501", "picked_up", null, 4);
  pickups.all = [OTHER];
  await atRest();
  await until(() => row("501") === undefined);
  expect(counter.sheet.notice).toMatch(/^SO-501: .*couldn't tell/);
});

test("a colleague's hold is seen while the panel is open, and when it comes back", async () => {
  const { app, pickups, send, row, until, atRest } = await opened();
  pickups.change("501", { state: "held", holdReason: "Balance due" });
  app.tick();
  await until(() => row("501")?.hold === "Hold: Balance due");
  app.hidden();
  pickups.change("501", { state: "scheduled" });
  app.tick();
  await atRest();
  expect(row("501")?.state).toBe("held");
  app.shown();
  await until(() => row("501")?.state === "scheduled");
  pickups.all = [OTHER];
  app.tick();
  await until(() => row("501") === undefined);
  send.pickupAction("501", "picked_up", null, 6);
  app.tick();
  await atRest();
  expect(app.pickups.sheetNotice).toContain("isn't on the schedule any more");
});

test("once a hand has gone from the rows, they show how the pickups are by then", async () => {
  vi.useFakeTimers({ toFake: ["Date", "performance"] });
  const counter = await opened();
  const { app, service, pickups, send, row, until } = counter;
  send.aimAtRow(true);
  pickups.change("502", { customerName: "Cy Young" });
  app.tick();
  await until(() => service.askedOf(READ_PICKUPS).length === 2);
  pickups.change("501", { state: "picked_up" });
  vi.advanceTimersByTime(180_000);
  app.tick();
  expect(row("502")?.customer).toBe("Ann Smith");
  send.aimAtRow(false);
  await until(() => row("502")?.customer === "Cy Young");
  expect([row("501")?.state, counter.sheet.checked?.text]).toEqual(["picked_up", "Checked just now"]);
});

test("pickups that stay open overnight are yesterday's in the morning, also without a network", async () => {
  vi.useFakeTimers({ toFake: ["Date"], now: new Date(2026, 0, 5, 17) });
  const counter = await opened();
  const { app, service } = counter;
  const titles = () => counter.sheet.sections.map(({ title }) => title);
  expect([titles(), counter.sheet.checked?.text]).toEqual([["Today (2)"], "Checked just now"]);
  service.always(READ_PICKUPS, { answer: "dropped" });
  vi.setSystemTime(new Date(2026, 0, 6, 8));
  let isDrawn = false;
  app.subscribe(() => {
    isDrawn = true;
  });
  app.tick();
  expect([isDrawn, titles()]).toEqual([true, ["Overdue (2)", "Today (0)"]]);
  await counter.until(() => counter.sheet.checked?.problem != null);
  expect(counter.sheet).toMatchObject({ notice: null, checked: { text: "Checked 15 h ago" } });
});

test("the demo's schedule changes in the app alone, for as long as the demo lasts", async () => {
  const { app, service, send, row, until, atRest } = await opened();
  app.connection.useDemo();
  await until(() => row("506") !== undefined);
  const asked = service.asked.length;
  for (const reason of ["Balance due", "Once more"]) send.pickupAction("501", "hold", reason, 0);
  expect(row("501")).toMatchObject({ hold: "Hold: Balance due (You)", revision: 1, notice: CHANGED });
  send.closePickups();
  send.showPickups();
  await atRest();
  expect(row("501")).toMatchObject({ state: "held", notice: CHANGED }); // The notice stays, because the user had no time to read it.
  expect(service.asked).toHaveLength(asked);
});
