/*
 * Checks when DesignsModel asks the service for designs and what the designs section then shows.
 * The office helper selects quote 501 and lets its first read finish, so each test starts with one
 * request already counted. Time is faked, which lets the tests cross the model's age limits
 * without waiting. Reads are observed through the requests that the service received, results
 * through the section in the documents pane.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import type { JSONObject } from "../../core/values/json";
import { officeModelAt } from "../../testing/people/office";
import { MemoryService } from "../../testing/service/memoryService";
import { DESIGNS, Designs } from "../../testing/service/quote/designs";
import { INSUFFICIENT_SCOPE } from "../../testing/service/routes";
import { ZohoRecords } from "../../testing/service/zoho/zoho";
import { Documents, zohoDocument } from "../../testing/service/zoho/zohoDocuments";
import { documentsPane } from "../documents/documentsState";

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

/**
 * Quote 501 gets d2 by its estimate ID and d1 by its customer. d3 belongs to another customer and
 * appears only if the quote's reference names it.
 */
const ALL = [
  { id: "d1", name: "Their bath", customerID: "201" },
  { id: "d2", name: "Their kitchen", estimateID: "501", updatedAt: "2026-01-05T15:30:00Z", itemCount: 12 },
  { id: "d3", name: "Somebody's laundry", customerID: "202" },
];

/** Enough time to load everything about the selected quote. */
const aMoment = () => vi.advanceTimersByTimeAsync(2_000);

/** Quotes list with 501 selected, above 502 and 503. */
async function office() {
  const zoho = new ZohoRecords();
  // The dates run from January 9 down to January 7, which puts 501 at the top of the list.
  const quotes = ["501", "502", "503"].map((id, place) =>
    zohoDocument("quotes", id, { date: `2026-01-0${9 - place}` }),
  );
  zoho.of(Documents).set("quotes", quotes);
  zoho.of(Designs).all = ALL;
  const service = new MemoryService(zoho);
  const app = officeModelAt(service);
  app.search.search("", "quotes");
  await aMoment();
  const section = () => documentsPane(app, app.documents.quotes).detail?.designs;
  return {
    app,
    service,
    // Quote IDs of all design requests so far, in order. Repeated reads of a quote show up as
    // repeated IDs.
    asked: () => service.askedOf(DESIGNS).map(({ query }) => query.estimate),
    section,
    names: () => section()?.rows.map(({ name }) => name),
    move: (rows: 1 | -1) => app.search.records.moveSelection(rows),
    // Changes quote 501 in the test records and refreshes the selection, because the model sees a
    // new reference or customer only once the quote is read again.
    async changeInBooks(changes: JSONObject) {
      zoho.of(Documents).change("quotes", "501", changes);
      app.search.records.refreshSelected();
      await aMoment();
    },
  };
}

test("designs are read once for a quote that stays in sight, and not for one that is passed", async () => {
  const { section, names, asked, move } = await office();
  expect(section()?.rows).toMatchObject([
    { id: "d2", name: "Their kitchen", details: "Made for this quote · 12 items · changed Jan 5, 2026" },
    { id: "d1", name: "Their bath", details: "Same customer" },
  ]);
  // Goes from 501 past 502 to 503, then back the same way. Time passes only at the ends, so 502 is
  // never in sight long enough to be read.
  for (const rows of [1, -1] as const) {
    move(rows);
    move(rows);
    await aMoment();
  }
  expect(names()).toEqual(["Their kitchen", "Their bath"]);
  // 501 isn't asked for again on return, because its list is only a few seconds old and the limit
  // is 15 seconds.
  expect(asked()).toEqual(["501", "503"]);
});

test("one that was made in the browser is there when the panel comes back, and none is read while it is hidden", async () => {
  const { app, names, asked, service } = await office();
  app.hidden();
  service.zoho.of(Designs).all = [{ id: "d4", name: "Their pantry", estimateID: "501" }];
  // An hour is far beyond the two minutes after which a visible quote's designs are read again, so
  // a read while hidden would show here.
  await vi.advanceTimersByTimeAsync(3_600_000);
  expect(asked()).toHaveLength(1);
  app.shown();
  await aMoment();
  expect([names(), asked().length]).toEqual([["Their pantry"], 2]);
});

test("another reference or customer in Books asks anew, and a late answer about the ones before is dropped", async () => {
  const { names, service, app, changeInBooks } = await office();
  // Holds back the answer to the refresh, so that it is still open when the reference changes.
  const answerLate = service.hold(DESIGNS);
  app.designs.refresh();
  await changeInBooks({ reference_number: "Laundry (Plandrel design d3)" });
  answerLate();
  await aMoment();
  // The new reference adds d3. The late answer belongs to the old reference and must not replace
  // this list.
  expect(names()).toEqual(["Somebody's laundry", "Their kitchen", "Their bath"]);

  await changeInBooks({ reference_number: "", customer_id: "203" });
  // Without the reference and with customer 203, only the design made for estimate 501 is left.
  expect(names()).toEqual(["Their kitchen"]);
});

test("that there are none is said only once it is known, and a failure leaves what was there", async () => {
  const { app, section, service, move } = await office();
  service.next(DESIGNS, { answer: "dropped" });
  app.designs.refresh();
  await aMoment();
  // A failure changes only the notice, and the designs read earlier stay.
  expect(section()).toMatchObject({
    notice: expect.stringContaining("could not be reached"),
    rows: [{ id: "d2" }, { id: "d1" }],
  });

  service.zoho.of(Designs).all = [];
  app.designs.refresh();
  // The previous rows are still known during the reload, so the section can't yet say that there
  // are none.
  expect(section()).toMatchObject({ loading: true, empty: null });
  await aMoment();
  expect(section()).toMatchObject({ loading: false, empty: expect.stringContaining("No designs"), notice: null });
  move(1);
  // Designs of the next quote haven't been read yet. Unknown isn't the same as none.
  expect(section()).toMatchObject({ empty: null });
});

test("a sign-in that may not list designs asks for another, and nothing more is sent", async () => {
  const { app, section, service, asked } = await office();
  service.next(DESIGNS, { answer: INSUFFICIENT_SCOPE });
  app.designs.refresh();
  await aMoment();
  app.designs.refresh();
  // `notice` is null although the read failed, because the setup message already explains it.
  expect(section()).toEqual({
    loading: false,
    canRefresh: false,
    setupMessage: "Sign in again in Settings → Plandrel to see the designs behind a quote.",
    rows: [],
    empty: null,
    notice: null,
  });
  // These are the first read and the refused one. The second refresh ends before a request is
  // made.
  expect(asked()).toHaveLength(2);
});

test("only a design that is listed for the quote in sight opens", async () => {
  const { app, move } = await office();
  const open = vi.spyOn(app.options.platform, "openURL");
  // d3 isn't in the list of quote 501, so only d2 may open.
  for (const id of ["d3", "d2"]) app.designs.open(id);
  move(1);
  await aMoment();
  // d2 was made for quote 501 and isn't listed for the quote now selected.
  app.designs.open("d2");
  // Opening runs in a task, so a wrong one needs time to show up in the calls.
  await aMoment();
  expect(open.mock.calls).toEqual([[expect.stringMatching(/\/designs\?id=d2$/)]]);
});

test("the demo's quotes have no such section", async () => {
  const { app, section } = await office();
  app.connection.useDemo();
  app.search.switchMode("quotes");
  expect(section()).toBeNull();
});
