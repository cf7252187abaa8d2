/*
 * Runs the app's refund logic against an in-memory service, to show that a refund is made once and
 * its cash handed out once. Each `Till` plays one computer, with its own service connection, notes
 * and view of the refunds, while all of them share one set of Zoho records and one refund book.
 * Tests choose a refund with `chosen`, start it, and then read, change or check it through a till.
 * `afternoon` mixes such steps with lost and late answers in an order that can be repeated from
 * its seed.
 */
import { beforeEach, expect, test } from "vitest";
import { RefundNoteStore } from "../../app/refunds/refundNoteStore";
import { FileStorage } from "../../app/storage/persistence";
import { documentRecord } from "../../core/documents/documentReader";
import { MAKER } from "../../core/maker";
import { cashActions, cashStep } from "../../core/refunds/cashStep";
import { confirmation, HandBackEnd, wayBack } from "../../core/refunds/handBackEnd";
import { BEGUN, type CashFacts, CONFIRMING, type HandBack, HandBacks } from "../../core/refunds/handBacks";
import { KnownRefunds } from "../../core/refunds/knownRefunds";
import type { Refund } from "../../core/refunds/refund";
import { newRequestID, RefundDraft } from "../../core/refunds/refundDraft";
import { answeredNotes, cashNote, startNote } from "../../core/refunds/refundNotes";
import { changeRefund, planRefund, type RefundDesk, readRefunds, startRefund } from "../../core/refunds/refundRoutes";
import { keepsStart, RefundScreen } from "../../core/refunds/refundScreen";
import type { RefundTender } from "../../core/refunds/refundTender";
import { Decimal } from "../../core/values/decimal";
import { memoryFiles } from "../memoryFiles";
import { drivenClient } from "../plandrelClient";
import { SAM } from "./account";
import { MemoryService } from "./memoryService";
import { RefundBook } from "./refundBook";
import { READ_REFUNDS, REFUND_ACTION, START_REFUND } from "./refunds";
import { ZohoRecords, zohoItem } from "./zoho";
import { Documents, zohoDocument, zohoLine } from "./zohoDocuments";

const { organizationID } = MAKER;
const never = () => null;

let zoho: ZohoRecords;
let documents: Documents;
let book: RefundBook;

/** Ann Smith has paid $378.00 for two cabinets, $100.00 of it in cash, and wants another one. */
beforeEach(() => {
  zoho = new ZohoRecords();
  documents = zoho.of(Documents);
  const lines = [zohoLine("601", zohoItem("1", "B30", 5), 2)];
  // Two units for 378 make 189 each, the sum that the shares in `chosen` and the credit note below
  // add up to.
  const invoice = zohoDocument("invoices", "501", { total: 378, balance: 0, status: "paid", line_items: lines });
  documents.add("invoices", invoice);
  documents.add("quotes", zohoDocument("quotes", "701", { total: 400 }));
  // 100 and 278 make up the invoice's 378, which is why its balance is 0.
  for (const [id, payment_mode, amount_applied] of [
    ["801", "Cash", 100],
    ["802", "Credit Card", 278],
  ] as const) {
    documents.add(
      "paymentsReceived",
      zohoDocument("paymentsReceived", id, { payment_mode, invoices: [{ invoice_id: "501", amount_applied }] }),
    );
  }
  book = zoho.of(RefundBook);
});

/** A computer at which somebody works, with what it keeps when the app is started again. */
class Till {
  readonly service = new MemoryService(zoho);
  /**
   * Kept apart from the fields below, because notes survive `relaunch` and those don't.
   */
  readonly notes = new RefundNoteStore(new FileStorage("", memoryFiles()));
  readonly desk: RefundDesk;
  known = KnownRefunds.none;
  handBacks: HandBacks = new Map();
  isBusy = false;
  /**
   * Numbers requests and answers in the order in which they happen at this till. `relaunch`
   * doesn't reset it, so later numbers stay higher than earlier ones.
   */
  private requests = 0;

  constructor(person: string) {
    this.service.person = { ...SAM, email: `${person}@quorvel.example`, rep: { name: person } };
    const { client } = drivenClient({}, { transport: this.service.transport });
    this.desk = { client, organizationID };
  }

  get facts(): CashFacts {
    // Collected anew at each use, so a step is judged by what the till knows at that moment.
    const { known, handBacks, notes } = this;
    const noteOf = (id: string, paymentID: string) => notes.notes?.get(cashNote(organizationID, id, paymentID)) ?? null;
    return { known, handBacks, noteOf };
  }

