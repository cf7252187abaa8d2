import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { startUnmade } from "../../core/refunds/start/startProblem";
import { dec } from "../../core/values/decimal";
import { Chance } from "../../testing/badDay/chance";
import { arrive, paidSale, refundCounter, serviceFor, Till } from "../../testing/people/refundCounter";
import { signedInFiles } from "../../testing/people/signedIn";
import { refundOf } from "../../testing/records/refunds";
import type { MemoryService } from "../../testing/service/memoryService";
import { recordClaim } from "../../testing/service/money/recordClaim";
import { RefundBook } from "../../testing/service/money/refundBook";
import { PLAN_REFUND, READ_REFUNDS, START_REFUND } from "../../testing/service/money/refunds";
import { type SquareLink, SquareLinks } from "../../testing/service/money/squareLinks";
import { connectionWith } from "../../testing/service/plandrel";
import { Refusal } from "../../testing/service/routes";
import type { Asked } from "../../testing/service/standIn";
import type { ZohoRecords } from "../../testing/service/zoho/zoho";
import { Documents, zohoDocument } from "../../testing/service/zoho/zohoDocuments";
import { FileStorage } from "../storage/persistence";

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

type Counter = Awaited<ReturnType<typeof refundCounter>>;

const NOTES = "refund-starts-v1.json";
const UNCONFIRMED = "Refund of INV-501 stays open: Has this cash been handed back to the customer?";
/** Response for an invoice without refunds. */
const NOTHING = new Refusal(200, { live: true, canRefund: true, refunds: [] });
const later = (seconds: number) => vi.advanceTimersByTimeAsync(seconds * 1000);
const startsAt = ({ service }: Pick<Counter, "service">) => service.askedOf(START_REFUND);
/** Completes all refunds, so that the rest of the sale could be refunded at once. */
const complete = (book: RefundBook) => (book.all = book.all.map(refund => ({ ...refund, state: "completed" })));

async function visitDemo({ app }: Counter): Promise<void> {
  app.connection.useDemo();
  await later(1);
  app.connection.returnToConnectedCatalog();
  app.search.search("", "invoices");
  await later(1);
}

const refuse = (answer: object) => async (at: Counter) => {
  at.service.next(START_REFUND, { answer: new Refusal(409, { ...answer }) });
  await at.send("startRefund", "501");
  expect(at.section.editor?.locked).toBe(false);
};

test.each<{ what: string; meanwhile: (at: Counter) => Promise<unknown> }>([
  { what: "a repeat is refused", meanwhile: refuse({ error: "Not now." }) },
  { what: "a repeat is refused with a code", meanwhile: refuse({ error: "Wait.", code: "refund_preflight" }) },
  {
    what: "a repeat can't leave",
    async meanwhile(at) {
      at.service.next(START_REFUND, { answer: "offline" });
      await at.send("startRefund", "501");
    },
  },
  { what: "the amounts change", meanwhile: at => at.send("refundCharges", "501", "5") },
  {
    what: "an exchange is made of it",
    async meanwhile(at) {
      await at.send("refundKind", "501", "exchange");
      await at.send("refundQuote", "501", "QT-701");
    },
  },
  { what: "the screen is closed", meanwhile: at => at.send("closeRefund", "501") },
  { what: "its person visits the demo", meanwhile: visitDemo },
  { what: "the app is started anew", meanwhile: ({ service, files }) => refundCounter(service, { files }) },
  {
    what: "the device's notes can't be read for a while",
    async meanwhile({ service, files }) {
      const { read } = files;
      vi.spyOn(console, "error").mockReturnValue();
      files.read = path => (path.startsWith(NOTES) ? new Uint8Array([123]) : read(path));
      const next = await refundCounter(service, { files });
      await next.start();
      files.read = read;
      return next;
    },
  },
])("a Start without an answer is the only one, although $what before it arrives", async ({ meanwhile }) => {
  let at = await refundCounter(undefined, { files: signedInFiles(connectionWith()) });
  await at.choose();
  at.service.next(START_REFUND, { answer: "dropped" });
  await at.send("startRefund", "501");
  await later(5);
  expect(at.section).toMatchObject({
    doubt: expect.stringContaining("whether the last Start refunds this invoice"),
    editor: { problem: "The Plandrel could not be reached." },
  });
  const next = await meanwhile(at);
  if (next) at = next as Counter;
  await later(5);
  if (!at.section.editor) await at.choose();
  await later(5);
  await at.send("startRefund", "501");
  complete(at.book);
  await arrive(at.service, startsAt(at)[0] as Asked);
  await later(5);
  const ids = new Set(startsAt(at).map(({ body }) => body.requestId));
  expect([...ids]).toEqual(at.book.all.map(({ id }) => id));
  expect(at.section).toMatchObject({ card: { id: [...ids][0] }, doubt: null });
});

