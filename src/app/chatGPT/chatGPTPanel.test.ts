import { expect, test } from "vitest";
import type { ShownPanel } from "../../core/chatGPT/shownPanel";
import { lineOf, rowOf, Showroom } from "../../testing/people/chatGPT";
import { lookUp } from "../../testing/people/office";
import { PRICE_LIST_RATES } from "../../testing/service/quote/priceLists";
import { ZOHO } from "../../testing/service/zoho/zoho";
import { PRICE_LIST_IDS } from "../../testing/service/zoho/zohoBooks";

const MATCH_ANN = `${ZOHO}?service=books&path=contacts/11`;
const DIGEST = "0123456789abcdefghij-_";
const ITEMS = { kind: "show", mode: "items", search: "b30" };
const CUSTOMERS = { kind: "show", mode: "customers" };

/** Lines of the quote, such as "2 B30_WS". */
function linesOf({ quote }: ShownPanel): readonly string[] {
  return quote?.lines.map(({ quantity, sku }) => `${quantity} ${sku}`) ?? [];
}

test("a quote is talked together, and each answer says what the panel shows", async () => {
  const room = await Showroom.open();
  room.link.start();
  const found = await room.ask({ ...ITEMS, search: " B30  ws " });
  expect(found).toMatchObject({ ok: true, state: { mode: "items", search: "B30 ws", count: 2, selected: 1 } });
  expect(found.state.detail?.lines).toContain("Price: $100.00 (standard rate, USD)");
  const next = await room.ask({ kind: "show", step: "next" });
  expect(next.state).toMatchObject({ selected: 2, detail: { title: "Cabinet B30_WSx" } });

  await room.ask({ kind: "act", action: "add", ...rowOf(found.state, 1), quantity: "2" });
  const added = await room.ask({ kind: "act", action: "add" }, DIGEST);
  const again = await room.ask({ kind: "act", action: "add" }, DIGEST);
  expect(added.note).toBe("Added 1 × B30_WSx (Cabinet B30_WSx) to the quote.");
  expect(again).toMatchObject({ ok: true, note: "Tessan already did this request, so it wasn't done again." });
  expect(linesOf(again.state)).toEqual(["2 B30_WS", "1 B30_WSx"]);
  expect(room.quoting.notice).toBe("ChatGPT added 1 × B30_WSx to the quote.");
  const changed = await room.ask({ kind: "act", action: "quantity", ...lineOf(added.state, 1), quantity: "3.5" });
  const removed = await room.ask({ kind: "act", action: "remove", ...lineOf(changed.state, 2) });
  expect([changed.note, removed.note, linesOf(removed.state)]).toEqual([
    "B30_WS is now 3.5.",
    "Took B30_WSx off the quote.",
    ["3.5 B30_WS"],
  ]);

  const customers = await room.ask({ ...CUSTOMERS, search: "bill" });
  const chosen = await room.ask({ kind: "act", action: "customer", ...rowOf(customers.state, 1) });
  expect(chosen).toMatchObject({ ok: true, note: "Bill Ohio is the quote's customer." });
  const shown = await room.ask({ kind: "show", quote: true });
  expect(shown.state).toMatchObject({
    mode: "items",
    quote: { shown: true, customer: "Bill Ohio", lineCount: 1, total: "$376.25" },
  });
  expect((await room.ask({ kind: "show", quote: false })).state.quote?.shown).toBe(false);
  expect(room.link.status).toMatchObject({ state: "on", last: { by: "Sam Ortiz", summary: "Hid the quote" } });
  room.link.stop();
  await room.link.settled;
  expect(room.chatGPT.link).toBeNull();
});

test("whoever was made together with the quote is its customer for ChatGPT too", async () => {
  const room = await Showroom.open();
  const { quoting } = room;
  await quoting.add("B30_WS");
  quoting.send.startNewCustomerQuote();
  await quoting.atRest();
  quoting.send.updateNewCustomer({ firstName: "Ada", lastName: "Lee", dealName: "Lee kitchen" });
  quoting.send.createOrOpenQuoteDraft();
  await quoting.atRest();
  const { state } = await room.run({ ...CUSTOMERS, search: "ada lee" });
  const chosen = await room.run({ kind: "act", action: "customer", ...rowOf(state, 1) });
  expect(chosen).toMatchObject({ ok: true, note: "Ada Lee is already the quote's customer." });
});

