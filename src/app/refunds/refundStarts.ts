import { SIGN_IN_CHECKED } from "../../core/checkout/checkoutFailures";
import { readDeposits } from "../../core/owed/deposits";
import {
  type ExchangeDoubt,
  exchangeNote,
  exchangesInDoubt,
  startedInvoices,
  startNote,
  unmadeNote,
} from "../../core/owed/moneyNotes";
import { howToEnd, quoteOwed } from "../../core/owed/quoteOwed";
import { DemoRefunds } from "../../core/refunds/demoRefunds";
import type { RefundDraft } from "../../core/refunds/form/refundDraft";
import { RefundScreen, type StartEnd, startEnd } from "../../core/refunds/form/refundScreen";
import { KnownRefunds } from "../../core/refunds/knownRefunds";
import type { RefundPlan } from "../../core/refunds/plan/refundPlan";
import { Refund } from "../../core/refunds/record/refund";
import { planRefund, type RefundDesk, readRefunds, startRefund } from "../../core/refunds/refundRoutes";
import type { RefundSent } from "../../core/refunds/start/refundWrite";
import {
  changedPlan,
  changedQuote,
  paidTwice,
  quoteTaken,
  START_NOTICES,
  startObjection,
  startProblem,
  startUnmade,
} from "../../core/refunds/start/startProblem";
import { describe } from "../../core/values/errors";
import { withID } from "../../core/values/lists";
import type { AppModel } from "../appModel";
import { clock, generation, stopwatch, Task } from "../http/runtime";
import { WritesOut } from "../plandrel/writesOut";
import type { RefundForms } from "./refundForms";
import type { RefundRecords } from "./refundRecords";

/** Ms after which a request to start a refund can no longer take effect, even if its response was lost. */
const LATEST_START = 15 * 60_000;
const CLOSED = "The refund wasn't started: its screen was closed first.";
const UNSTARTED = "The refund wasn't started. Put it together again.";

type RefundStartSurroundings = Pick<
  AppModel,
  | "checkouts"
  | "connection"
  | "documents"
  | "knownClaims"
  | "notify"
  | "payments"
  | "quoteRequests"
  | "refusals"
  | "serviceAccess"
  | "toast"
>;

/**
 * Sends the requests that start refunds. Saves each request ID on this computer first, so that a lost response can't
 * lead to a second refund.
 */
export class RefundStarts {
  /** Requests to start a refund that are in flight, by invoice ID. */
  private readonly writes: WritesOut;
  /** Refunds that the user has cancelled. Their requests are no longer sent, even if Start was already pressed. */
  private readonly withdrawn = new WeakSet<RefundDraft>();
  readonly now = stopwatch();
  /** Time at which each request to start a refund was sent, by request ID. Lost when the app quits. */
  private readonly leftAt = new Map<string, number>();

  constructor(
    private readonly app: RefundStartSurroundings,
    private readonly records: RefundRecords,
    private readonly forms: RefundForms,
    private readonly read: (invoiceID: string) => void,
  ) {
    this.writes = new WritesOut(app);
  }

  isPending(invoiceID: string): boolean {
    return this.writes.isPending(invoiceID);
  }

  /**
   * ID that the next request to start a refund must reuse, so that the invoice isn't refunded twice. Null if there is
   * none.
   */
  pendingID(invoiceID: string): string | null {
    const { noted, known } = this.records;
    const id = noted?.get(this.noteName(invoiceID) ?? "") ?? null;
    return id !== null && known.byID.has(id) ? null : id;
  }

  /** True if it is unknown whether the last request to start a refund of this invoice took effect. */
  isInDoubt(invoiceID: string): boolean {
    const id = this.pendingID(invoiceID);
    return id !== null && this.records.noted?.has(this.unmadeNote(id)) !== true;
  }

  /** IDs of invoices for which it is unknown whether the user's request to start a refund took effect. */
  get invoicesInDoubt(): readonly string[] {
    const { noted } = this.records;
    const { latest } = this.app.payments.account;
    const invoices = noted && latest ? startedInvoices(noted, this.organizationID, latest.email) : [];
    return invoices.filter(id => this.isInDoubt(id));
  }