test("what a colleague has refunded a moment ago stops a Start, and so does a read that fails", async () => {
  const at = await refundCounter();
  await at.choose();
  at.service.next(READ_REFUNDS, { answer: "dropped" });
  await at.send("startRefund", "501");
  expect(at.section.editor?.problem).toContain("couldn't read what has been refunded");
  await later(5);
  at.book.all = [refundOf({ state: "completed" })];
  await at.send("startRefund", "501");
  expect(at.section).toMatchObject({
    card: { amount: "$50.00 back to the customer" },
    editor: {
      canStart: false,
      canPlanAgain: true,
      problem: expect.stringContaining("refunded meanwhile ($50.00 back)"),
    },
  });
  expect(startsAt(at)).toEqual([]);
});

test("money goes back to the payments that the person has seen", async () => {
  const at = await refundCounter();
  await at.send("openRefund", "501");
  await at.send("refundLine", "501", "601", "received", "1");
  await at.send("refundReason", "501", "Damaged");
  const shares = () => at.section.editor?.tenders.map(({ share }) => share);
  expect(shares()).toEqual(["0", "189"]);
  // Part of the card payment was refunded in Square.
  const invoices = [{ invoice_id: "501", amount_applied: 100 }];
  at.service.zoho.of(Documents).change("paymentsReceived", "802", { invoices });
  await at.send("startRefund", "501");
  expect([at.book.all, shares(), at.section.editor?.problem]).toEqual([
    [],
    ["89", "100"],
    "By now the money is split across the payments differently. Check the amounts, then start it.",
  ]);
  await at.send("startRefund", "501");
  expect(at.book.all).toHaveLength(1);
});

test("a payment that can't take back by now what the person has chosen for it stops the Start", async () => {
  const at = await refundCounter();
  await at.choose();
  const invoices = [{ invoice_id: "501", amount_applied: 100 }];
  at.service.zoho.of(Documents).change("paymentsReceived", "802", { invoices });
  await at.send("startRefund", "501");
  expect(at.section.editor?.problem).toBe("At most $100.00 can go back to the card payment.");
  expect(startsAt(at)).toEqual([]);
});

/** Reasons why the request to start a refund isn't sent. */
const HINDRANCES: { readonly [what: string]: (at: Counter) => Promise<void> } = {
  async "there is no network"(at) {
    at.service.next(START_REFUND, { answer: "offline" });
    await at.send("startRefund", "501");
  },
  "the disk is full": at => withoutDisk(at, "replace"),
  "the disk may lose it": at => withoutDisk(at, "flush"),
  async "its screen is closed"(at) {
    const answer = at.service.hold(READ_REFUNDS);
    at.press("startRefund", "501");
    at.press("closeRefund", "501");
    answer();
    await later(1);
  },
  async "the account is read again"(at) {
    const [answer, account] = [at.service.hold(READ_REFUNDS), at.service.hold("GET /api/tessan/account")];
    at.press("startRefund", "501");
    await later(0.1);
    at.app.payments.refreshAccount();
    answer();
    await later(1);
    account();
    await later(1);
  },
  async "its person visits the demo"(at) {
    const answer = at.service.hold(READ_REFUNDS);
    at.press("startRefund", "501");
    await visitDemo(at);
    answer();
    await later(1);
  },
};

async function withoutDisk({ files, send }: Counter, missing: "replace" | "flush"): Promise<void> {
  vi.spyOn(console, "error").mockReturnValue();
  const sound = { ...files };
  const full = () => {
    throw new Error("The disk is full.");
  };
  Object.assign(files, { [missing]: full });
  await send("startRefund", "501");
  Object.assign(files, sound);
}

test.each(Object.entries(HINDRANCES))(
  "a Start that can't leave since %s says so and leaves no doubt",
  async (_, hinder) => {
    const at = await refundCounter(undefined, { files: signedInFiles(connectionWith()) });
    await at.choose();
    await at.send("refundKind", "501", "exchange");
    await at.send("refundQuote", "501", "QT-701");
    for (const hinderAgain of [hinder, HINDRANCES["there is no network"]]) {
      await hinderAgain?.(at);
      await later(6);
      expect(at.section.editor?.problem ?? at.section.notice).toEqual(expect.any(String));
      expect([at.section.doubt, at.app.refunds.starts.inDoubt("701")]).toEqual([null, []]);
      expect(new FileStorage("", at.files).readCopy(NOTES) ?? {}).toEqual({});
      if (!at.section.editor) await at.choose();
    }
  },
);