test("signing out turns ChatGPT control off without a word to the service", async () => {
  const { app, link, chatGPT, quoting } = await Showroom.open();
  link.start();
  await expect.poll(() => chatGPT.link, { interval: 1 }).not.toBeNull();
  const { length } = quoting.service.asked;
  app.payments.disconnect();
  await link.settled;
  expect([link.isOn, quoting.service.asked.slice(length).map(({ route }) => route)]).toEqual([
    false,
    ["POST /api/oauth/revoke"],
  ]);
});

const WHILE_COVERED =
  "is open in Tessan, so nothing was changed. Ask the person to finish or close it, then try again.";

test.each<{ what: string; begin: (room: Showroom) => unknown; command: object; note: string }>([
  {
    what: "at the end of the list",
    begin: room => room.run({ kind: "show", step: "next" }),
    command: { kind: "show", step: "next" },
    note: "That's already the last result.",
  },
  {
    what: "in an empty list",
    begin: room => room.run({ ...ITEMS, search: "sink" }),
    command: { kind: "show", step: "previous" },
    note: "The list is empty, so there's nothing to select.",
  },
  {
    what: "for a row of the list in sight that it doesn't name",
    begin: () => {},
    command: { ...ITEMS, open: 2 },
    note: "Result 2 is on the list already shown, so name it with what you read there: read the screen, then open it.",
  },
  {
    what: "under the palette",
    begin: room => room.app.palette.open(),
    command: { kind: "act", action: "add" },
    note: `The command palette ${WHILE_COVERED}`,
  },
  {
    what: "under a sheet that only the page knows",
    begin: room => Object.assign(room.screen, { isPanelModal: true }),
    command: CUSTOMERS,
    note: `A sheet ${WHILE_COVERED}`,
  },
  {
    what: "while an item is edited",
    begin: room => {
      room.app.quoteActions.hideQuoteComposer();
      room.app.editors.editSelected();
    },
    command: CUSTOMERS,
    note: `Edit item ${WHILE_COVERED}`,
  },
  {
    what: "to add a customer to the lines",
    begin: room => room.run(CUSTOMERS),
    command: { kind: "act", action: "add" },
    note: "Items are added from Items: show items first (tessan_show with mode items), then add.",
  },
  {
    what: "to choose an item as the customer",
    begin: () => {},
    command: { kind: "act", action: "customer" },
    note: "The quote's customer is chosen from Customers: show customers first (tessan_show with mode customers), then choose one.",
  },
  {
    what: "without a connection",
    begin: room => room.app.payments.disconnect(),
    command: CUSTOMERS,
    note: "Tessan can't search yet: it isn't connected to Zoho, or has no organization chosen. Ask the person to connect Zoho in Tessan's Settings, or to try the demo.",
  },
])("nothing happens $what", async ({ begin, command, note }) => {
  const room = await Showroom.open();
  await room.run(ITEMS);
  await begin(room);
  const before = room.panel.shown;
  expect(await room.run({ ...command })).toEqual({ ok: false, note, state: before });
});

test.each<{ what: string; goOn: (room: Showroom) => unknown }>([
  { what: "searches something else", goOn: room => room.app.search.search("", "items") },
  { what: "opens a sheet", goOn: room => room.app.palette.open() },
  { what: "changes to the demo", goOn: room => room.app.connection.useDemo() },
])("whoever $what while a list is being read keeps what they select", async ({ goOn }) => {
  const room = await Showroom.open();
  await lookUp(room.app, "quotes");
  room.app.documents.quotes.reset();
  room.app.search.switchMode("items");
  const answer = room.run({ kind: "show", mode: "quotes", open: 2 });
  await goOn(room);
  room.app.search.records.moveSelection(2);
  const { selectedID } = room.app.search.records;
  expect(await answer).toMatchObject({ ok: false, note: expect.stringContaining("Somebody went on in Tessan") });
  expect(room.app.search.records.selectedID).toBe(selectedID);
});

test("a command waits for whoever is typing", async () => {
  const room = await Showroom.open();
  room.screen.isPanelUnderHands = true;
  const answer = room.run(CUSTOMERS);
  await expect(room.run({ kind: "state" })).resolves.toMatchObject({ ok: true, state: { mode: "items" } });
  room.screen.isPanelUnderHands = false;
  expect((await answer).state.mode).toBe("customers");
});

