/*
 * Checks that an unfinished quote for a new customer survives restarts, held or damaged files,
 * Undo and the demo without anybody being made twice in Zoho. Each `start` builds a new app over
 * the same `service` and `disk`, so whatever it shows of an earlier quote comes from the file or
 * from Zoho. `leaveAnn` is the usual beginning: it leaves a lead in the CRM and a file on the
 * disk, and a later start carries on from there. Tests flip `isHeld` to make the file unreachable,
 * then call `tick` to let the app try again. `left` lists the quotes that wait outside the
 * composer, and `leads` counts the requests to make a lead.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { MAKER } from "../../core/maker";
import type { NewCustomerQuoteProgress } from "../../core/newCustomers/newCustomer";
import { type JSONObject, objectArray, objectValue } from "../../core/values/json";
import { heldFiles } from "../../testing/computer/heldFiles";
import { memoryFiles } from "../../testing/computer/memoryFiles";
import { Quoting, smallShop } from "../../testing/people/quoting";
import { signedInFiles } from "../../testing/people/signedIn";
import { MemoryService } from "../../testing/service/memoryService";
import { connectionWith } from "../../testing/service/plandrel";
import { Refusal } from "../../testing/service/routes";
import { ZOHO, ZOHO_WRITE } from "../../testing/service/zoho/zoho";
import { TAX_IDS } from "../../testing/service/zoho/zohoBooks";
import { Documents } from "../../testing/service/zoho/zohoDocuments";
import { panelState } from "../panel/panelState";
import { PREVIOUS } from "../storage/keptFiles";

const FILE = `new-customer-quotes/com-${MAKER.organizationID}-${MAKER.organizationID}.json`;
const CONVERSION = `${ZOHO_WRITE}?path=Leads/7300001/actions/convert`;
const VERIFICATION = `${ZOHO}?path=estimates/6000001`;
const HELD = "An unfinished quote for a new customer is saved on this PC, but can't be read yet.";
const DAMAGED = "Look for the customer in Zoho CRM before you create them again.";
const READY = "Your new-customer quote is ready to continue.";

let service: MemoryService;
let disk: Map<string, Uint8Array>;
/**
 * Looked up at each access to the file, so a test can hold or free it while the app runs.
 */
let isHeld: boolean;
/** Contents of the file after each write. */
let written: string[];

beforeEach(() => {
  vi.spyOn(console, "error").mockReturnValue();
  service = new MemoryService(smallShop());
  disk = new Map();
  isHeld = false;
  written = [];
  // Needs the new disk from above, on which each later `start` finds the user signed in.
  signedInFiles(connectionWith(), memoryFiles(disk));
});
afterEach(() => void vi.useRealTimers());

/**
 * Undefined decodes to "", so `JSON.parse` throws if a test expects a file that isn't there.
 */
const textOf = (bytes: Uint8Array | undefined) => new TextDecoder().decode(bytes);
const left = (at: Quoting) => panelState(at.app, "1.0.0", null).leftWork.map(({ text }) => text);
/**
 * Counts requests, including refused ones. A conversion has a longer path and doesn't count, so an
 * unchanged number means that nobody was created again.
 */
const leads = () => service.askedOf(ZOHO_WRITE).filter(({ body }) => body.path === "Leads");

/**
 * Gives lines such as "Ann Lee: B30_WS". They are sorted, because quotes that are made at the same
 * time may be finished in another order.
 */
const quotesInBooks = () =>
  service.zoho
    .of(Documents)
    .all("quotes")
    .map(
      ({ customer_name, line_items }) => `${customer_name}: ${(objectArray(line_items) ?? []).map(({ sku }) => sku)}`,
    )
    .toSorted();

