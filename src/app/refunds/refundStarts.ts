import { DemoRefunds } from "../../core/refunds/demoRefunds";
import { KnownRefunds } from "../../core/refunds/knownRefunds";
import type { RefundDraft } from "../../core/refunds/refundDraft";
import { startNote } from "../../core/refunds/refundNotes";
import type { RefundPlan } from "../../core/refunds/refundPlan";
import { planRefund, type RefundDesk, readRefunds, startRefund } from "../../core/refunds/refundRoutes";
import { RefundScreen, type StartEnd, startEnd } from "../../core/refunds/refundScreen";
import type { RefundSent } from "../../core/refunds/refundWrite";
import {
  changedPlan,
  changedQuote,
  START_NOTICES,
  startObjection,
  startProblem,
} from "../../core/refunds/startProblem";
import { describe } from "../../core/values/errors";
import { withID } from "../../core/values/lists";
import type { AppModel } from "../appModel";
import { clock } from "../http/runtime";
import { WritesOut } from "../plandrel/writesOut";
import type { HalfDoneRefunds } from "./halfDoneRefunds";
import type { RefundRecords } from "./refundRecords";

const CLOSED = "The refund wasn't started: its screen was closed first.";
const UNSTARTED = "The refund wasn't started. Put it together again.";

type RefundStartSurroundings = Pick<
  AppModel,
  "checkouts" | "connection" | "documents" | "notify" | "payments" | "quoteRequests" | "serviceAccess" | "toast"
>;

/** Starts refunds, each once, whatever becomes of the answers. Its request ID is on the device before the request leaves. */
export class RefundStarts {
  /** By invoice. */
  private readonly writes: WritesOut;
  /** Those that were cancelled before they left. Whoever only looks elsewhere still wants theirs. */
  private readonly withdrawn = new WeakSet<RefundDraft>();

  constructor(
    private readonly app: RefundStartSurroundings,
    private readonly records: RefundRecords,
    private readonly halfDone: HalfDoneRefunds,
    private readonly read: (invoiceID: string) => void,
  ) {
    this.writes = new WritesOut(app);
  }

  isOut(invoiceID: string): boolean {
    return this.writes.isOut(invoiceID);
  }

  /** The request ID of a Start of which nobody knows what became. */
  pendingID(invoiceID: string): string | null {
    const { notes, known } = this.records;
    const id = notes.notes?.get(this.noteName(invoiceID) ?? "") ?? null;
    return id !== null && known.byID.has(id) ? null : id;
  }

  /** Starts what is chosen for the invoice. */
  start(invoiceID: string): void {
    const { app, records } = this;
    const editing = this.halfDone.of(invoiceID);
    const { screen } = editing;
    if (!screen?.plan || startProblem(screen, records.known, this.isOut(screen.invoice.id)) !== null) return;
    if (!editing.stopsHastyStart()) {
      if (app.connection.isDemo) this.startDemo(screen, screen.plan);
      else this.send(screen, screen.plan);
    }
    app.notify();
  }

  /** The person cancels what is chosen for the invoice, and has perhaps just started it. */
  withdraw(invoiceID: string): void {
    const { screen } = this.halfDone.of(invoiceID);
    if (screen) this.withdrawn.add(screen.draft);
  }

  private startDemo(screen: RefundScreen, plan: RefundPlan): void {
    const { records } = this;
    const { invoice, draft } = screen;
    const editing = this.halfDone.of(invoice.id);
    try {
      records.keepDemo(DemoRefunds.start(records.demo.latest, invoice, draft, plan, clock.now()), invoice.id);
      editing.close();
      this.app.toast.show(`Demo refund of ${invoice.number} started`);
    } catch (error) {
      editing.become(RefundScreen.unstarted(screen, describe(error)));
    }
  }

  private send(screen: RefundScreen, plan: RefundPlan): void {
    const { records } = this;
    const { desk, notes } = records;
    const invoiceID = screen.invoice.id;
    const editing = this.halfDone.of(invoiceID);
    const name = this.noteName(invoiceID);
    const notKept = () => (notes.notes ? START_NOTICES.notKept : START_NOTICES.unreadable);
    if (!desk || name === null || !(notes.notes ?? notes.read())) {
      editing.become(RefundScreen.unstarted(screen, notKept()));
      return;
    }
    const starting = RefundScreen.starting(screen, this.pendingID(invoiceID));
    const { draft } = starting;
    const isRepeat = starting.doubt !== null;
    editing.become(starting);
    let request = records.next();
    const end = (sent: RefundSent) => this.ended(starting, startEnd(sent, isRepeat), request);
    this.writes.send(
      invoiceID,
      isHere =>
        this.throughDoor(starting, isHere, async () => {
          const seen = await this.look(desk, starting, isHere);
          if (seen) return seen;
          if (!(await notes.keep(name, draft.requestID))) return { kind: "unsent", message: notKept() };
          request = records.next(); // The reads until now say nothing of this refund.
          const sent = await startRefund(desk, draft, plan, () => (isHere() ? this.objection(starting) : ""));
          if (!startEnd(sent, isRepeat).keepsID) await notes.forget(name, draft.requestID);
          return sent;
        }),
      { done: end, failed: error => end({ kind: "lost", message: describe(error) }) },
    );
  }