  /**
   * Checks in the newly loaded refunds whether an earlier request has started one. `readAt`: time at which loading
   * began.
   */
  refundsRead(invoiceID: string, requestID: string | null, readAt: number): void {
    const { records, app } = this;
    const isAnswerAwaited = this.isPending(invoiceID) && !this.writes.isPendingFromBefore(invoiceID);
    if (requestID === null || isAnswerAwaited) return;
    const refund = records.known.byID.get(requestID);
    const editing = this.forms.of(invoiceID);
    const { screen } = editing;
    if (refund) {
      // If the screen is still open, it reports the refund itself.
      if (!screen) app.toast.tell(`${Refund.title(refund)} started`);
    } else if (this.isInDoubt(invoiceID) && readAt - (this.leftAt.get(requestID) ?? 0) > LATEST_START) {
      new Task(async () => {
        await records.keepNotes([this.unmadeNote(requestID)], requestID); // The outcome counts as unknown until then.
        const { screen } = editing;
        const unmade = startUnmade(KnownRefunds.ofInvoice(records.known, invoiceID));
        if (screen) editing.setScreen(RefundScreen.unstarted(screen, unmade));
        records.say(invoiceID, screen ? null : unmade);
        app.notify();
      });
    }
  }

  /**
   * Finds exchange requests for the goods of this quote, if their outcome is unknown. If one of them succeeded, the
   * quote is already sold.
   */
  inDoubt(quoteID: string): readonly ExchangeDoubt[] {
    const { noted, known } = this.records;
    const { access } = this.app.serviceAccess;
    if (!access || !noted) return [];
    const doubts = exchangesInDoubt(noted, access.zoho.organizationID, quoteID);
    // Absolute value, because the computer's clock may have been set back since.
    const mayArrive = (sentAt: number) => Math.abs(clock.now() - sentAt) < LATEST_START;
    return doubts.filter(({ requestID, sentAt }) => !known.byID.has(requestID) && mayArrive(sentAt));
  }

  start(invoiceID: string): void {
    const { app, records } = this;
    const editing = this.forms.of(invoiceID);
    const { screen } = editing;
    if (!screen?.plan || startProblem(screen, records.known, this.isPending(screen.invoice.id)) !== null) return;
    if (!editing.stopsHastyStart()) {
      if (app.connection.isDemo) this.startDemo(screen, screen.plan);
      else this.send(screen, screen.plan);
    }
    app.notify();
  }

  /** Stops the request to start the invoice's refund if it hasn't been sent yet. */
  withdraw(invoiceID: string): void {
    const { screen } = this.forms.of(invoiceID);
    if (screen) this.withdrawn.add(screen.draft);
  }

  private startDemo(screen: RefundScreen, plan: RefundPlan): void {
    const { records } = this;
    const { invoice, draft } = screen;
    const editing = this.forms.of(invoice.id);
    try {
      records.keepDemo(DemoRefunds.start(records.demo.latest, invoice, draft, plan, clock.now()), invoice.id);
      editing.close();
      this.app.toast.show(`Demo ${draft.kind} of ${invoice.number} started`);
    } catch (error) {
      editing.setScreen(RefundScreen.unstarted(screen, describe(error)));
    }
  }