function start(): Promise<Quoting> {
  const files = memoryFiles(disk);
  const { replace } = files;
  // Notes the text after the real `replace` has returned, so a write that throws isn't counted as
  // written.
  files.replace = (path, bytes) => {
    replace(path, bytes);
    if (path === FILE) written.push(textOf(bytes));
  };
  // Compares by prefix, so the copies whose names begin with the file's, such as the previous one,
  // are held together with it.
  const held = heldFiles(files, path => isHeld && path.startsWith(FILE));
  return new Quoting(service, held).ready();
}

/**
 * Undefined if no waiting quote mentions the name.
 */
const keyOf = (at: Quoting, name: string) =>
  panelState(at.app, "1.0.0", null).leftWork.find(({ text }) => text.includes(name))?.key;

const openLeft = (at: Quoting, name: string) => at.send.openLeft(keyOf(at, name));

async function typeCustomer(at: Quoting, firstName: string): Promise<void> {
  await at.fillIn({ firstName, lastName: "Lee", dealName: `${firstName}'s kitchen` });
}

/** Ends the app after Ann was created as a lead in the CRM, but not as a customer. */
async function leaveAnn(): Promise<void> {
  const at = await start();
  await at.add("B30_WS");
  await typeCustomer(at, "Ann");
  // Refuses one conversion only. The lead stays in the CRM, and the next app that converts it
  // succeeds.
  service.next(CONVERSION, { answer: new Refusal(400, { error: "Not now." }) });
  await at.pressCreate();
  // Later tests rely on this count: still 1 after Ann's quote is finished means that her lead was
  // used, not made anew.
  expect(leads()).toHaveLength(1);
}

test("what was cleared for a new customer waits once Undo doesn't lead back to it", async () => {
  const at = await start();
  await at.add("B30_WS");
  await at.choose("Bill");
  at.send.clearQuote();
  at.send.startNewCustomerQuote();
  at.send.updateNewCustomer({ firstName: "Ann", lastName: "Lee", phone: "(614) 555-0199", dealName: "Lee kitchen" });
  await at.add("TK8_WS");
  // Undo can still bring Bill's quote back at this point, so it isn't listed yet. Creating Ann's
  // quote below ends that.
  expect(left(at)).toEqual([]);
  await at.create();
  // The panel and `heldWork` have to describe the quote in the same words.
  const bills = "quote for Bill Ohio with 1 line";
  expect([left(at), at.app.quotes.heldWork]).toEqual([
    [`The ${bills} isn't in Zoho Books. It was cleared, and Undo doesn't lead back to it any more.`],
    [`the ${bills}`],
  ]);
  at.send.openLeft(at.state.leftWork[0]?.key);
  expect([at.pane.customer?.name, at.lines]).toEqual(["Bill Ohio", ["1 B30_WS 100.00"]]);
});

test("a quote whose file another program has waits for whoever opens it, and nobody is made in the CRM before", async () => {
  await leaveAnn();
  isHeld = true;
  const at = await start();
  expect([at.lines, at.notice]).toEqual([[], expect.stringContaining(HELD)]);
  await at.add("W3030_WS");
  await typeCustomer(at, "Ann");
  await at.pressCreate();
  // Create sends nothing while the file can't be read, because that file may say that this very
  // customer already has a lead.
  expect([at.notice, leads().length]).toEqual([expect.stringContaining(HELD), 1]);
  at.send.clearQuote();
  await at.atRest();
  // A tick while the file is still held must bring nothing back into the composer that was just
  // cleared.
  at.app.tick();
  expect(at.lines).toEqual([]);

  isHeld = false;
  at.app.tick();
  // Once it can be read, the quote is listed and not put into the composer by itself. The user
  // opens it.
  expect([at.lines, ...left(at)]).toEqual([[], expect.stringContaining("The quote for Ann Lee")]);
  openLeft(at, "Ann Lee");
  expect([at.lines, at.notice]).toEqual([["1 B30_WS 100.00"], expect.stringContaining(READY)]);
  await at.pressCreate();
  expect([at.app.search.mode, leads().length]).toEqual(["quotes", 1]);
});