  /** An exchange sells a quote. Beside another way of that, the customer would pay for it twice. */
  private async throughDoor(
    { draft: { kind, quote }, invoice }: RefundScreen,
    isHere: () => boolean,
    start: () => Promise<RefundSent>,
  ): Promise<RefundSent> {
    const { checkouts, documents, quoteRequests, serviceAccess } = this.app;
    const { access } = serviceAccess;
    if (kind !== "exchange" || !quote || !access) return start();
    const unsent = (message: string | null): RefundSent => ({ kind: "unsent", message });
    const isTaken = quoteRequests.obstacle([quote.id]);
    if (isTaken !== null) return unsent(isTaken);
    return quoteRequests.send([quote.id], "exchange", async () => {
      const [ways] = await Promise.allSettled([checkouts.otherWays.look(access, quote.id, isHere)]);
      if (ways.status === "rejected") return unsent(describe(ways.reason));
      const { settled, obstacle } = ways.value;
      if (settled !== null || obstacle !== null) return unsent(settled ?? obstacle);
      const { total } = documents.quotes.record(quote.id) ?? {};
      const change = total ? changedQuote(quote, { ...quote, total }, invoice.currency) : null;
      return change === null ? start() : unsent(change);
    });
  }

  /**
   * Colleagues may have refunded something since the last look, or changed the invoice: what is told to the customer has to
   * come out. Gives how the Start ends if it isn't sent.
   */
  private async look(desk: RefundDesk, starting: RefundScreen, isHere: () => boolean): Promise<RefundSent | null> {
    const { records } = this;
    const { draft, plan, invoice } = starting;
    const { invoiceID, requestID } = draft;
    const editing = this.halfDone.of(invoiceID);
    const request = records.next();
    const [read, planned] = await Promise.allSettled([
      readRefunds(desk, invoiceID),
      planRefund(desk, draft, plan, invoice.number),
    ]);
    if (read.status === "rejected") return { kind: "unsent", message: START_NOTICES.unread };
    if (isHere()) records.know(KnownRefunds.withRead(records.known, invoiceID, read.value, request));
    const refund = withID(read.value.refunds, requestID);
    if (refund) return { kind: "answered", refund, answer: {} };
    const objection = isHere() ? this.objection(starting) : "";
    // The screen says itself what stands in the way, and only for as long as it does.
    if (objection !== null) return { kind: "unsent", message: objection === CLOSED ? CLOSED : null };
    if (planned.status === "rejected") return { kind: "unsent", message: describe(planned.reason) };
    const change = plan && changedPlan(plan, planned.value.plan, draft);
    if (change !== null && editing.screen?.draft === draft) editing.replan(planned.value.plan);
    return change === null ? null : { kind: "unsent", message: change };
  }

  /** Why it mustn't leave after all. */
  private objection(starting: RefundScreen): string | null {
    const { known, desk } = this.records;
    if (!desk) return "";
    return this.withdrawn.has(starting.draft) ? CLOSED : startObjection(known, starting);
  }

  private ended(starting: RefundScreen, end: StartEnd, request: number): void {
    const { records, app } = this;
    const { sent } = end;
    const { requestID } = starting.draft;
    const { id: invoiceID, number } = starting.invoice;
    const editing = this.halfDone.of(invoiceID);
    const now = records.next();
    records.know(KnownRefunds.withStart(records.known, invoiceID, sent, request, now));
    const shown = editing.screen?.draft.requestID === requestID ? editing.screen : null;
    const next = shown && RefundScreen.afterStart(shown, end, now);
    if (shown) editing.become(next);
    if (next) records.leaveToScreen(invoiceID);
    else if (sent.kind === "answered") app.toast.show(`Refund of ${number} started`);
    else records.say(invoiceID, sent.message || this.objection(starting) || UNSTARTED);
    this.read(invoiceID);
  }

  /** Null where none can be kept. */
  private noteName(invoiceID: string): string | null {
    const { access } = this.app.serviceAccess;
    const { latest } = this.app.payments.account;
    return access && latest && startNote(access.zoho.organizationID, latest.email, invoiceID);
  }
}
