import { fieldAmount } from "../../core/paymentLinks/paymentLink";
import { Decimal } from "../../core/values/decimal";
import { Format } from "../../core/values/format";
import { type JSONObject, objectArray } from "../../core/values/json";
import { RefundBook } from "../service/money/refundBook";
import { chargeOf, saleState } from "../service/money/registerSales";
import { type RungSale, SquareImport } from "../service/money/squareImport";
import { askedOf, deductionsOf, SquareLinks } from "../service/money/squareLinks";
import { SquareRegister } from "../service/money/squareRegister";
import { CLAIM_SALE, REVIEW_ACTION } from "../service/money/squareSales";
import type { Asked } from "../service/standIn";
import type { ZohoRecords } from "../service/zoho/zoho";
import { Documents } from "../service/zoho/zohoDocuments";

const CLAIMS = [CLAIM_SALE, REVIEW_ACTION];

/** How much too much there is of each thing. Below zero, there may be more of it. */
type Excess = ReadonlyMap<string, Decimal>;

/**
 * All that customers were asked for, paid and got back, by the service's own books. Whatever the apps made of it, nobody
 * may be asked for more than they owe, and nobody may get anything twice.
 */
export class Ledger {
  readonly faults: string[] = [];
  /** What customers have heard that they get back, as in "$100.00 for 801". */
  readonly told = new Set<string>();

  constructor(private readonly zoho: ZohoRecords) {}

  /** Notes what the work on a request makes worse. A quote may have become cheaper meanwhile, which is nobody's fault. */
  async watch<Answer>({ route, body }: Asked, work: () => Answer | Promise<Answer>): Promise<Answer> {
    const request = `${route} ${JSON.stringify(body)}`;
    const before = this.excess();
    const answer = await work();
    for (const [what, amount] of this.excess()) {
      const was = before.get(what) ?? Decimal.zero;
      // A sale that was paid may come to more than what is left, as long as something is.
      const least = CLAIMS.includes(route) && was.lt(Decimal.zero) ? amount : Decimal.zero;
      const isWorse = amount.gt(least) && amount.gt(was);
      if (isWorse) this.faults.push(`${amount} too much ${what} by ${request}`);
    }
    for (const { amount, currency, invoiceID } of this.zoho.of(RefundBook).all) {
      const back = `${Format.price(amount, currency)} for ${invoiceID}`;
      if (!this.told.has(back)) this.faults.push(`nobody was told of ${back} by ${request}`);
    }
    return answer;
  }

  private excess(): Excess {
    const documents = this.zoho.of(Documents);
    return new Map([
      ...documents
        .all("quotes")
        .flatMap(quote => [
          [`money asked for ${quote.estimate_number}`, this.asked(quote).minus(fieldAmount(quote.total))] as const,
          [`sales orders of ${quote.estimate_number}`, this.orders(quote).minus(Decimal.one)] as const,
        ]),
      ...documents
        .all("invoices")
        .map(invoice => [`money claimed for ${invoice.invoice_number}`, this.claimed(invoice)] as const),
      ...documents
        .all("retainerInvoices")
        .map(deposit => [`taken off by ${deposit.retainerinvoice_number}`, this.overspent(deposit)] as const),
      ...documents
        .all("invoices")
        .map(invoice => [`refunds of ${invoice.invoice_number}`, this.refunds(invoice).minus(Decimal.one)] as const),
      ...documents
        .all("quotes")
        .map(quote => [`quotes like ${this.likeness(quote)}`, this.alike(quote).minus(Decimal.one)] as const),
    ]);
  }

  /**
   * By links, packages, deposits that were paid another way, sales that are being claimed, on Register, and for what they bring
   * back.
   */
  private asked(quote: JSONObject): Decimal {
    const { estimate_id: id, estimate_number: number } = quote;
    const links = this.zoho
      .of(SquareLinks)
      .ofQuote(id)
      .filter(({ step }) => step !== "creating");
    const own = new Set(links.map(({ retainerID }) => retainerID));
    const others = this.zoho
      .of(Documents)
      .all("retainerInvoices")
      .filter(each => each.project_or_estimate_name === number && !own.has(String(each.retainerinvoice_id)));
    const sales = this.zoho.of(SquareRegister).ofQuote(id);
    const exchanges = this.zoho.of(RefundBook).all.filter(({ exchangeQuoteID }) => exchangeQuoteID === id);
    return Decimal.sum([
      ...links.map(link => askedOf(link, id)),
      ...links.flatMap(deductionsOf).flatMap(row => (row.estimateId === id ? fieldAmount(row.amount) : [])),
      ...others.map(deposit => this.zoho.of(SquareLinks).unspent(deposit)),
      this.beingClaimed("quote", id),
      ...sales.filter(sale => saleState(sale) !== "cancelled").map(chargeOf),
      ...exchanges.map(() => fieldAmount(quote.total).minus(this.zoho.of(SquareRegister).paidAhead(quote))),
    ]);
  }

  /** No two wishes of a day come to the same total. */
  private alike(quote: JSONObject): Decimal {
    const quotes = this.zoho.of(Documents).all("quotes");
    return Decimal.of(quotes.filter(each => this.likeness(each) === this.likeness(quote)).length);
  }

  private likeness({ customer_name, total }: JSONObject): string {
    return `${customer_name}'s for ${total}`;
  }

  private orders({ estimate_id }: JSONObject): Decimal {
    const orders = this.zoho.of(Documents).all("salesOrders");
    return Decimal.of(orders.filter(order => order.estimate_id === estimate_id).length);
  }

  /** By sales whose payment isn't in Books yet. */
  private beingClaimed(kind: "invoice" | "quote", id: unknown): Decimal {
    const square = this.zoho.of(SquareImport);
    const claims = square.sales.filter(({ state, claim }) => {
      return state === "claiming" && claim?.target.kind === kind && claim.target.id === id;
    });
    return Decimal.sum(claims.map(sale => (square.isInBooks(sale.id) ? Decimal.zero : saleAmount(sale))));
  }

  /** Links took more off than was paid. */
  private overspent(deposit: JSONObject): Decimal {
    return Decimal.zero.minus(this.zoho.of(SquareLinks).unspent(deposit));
  }

  /** What was put on an invoice, or will be, less what it owes. */
  private claimed({ invoice_id, balance }: JSONObject): Decimal {
    const payments = this.zoho.of(Documents).all("paymentsReceived");
    const own = payments.filter(({ invoices }) => objectArray(invoices)?.some(each => each.invoice_id === invoice_id));
    const unused = Decimal.sum(own.map(({ unused_amount }) => fieldAmount(unused_amount)));
    return unused.plus(this.beingClaimed("invoice", invoice_id)).minus(fieldAmount(balance));
  }

  /** Each customer brings one thing back. */
  private refunds({ invoice_id }: JSONObject): Decimal {
    return Decimal.of(this.zoho.of(RefundBook).all.filter(({ invoiceID }) => invoiceID === invoice_id).length);
  }
}

function saleAmount({ amount }: RungSale): Decimal {
  return Decimal.of(amount).dividedBy(Decimal.hundred);
}
