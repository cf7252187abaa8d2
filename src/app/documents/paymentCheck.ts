import type { DocumentRecord } from "../../core/documents/document";
import { differenceToPaid, isShareUnknown } from "../../core/documents/paidAmount";
import { doubtOf } from "../../core/records/payments/doubt";
import { describe } from "../../core/values/errors";
import type { AppModel } from "../appModel";
import { clock } from "../http/runtime";
import { SingleTask } from "../http/singleTask";
import { RecordWatch } from "./recordWatch";

/** In milliseconds, after a read that has failed. */
const RETRY = 60_000;

/**
 * An invoice has a new balance as soon as somebody has paid, or a check has bounced, while the list of payments can be half an
 * hour behind, and a week with what was deleted. Where the two don't fit, that customer's payments are read, once for each
 * balance.
 */
export class PaymentCheck {
  private readonly watch = new RecordWatch(RETRY);
  private readonly reading = new SingleTask();
  /** Since when each invoice is known to have its balance. */
  private readonly balances = new Map<string, { readonly balance: string; readonly since: number }>();
  /** When the payments of a customer were read. */
  private readonly readAt = new Map<string, number>();
  /** The payments for several invoices that were read by themselves, each with the invoice and the balance it was read for. */
  private readonly sharesRead = new Set<string>();
  private failure: { readonly customerID: string; readonly text: string } | null = null;

  constructor(
    private readonly app: Pick<AppModel, "connection" | "documents" | "notify" | "search" | "shownDocument">,
  ) {}

  /** The payments that are listed may not be those that the invoice has now. */
  isOpen(invoice: DocumentRecord): boolean {
    const { connection, documents } = this.app;
    const { isDetail, customerID } = invoice;
    const payments = documents.paymentsReceived;
    if (!connection.zoho || !payments.hasDirectory || !isDetail || !customerID || doubtOf(invoice)) return false;
    const difference = differenceToPaid(payments.appliedTo(invoice), invoice);
    // Reading what has changed brings new payments, but doesn't show which are gone.
    const read = difference === "less" ? this.asOf(invoice) : this.readAt.get(customerID);
    return difference !== null && (read ?? 0) < this.knownSince(invoice);
  }

  /** Why they couldn't be read. Null while they are being read. */
  problem(invoice: DocumentRecord): string | null {
    return this.failure?.customerID === invoice.customerID && this.isOpen(invoice) ? this.failure.text : null;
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
    if (invoice) this.balances.set(invoice.id, { balance: String(invoice.balance), since: this.knownSince(invoice) });
    const name = invoice && this.isOpen(invoice) ? `${invoice.id} ${invoice.balance}` : null;
    this.watch.follow(name, () => this.read(invoice?.customerID ?? ""));
    if (invoice) this.readShares(invoice);
  }

  /** Somebody asks for the payments of the invoice in sight. */
  refresh(): void {
    const customerID = this.app.shownDocument?.customerID;
    if (customerID) this.read(customerID);
  }

  reset(): void {
    this.watch.follow(null, () => {});
    this.reading.cancel();
    this.balances.clear();
    this.readAt.clear();
    this.sharesRead.clear();
    this.failure = null;
  }

  private knownSince({ id, balance, fetchedAt }: DocumentRecord): number {
    const known = this.balances.get(id);
    if (known) return known.balance === String(balance) ? known.since : clock.now();
    return Math.max(fetchedAt, this.app.documents.invoices.lastSync ?? 0); // The list may have brought it.
  }

  /** Only its own read says what of a payment for several invoices has gone to which. */
  private readShares(invoice: DocumentRecord): void {
    const { connection, documents } = this.app;
    if (!connection.zoho) return;
    const payments = documents.paymentsReceived.appliedTo(invoice);
    const isUnclear = differenceToPaid(payments, invoice) !== null;
    const isRead = ({ id }: DocumentRecord) => this.sharesRead.has(`${id} ${invoice.id} ${invoice.balance}`);
    const isDue = (each: DocumentRecord) =>
      isShareUnknown(each) || (isUnclear && each.invoiceNumbers.length > 1 && !isRead(each));
    const { due } = documents.paymentsReceived;
    const unread = payments.filter(each => isDue(each) && !due.awaits(each.id));
    for (const { id } of unread) this.sharesRead.add(`${id} ${invoice.id} ${invoice.balance}`);
    if (unread.length > 0) due.add(unread.map(({ id }) => id));
  }

  private read(customerID: string): void {
    const { documents } = this.app;
    const began = clock.now();
    this.reading.start(signal => documents.paymentsReceived.askOf(customerID, signal), {
      done: () => {
        this.readAt.set(customerID, began);
        this.failure = null;
        this.app.notify();
      },
      failed: error => {
        this.failure = { customerID, text: `Could not read this customer's payments. ${describe(error)}` };
        this.app.notify();
      },
    });
  }
}