  get refund(): Refund {
    // Throws until a read has brought the refund, so `step`, `cash` and `note` can be used only
    // after one.
    return one(KnownRefunds.ofInvoice(this.known, "501"));
  }

  get cash(): RefundTender {
    return one(this.refund.tenders.find(({ handoff }) => handoff));
  }

  get note(): string | null {
    return this.facts.noteOf(this.refund.id, this.cash.paymentID);
  }

  get step(): string {
    return cashStep(this.facts, this.refund, this.cash);
  }

  get actions() {
    return cashActions(this.facts, this.refund, this.cash);
  }

  next(): number {
    this.requests += 1;
    return this.requests;
  }

  async read(): Promise<void> {
    // Taken before sending, so the list is filed under the time at which it was asked for. Answers
    // may overtake each other.
    const request = this.next();
    // A failed read becomes null and is recorded as a failure, without ending the test.
    const list = await readRefunds(this.desk, "501").catch(() => null);
    this.known = list
      ? KnownRefunds.withRead(this.known, "501", list, request)
      : KnownRefunds.withFailedRead(this.known, "501", request);
    await this.follow();
  }

  async begin(): Promise<void> {
    // The new key is both the operation's key and the note, so the till can name the same
    // operation later, even after a relaunch.
    const operationKey = newRequestID();
    await this.change("handback", BEGUN, { operationKey, note: operationKey }, "ofClaim");
  }

  async confirm(): Promise<void> {
    await this.change("confirm", CONFIRMING, confirmation(this.cash, this.note), "ofConfirmation");
  }

  async abandon(): Promise<void> {
    const { refund, cash, note } = this;
    // "forget" needs no request: dropping the note and the hand-back on this till is enough.
    // Otherwise the service is asked to cancel, under the key that the note has kept.
    if (wayBack(cash, note) === "forget") {
      await this.notes.forget(cashNote(organizationID, refund.id, cash.paymentID));
      this.handBacks = HandBacks.with(this.handBacks, refund.id, cash.paymentID, null);
    } else {
      const handBack = this.handBacks.get(`${refund.id}|${cash.paymentID}`) ?? null;
      await this.change("handback_cancel", handBack, { operationKey: note, note: one(note) }, "ofRelease");
    }
  }

  hide(): void {
    this.handBacks = HandBacks.outOfSight(this.handBacks);
  }

  relaunch(): void {
    // Only what is in memory goes. The notes stay, and `cashStep` has to manage with them.
    this.known = KnownRefunds.none;
    this.handBacks = new Map();
  }

  /**
   * Sends one change of the cash tender and files its outcome. The order matters: the note is kept
   * before the request leaves, so a lost answer still leaves a trace, and `isBusy` stays true
   * until the outcome is filed. `begun` is what the till shows meanwhile, and `end` picks the rule
   * that turns the answer into the next hand-back and note.
   */
  private async change(
    action: "handback" | "handback_cancel" | "confirm",
    begun: HandBack | null,
    { operationKey, note }: ReturnType<typeof confirmation>,
    end: keyof typeof HandBackEnd,
  ): Promise<void> {
    // Held on to from the start, because a read that comes in during the wait may replace `known`.
    const { refund, cash, desk } = this;
    const { paymentID } = cash;
    const name = cashNote(organizationID, refund.id, paymentID);
    this.isBusy = true;
    this.handBacks = HandBacks.with(this.handBacks, refund.id, paymentID, begun);
    expect(await this.notes.keep(name, note)).toBe(true);
    const request = this.next();
    const change = { action, paymentID, operationKey, device: "TILL" } as const;
    const sent = await changeRefund(desk.client, refund, change, never);
    // A second number marks the answer. If the change is sent as 3 and a read takes 4 while it
    // waits, the answer is 5, so the read can be told to lie between the two.
    const last = this.next();
    // Looked up again after the wait, since `hide` or a read may have altered it meanwhile.
    const handBack = this.handBacks.get(`${refund.id}|${paymentID}`) ?? null;
    const ended = HandBackEnd[end](sent, paymentID, { handBack, note }, last);
    this.known = KnownRefunds.withChange(this.known, refund, sent, request, last);
    this.handBacks = HandBacks.with(this.handBacks, refund.id, paymentID, ended.handBack);
    if (ended.note === null) await this.notes.forget(name, note);
    else if (ended.note !== note) await this.notes.keep(name, ended.note);
    this.isBusy = false;
    await this.follow();
  }