test("a quote that comes late stays out of the way of the next customer's, also through a look at the demo", async () => {
  await leaveAnn();
  isHeld = true;
  const at = await start();
  await at.add("W3030_WS");
  await typeCustomer(at, "Bob");
  isHeld = false;
  at.app.tick();
  // Called before and after the demo, since neither the late file nor the way back may mix Ann's
  // quote with Bob's.
  const isBobs = () => {
    expect([at.lines, at.pane.newCustomer?.typed.firstName]).toEqual([["1 W3030_WS 50.00"], "Bob"]);
    expect(left(at)).toEqual([expect.stringContaining("The quote for Ann Lee")]);
  };
  isBobs();
  await at.lookAtDemo();
  isBobs();
  await at.pressCreate();
  // The two requests are Ann's from before the restart and Bob's. Finishing Ann's quote below
  // mustn't add a third.
  expect([at.app.search.mode, leads().length]).toEqual(["quotes", 2]);
  at.send.clearQuote();
  await at.atRest();
  expect(at.quote.hasDraftChanges).toBe(false);
  openLeft(at, "Ann Lee");
  await at.pressCreate();
  expect([at.app.search.mode, leads().length]).toEqual(["quotes", 2]);
});

test("the quotes of several new customers come back after each start, and the one at hand after the demo", async () => {
  // Refuses each lead, so none of the three quotes can be finished and all of them have to be
  // kept.
  service.always(`${ZOHO_WRITE}?path=Leads`, { answer: new Refusal(400, { error: "Not now." }) });
  const at = await start();
  for (const name of ["Ann", "Bob", "Cy"]) {
    at.send.clearQuote();
    await typeCustomer(at, name);
    await at.add("B30_WS");
    await at.pressCreate();
  }
  // "The quote for " is 14 characters long, so the slice takes the first three of the name: "Ann",
  // "Bob", or "Cy " with its space.
  const there = (now: Quoting) => [now.pane.newCustomer?.typed.firstName, ...left(now).map(text => text.slice(14, 17))];
  expect(there(at)).toEqual(["Cy", "Ann", "Bob"]);
  await at.lookAtDemo();
  expect(there(at)).toEqual(["Cy", "Cy ", "Ann", "Bob"]); // Cy's quote is listed too, because the user had no time to read why it isn't finished.
  for (const name of ["Ann", "Bob"]) at.send.dropLeft(keyOf(at, name));
  expect((await start()).pane.newCustomer?.typed.firstName).toBe("Cy");
});

/**
 * Awaiting the work directly would hang, because its timers stand still under the fake clock. This
 * moves the clock on by 100 ms at a time until the work has settled, then hands on its result or
 * its error.
 */
async function inFakeTime<Result>(work: Promise<Result>): Promise<Result> {
  let isOver = false;
  void work.finally(() => (isOver = true));
  while (!isOver) await vi.advanceTimersByTimeAsync(100);
  return work;
}

test.each([100, 900, 2500])(
  "three new customers, each begun before Zoho has answered for the last after %i ms, get their quotes and never come back",
  async late => {
    vi.useFakeTimers();
    service.delay = () => late;
    const at = await inFakeTime(start());
    for (const [name, sku] of [
      ["Ann", "B30_WS"],
      ["Bob", "W3030_WS"],
      ["Cy", "TK8_WS"],
    ] as const) {
      at.send.startNewCustomerQuote();
      at.send.takeOffInherited();
      at.send.updateNewCustomer({ firstName: name, lastName: "Lee", dealName: `${name}'s kitchen` });
      at.press(sku);
      at.send.createOrOpenQuoteDraft();
      // Three answers' worth of time, such as 300 ms for a delay of 100. The next customer is
      // begun while the last one's requests are still under way.
      await vi.advanceTimersByTimeAsync(3 * late);
    }
    at.send.startNewCustomerQuote();
    at.send.takeOffInherited();
    // A hundred delays, from 10 to 250 seconds of fake time, let all three quotes finish in the
    // background.
    await vi.advanceTimersByTimeAsync(100 * late);
    expect(quotesInBooks()).toEqual(["Ann Lee: B30_WS", "Bob Lee: W3030_WS", "Cy Lee: TK8_WS"]);
    const next = await inFakeTime(start());
    // The spread adds nothing if no quote is left. An entry that came back would make the array
    // longer than the two values expected.
    expect([next.quote.hasDraftChanges, next.notice, ...left(next)]).toEqual([false, undefined]);
  },
);

