import { DocumentKind } from "../../../core/documents/documentKind";
import { documentRecord } from "../../../core/documents/documentReader";
import { fieldAmount } from "../../../core/paymentLinks/paymentLink";
import type { RefundDraft } from "../../../core/refunds/form/refundDraft";
import type { RefundPlan } from "../../../core/refunds/plan/refundPlan";
import type { PaidSale } from "../../../core/refunds/plan/salePlan";
import { begunRefund, carriedOn, withPayments } from "../../../core/refunds/plan/saleRefund";
import { Refund } from "../../../core/refunds/record/refund";
import type { RefundTender, TenderKind } from "../../../core/refunds/record/refundTender";
import { Decimal } from "../../../core/values/decimal";
import { objectArray } from "../../../core/values/json";
import type { ZohoRecords } from "../zoho/zoho";
import { Documents } from "../zoho/zohoDocuments";
import { recordDifference, recordRefund } from "./recordRefund";

const KINDS: { readonly [mode: string]: TenderKind } = { "Credit Card": "card", Cash: "cash" };

/** The refunds that the service has made. It makes one of each request ID at most, whatever else is asked with that. */
export class RefundBook {
  /** Newest first. */
  all: readonly Refund[] = [];
  /** The service refunds sales at all. */
  isLive = true;
  /** A backup is being restored. */
  isPaused = false;
  /** The person who is signed in may refund. */
  canRefund = true;
  /** Refunds of which a payment has failed. The next Check sends them to review. */
  readonly stopping = new Set<string>();
  /** The keys of hand-backs that were called off. None comes to life again. */
  readonly released = new Set<string>();
  /** What exchanges have to collect yet. */
  private readonly owed = new Map<string, Decimal>();

  constructor(private readonly zoho: ZohoRecords) {}

  find(id: unknown): Refund | undefined {
    return this.all.find(refund => refund.id === id);
  }

  /** Null unless Books has the invoice. */
  sale(invoiceID: string): PaidSale | null {
    const documents = this.zoho.of(Documents);
    const row = documents.find("invoices", invoiceID);
    if (!row) return null;
    const refunds = this.all.filter(refund => refund.invoiceID === invoiceID);
    const returned = refunds.flatMap(({ tenders }) => tenders);
    const payments = documents.all("paymentsReceived").flatMap(payment => {
      const applied = objectArray(payment.invoices)?.find(({ invoice_id }) => invoice_id === invoiceID);
      if (!applied) return [];
      const paymentID = String(payment[DocumentKind.idKey("paymentsReceived")]);
      const gone = Decimal.sum(returned.map(tender => (tender.paymentID === paymentID ? tender.amount : Decimal.zero)));
      const refundable = fieldAmount(applied.amount_applied).minus(gone);
      return [{ paymentID, kind: KINDS[String(payment.payment_mode)] ?? "external", refundable, isEligible: true }];
    });
    return { invoice: documentRecord(row, "invoices", 0, true), refunds, payments, notes: [] };
  }

  start(sale: PaidSale, draft: RefundDraft, plan: RefundPlan, ownerName: string): Refund {
    const begun = { ...begunRefund(sale, draft, plan, Date.now()), ownerName };
    this.owed.set(begun.id, plan.exchange?.owed ?? Decimal.zero);
    this.all = [begun, ...this.all];
    return begun;
  }

  /** The service carries the refund on by a step, until somebody else has to do something. */
  check(refund: Refund): Refund {
    if (this.stopping.delete(refund.id)) return this.end(refund, "review");
    const owed = this.owed.get(refund.id) ?? Decimal.zero;
    if (refund.state === "collecting") recordDifference(this.zoho, refund, owed);
    return this.keep(carriedOn(refund, owed, each => recordRefund(this.zoho, each, owed), Date.now()));
  }

  /** Somebody has to settle it, or has. */
  end(refund: Refund, state: "review" | "closed"): Refund {
    const stateTitle = Refund.stateTitle(state, refund.provider);
    return this.keep({ ...refund, state, stateTitle, waiting: null, updatedAt: new Date().toISOString() });
  }

  changeTender(refund: Refund, paymentID: string, changes: Partial<RefundTender>): Refund {
    const tenders = refund.tenders.map(tender => (tender.paymentID === paymentID ? { ...tender, ...changes } : tender));
    return this.keep(withPayments(refund, tenders, Date.now()));
  }

  private keep(refund: Refund): Refund {
    this.all = this.all.map(each => (each.id === refund.id ? refund : each));
    return refund;
  }
}
