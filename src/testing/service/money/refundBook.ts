import { DocumentKind } from "../../../core/documents/documentKind";
import { documentRecord } from "../../../core/documents/documentReader";
import { fieldAmount } from "../../../core/paymentLinks/paymentLink";
import type { RefundDraft } from "../../../core/refunds/form/refundDraft";
import type { RefundPlan } from "../../../core/refunds/plan/refundPlan";
import type { PaidSale } from "../../../core/refunds/plan/salePlan";
import { begunRefund, withNextStep, withPayments } from "../../../core/refunds/plan/saleRefund";
import { Refund } from "../../../core/refunds/record/refund";
import type { RefundTender, TenderKind } from "../../../core/refunds/record/refundTender";
import { Decimal } from "../../../core/values/decimal";
import { objectArray } from "../../../core/values/json";
import type { ZohoRecords } from "../zoho/zoho";
import { Documents } from "../zoho/zohoDocuments";
import { recordDifference, recordRefund } from "./recordRefund";

const KINDS: { readonly [mode: string]: TenderKind } = { "Credit Card": "card", Cash: "cash" };

/** Refunds of the simulated service. Creates at most one refund for each request ID. */
export class RefundBook {
  /** Newest first. */
  all: readonly Refund[] = [];
  /** False if the service offers no refunds. */
  isLive = true;
  /** True while a backup is restored, which pauses refunds. */
  isPaused = false;
  /** False if the signed-in user isn't allowed to refund. */
  canRefund = true;
  /** IDs of refunds with a failed payment. The next check sends them to review. */
  readonly stopping = new Set<string>();
  /** Keys of cancelled cash hand-backs. A cancelled key can't be used again. */
  readonly released = new Set<string>();
  /** Amounts that customers still have to pay for exchanges, by refund ID. */
  private readonly owed = new Map<string, Decimal>();

  constructor(private readonly zoho: ZohoRecords) {}

  find(id: unknown): Refund | undefined {
    return this.all.find(refund => refund.id === id);
  }

  /** Null if Books doesn't have the invoice. */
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

  /** Moves the refund one step on, unless a person has to act first. */
  check(refund: Refund): Refund {
    if (this.stopping.delete(refund.id)) return this.end(refund, "review");
    const owed = this.owed.get(refund.id) ?? Decimal.zero;
    if (refund.state === "collecting") recordDifference(this.zoho, refund, owed);
    return this.keep(withNextStep(refund, owed, each => recordRefund(this.zoho, each, owed), Date.now()));
  }

  /** Sends a refund to review, or closes it after a review. */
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
