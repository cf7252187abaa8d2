import { DemoRefunds } from "../../core/refunds/demoRefunds";
import { KnownRefunds } from "../../core/refunds/knownRefunds";
import type { RefundDraft } from "../../core/refunds/refundDraft";
import { startNote } from "../../core/refunds/refundNotes";
import type { RefundPlan } from "../../core/refunds/refundPlan";
import { startRefund } from "../../core/refunds/refundRoutes";
import { keepsStart, RefundScreen } from "../../core/refunds/refundScreen";
import type { RefundSent } from "../../core/refunds/refundWrite";
import { START_NOTICES, startObjection, startProblem } from "../../core/refunds/startProblem";
import { describe } from "../../core/values/errors";
import type { AppModel } from "../appModel";
import { clock } from "../http/runtime";
import { WritesOut } from "../plandrel/writesOut";
import type { RefundEditing } from "./refundEditing";
import type { RefundRecords } from "./refundRecords";

const CLOSED = "The refund wasn't started: its screen was closed first.";

/** Starts refunds, each once, whatever becomes of the answers. Its request ID is on the device before the request leaves. */
export class RefundStarts {
  /** By invoice. */
  private readonly writes: WritesOut;

  constructor(
    private readonly app: Pick<AppModel, "connection" | "notify" | "payments" | "serviceAccess" | "toast">,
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
    editing.become(starting);
    const request = records.next();
    this.writes.send(
      invoiceID,
      async (isHere): Promise<RefundSent> => {
        if (!(await notes.keep(name, draft.requestID))) return { kind: "unsent", message: notKept() };
        const sent = await startRefund(desk, draft, plan, () => this.objection(draft, plan, isHere));
        if (!keepsStart(sent)) await notes.forget(name, draft.requestID);
        return sent;
      },
      {
        done: sent => this.ended(screen, draft, sent, request),
        failed: error => this.ended(screen, draft, { kind: "lost", message: describe(error) }, request),
      },
    );
  }

  /** Why it mustn't leave after all. */
  private objection(draft: RefundDraft, plan: RefundPlan, isHere: () => boolean): string | null {
    const { records, editing } = this;
    if (!isHere() || !records.desk) return "";
    return editing.screen?.draft === draft ? startObjection(records.known, draft, plan) : CLOSED;
  }

  private ended(screen: RefundScreen, { requestID }: RefundDraft, sent: RefundSent, request: number): void {
    const { records, editing, app } = this;
    const { id: invoiceID, number } = screen.invoice;
    const end = records.next();
    records.know(KnownRefunds.withStart(records.known, invoiceID, sent, request, end));
    const shown = editing.screen?.draft.requestID === requestID ? editing.screen : null;
    const next = shown && RefundScreen.afterStart(shown, requestID, sent, end);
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