  private send(screen: RefundScreen, plan: RefundPlan): void {
    const { records } = this;
    const { desk, notes } = records;
    const invoiceID = screen.invoice.id;
    const editing = this.forms.of(invoiceID);
    const name = this.noteName(invoiceID);
    const notKept = () => (notes.notes ? START_NOTICES.notKept : START_NOTICES.unreadable);
    if (!desk || name === null || !(notes.notes ?? notes.read())) {
      editing.setScreen(RefundScreen.unstarted(screen, notKept()));
      return;
    }
    const starting = RefundScreen.starting(screen, this.pendingID(invoiceID));
    const { draft } = starting;
    const isRepeat = starting.doubt !== null;
    editing.setScreen(starting);
    let request = generation();
    const end = (sent: RefundSent) => {
      // The refund may have been loaded before its response was lost.
      const refund = sent.kind === "lost" ? records.known.byID.get(draft.requestID) : undefined;
      const outcome: RefundSent = refund ? { kind: "answered", refund, answer: {} } : sent;
      this.ended(starting, startEnd(outcome, isRepeat), request);
    };
    this.writes.send(
      invoiceID,
      isHere =>
        this.withQuoteLocked(starting, async () => {
          const seen = await this.checkBeforeStart(desk, starting, isHere);
          if (seen) return seen;
          const names = [name, ...this.quoteNotes(desk, starting)];
          const added = names.filter(each => records.noted?.get(each) !== draft.requestID);
          const isNoted = await records.keepNotes(names, draft.requestID);
          request = generation(); // Responses to earlier requests can't contain this refund.
          this.leftAt.set(draft.requestID, this.now());
          const whyNot = () => (isHere() ? this.objection(starting) : "");
          const sent: RefundSent = isNoted
            ? await startRefund(desk, draft, plan, whyNot)
            : { kind: "unsent", message: notKept() };
          // If the refund may have been made, its notes stay until the app has loaded the refund.
          if (sent.kind === "lost") records.dropNotes([this.unmadeNote(draft.requestID)]);
          else if (sent.kind !== "answered") records.dropNotes(added);
          return sent;
        }),
      {
        name: Refund.title({ kind: draft.kind, number: screen.invoice.number }),
        done: end,
        refusal: sent =>
          sent.kind === "refused" || sent.kind === "unsent" ? sent.message || "It wasn't started." : null,
        failed: error => end({ kind: "lost", message: describe(error) }),
      },
    );
  }

  /**
   * Calls `start`. Until the response, the quote of an exchange can't be sold in any other way, so that the customer
   * can't pay for it twice.
   */
  private async withQuoteLocked({ draft }: RefundScreen, start: () => Promise<RefundSent>): Promise<RefundSent> {
    const { quoteRequests } = this.app;
    const { kind, quote, requestID } = draft;
    if (kind !== "exchange" || !quote) return start();
    let isBegun = false;
    const begin = () => {
      isBegun = true;
      return start();
    };
    try {
      return await quoteRequests.send([quote.id], "exchange", begin, requestID);
    } catch (error) {
      if (isBegun) throw error;
      return { kind: "unsent", message: describe(error) };
    }
  }

  /**
   * Names of the notes that are saved before an exchange, so that its quote isn't sold a second time. Empty for a
   * refund.
   */
  private quoteNotes({ organizationID }: RefundDesk, { draft, invoice }: RefundScreen): readonly string[] {
    const { kind, quote } = draft;
    return kind === "exchange" && quote ? [exchangeNote(organizationID, quote.id, invoice.number, clock.now())] : [];
  }

  /**
   * Explains why the exchange can't use its quote, for example because the customer has already paid it. Null if it
   * can, or for a refund.
   */
  private async whyNotSold(
    { draft, invoice }: RefundScreen,
    planned: ReturnType<typeof planRefund>,
    isHere: () => boolean,
  ): Promise<string | null> {
    const { checkouts, documents, knownClaims, quoteRequests, serviceAccess } = this.app;
    const { kind, quote } = draft;
    const { access } = serviceAccess;
    if (kind !== "exchange" || !quote || !access) return null;
    const { settled, obstacle } = await checkouts.otherWays.readObstacles(access, quote.id, isHere);
    if (settled !== null) return settled;
    const end = howToEnd(quoteRequests.moneyOf(quote.id).links, "start this exchange");
    const hasOrder = obstacle !== null && obstacle !== checkouts.otherWays.linkObstacle(quote.id);
    // Payments already made toward the quote are checked below.
    if (hasOrder || end !== null) return quoteTaken(quote, hasOrder ? null : end);
    const record = documents.quotes.record(quote.id);
    if (!record?.total) return null;
    const change = changedQuote(quote, { ...quote, total: record.total }, invoice.currency);
    if (change !== null) return change;
    const { books } = knownClaims.source(access, new AbortController().signal);
    const deposits = await readDeposits(books, invoice.customerID);
    const { paid } = quoteOwed(record, { ...quoteRequests.moneyOf(quote.id), deposits });
    return paidTwice((await planned).plan, quote, paid);
  }

