import type { DocumentRecord } from "../../core/documents/document";
import { DemoRefunds } from "../../core/refunds/demoRefunds";
import { KnownRefunds } from "../../core/refunds/knownRefunds";
import type { RefundDraft } from "../../core/refunds/refundDraft";
import { startNote } from "../../core/refunds/refundNotes";
import type { RefundPlan } from "../../core/refunds/refundPlan";
import { type RefundDesk, readRefunds, startRefund } from "../../core/refunds/refundRoutes";
import { RefundScreen, type StartEnd, startEnd } from "../../core/refunds/refundScreen";
import type { RefundSent } from "../../core/refunds/refundWrite";
import { START_NOTICES, startObjection, startProblem } from "../../core/refunds/startProblem";
import { describe } from "../../core/values/errors";
import { withID } from "../../core/values/lists";
import type { AppModel } from "../appModel";
import { clock } from "../http/runtime";
import { WritesOut } from "../plandrel/writesOut";
import type { RefundEditing } from "./refundEditing";
import type { RefundRecords } from "./refundRecords";

const CLOSED = "The refund wasn't started: its screen was closed first.";

type RefundStartSurroundings = Pick<
  AppModel,
  "checkouts" | "connection" | "notify" | "payments" | "quoteRequests" | "serviceAccess" | "toast"
>;

/** Starts refunds, each once, whatever becomes of the answers. Its request ID is on the device before the request leaves. */
export class RefundStarts {
  /** By invoice. */
  private readonly writes: WritesOut;

  constructor(
    private readonly app: RefundStartSurroundings,
    private readonly records: RefundRecords,
    private readonly editing: RefundEditing,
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

  /** Starts what is chosen on the screen. */
  start(): void {
    const { app, records, editing } = this;
    const { screen } = editing;
    if (!screen?.plan || startProblem(screen, records.known, this.isOut(screen.invoice.id)) !== null) return;
    if (!editing.stopsHastyStart()) {
      if (app.connection.isDemo) this.startDemo(screen, screen.plan);
      else this.send(screen, screen.plan);
    }
    app.notify();
  }

  private startDemo(screen: RefundScreen, plan: RefundPlan): void {
    const { records, editing } = this;
    const { invoice, draft } = screen;
    try {
      records.keepDemo(DemoRefunds.start(records.demo.latest, invoice, draft, plan, clock.now()), invoice.id);
      editing.close();
      this.app.toast.show(`Demo refund of ${invoice.number} started`);
    } catch (error) {
      editing.become(RefundScreen.unstarted(screen, describe(error)));
    }
  }

  private send(screen: RefundScreen, plan: RefundPlan): void {
    const { records, editing } = this;
    const { desk, notes } = records;
    const invoiceID = screen.invoice.id;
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
    const end = (sent: RefundSent) => this.ended(screen.invoice, draft.requestID, startEnd(sent, isRepeat), request);
    this.writes.send(
      invoiceID,
      isHere =>
        this.throughDoor(draft, isHere, async () => {
          const seen = await this.look(desk, draft, isHere);
          if (seen) return seen;
          if (!(await notes.keep(name, draft.requestID))) return { kind: "unsent", message: notKept() };
          request = records.next(); // The reads until now say nothing of this refund.
          const sent = await startRefund(desk, draft, plan, () => this.objection(draft));
          if (!startEnd(sent, isRepeat).keepsID) await notes.forget(name, draft.requestID);
          return sent;
        }),
      { done: end, failed: error => end({ kind: "lost", message: describe(error) }) },
    );
  }

  /** An exchange sells a quote. Beside another way of that, the customer would pay for it twice. */
  private async throughDoor(
    { kind, quote }: RefundDraft,
    isHere: () => boolean,
    start: () => Promise<RefundSent>,
  ): Promise<RefundSent> {
    const { checkouts, quoteRequests, serviceAccess } = this.app;
    const { access } = serviceAccess;
    if (kind !== "exchange" || !quote || !access) return start();
    const unsent = (message: string | null): RefundSent => ({ kind: "unsent", message });
    const isTaken = quoteRequests.obstacle([quote.id]);
    if (isTaken !== null) return unsent(isTaken);
    return quoteRequests.send([quote.id], "exchange", async () => {
      const [ways] = await Promise.allSettled([checkouts.otherWays.look(access, quote.id, isHere)]);
      if (ways.status === "rejected") return unsent(describe(ways.reason));
      const { settled, obstacle } = ways.value;
      return settled === null && obstacle === null ? start() : unsent(settled ?? obstacle);
    });
  }

  /** What has been refunded by now, colleagues may have done since the last look. Gives how the Start ends if it isn't sent. */
  private async look(desk: RefundDesk, draft: RefundDraft, isHere: () => boolean): Promise<RefundSent | null> {
    const { records } = this;
    const { invoiceID, requestID } = draft;
    const request = records.next();
    const [read] = await Promise.allSettled([readRefunds(desk, invoiceID)]);
    if (read.status === "rejected") return { kind: "unsent", message: START_NOTICES.unread };
    if (isHere()) records.know(KnownRefunds.withRead(records.known, invoiceID, read.value, request));
    const refund = withID(read.value.refunds, requestID);
    if (refund) return { kind: "answered", refund, answer: {} };
    const objection = this.objection(draft);
    // The screen says itself what stands in the way, and only for as long as it does.
    return objection === null ? null : { kind: "unsent", message: objection === CLOSED ? CLOSED : null };
  }

  /** Why it mustn't leave after all. */
  private objection(draft: RefundDraft): string | null {
    const { records, editing } = this;
    if (!records.desk) return "";
    return editing.screen?.draft === draft ? startObjection(records.known, editing.screen) : CLOSED;
  }

  private ended({ id: invoiceID, number }: DocumentRecord, requestID: string, end: StartEnd, request: number): void {
    const { records, editing, app } = this;
    const { sent } = end;
    const now = records.next();
    records.know(KnownRefunds.withStart(records.known, invoiceID, sent, request, now));
    const shown = editing.screen?.draft.requestID === requestID ? editing.screen : null;
    const next = shown && RefundScreen.afterStart(shown, end, now);
    if (shown) editing.become(next);
    if (sent.kind !== "answered") records.say(invoiceID, shown ? null : sent.message);
    else if (!next) app.toast.show(`Refund of ${number} started`);
    this.read(invoiceID);
  }

  /** Null where none can be kept. */
  private noteName(invoiceID: string): string | null {
    const { access } = this.app.serviceAccess;
    const { latest } = this.app.payments.account;
    return access && latest && startNote(access.zoho.organizationID, latest.email, invoiceID);
  }
}