test.each<{ what: string; meanwhile: (at: Counter) => void; toasts?: string[]; waiting?: string[]; back: object }>([
  {
    ...{ what: "goes on", meanwhile: () => {}, toasts: ["Refund of INV-501 started"], waiting: [UNCONFIRMED] },
    back: { card: { amount: "$189.00 back to the customer" }, notice: null },
  },
  {
    what: "says so when the service refuses it",
    meanwhile: ({ service }) =>
      service.next(START_REFUND, { answer: new Refusal(409, { error: "The card expired." }) }),
    waiting: ["Refund of INV-501: The card expired."],
    back: { card: null, notice: null, editor: { reason: "Damaged", problem: "The card expired.", canStart: true } },
  },
  {
    what: "says so when a colleague was faster",
    meanwhile: ({ book }) => (book.all = [refundOf()]),
    waiting: [expect.stringMatching(/^Refund of INV-501: .*already in progress/), UNCONFIRMED],
    back: {
      card: { amount: "$50.00 back to the customer" },
      editor: { reason: "Damaged", blocked: expect.stringContaining("already in progress") },
    },
  },
])(
  "a Start whose person looks at another invoice at once $what",
  async ({ meanwhile, toasts = [], waiting = [], back }) => {
    const at = await refundCounter();
    await at.choose();
    meanwhile(at);
    const answer = at.service.hold(READ_REFUNDS);
    at.press("startRefund", "501");
    at.app.search.records.moveSelection(1);
    await later(1);
    at.app.search.records.moveSelection(-1);
    expect(at.section.editor).toMatchObject({ starting: true, blocked: "Starting the refund…" });
    at.app.search.records.moveSelection(1);
    answer();
    await later(1);
    expect([at.section.invoiceID, at.toasts, at.waiting()]).toEqual(["502", toasts, waiting]);
    at.app.search.records.moveSelection(-1);
    await later(1);
    expect(at.section).toMatchObject(back);
  },
);

test("a Start doesn't leave any more when its screen closes in the last moment", async () => {
  const files = signedInFiles(connectionWith());
  const at = await refundCounter(undefined, { files });
  await at.choose();
  const { flush } = files;
  files.flush = path => {
    at.press("closeRefund", "501");
    flush(path);
  };
  await at.send("startRefund", "501");
  expect([startsAt(at), at.section.notice, at.section.doubt]).toEqual([
    [],
    expect.stringContaining("closed first"),
    null,
  ]);
});

test("a plan from before a colleague's refund doesn't let anything start, however late it comes", async () => {
  const at = await refundCounter();
  await at.choose();
  const answer = at.service.hold(PLAN_REFUND);
  await at.send("refundCharges", "501", "5");
  at.book.all = [refundOf({ state: "completed" })];
  await later(5);
  answer();
  await later(1);
  expect(at.section.editor).toMatchObject({ planning: false, canStart: false, canPlanAgain: true });
  await at.send("planRefundAgain", "501");
  const { problem, canStart } = at.section.editor ?? {};
  expect([problem, canStart]).toEqual([expect.not.stringContaining("refunded meanwhile"), true]);
});

test("earlier refunds don't hold up whoever opens the screen before they have been read", async () => {
  const service = serviceFor("Sam");
  service.zoho.of(RefundBook).all = [refundOf({ state: "completed" })];
  const answer = service.hold(READ_REFUNDS);
  const at = await refundCounter(service);
  await at.send("openRefund", "501");
  answer();
  await later(1);
  expect(at.section.editor).toMatchObject({ problem: null, canPlanAgain: false, planning: false });
});

