import type { DocumentRecord } from "../../core/documents/document";
import { comeToPaid } from "../../core/documents/paidAmount";
import { doubtOf } from "../../core/records/payments/doubt";
import { describe } from "../../core/values/errors";
import type { AppModel } from "../appModel";
import { clock } from "../http/runtime";
import { SingleTask } from "../http/singleTask";
import { RecordWatch } from "./recordWatch";

/** In milliseconds, after a read that has failed. */
const RETRY = 15_000;

/** What a customer's payments came to when they were read for an invoice. */
interface Answer {
  readonly balance: string;
  /** Why they couldn't be read. */
  readonly problem: string | null;
}

/**
 * An invoice has a new balance as soon as somebody has paid, or a check has bounced, and the list of payments may be a week
 * behind. Where the two don't fit, that customer's payments are read. Once for each balance: a credit lowers it, too.
 */
export class PaymentCheck {
  private readonly watch = new RecordWatch(RETRY);
  private readonly reading = new SingleTask();
  /** By the invoice's ID. */
  private readonly answers = new Map<string, Answer>();
  /** By the customer's ID. */
  private readonly readAt = new Map<string, number>();

  constructor(
    private readonly app: Pick<AppModel, "connection" | "documents" | "notify" | "search" | "shownDocument">,
  ) {}

  /** The payments that are listed may not be the invoice's. They are being read, unless there is a `problem`. */
  isOpen(invoice: DocumentRecord): boolean {
    return !this.fits(invoice) && this.answerFor(invoice)?.problem !== null;
  }

  problem(invoice: DocumentRecord): string | null {
    return this.fits(invoice) ? null : (this.answerFor(invoice)?.problem ?? null);
  }

  /** When the payments with which the invoice is shown were as in Zoho. */
  asOf({ customerID }: DocumentRecord): number | null {
    const { lastSync } = this.app.documents.paymentsReceived;
    return lastSync && Math.max(lastSync, this.readAt.get(customerID ?? "") ?? 0);
  }

  /** After every change of any model. */
  follow(): void {
    const { search, shownDocument: shown } = this.app;
    const invoice = shown?.kind === "invoices" && search.panelVisible ? shown : null;
    if (invoice && this.fits(invoice)) this.answers.delete(invoice.id); // It may have this balance once more.
    const name = invoice && this.isOpen(invoice) ? `${invoice.id} ${invoice.balance}` : null;
    this.watch.follow(name, () => invoice && this.read(invoice));
  }

  reset(): void {
    this.watch.follow(null, () => {});
    this.reading.cancel();
    this.answers.clear();
    this.readAt.clear();
  }

  private fits(invoice: DocumentRecord): boolean {
    const { connection, documents } = this.app;
    const payments = documents.paymentsReceived;
    const isRead = connection.zoho !== null && payments.hasDirectory && invoice.isDetail && invoice.customerID !== null;
    return !isRead || doubtOf(invoice) !== null || comeToPaid(payments.appliedTo(invoice), invoice);
  }

  private answerFor({ id, balance }: DocumentRecord): Answer | null {
    const answer = this.answers.get(id);
    return answer?.balance === String(balance) ? answer : null;
  }

  private read({ id, balance, customerID }: DocumentRecord): void {
    if (customerID === null || this.reading.isUnderWay) return;
    const { documents } = this.app;
    const began = clock.now();
    const end = (problem: string | null) => {
      this.answers.set(id, { balance: String(balance), problem });
      this.app.notify();
    };
    this.reading.start(signal => documents.paymentsReceived.askOf(customerID, signal), {
      done: () => {
        this.readAt.set(customerID, began);
        end(null);
      },
      failed: error => end(`Could not read this customer's payments. ${describe(error)}`),
    });
  }
}