  private async follow(): Promise<void> {
    // Notes go first, because `facts` reads them when the hand-backs are worked out below.
    for (const name of answeredNotes(this.notes.notes ?? new Map(), this.known, organizationID)) {
      await this.notes.forget(name);
    }
    this.handBacks = HandBacks.after(this.facts);
  }
}

function one<Value>(value: Value | null | undefined): Value {
  // Only null and undefined throw. Zero, false and an empty text are values and pass.
  if (value === null || value === undefined) throw new Error("There is none.");
  return value;
}

/** One cabinet comes back. Its price goes to the card but for $50.00 of cash. */
async function chosen(till: Till, pendingID: string | null = null): Promise<RefundScreen> {
  const invoice = documentRecord(one(documents.find("invoices", "501")), "invoices", 0, true);
  let screen = RefundScreen.open(invoice, pendingID, 0);
  // The first plan is made for the untouched draft, because `withUnits` needs a plan to choose
  // units from.
  const { plan } = await planRefund(till.desk, screen.draft, null, invoice.number);
  const returned = RefundDraft.withUnits(screen.draft, plan, "601", "returned", Decimal.one);
  screen = { ...screen, lock: null, draft: { ...returned, reason: "Damaged" } };
  // Planned again, as the shares are set against a plan that knows of the returned cabinet.
  const next = await planRefund(till.desk, screen.draft, plan, invoice.number);
  // 50 in cash and 139 to the card make 189, the price of one cabinet.
  const split = RefundDraft.withShare(screen.draft, next.plan, "801", Decimal.of(50));
  const shares = RefundDraft.withShare(split, next.plan, "802", Decimal.of(139));
  return { ...RefundScreen.planned(screen, next.plan), draft: shares };
}

test("a Start whose answer is lost makes one refund, however often it is pressed", async () => {
  const till = new Till("sam");
  const screen = RefundScreen.starting(await chosen(till), null);
  const { requestID } = screen.draft;
  // The address has a capital letter and a trailing space, unlike the till's own. The read at the
  // end must still drop the note kept under this name.
  const name = one(startNote(organizationID, "Sam@quorvel.example ", "501"));
  expect(await till.notes.keep(name, requestID)).toBe(true);
  till.service.next(START_REFUND, { answer: "dropped", landed: true });
  const lost = await startRefund(till.desk, screen.draft, one(screen.plan), never);
  expect([lost.kind, keepsStart(lost)]).toEqual(["lost", true]);
  const settling = one(RefundScreen.afterStart(screen, requestID, lost, till.next()));
  // The screen stays, locked, with the same request id, so pressing Start again repeats the
  // request and doesn't make a second one.
  expect(settling).toMatchObject({ lock: "settling", draft: { requestID } });

  const again = await startRefund(till.desk, screen.draft, one(screen.plan), never);
  expect(RefundScreen.afterStart(screen, requestID, again, till.next())).toBeNull();
  // Opened with the id of the first request but then given another choice. Repeating an id with
  // different contents must be refused, and the screen gets a new id for its next try.
  const other = await chosen(till, requestID);
  const draft = RefundDraft.withUnits(other.draft, other.plan, "601", "uncollected", Decimal.one);
  const repeated = await startRefund(till.desk, draft, one(other.plan), never);
  const refused = RefundScreen.afterStart({ ...other, draft, lock: "starting" }, requestID, repeated, till.next());
  expect(refused).toMatchObject({ lock: null, problem: expect.stringContaining("differs from what is chosen now") });
  expect(refused?.draft.requestID).not.toBe(requestID);
  expect(book.all).toHaveLength(1);

  await till.read();
  expect(till.notes.notes?.has(name)).toBe(false);
  // Once a read shows the refund, the screen that was waiting for it has nothing left to do.
  expect(RefundScreen.afterRead(settling, [till.refund], till.next())).toBeNull();
});

test("cash goes out once, whatever happens at three computers meanwhile", async () => {
  const seen = new Set<string>();
  let confirmed = 0;
  // Starts at 1, because a seed of 0 would make every number of the generator 0.
  for (let seed = 1; seed <= 100; seed += 1) {
    // `beforeEach` runs once for the whole test, so the book is emptied here for each seed.
    book.all = [];
    book.isPaused = false;
    const end = await afternoon(seed);
    for (const step of end.seen) seen.add(step);
    if (end.isConfirmed) confirmed += 1;
  }
  // Otherwise it has tried nothing.
  expect([...seen]).toEqual(expect.arrayContaining(["now", "nowUnlessGone", "handing", "elsewhere", "unrecorded"]));
  expect(confirmed).toBeGreaterThan(9);
});