/** Outcomes of a Start whose response was lost after the user had moved on to another invoice. */
test.each<{ what: string; landed?: true; arrives?: true; toasts: string[]; waiting: string[] }>([
  {
    ...{ what: "had made a refund", landed: true, toasts: ["Refund of INV-501 started"] },
    waiting: [UNCONFIRMED],
  },
  {
    ...{ what: "makes one later", arrives: true, toasts: ["Refund of INV-501 started"] },
    waiting: [UNCONFIRMED],
  },
  { what: "makes none", toasts: [], waiting: [`Refund of INV-501: ${startUnmade(null)}`] },
])("whoever has gone on hears in the end that a Start without an answer $what", async row => {
  const { landed = false, arrives, toasts, waiting } = row;
  const at = await refundCounter(undefined, { files: signedInFiles(connectionWith()) });
  setInterval(() => at.app.tick(), 30_000);
  await at.choose();
  at.service.delay = () => 300;
  at.service.next(START_REFUND, { answer: "dropped", landed });
  at.service.next(READ_REFUNDS, { late: 0 }); // The app reads the refunds right before Start.
  const silence = at.service.always(READ_REFUNDS, { answer: "dropped" });
  at.press("startRefund", "501");
  await later(0.1);
  at.app.search.records.moveSelection(1);
  await later(5);
  expect(at.waiting()).toEqual([expect.stringContaining("can't tell yet whether the last Start refunds this invoice")]);
  silence();
  if (arrives) await arrive(at.service, startsAt(at)[0] as Asked);
  await later(20 * 60);
  expect([at.toasts, at.waiting()]).toEqual([toasts, waiting]);
  const next = await refundCounter(at.service, { files: at.files });
  await later(5);
  expect(next.section.doubt).toBeNull();
  if (!next.section.card) await next.start();
  expect([at.book.all.length, new Set(startsAt(at).map(({ body }) => body.requestId)).size]).toEqual([1, 1]);
});

test("a Start whose refund is shown before its answer is lost has started", async () => {
  const at = await refundCounter();
  await at.choose();
  const lose = at.service.lose(START_REFUND, { landed: true });
  await at.send("startRefund", "501");
  at.app.search.records.moveSelection(1);
  await later(20);
  at.app.search.records.moveSelection(-1);
  await later(1);
  expect(at.section.card).not.toBeNull();
  at.app.search.records.moveSelection(1);
  at.service.always(READ_REFUNDS, { answer: "dropped" });
  lose();
  await later(1);
  expect([at.toasts, at.waiting()]).toEqual([["Refund of INV-501 started"], [UNCONFIRMED]]);
});

test.each([429, 403])("a Start that the service turns away with %d leaves no doubt", async status => {
  const at = await refundCounter();
  await at.choose();
  at.service.next(START_REFUND, { answer: new Refusal(status, { error: "Not now." }) });
  await at.send("startRefund", "501");
  expect(at.section).toMatchObject({ doubt: null, editor: { problem: "Not now.", canStart: true } });
});

test("of two who start the same refund at once the slower hears why not once, and for as long as it is so", async () => {
  const sam = await refundCounter();
  const dana = await refundCounter(serviceFor("Dana", sam.service.zoho));
  for (const at of [sam, dana]) {
    at.service.delay = () => 400;
    await at.choose();
    await later(2);
  }
  for (const at of [sam, dana]) at.press("startRefund", "501");
  await later(5);
  expect(dana.section.editor).toMatchObject({ problem: null, blocked: expect.stringContaining("already in progress") });
  complete(sam.book);
  await later(30);
  expect(dana.section.editor?.problem).toMatch(/^This invoice has been refunded meanwhile/);
});

/** Ways in which $100.00 was already paid for quote QT-701, which the exchange is to sell for $400.00. */
const PAID_BEFORE: { readonly [how: string]: (zoho: ZohoRecords) => unknown } = {
  "a link": zoho => payByLink(zoho, (links, link) => links.check(link)),
  "a link that was closed by hand": zoho => payByLink(zoho, (links, link) => links.closeByHand(link, "Dana", "Paid")),
  "a Square sale": zoho => recordClaim(zoho, 10_000, { kind: "quote", id: "701" }),
  cash(zoho) {
    const deposit = { status: "paid", balance: 0, total: 100, project_or_estimate_name: "QT-701" };
    zoho.of(Documents).add("retainerInvoices", zohoDocument("retainerInvoices", "699", deposit));
  },
};

function payByLink(zoho: ZohoRecords, end: (links: SquareLinks, link: SquareLink) => unknown): void {
  const links = zoho.of(SquareLinks);
  const { id } = links.make(zoho.of(Documents).find("quotes", "701") ?? {}, dec("100"));
  links.pay(id);
  const link = links.find(id);
  if (link) end(links, link);
}

test.each(Object.entries(PAID_BEFORE))("an exchange doesn't ask again for what has come by %s", async (_, pay) => {
  const zoho = paidSale();
  zoho.of(SquareLinks);
  pay(zoho);
  const at = await refundCounter(serviceFor("Sam", zoho));
  await at.choose();
  await at.send("refundKind", "501", "exchange");
  await at.send("refundQuote", "501", "QT-701");
  await at.send("startRefund", "501");
  const paid = "already paid $100.00 for quote QT-701, and this exchange wouldn't take that off. Choose Refund";
  expect([at.section.editor?.problem, at.book.all]).toEqual([expect.stringContaining(paid), []]);
  await at.send("refundKind", "501", "refund");
  await at.send("startRefund", "501");
  expect(at.book.all).toHaveLength(1);
});

