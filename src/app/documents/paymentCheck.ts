import type { DocumentRecord } from "../../core/documents/document";
import { differenceToPaid, isShareUnknown } from "../../core/documents/paidAmount";
import { unconfirmedChange } from "../../core/records/payments/unconfirmedChange";
import { describe } from "../../core/values/errors";
import type { AppModel } from "../appModel";
import { clock } from "../http/runtime";
import { SingleTask } from "../http/singleTask";
import { RecordWatch } from "./recordWatch";

/** Ms before a failed read of a customer's payments is retried. */
const RETRY = 60_000;

/**
 * Compares the saved payments with the paid amount of the selected invoice. If they differ, reads the payments from
 * Zoho again.
 */
export class PaymentCheck {
  private readonly watch = new RecordWatch(RETRY);
  private readonly reading = new SingleTask();
  /** Last known balance of each invoice, by invoice ID, and when it was first known. */
  private readonly balances = new Map<string, { readonly balance: string; readonly since: number }>();
  /** Time of the last read of each customer's payments, by customer ID. */
  private readonly readAt = new Map<string, number>();
  /**
   * Payments that were already read for an invoice, to learn how much it received. Read again if the invoice's balance
   * changes.
   */
  private readonly sharesRead = new Set<string>();
  private failure: { readonly customerID: string; readonly text: string } | null = null;

  constructor(
    private readonly app: Pick<AppModel, "connection" | "documents" | "notify" | "search" | "shownDocument">,
  ) {}

  /** True if the listed payments have to be read again, because their sum differs from the paid amount of the invoice. */
  isOpen(invoice: DocumentRecord): boolean {
    const { connection, documents } = this.app;
    const { isDetail, customerID } = invoice;
    const payments = documents.paymentsReceived;
    if (!connection.zoho || !payments.hasDirectory || !isDetail || !customerID || unconfirmedChange(invoice))
      return false;
    const difference = differenceToPaid(payments.appliedTo(invoice), invoice);
    // A sync finds new payments but not deleted ones. Only a read of all the customer's payments reveals those.
    const read = difference === "less" ? this.asOf(invoice) : this.readAt.get(customerID);
    return difference !== null && (read ?? 0) < this.knownSince(invoice);
  }

  /** Error message if the last read of the invoice's payments failed. */
  problem(invoice: DocumentRecord): string | null {
    return this.failure?.customerID === invoice.customerID && this.isOpen(invoice) ? this.failure.text : null;
  }

  /** Time at which the invoice's payments were last read from Zoho. */
  asOf({ customerID }: DocumentRecord): number | null {
    const { lastSync } = this.app.documents.paymentsReceived;
    return lastSync && Math.max(lastSync, this.readAt.get(customerID ?? "") ?? 0);
  }

  /** Checks the payments when another invoice is selected or its balance changes. Called after every change in the app. */
  follow(): void {
    const { search, shownDocument: shown } = this.app;
    const invoice = shown?.kind === "invoices" && search.panelVisible ? shown : null;
    if (invoice) this.balances.set(invoice.id, { balance: String(invoice.balance), since: this.knownSince(invoice) });
    const name = invoice && this.isOpen(invoice) ? `${invoice.id} ${invoice.balance}` : null;
    this.watch.follow(name, () => this.read(invoice?.customerID ?? ""));
    if (invoice) this.readShares(invoice);
  }

  /**
   * Reads the payments of the selected invoice's customer again. Called when the user clicks the refresh button above
   * the payments.
   */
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
    return Math.max(fetchedAt, this.app.documents.invoices.lastSync ?? 0); // The balance may come from a sync of the list.
  }

  /** Reads payments that cover several invoices, because the list doesn't say how much each invoice received. */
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
    this.reading.start(signal => documents.paymentsReceived.readOfCustomer(customerID, signal), {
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