test("each Check carries a refund on, until Books has all of it", async () => {
  const till = new Till("sam");
  const { draft, plan } = await chosen(till);
  await startRefund(till.desk, draft, one(plan), never);
  const check = async () => {
    // The change's answer isn't filed in the till here, so the read after it is what moves
    // `till.refund` on.
    const sent = await changeRefund(till.desk.client, till.refund, { action: "check" }, never);
    await till.read();
    return [sent.kind, till.refund.state].join(" ");
  };
  await till.read();
  // `till.step` is taken before the check runs. The check moves nothing yet, since the cash hasn't
  // been handed out.
  expect([till.step, await check()]).toEqual(["open", "answered awaiting_handoff"]);
  await till.confirm();
  expect([till.step, till.refund.state]).toEqual(["returned", "awaiting_provider"]);
  // The two checks run one after the other, and each takes the refund one state further.
  expect([await check(), await check()]).toEqual(["answered recording", "answered completed"]);
  expect(till.refund).toMatchObject({ salesReturnNumber: "RMA-00001", creditNoteNumber: "CN-00001", mine: true });
  expect(documents.all("creditNotes")).toMatchObject([{ total: Decimal.of(189), invoice_id: "501" }]);
  // A new plan for the same invoice: of the 100 paid in cash, 50 has gone back, so 50 is left.
  const [, tender] = one((await chosen(till)).plan).tenders;
  expect(tender).toMatchObject({ paymentID: "801", refundable: Decimal.of(50) });
});

test("an exchange sells the other quote, and collects the difference", async () => {
  const till = new Till("dana");
  const screen = await chosen(till);
  const quote = { id: "701", number: "QT-701", total: Decimal.of(400) };
  const draft = { ...screen.draft, kind: "exchange", quote, shares: null } as const;
  const { plan } = await planRefund(till.desk, draft, screen.plan, "INV-501");
  // The quote costs 400 and the returned cabinet is worth 189, so 211 is owed and nothing is paid
  // back.
  expect(plan).toMatchObject({ refund: Decimal.zero, exchange: { owed: Decimal.of(211) } });
  await startRefund(till.desk, draft, plan, never);
  await till.read();
  const states = [till.refund.state];
  // Goes over the two characters of the text, so there are two checks and, with the first state,
  // three entries.
  for (const _ of "12") {
    await changeRefund(till.desk.client, till.refund, { action: "check" }, never);
    await till.read();
    states.push(till.refund.state);
  }
  expect(states).toEqual(["recording", "collecting", "completed"]);
  expect(documents.all("invoices")[0]).toMatchObject({ invoice_number: till.refund.exchangeInvoiceNumber, total: 400 });
});

test("a refund that fails is closed in review, and its cash stays in the drawer", async () => {
  const till = new Till("sam");
  const { draft, plan } = await chosen(till);
  await startRefund(till.desk, draft, one(plan), never);
  await till.read();
  // Set after the till's read, so the till still believes that it can begin.
  book.stopping.add(till.refund.id);
  await till.begin();
  // The attempt leaves no note behind, so nothing on this till suggests that cash may have gone
  // out.
  expect([till.step, till.note]).toEqual(["stopping", null]);
  await changeRefund(till.desk.client, till.refund, { action: "check" }, never);
  await till.read();
  expect([till.refund.state, till.step]).toEqual(["review", "notDue"]);
  const close = { action: "close", reason: "Paid by check", handbacks: [], repaid: [] } as const;
  expect(await changeRefund(till.desk.client, till.refund, close, never)).toMatchObject({
    refund: { state: "closed" },
  });
});

type Fault = Parameters<MemoryService["next"]>[1];
/**
 * Three of the five entries are null, so three in five of the requests that aren't held back go
 * through normally.
 */
const FAULTS: readonly (Fault | null)[] = [
  null,
  null,
  null,
  { answer: "dropped" },
  { answer: "dropped", landed: true },
];