test("what was never sent isn't said to have been started", async () => {
  const at = await refundCounter();
  await at.choose();
  at.service.next(START_REFUND, { late: 7_000 });
  at.service.always(READ_REFUNDS, { answer: NOTHING });
  await at.send("startRefund", "501");
  await visitDemo(at);
  await at.choose();
  await at.send("refundLine", "501", "601", "received", "0");
  await later(6);
  await at.send("startRefund", "501");
  expect([at.toasts, at.section.editor?.problem]).toEqual([[], expect.stringContaining("differs from what is chosen")]);
  expect(at.book.all).toHaveLength(1);
});

test("a customer gets back what was planned once, whatever happens to two people at the same sale", async () => {
  vi.spyOn(console, "error").mockReturnValue();
  let refunded = 0;
  for (let seed = 1; seed <= 30; seed += 1) {
    vi.clearAllTimers();
    refunded += await busyHour(seed);
  }
  expect(refunded).toBeGreaterThan(20); // Makes sure that the random hours made refunds at all.
});

/** Sam and Dana both try to refund one cabinet, with random failures. Returns the number of refunds. */
async function busyHour(seed: number): Promise<number> {
  const chance = new Chance(seed);
  const random = (count: number) => chance.below(count);
  const zoho = paidSale();
  const book = zoho.of(RefundBook);
  const tills = ["Sam", "Dana"].map(person => new Till(serviceFor(person, zoho)));
  for (const till of tills) await till.launch();
  const lost: { readonly service: MemoryService; readonly asked: Asked }[] = [];
  for (let turn = 0; turn < 50; turn += 1) {
    const till = tills[random(2)] as Till;
    const { service, counter } = till;
    const { section, app } = counter;
    const starts = service.askedOf(START_REFUND).length;
    const fault = random(6);
    const action = random(12);
    if (random(6) === 0) service.next(READ_REFUNDS, { answer: "dropped" });
    if (action === 0) await till.launch();
    else if (action === 1) await visitDemo(counter);
    else if (action === 2) await counter.send("closeRefund", "501");
    else if (action === 3) await counter.send("refundCharges", "501", `${random(9)}`);
    else if (action === 4) app.hidden();
    else if (action === 5) for (const rows of [1, -1] as const) app.search.records.moveSelection(rows);
    else if (section.start && !section.card) await counter.choose();
    else if (section.editor?.canStart && !section.card) {
      if (fault === 0) service.next(START_REFUND, { answer: "dropped" });
      if (fault === 1) service.next(START_REFUND, { answer: "dropped", landed: true });
      if (fault === 2) service.next(START_REFUND, { answer: new Refusal(409, { error: "Not now." }) });
      if (fault === 3) service.next(START_REFUND, { late: 8_000 });
      till.mayDieAfter(random(3) ? Number.POSITIVE_INFINITY : random(9));
      await counter.send("startRefund", "501");
      const asked = service.askedOf(START_REFUND)[starts];
      if (asked && fault === 0) lost.push({ service, asked });
    }
    // The service would refuse a request that arrives after a colleague's refund.
    const [late] = random(4) ? [] : lost.splice(0, 1);
    if (late && book.all.every(({ id }) => id === late.asked.body.requestId)) await arrive(late.service, late.asked);
    complete(book);
    await later(random(3) ? 1 : 7);
    await till.survive();
    if (action === 4) till.counter.app.shown();
    if (book.all.length > 1) throw new Error(`The sale is refunded twice: seed ${seed}, turn ${turn}.`);
  }
  return book.all.length;
}

test("what was told to the customer has to come out, or nothing is started yet", async () => {
  const at = await refundCounter();
  await at.choose();
  const told = at.section.editor?.refund;
  at.service.zoho.of(Documents).change("invoices", "501", { total: 108 });
  await at.send("startRefund", "501");
  const { refund, problem } = at.section.editor ?? {};
  expect([told, refund]).toEqual(["$189.00", "$54.00"]);
  expect([problem, at.book.all]).toEqual([expect.stringContaining("$54.00 back"), []]);
  await at.send("refundResetShares", "501");
  await at.send("startRefund", "501");
  expect(at.book.all).toMatchObject([{ amount: dec("54") }]);
});