  /** Checks whether a refund can still be started. Returns null if it can, and the outcome to report if it can't. */
  private async checkBeforeStart(
    desk: RefundDesk,
    starting: RefundScreen,
    isHere: () => boolean,
  ): Promise<RefundSent | null> {
    const { records } = this;
    const { draft, plan, invoice } = starting;
    const { invoiceID, requestID } = draft;
    const editing = this.forms.of(invoiceID);
    const request = generation();
    const planning = planRefund(desk, draft, plan, invoice.number);
    const [read, planned, taken] = await Promise.allSettled([
      readRefunds(desk, invoiceID),
      planning,
      this.whyNotSold(starting, planning, isHere),
    ]);
    if (read.status === "rejected") return { kind: "unsent", message: START_NOTICES.unread };
    if (isHere()) records.know(KnownRefunds.withRead(records.known, invoiceID, read.value, request));
    const refund = withID(read.value.refunds, requestID);
    if (refund) return { kind: "answered", refund, answer: {} };
    const interruption = isHere() ? this.interruption(starting) : "";
    if (interruption !== null) return { kind: "unsent", message: interruption };
    // No message, as the screen shows this reason itself while it lasts.
    if (startObjection(records.known, starting) !== null) return { kind: "unsent", message: null };
    if (taken.status === "rejected") return { kind: "unsent", message: describe(taken.reason) };
    if (taken.value !== null) return { kind: "unsent", message: taken.value };
    if (planned.status === "rejected") return { kind: "unsent", message: describe(planned.reason) };
    const change = plan && changedPlan(plan, planned.value.plan, draft);
    if (change !== null && editing.screen?.draft === draft) editing.replan(planned.value.plan);
    return change === null ? null : { kind: "unsent", message: change };
  }

  /** Reason why the refund can't be started now. Null if it can. */
  private objection(starting: RefundScreen): string | null {
    return this.interruption(starting) ?? startObjection(this.records.known, starting);
  }

  private interruption({ draft }: RefundScreen): string | null {
    if (!this.records.desk) return SIGN_IN_CHECKED;
    return this.withdrawn.has(draft) ? CLOSED : null;
  }

  private ended(starting: RefundScreen, end: StartEnd, request: number): void {
    const { records, app } = this;
    const { sent } = end;
    const { requestID, kind } = starting.draft;
    const { id: invoiceID, number } = starting.invoice;
    const editing = this.forms.of(invoiceID);
    const now = generation();
    records.know(KnownRefunds.withStart(records.known, invoiceID, sent, request, now));
    const shown = editing.screen?.draft.requestID === requestID ? editing.screen : null;
    const next = shown && RefundScreen.afterStart(shown, end, now);
    if (shown) editing.setScreen(next);
    if (next) records.say(invoiceID, null);
    else if (sent.kind === "answered") app.toast.tell(`${Refund.title({ kind, number })} started`);
    else records.say(invoiceID, sent.message || this.objection(starting) || UNSTARTED);
    this.read(invoiceID);
  }

  private unmadeNote(requestID: string): string {
    return unmadeNote(this.organizationID, requestID);
  }

  private get organizationID(): string {
    return this.app.serviceAccess.access?.zoho.organizationID ?? "";
  }

  /** Storage key for the ID of the request to refund this invoice. Null while the signed-in user is unknown. */
  private noteName(invoiceID: string): string | null {
    const { access } = this.app.serviceAccess;
    const { latest } = this.app.payments.account;
    return access && latest && startNote(access.zoho.organizationID, latest.email, invoiceID);
  }
}
