import { type CloseAnswers, closeProblem } from "../../core/refunds/card/closeAnswers";
import { refundActions } from "../../core/refunds/card/refundCard";
import { closeRequest, closeRows } from "../../core/refunds/card/reviewClose";
import { DemoRefunds } from "../../core/refunds/demoRefunds";
import { KnownRefunds } from "../../core/refunds/knownRefunds";
import { Refund, type RefundState } from "../../core/refunds/record/refund";
import { changeRefund, type RefundChange, type RefundDesk } from "../../core/refunds/refundRoutes";
import { closeFormPlace } from "../../core/refunds/refundView";
import type { RefundSent } from "../../core/refunds/start/refundWrite";
import { changeObjection } from "../../core/refunds/start/startProblem";
import { describe } from "../../core/values/errors";
import { withID } from "../../core/values/lists";
import type { AppModel } from "../appModel";
import { clock, generation } from "../http/runtime";
import { WritesOut } from "../plandrel/writesOut";
import type { RefundRecords } from "./refundRecords";

const ENDINGS: Partial<Record<RefundState, string>> = { completed: "recorded in Zoho", closed: "closed" };

/** Parameters of the callback that sends the requests to change a refund. */
interface ChangeWay {
  readonly organizationID: string;
  /** False if the user has signed in again or switched to another organization since the change began. */
  readonly isHere: () => boolean;
  readonly ask: (change: RefundChange) => Promise<RefundSent>;
}

/** Sends requests that change existing refunds, one at a time for each refund. */
export class RefundChanges {
  private readonly writes: WritesOut;

  constructor(
    private readonly app: Pick<
      AppModel,
      "connection" | "notify" | "payments" | "refusals" | "serviceAccess" | "toast" | "unsent"
    >,
    private readonly records: RefundRecords,
    private readonly read: (invoiceID: string) => void,
  ) {
    this.writes = new WritesOut(app);
  }

  isPending(refundID: string): boolean {
    return this.writes.isPending(refundID);
  }

  answers(refundID: string): number {
    return this.writes.answers(refundID);
  }

  /** Asks the service to check the refund's progress and carry out its next steps. */
  check(refund: Refund): void {
    if (!refundActions(this.records.known, refund).check) return;
    if (this.app.connection.isDemo) this.checkDemo(refund);
    else this.change(refund, { action: "check" });
  }

  closeReview(refund: Refund, answers: CloseAnswers): void {
    if (!refundActions(this.records.known, refund).close) return;
    const close = closeRequest(refund, answers);
    if (close) this.change(refund, { action: "close", ...close });
    else this.records.say(refund.invoiceID, closeProblem(closeRows(refund), answers));
  }

  /**
   * Runs `work`, which changes the refund and returns a message or null. Does nothing during another change of the
   * refund.
   */
  run(refund: Refund, work: (way: ChangeWay) => Promise<string | null>): void {
    const { records } = this;
    const { desk } = records;
    const { id, invoiceID } = refund;
    if (!desk || this.isPending(id)) return;
    const tell = (notice: string | null) => {
      records.say(invoiceID, notice);
      this.read(invoiceID);
    };
    records.clear(invoiceID);
    this.writes.send(
      id,
      isHere =>
        work({
          organizationID: desk.organizationID,
          isHere,
          ask: change => this.ask(desk, refund, change, isHere),
        }),
      { name: Refund.title(refund), done: tell, refusal: notice => notice, failed: error => tell(describe(error)) },
    );
  }

  private change(refund: Refund, change: RefundChange): void {
    const mark = () => KnownRefunds.mark(this.records.known, refund.invoiceID);
    const before = mark();
    this.run(refund, async ({ ask }) => {
      const sent = await ask(change);
      if (sent.kind === "lost" && mark() !== before) return null; // No error, because the refund has changed since.
      return sent.kind === "answered" ? null : sent.message;
    });
  }

  private async ask(
    desk: RefundDesk,
    refund: Refund,
    change: RefundChange,
    isHere: () => boolean,
  ): Promise<RefundSent> {
    const { records } = this;
    const request = generation();
    const sent = await changeRefund(desk.client, refund, change, () =>
      isHere() && records.desk ? changeObjection(records.known, change) : "",
    );
    if (!isHere()) return sent;
    records.know(KnownRefunds.withChange(records.known, refund, sent, request, generation()));
    if (sent.kind === "answered" && change.action === "close") this.app.unsent.keep(closeFormPlace(refund.id), "");
    const ending = sent.kind === "answered" && ENDINGS[sent.refund.state];
    if (ending) this.app.toast.tell(`${Refund.title(refund)} ${ending}`);
    return sent;
  }

  private checkDemo({ id, invoiceID, number, kind }: Refund): void {
    const { records } = this;
    const demo = DemoRefunds.check(records.demo.latest, id, clock.now());
    records.keepDemo(demo, invoiceID);
    if (withID(demo.refunds, id)?.state === "completed") this.app.toast.show(`Demo ${kind} of ${number} recorded`);
  }
}