/** Creates Ann's quote while the user starts the next one. */
async function createAnnBehind(at: Quoting): Promise<void> {
  await at.add("B30_WS");
  await typeCustomer(at, "Ann");
  // Holds the answer to reading the new quote back. The quote is already in Books by then, but the
  // app doesn't know yet that it is done.
  const answer = service.hold(VERIFICATION);
  at.send.createOrOpenQuoteDraft();
  await expect.poll(() => service.askedOf(VERIFICATION)).not.toEqual([]);
  // Has to come while that answer is held, so that the creation ends behind an empty composer.
  // This doesn't wait for the end, so callers poll for the toast.
  at.send.clearQuote();
  answer();
}

test("a created quote whose file another program has goes once that is free", async () => {
  const at = await start();
  await createAnnBehind(at);
  // Held before the app has dealt with the answer, so the finished quote's file can't be removed
  // when the toast appears. The tick after it is freed does that.
  isHeld = true;
  await expect.poll(() => at.toast).toContain("for Ann Lee created");
  isHeld = false;
  expect(disk.has(FILE)).toBe(true);
  at.app.tick();
  expect((await start()).quote.hasDraftChanges).toBe(false);
});

test("a created quote that Undo has brought back is kept again, until another takes its place for good", async () => {
  // Keeps Bob's quote unfinished. The refusal is used up by his press of Create, so Ann's lead
  // goes through.
  service.next(`${ZOHO_WRITE}?path=Leads`, { answer: new Refusal(400, { error: "Not now." }) });
  const at = await start();
  await typeCustomer(at, "Bob");
  await at.add("W3030_WS");
  await at.pressCreate();
  at.send.clearQuote();
  await createAnnBehind(at);
  // Undo has to wait for this, since the test is about a quote that is already created when it is
  // brought back.
  await expect
    .poll(() => at.state.footer)
    .toMatchObject({
      toast: "Draft QT-00001 for Ann Lee created in Zoho Books.",
      toastFailed: false,
    });
  at.send.undoQuote();
  expect(at.lines).toEqual(["1 B30_WS 100.00"]);
  await at.lookAtDemo();
  expect(at.lines).toEqual(["1 B30_WS 100.00"]);
  at.send.switchMode("customers");
  openLeft(at, "Bob Lee");
  // Opening Bob's quote also leads from the customers back to the items. From here on his takes
  // the place of Ann's, so the next start has nothing of hers to show.
  expect([at.app.search.mode, at.lines]).toEqual(["items", ["1 W3030_WS 50.00"]]);
  const next = await start();
  expect([next.lines, ...left(next)]).toEqual([["1 W3030_WS 50.00"]]);
});

test("whoever starts the app hears of the quote that was left, before the next customer's items join it", async () => {
  await leaveAnn();
  const at = await start();
  at.send.hideQuoteComposer(); // Too soon for the user to have read the notice.
  expect(left(at)).toEqual(["The quote for Ann Lee isn't finished. Ctrl+0 shows it."]);
  at.send.toggleQuoteComposer();
  await at.pressCreate();
  const next = await start();
  next.send.hideQuoteComposer();
  // The next start still tells that the quote was created. As nothing is unfinished, hiding the
  // composer adds no entry to the list.
  expect([left(next), next.notice]).toEqual([[], "QT-00001 for Ann Lee is in Zoho Books."]);
});