/** A hundred things that people and the network do at three computers, in an order that the seed decides. */
async function afternoon(seed: number) {
  let state = seed;
  const random = (count: number) => {
    // A multiplicative generator: the same seed gives the same afternoon. From seed 1 the first
    // state is 48,271, and `random(3)` gives 1, which picks the second till. The products stay
    // below 2^53, so they are exact.
    state = (state * 48_271) % 2_147_483_647;
    return state % count;
  };
  // The first and the last till belong to the same person, but share no notes or memory.
  const tills = [new Till("sam"), new Till("dana"), new Till("sam")];
  /** Who has given the customer the cash, and in which attempt. */
  let given: { readonly till: Till; rank: number } | null = null;
  // Releases of held answers. Action 6 draws from one more place than there are: with two held, a
  // 2 releases none.
  const late: (() => void)[] = [];
  const done: Promise<void>[] = [];
  const seen = new Set<string>();

  /** Some answers are lost on the way, and others come when much else has happened. */
  const send = async (till: Till, route: string, work: () => Promise<void>) => {
    // Holding or spoiling a route must be set up before `work` sends its request.
    if (random(5) === 0) late.push(till.service.hold(route));
    else {
      const fault = FAULTS[random(FAULTS.length)];
      if (fault) till.service.next(route, fault);
    }
    // Not awaited, since a held answer would stop the afternoon right here. The promises are
    // collected and awaited at the end.
    done.push(work());
    await settled();
  };
  const { draft, plan } = await chosen(one(tills[0]));
  await startRefund(one(tills[0]).desk, draft, one(plan), never);
  // Every till needs the refund before its first `step`, which throws without it.
  for (const till of tills) await till.read();
  for (let turn = 0; turn < 100; turn += 1) {
    const till = one(tills[random(tills.length)]);
    const { actions, step, isBusy } = till;
    // 0 to 3 read, 4 hides, 5 pauses the book or relaunches, 6 releases a held answer, 7 hands
    // over the cash, and 8 to 11 confirm, abandon or begin if the till offers it. Reads may
    // overlap a change, but relaunching and further changes wait until the till isn't busy. Once
    // cash is given, any till may confirm it and none abandons.
    const action = random(12);
    if (action < 4) await send(till, READ_REFUNDS, () => till.read());
    else if (action === 4) till.hide();
    else if (action === 5 && random(3) === 0) book.isPaused = !book.isPaused;
    else if (action === 5 && !isBusy) {
      till.relaunch();
      // Awaited directly, because `step` is read again below and would throw while `known` is
      // empty.
      await till.read();
    } else if (action === 6) late.splice(random(late.length + 1), 1)[0]?.();
    else if (action === 7 && !given && (step === "now" || step === "nowUnlessGone")) given = { till, rank: 0 };
    else if (action > 7 && !isBusy && given && actions.confirm) await send(till, REFUND_ACTION, () => till.confirm());
    else if (action > 9 && !isBusy && !given && actions.abandon) await send(till, REFUND_ACTION, () => till.abandon());
    else if (action > 7 && !isBusy && actions.begin) await send(till, REFUND_ACTION, () => till.begin());
    await settled();
    for (const each of tills) {
      seen.add(each.step);
      if (!given) continue;
      // The till that gave the cash may not fall below the rank it has reached, and the others
      // need 2 at once. If the giver has shown "nowUnlessGone", which is 1, a later "now", which
      // is 0, fails the test.
      const [rank, least] = [rankOf(each.step), each === given.till ? given.rank : 2];
      if (rank < least) throw new Error(`Cash that is gone is asked for again: seed ${seed}, turn ${turn}.`);
      if (each === given.till) given.rank = rank;
    }
  }
  // Held answers must be let go first, or the promises below would never settle. A failure in any
  // of the changes shows up there.
  for (const release of late) release();
  await Promise.all(done);
  // Read from the book, not from a till, whose knowledge may be out of date.
  return { seen, isConfirmed: one(book.all[0]?.tenders.find(({ handoff }) => handoff)).confirmed };
}

/** A screen that has said to hand cash back may go on, but never say so again as if nothing had been. */
function rankOf(step: string): number {
  // Steps that don't ask for cash rank highest, so moving on to them is allowed at any time.
  return step === "now" ? 0 : step === "nowUnlessGone" || step === "uncertain" ? 1 : 2;
}

/**
 * `setImmediate` fires after the promise callbacks that are already due, so requests in memory get
 * as far as they can before the next turn.
 */
const settled = () => new Promise(resolve => setImmediate(resolve));
