import { fieldAmount } from "../../../core/paymentLinks/paymentLink";
import { Decimal } from "../../../core/values/decimal";
import type { JSONObject } from "../../../core/values/json";
import type { ZohoRecords } from "../zoho/zoho";
import { Documents } from "../zoho/zohoDocuments";
import { recordSale } from "./recordSale";
import { isOpen, pastSales, type RegisterSale, registerReceipt, registerSale, saleState } from "./registerSales";
import { askedOf, deductionsOf, isInBooks, SquareLinks } from "./squareLinks";

/** A Start under its operation key. */
interface RememberedStart {
  readonly quote: JSONObject;
  /** Null while the service is preparing it. */
  readonly sale: RegisterSale | null;
}

/** The store's Square Register, with what the service has put on it. */
export class SquareRegister {
  /** Newest first. */
  all: readonly RegisterSale[];
  /** The service takes payments in person. */
  isLive = true;
  /** While it is false, the service goes on preparing what is started. */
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

  /** As it is by now. It takes over the sale that its quote has on Register. */
  startOf(operationKey: string): RememberedStart | null {
    const start = this.starts.get(operationKey);
    if (!start) return null;
    const { quote, saleID } = start;
    if (saleID !== null || !this.squareAnswers) return { quote, sale: this.find(saleID) ?? null };
    const now = this.documents.find("quotes", String(quote.estimate_id)) ?? quote; // It may have been changed since.
    const sale = this.ofQuote(quote.estimate_id).find(isOpen) ?? this.putOn(now);
    this.starts.set(operationKey, { quote, saleID: sale.id });
    return { quote, sale };
  }

  /** A Start of the quote isn't ready yet. */
  isPreparing(estimateID: unknown): boolean {
    const starts = [...this.starts.keys()].map(key => this.startOf(key));
    return starts.some(start => start?.sale === null && start.quote.estimate_id === estimateID);
  }

  /** For the person who is signed in, or a colleague. */
  putOn(quote: JSONObject, owner: string | null = null): RegisterSale {
    const sale = registerSale(this.all.length + 1, quote, this.paidAhead(quote), now(), { owner });
    this.all = [sale, ...this.all];
    return sale;
  }

  /** By deposits of its own, and by its share of what was paid for several quotes. */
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

  /** Staff take the customer's money. The service finds out when it next looks. */
  collect(id: unknown, tender: "card" | "cash" = "card"): void {
    const sale = this.find(id);
    if (!sale || saleState(sale) !== "awaiting_payment") throw new Error(`Nobody can pay ${id} on Register.`);
    this.change(sale, { payment: registerReceipt(sale, tender, now().slice(0, 10)) });
  }

  /** The service asks Square, and has in Zoho what was collected. */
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