test("whoever finds a damaged file is told to look in the CRM, until they go on to another quote", async () => {
  await leaveAnn();
  // JSON that breaks off after a key, so it can't be parsed.
  disk.set(FILE, new TextEncoder().encode('{"booksID":'));
  // The second start has to say the same as the first, so merely starting the app mustn't use up
  // the warning.
  for (const at of [await start(), await start()]) {
    at.send.hideQuoteComposer();
    expect([at.notice, ...left(at)]).toEqual([expect.stringContaining(DAMAGED), expect.stringContaining(DAMAGED)]);
  }
  const at = await start();
  // Choosing a customer for another quote counts as going on. The damaged file is then kept under
  // a ".corrupt-" name, and a later start no longer mentions it.
  await at.choose("Ann Plain");
  expect([...disk.keys()].filter(name => name.startsWith(FILE))).toEqual([expect.stringContaining(".corrupt-")]);
  expect((await start()).notice).toBeUndefined();
});

test("whoever types in the next new customer is told again of a damaged file", async () => {
  disk.set(FILE, new TextEncoder().encode('{"booksID":'));
  const at = await start();
  await at.add("B30_WS");
  // The warning may give way while items are added, but it has to return with a new customer's
  // name, when the danger of creating somebody twice is real.
  expect(at.notice).not.toContain(DAMAGED);
  await typeCustomer(at, "Ann");
  expect(at.notice).toContain(DAMAGED);
});

test("a file that a power cut has spoiled gives way to its previous copy", async () => {
  await leaveAnn();
  disk.set(FILE + PREVIOUS, disk.get(FILE) ?? new Uint8Array());
  // Seven zero bytes aren't JSON. The good text had to be copied to the previous file first,
  // because this overwrites it.
  disk.set(FILE, new Uint8Array(7));
  const at = await start();
  expect(at.lines).toEqual(["1 B30_WS 100.00"]);
  await at.pressCreate();
  expect([at.app.search.mode, leads().length]).toEqual(["quotes", 1]);
});

test("a quote that an earlier version has left goes on, whatever that didn't save yet", async () => {
  await leaveAnn();
  const { booksID, inventoryID, region, form, progress, draft } = JSON.parse(textOf(disk.get(FILE)));
  // Makes sure that the member is there, or deleting it would test nothing.
  expect(draft.location).toMatchObject({ expectedBooksID: null });
  delete draft.location.expectedBooksID;
  // Writes back just these six members, so whatever else the file now holds is absent. The app has
  // to read it as a sound quote, not as a damaged one.
  disk.set(FILE, new TextEncoder().encode(JSON.stringify({ booksID, inventoryID, region, form, progress, draft })));
  const at = await start();
  expect([at.lines, at.notice]).toEqual([["1 B30_WS 100.00"], expect.stringContaining(READY)]);
  await at.pressCreate();
  expect([at.app.search.mode, leads().length]).toEqual(["quotes", 1]);
});

test("a virus scanner that has the file for a moment keeps nobody at the counter", async () => {
  const at = await start();
  await at.add("B30_WS");
  await typeCustomer(at, "Ann");
  const answer = service.hold(CONVERSION);
  at.send.createOrOpenQuoteDraft();
  await expect.poll(() => service.askedOf(CONVERSION)).toHaveLength(1);
  // Held between the request and its answer, so the app learns of the conversion at a moment when
  // it can't save it.
  isHeld = true;
  answer();
  // The conversion is known in memory although the file is held. Once the file is free, the app
  // has to reach the quote without another press of Create.
  await expect.poll(() => at.quote.newCustomer.current?.progress.converted).toBeTruthy();
  isHeld = false;
  await at.atRest();
  expect(at.app.search.mode).toBe("quotes");
});

test("an earlier version, to which somebody may go back, finds all that a file says Zoho has", async () => {
  await leaveAnn();
  await (await start()).pressCreate();
  const { made, progress } = JSON.parse(textOf(disk.get(FILE)));
  expect(made).toContain("converted");
  // `made` lists names of members of `progress`. Each has to have a value there, so that a reader
  // who knows only `progress` misses nothing.
  expect(made.filter((name: string) => !progress[name])).toEqual([]);
});