test("what is shown can be seen, and leaves the keyboard to whoever types", async () => {
  const room = await Showroom.open();
  const { app } = room;
  app.quickLook.open("1", true);
  const { focusRequest } = app.search;
  await room.run({ kind: "show", mode: "items", quote: true });
  expect([app.quickLook.isOpen, app.search.focusRequest]).toEqual([false, focusRequest]);
});

test("a row or a line that is another by now is left alone", async () => {
  const room = await Showroom.open();
  const { state } = await room.run(ITEMS);
  await room.quoting.add("HINGE_SC");
  await room.quoting.add("TK8_WS");
  const quoted = room.panel.shown;
  const [row, line] = [rowOf(state, 2), lineOf(quoted, 2)];
  room.app.search.search("w3030", "items");
  const notes = async (...commands: readonly object[]) => {
    const answers = [];
    for (const command of commands) answers.push(await room.run({ ...command }));
    return answers.map(({ ok, note }) => [ok, note]);
  };
  const { row: open, expect: expected } = row;
  const commands = [
    { kind: "show", open, expect: expected },
    { kind: "act", action: "add", ...row, row: 1 },
    { kind: "act", action: "remove", ...line, line: 1 },
    { kind: "act", action: "quantity", ...line, line: 3, quantity: "4" },
  ];
  expect(await notes(...commands)).toEqual([
    [false, "That list changed: it has 1 result now, so there's no row 2. Read the screen again."],
    [false, "That list changed: row 1 is now Cabinet W3030_WS. Read the screen again."],
    [false, "The quote changed: line 1 is now HINGE_SC. Read the screen again."],
    [false, "The quote changed: it has 2 lines now, so there's no line 3. Read the screen again."],
  ]);
  expect(linesOf(room.panel.shown)).toEqual(["1 HINGE_SC", "1 TK8_WS"]);
});

test("a change whose prices come too late never lands", async () => {
  const room = await Showroom.open();
  await room.quoting.add("B30_WS");
  room.quoting.send.selectPriceList(PRICE_LIST_IDS.trade);
  await room.quoting.atRest();
  const { state } = await room.run(ITEMS);
  for (const command of [
    { kind: "act", action: "add", ...rowOf(state, 2) },
    { kind: "act", action: "quantity", ...lineOf(state, 1), quantity: "9" },
  ]) {
    const [release, time] = [room.quoting.service.hold(PRICE_LIST_RATES), new AbortController()];
    const answer = room.run(command, time.signal);
    expect(await room.run({ kind: "act", action: "add" })).toMatchObject({
      ok: false,
      note: expect.stringContaining("can't be changed right now"),
    });
    time.abort();
    expect(await answer).toMatchObject({ ok: false, note: expect.stringContaining("called the change off") });
    release();
    await room.quoting.atRest();
    expect(linesOf(room.panel.shown)).toEqual(["1 B30_WS"]);
  }
  const late = await room.run({ kind: "act", action: "add" }, abortedSignal());
  expect(late).toMatchObject({ ok: false, note: expect.stringContaining("too late") });
});

test.each([
  {
    what: "never becomes the quote's",
    meanwhile: () => {},
    customer: null,
    note: "Tessan was still matching Ann Plain",
  },
  {
    what: "leaves it to the one chosen by hand",
    meanwhile: (room: Showroom) => room.quoting.pick("Bill"),
    customer: "Bill Ohio",
    note: "The quote wasn't changed",
  },
])("a customer whom Books finds too late $what", async ({ meanwhile, customer, note }) => {
  const room = await Showroom.open();
  await room.run({ ...CUSTOMERS, search: "ann" });
  const [release, time] = [room.quoting.service.hold(MATCH_ANN), new AbortController()];
  const answer = room.run({ kind: "act", action: "customer" }, time.signal);
  await meanwhile(room);
  time.abort();
  expect(await answer).toMatchObject({ ok: false, note: expect.stringContaining(note) });
  release();
  await room.quoting.atRest();
  expect(room.panel.shown.quote?.customer ?? null).toBe(customer);
});

function abortedSignal(): AbortSignal {
  const controller = new AbortController();
  controller.abort();
  return controller.signal;
}
