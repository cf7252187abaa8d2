import { fieldAmount } from "../../../core/paymentLinks/paymentLink";
import { Decimal } from "../../../core/values/decimal";
import type { JSONObject } from "../../../core/values/json";
import type { ZohoRecords } from "../zoho/zoho";
import { Documents } from "../zoho/zohoDocuments";
import { recordSale } from "./recordSale";
import { isOpen, pastSales, type RegisterSale, registerReceipt, registerSale, saleState } from "./registerSales";
import { askedOf, deductionsOf, isInBooks, SquareLinks } from "./squareLinks";

/** Request to put a quote on Square Register. */
interface RememberedStart {
  readonly quote: JSONObject;
  /** Null while the service is preparing the sale. */
  readonly sale: RegisterSale | null;
}

/** Simulated Square Register, with the quotes that the service has put there. */
export class SquareRegister {
  /** Newest first. */
  all: readonly RegisterSale[];
  /** False if the service offers no payment on Square Register. */
  isLive = true;
  /** False keeps new sales in preparation, as if Square didn't respond. */
  squareAnswers = true;
  private readonly starts = new Map<string, { readonly quote: JSONObject; readonly saleID: string | null }>();
  private readonly documents: Documents;

  constructor(private readonly zoho: ZohoRecords) {
    this.documents = zoho.of(Documents);
    this.all = pastSales(this.documents);
  }

  find(id: unknown): RegisterSale | undefined {
    return this.all.find(sale => sale.id === id);
  }

  ofQuote(estimateID: unknown): readonly RegisterSale[] {
    return this.all.filter(({ quote }) => quote.estimate_id === estimateID);
  }

  start(operationKey: string, quote: JSONObject): void {
    this.starts.set(operationKey, { quote, saleID: null });
  }

  /** Current state of a request to put a quote on Register. If the quote has an open sale there, that sale is used. */
  startOf(operationKey: string): RememberedStart | null {
    const start = this.starts.get(operationKey);
    if (!start) return null;
    const { quote, saleID } = start;
    if (saleID !== null || !this.squareAnswers) return { quote, sale: this.find(saleID) ?? null };
    const now = this.documents.find("quotes", String(quote.estimate_id)) ?? quote; // The quote may have changed since the request.
    const sale = this.ofQuote(quote.estimate_id).find(isOpen) ?? this.putOn(now);
    this.starts.set(operationKey, { quote, saleID: sale.id });
    return { quote, sale };
  }

  isPreparing(estimateID: unknown): boolean {
    const starts = [...this.starts.keys()].map(key => this.startOf(key));
    return starts.some(start => start?.sale === null && start.quote.estimate_id === estimateID);
  }

  /** Puts a quote on Register for a colleague, or for the signed-in user if `owner` is null. */
  putOn(quote: JSONObject, owner: string | null = null): RegisterSale {
    const sale = registerSale(this.all.length + 1, quote, this.paidAhead(quote), now(), { owner });
    this.all = [sale, ...this.all];
    return sale;
  }

  /** Deposits for this quote, and its share of payments for several quotes. */
  paidAhead({ estimate_id, estimate_number }: JSONObject): Decimal {
    const deposits = this.documents
      .all("retainerInvoices")
      .filter(deposit => deposit.project_or_estimate_name === estimate_number && deposit.status !== "void");
    const links = this.zoho.of(SquareLinks);
    const shares = links
      .ofQuote(estimate_id)
      .filter(link => link.shares.length > 1 && isInBooks(link))
      .flatMap(link => [
        askedOf(link, estimate_id),
        ...deductionsOf(link).map(row => (row.estimateId === estimate_id ? fieldAmount(row.amount) : Decimal.zero)),
      ]);
    return Decimal.sum([...deposits.map(deposit => links.unspent(deposit)), ...shares]);
  }

  /** Simulates a payment at Register. The service notices the payment at its next check. */
  collect(id: unknown, tender: "card" | "cash" = "card"): void {
    const sale = this.find(id);
    if (!sale || saleState(sale) !== "awaiting_payment") throw new Error(`Nobody can pay ${id} on Register.`);
    this.change(sale, { payment: registerReceipt(sale, tender, now().slice(0, 10)) });
  }

  /** Records a collected payment in Zoho. */
  check(sale: RegisterSale): RegisterSale {
    return saleState(sale) === "recording" ? this.change(sale, { recorded: recordSale(this.zoho, sale) }) : sale;
  }

  cancel(sale: RegisterSale): RegisterSale {
    return this.change(sale, { isCancelled: true });
  }

  private change(sale: RegisterSale, changes: Partial<RegisterSale>): RegisterSale {
    const changed = { ...sale, ...changes, updatedAt: now() };
    this.all = this.all.map(each => (each.id === sale.id ? changed : each));
    return changed;
  }
}

function now(): string {
  return new Date().toISOString();
}