test("whatever is wrong in a file, the composer is drawn, and no write that has landed is forgotten unsaid", async () => {
  // Tax, discount and a calculated delivery fill the saved draft, so that more members can be
  // spoiled below.
  const before = await start();
  await before.add("B30_WS");
  before.send.selectTax(TAX_IDS.ohio);
  before.send.setDiscountText("5");
  await before.calculate("500 Oak Lane, Dayton");
  await typeCustomer(before, "Ann");
  await before.pressCreate();
  const at = await start();
  const isUnread = new Set<string>();
  // Leaves out the writes made while a step was pending. The first and the last of the rest show
  // the customer early and late in the making.
  const settled = written.map(text => JSON.parse(text)).filter(({ progress }) => progress.pendingStep === null);
  for (const saved of [settled[0], settled.at(-1)]) {
    const { progress } = saved;
    // Without a lead in the file, the comparison of what has landed could pass without proving
    // anything.
    expect(progress).toMatchObject({ lead: { id: "7300001" } });
    for (const { path, changed } of withOneValueWrong(saved)) {
      disk.set(FILE, new TextEncoder().encode(JSON.stringify(changed)));
      // One app serves for all the variants: it forgets its quotes, then reads the file again as
      // it would at a start.
      at.app.quotes.reset();
      at.app.quotes.takeBack();
      at.quote.isPresented = true;
      expect(at.pane, path).toBeTruthy();
      // A file may be given up as long as the user is told to look in the CRM. If there is no such
      // warning, all that had landed must still be known.
      if (at.notice?.includes(DAMAGED)) {
        // ".progress.lead = 7" gives "progress". A path that begins with " = " stands for the
        // whole file and has no name.
        isUnread.add(/^\.(\w+)/.exec(path)?.[1] ?? "all of it");
        continue;
      }
      expect(landed(at.quote.newCustomer.current?.progress), path).toEqual(landed(progress));
    }
  }
  // Pins down which members may cost the whole file. A wrong value anywhere else, as in the form,
  // has to be tolerated.
  expect([...isUnread].sort()).toEqual(["all of it", "booksID", "draft", "inventoryID", "made", "progress", "region"]);
});

/** Records that Zoho has already created for a customer. */
function landed(progress: unknown): readonly unknown[] {
  // The progress may be missing, and then all four values are undefined. Of the quote just the ID
  // counts, so its other members may differ.
  const { lead, converted, importedAccount, estimate } = (progress ?? {}) as NewCustomerQuoteProgress;
  return [lead, converted, importedAccount, estimate?.id];
}

/** Yields copies of a JSON value, each with one value replaced by a wrong type. */
function* withOneValueWrong(json: unknown, path = ""): Generator<{ readonly path: string; readonly changed: unknown }> {
  // Yields five variants for the value itself, then five for each value inside it: `{ a: 1 }`
  // gives ten, from " = null" to ".a = {}". A value that is null already also gets a variant equal
  // to the original.
  for (const value of [null, 7, "x", [], {}]) yield { path: `${path} = ${JSON.stringify(value)}`, changed: value };
  // A string, number, boolean or null has no members to go into, which ends the recursion.
  const members = Array.isArray(json) ? json : (objectValue(json) ?? {});
  for (const [name, member] of Object.entries(members)) {
    for (const { path: at, changed } of withOneValueWrong(member, `${path}.${name}`)) {
      // Copies just the containers on the way to the changed value. The rest is shared with the
      // original, so callers mustn't modify what they get.
      const copy: unknown = Array.isArray(json) ? [...json] : { ...(json as JSONObject) };
      (copy as Record<string, unknown>)[name] = changed;
      yield { path: at, changed: copy };
    }
  }
}
