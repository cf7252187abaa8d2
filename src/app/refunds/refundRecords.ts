import { answeredNotes, cashNote, type MoneyNotes } from "../../core/owed/moneyNotes";
import { type CashFacts, cashKey, type HandBack, HandBacks, isReleased } from "../../core/refunds/cash/handBacks";
import type { DemoRefunds } from "../../core/refunds/demoRefunds";
import { KnownRefunds } from "../../core/refunds/knownRefunds";
import { Refund } from "../../core/refunds/record/refund";
import type { RefundDesk } from "../../core/refunds/refundRoutes";
import { RefundNotice } from "../../core/refunds/start/refundNotice";
import type { AppModel } from "../appModel";
import { stopwatch, Task } from "../http/runtime";
import type { MoneyNoteStore } from "../owed/moneyNoteStore";
import type { DemoRefundStore } from "./demoRefundStore";

const DEMO_NOT_SAVED =
  "This demo refund couldn't be saved on this device, so it won't be here after Tessan quits. Tessan saves again with the next change.";

/** After so long on a screen that stays open, others may read there what somebody has done by now. */
const LONGEST_HAND_BACK = 5 * 60_000;

/** What the service has said of refunds, what this computer has noted of them, and what each invoice's section says besides. */
export class RefundRecords {
  private answers = KnownRefunds.none;
  private handBacks: HandBacks = new Map();
  private handBackBegan = 0;
  private readonly now = stopwatch();
  /** By invoice. */
  private readonly notices = new Map<string, RefundNotice>();
  /** The names of notes of which nothing can come. The device may not have let go of them yet. */
  private readonly spent = new Set<string>();

  constructor(
    private readonly app: Pick<AppModel, "connection" | "serviceAccess" | "toast" | "zohoChanges">,
    readonly demo: DemoRefundStore,
    readonly notes: MoneyNoteStore,
    /** The invoice's section has something new to say, and may be out of sight. */
    private readonly told: (invoiceID: string) => void,
  ) {}

  get known(): KnownRefunds {
    return this.app.connection.isDemo ? KnownRefunds.ofDemo(this.demo.latest.refunds) : this.answers;
  }

  get cash(): CashFacts {
    const { known, handBacks, noted, organizationID } = this;
    const noteOf = (refundID: string, paymentID: string) =>
      noted?.get(cashNote(organizationID, refundID, paymentID)) ?? null;
    return { known, handBacks, noteOf };
  }

  /** Null in the demo, and while the service can't be asked. */
  get desk(): RefundDesk | null {
    const { access, checkoutMessage } = this.app.serviceAccess;
    return access && checkoutMessage === null
      ? { client: access.client, organizationID: access.zoho.organizationID }
      : null;
  }

  know(known: KnownRefunds): void {
    const before = this.answers;
    this.answers = known;
    for (const [id, refund] of known.byID) {
      if (before.byID.get(id) !== refund) this.app.zohoChanges.hear(Refund.inZoho(refund));
    }
    this.settleCash();
    for (const [invoiceID, notice] of this.notices) {
      if (!RefundNotice.stands(notice, known, invoiceID)) this.notices.delete(invoiceID);
    }
    this.handBacks = HandBacks.after(this.cash);
  }

  /** What this computer has noted, but for what is over. Null while that can't be read. */
  get noted(): MoneyNotes | null {
    const { notes } = this.notes;
    return notes && new Map([...notes].filter(([name]) => !this.spent.has(name)));
  }

  /** Right before what they protect leaves. Gives true only when the device has them all for certain. */
  async keepNotes(names: readonly string[], value: string): Promise<boolean> {
    for (const name of names) {
      this.spent.delete(name);
      if (!(await this.notes.keep(name, value))) return false;
    }
    return true;
  }

  /** Nothing has come of what they are for. */
  dropNotes(names: readonly string[]): void {
    for (const name of names) this.spent.add(name);
    this.forgetOver();
  }

  notice(invoiceID: string): RefundNotice | null {
    return this.notices.get(invoiceID) ?? null;
  }

  /** Something else is begun with the invoice. */
  clear(invoiceID: string): void {
    this.notices.delete(invoiceID);
  }

  /**
   * What has become of something that the person has done, in place of what was said before. Null where the rest of the section
   * says so itself.
   */
  say(invoiceID: string, text: string | null): void {
    if (text === null) this.clear(invoiceID);
    else this.notices.set(invoiceID, RefundNotice.ofAction(this.known, invoiceID, text));
    this.told(invoiceID);
  }

  /** The invoice's refunds couldn't be read by the request of this number. */
  readFailed(invoiceID: string, text: string | null, request: number): void {
    this.know(KnownRefunds.withFailedRead(this.known, invoiceID, request));
    const notice = text !== null && ({ kind: "read", text, request } as const);
    if (!notice || !RefundNotice.stands(notice, this.known, invoiceID)) return;
    this.notices.set(invoiceID, RefundNotice.latest(this.notice(invoiceID), notice));
  }

  handBack(refundID: string, paymentID: string): HandBack | null {
    return this.handBacks.get(cashKey(refundID, paymentID)) ?? null;
  }

  setHandBack(refundID: string, paymentID: string, handBack: HandBack | null): void {
    this.handBackBegan = this.now();
    const handBacks = HandBacks.with(this.handBacks, refundID, paymentID, handBack);
    this.handBacks = HandBacks.after({ ...this.cash, handBacks });
  }

  /** Whoever looks again may have forgotten whether the cash has gone. */
  outOfSight(): void {
    this.handBacks = HandBacks.outOfSight(this.handBacks);
  }

  /** Every few seconds while an invoice is in sight. */
  tick(): void {
    if (this.now() - this.handBackBegan > LONGEST_HAND_BACK) this.outOfSight();
  }

  /** In the demo. */
  keepDemo(demo: DemoRefunds, invoiceID: string): void {
    this.clear(invoiceID);
    if (!this.demo.keep(demo)) this.say(invoiceID, DEMO_NOT_SAVED);
  }

  /** What is noted stays. */
  reset(): void {
    this.answers = KnownRefunds.none;
    this.handBacks = new Map();
    this.notices.clear();
  }

  /** Settles what somebody here has said of cash: that the customer has it, or that it never left. */
  private settleCash(): void {
    const { cash, organizationID } = this;
    const over: string[] = [];
    for (const refund of cash.known.byID.values()) {
      for (const tender of refund.tenders) {
        const isSaid = this.handBack(refund.id, tender.paymentID)?.step === "confirming";
        if (isSaid && tender.confirmed) this.app.toast.tell(`Cash for ${refund.number} handed back`);
        if (isReleased(cash, refund, tender)) over.push(cashNote(organizationID, refund.id, tender.paymentID));
      }
    }
    this.dropNotes(over);
  }

  /** Tries again what the device couldn't write before. */
  private forgetOver(): void {
    const notes = this.notes.notes ?? this.notes.read(); // Another program may have had them until now.
    if (!notes) return;
    const spent = [...this.spent].filter(name => notes.has(name));
    for (const name of [...spent, ...answeredNotes(notes, this.answers, this.organizationID)]) {
      new Task(() => this.notes.forget(name, notes.get(name)));
    }
  }

  private get organizationID(): string {
    return this.app.serviceAccess.access?.zoho.organizationID ?? "";
  }
}
