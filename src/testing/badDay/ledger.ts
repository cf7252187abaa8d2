import { fieldAmount } from "../../core/paymentLinks/paymentLink";
import { Decimal } from "../../core/values/decimal";
import { Format } from "../../core/values/format";
import { type JSONObject, objectArray, stringifyJSON } from "../../core/values/json";
import { RefundBook } from "../service/money/refundBook";
import { chargeOf, isOpen, saleState } from "../service/money/registerSales";
import { SquareImport } from "../service/money/squareImport";
import { askedOf, deductionsOf, SquareLinks } from "../service/money/squareLinks";
import { SquareRegister } from "../service/money/squareRegister";
import { CLAIM_SALE, REVIEW_ACTION } from "../service/money/squareSales";
import { Messages } from "../service/records/messages";
import type { Asked } from "../service/standIn";
import type { ZohoRecords } from "../service/zoho/zoho";
import { Documents } from "../service/zoho/zohoDocuments";

/** Warning that a deposit could still be taken off an invoice. */
const UNUSED = /isn't taken off yet: (\$[\d,.]*\d)/;
/** Part of the warning if the app couldn't read what the deposits are for. */
const UNCLEAR = "deposits that no invoice has used yet";
const CLAIMS = [CLAIM_SALE, REVIEW_ACTION];

/** What a customer was asked for or got, minus what is due. The sum must not be above zero. */
type Account = { readonly [part: string]: Decimal };

/**
 * Compares the service's records before and after each request. No customer may be asked for more than they owe, or get
 * anything twice.
 */
export class Ledger {
  readonly faults: string[] = [];
  /** Refunds that customers were told about, such as "$100.00 for 801". */
  readonly told = new Set<string>();
  /** Notices that a salesperson has read before clicking again. */
  readonly read = new Set<string>();

  /** For each message about an invoice: amounts that were unused of its customer's deposits since it was begun. */
  private readonly messages: { readonly invoiceID: string; readonly unused: string[] }[] = [];
  private judgedMessages = 0;

  constructor(private readonly zoho: ZohoRecords) {}

  /** Returns a function to call with each text that the salesperson reads in the message. */
  messageBegun(invoiceID: string): (text: string) => void {
    const message = { invoiceID, unused: [] };
    this.messages.push(message);
    this.noteDeposits();
    return text => this.messageRead(message, text);
  }

  /** Call after each change in Books, so that it is known what a warning may have meant. */
  noteDeposits(): void {
    for (const { invoiceID, unused } of this.messages) unused.push(price(this.unusedFor(invoiceID)));
  }

  /** Reports a warning about a deposit that was applied, or that is for another quote. */
  private messageRead({ invoiceID, unused }: Ledger["messages"][number], text: string): void {
    this.read.add(`${invoiceID} ${text}`);
    const [, amount] = UNUSED.exec(text) ?? [];
    if (amount && !unused.includes(amount)) {
      this.faults.push(`a warning of ${amount} for ${invoiceID}, of which ${unused.join(", ")} was unused`);
    }
  }

  /** Reports amounts that a request makes worse. Earlier excess doesn't count, because a quote may have become cheaper. */
  async watch<Answer>({ route, body }: Asked, work: () => Answer | Promise<Answer>): Promise<Answer> {
    const request = `${route} ${stringifyJSON(body)}`;
    const before = this.accounts();
    const answer = await work();
    for (const [what, account] of this.accounts()) {
      const [was, amount] = [excess(before.get(what) ?? {}), excess(account)];
      // A paid sale may exceed the open balance, if the salesperson has read both amounts.
      const mayExceed = CLAIMS.includes(route) && was.lt(Decimal.zero) && this.isRead(body, what);
      const isWorse = amount.gt(Decimal.zero) && amount.gt(was) && !mayExceed;
      if (isWorse) this.faults.push(`${amount} too much ${what} (${textOf(account)}) by ${request}`);
    }
    for (const { amount, currency, invoiceID } of this.zoho.of(RefundBook).all) {
      const back = `${Format.price(amount, currency)} for ${invoiceID}`;
      if (!this.told.has(back)) this.faults.push(`nobody was told of ${back} by ${request}`);
    }
    this.judgeMessages();
    return answer;
  }

  /**
   * True if the salesperson has read the sale's amount and the lower balance. Only the panel knows the balance left
   * beside unfinished payment links.
   */
  private isRead({ paymentId, id }: JSONObject, account: string): boolean {
    const square = this.zoho.of(SquareImport);
    const { amount = 0 } = square.sale(paymentId ?? square.review(id)?.subjectId) ?? {};
    const sale = Format.price(Decimal.of(amount).dividedBy(Decimal.hundred), "USD");
    const number = account.split(" ").at(-1) ?? "";
    return [...this.read].some(text => text.includes(sale) && text.includes(number) && /only \$\d/.test(text));
  }

  /** Reports messages that ask for more than is owed. A paid deposit may be asked for if the salesperson knew of it. */
  private judgeMessages(): void {
    const { emails } = this.zoho.of(Messages);
    const about = emails.slice(this.judgedMessages).filter(({ kind }) => kind === "invoices");
    this.judgedMessages = emails.length;
    for (const { id, body } of about) {
      const { balance } = this.zoho.of(Documents).find("invoices", id) ?? {};
      const owed = fieldAmount(balance);
      const unused = this.unusedFor(id);
      const isAsked = owed.isZero() ? !/ (?:is|was) due/.test(body) : body.includes(`${price(owed)} is due`);
      const isNamed = (text: string) => UNUSED.exec(text)?.[1] === price(unused) || text.includes(UNCLEAR);
      const isKnown = [...this.read].some(text => text.startsWith(id) && isNamed(text));
      if (!isAsked) this.faults.push(`${owed} is owed for ${id}, and the message says: ${body}`);
      if (!owed.isZero() && !unused.isZero() && !isKnown)
        this.faults.push(`nobody knew of a deposit of ${unused} in: ${body}`);
    }
  }

  /** Part of the customer's deposits that could be taken off an invoice. */
  private unusedFor(invoiceID: string): Decimal {
    const documents = this.zoho.of(Documents);
    const { customer_id, reference_number } = documents.find("invoices", invoiceID) ?? {};
    const order = documents.all("salesOrders").find(({ salesorder_number }) => salesorder_number === reference_number);
    const own = documents.all("retainerInvoices").filter(({ customer_id: payer, project_or_estimate_name: name }) => {
      return payer === customer_id && (name === order?.reference_number || !/\d/.test(String(name)));
    });
    const ids = own.map(({ retainerinvoice_id }) => retainerinvoice_id);
    const payments = documents.all("paymentsReceived").filter(each => ids.includes(each.retainerinvoice_id));
    return sumOf(payments, ({ unused_amount }) => fieldAmount(unused_amount));
  }

  private accounts(): ReadonlyMap<string, Account> {
    const documents = this.zoho.of(Documents);
    const quotes = documents.all("quotes");
    return new Map<string, Account>([
      ...quotes.map(quote => [`money asked for ${quote.estimate_number}`, this.asked(quote)] as const),
      ...quotes.map(quote => [`sales orders of ${quote.estimate_number}`, onlyOne(this.orders(quote))] as const),
      ...quotes.map(quote => [`quotes like ${this.likeness(quote)}`, onlyOne(this.alike(quote))] as const),
      ...documents
        .all("invoices")
        .flatMap(invoice => [
          [`money claimed for ${invoice.invoice_number}`, this.claimed(invoice)] as const,
          [`refunds of ${invoice.invoice_number}`, onlyOne(this.refunds(invoice))] as const,
        ]),
      ...documents
        .all("retainerInvoices")
        .map(deposit => [`taken off for ${deposit.retainerinvoice_number}`, this.takenOff(deposit)] as const),
    ]);
  }

  /** All payments and payment requests of a quote. */
  private asked(quote: JSONObject): Account {
    const { estimate_id: id, estimate_number: number, total } = quote;
    const [square, register] = [this.zoho.of(SquareLinks), this.zoho.of(SquareRegister)];
    const links = square.ofQuote(id).filter(({ step }) => step !== "creating");
    const own = new Set(links.map(({ retainerID }) => retainerID));
    const deposits = this.zoho
      .of(Documents)
      .all("retainerInvoices")
      .filter(each => each.project_or_estimate_name === number && !own.has(String(each.retainerinvoice_id)));
    const deductions = links.flatMap(deductionsOf).filter(({ estimateId }) => estimateId === id);
    const isPreparing = register.isPreparing(id);
    const sales = register.ofQuote(id).filter(sale => saleState(sale) !== "cancelled");
    const rest = fieldAmount(total).minus(register.paidAhead(quote));
    const exchanges = this.zoho.of(RefundBook).all.filter(({ exchangeQuoteID }) => exchangeQuoteID === id);
    return {
      "by links": sumOf(links, link => askedOf(link, id)),
      "taken off by links": sumOf(deductions, ({ amount }) => fieldAmount(amount)),
      // Deposits paid by link are counted above.
      "paid ahead": sumOf(deposits, deposit => square.unspent(deposit)),
      "being claimed": this.beingClaimed("quote", id),
      "on Register": sumOf(sales, chargeOf),
      "soon on Register": isPreparing && !sales.some(isOpen) ? rest : Decimal.zero,
      "by exchanges": sumOf(exchanges, () => rest),
      due: less(total),
    };
  }

  /** Counts quotes with the same customer and total. A second one is a duplicate, because each order has its own total. */
  private alike(quote: JSONObject): number {
    const quotes = this.zoho.of(Documents).all("quotes");
    return quotes.filter(each => this.likeness(each) === this.likeness(quote)).length;
  }

  private likeness({ customer_name, total }: JSONObject): string {
    return `${customer_name}'s for ${total}`;
  }

  private orders({ estimate_id }: JSONObject): number {
    const orders = this.zoho.of(Documents).all("salesOrders");
    return orders.filter(order => order.estimate_id === estimate_id).length;
  }

  /** Dollars of claimed Square sales whose payment isn't in Books yet. */
  private beingClaimed(kind: "invoice" | "quote", id: unknown): Decimal {
    const square = this.zoho.of(SquareImport);
    const claims = square.sales.filter(({ state, claim }) => {
      return state === "claiming" && claim?.target.kind === kind && claim.target.id === id;
    });
    const unrecorded = claims.filter(({ id: sale }) => !square.isInBooks(sale));
    return sumOf(unrecorded, ({ amount }) => Decimal.of(amount).dividedBy(Decimal.hundred));
  }

  /** Above zero if payment links deduct more than the deposit has. */
  private takenOff(deposit: JSONObject): Account {
    return { "more than there was": Decimal.zero.minus(this.zoho.of(SquareLinks).unspent(deposit)) };
  }

  private claimed({ invoice_id, balance }: JSONObject): Account {
    const payments = this.zoho.of(Documents).all("paymentsReceived");
    const own = payments.filter(({ invoices }) => objectArray(invoices)?.some(each => each.invoice_id === invoice_id));
    return {
      "paid for nothing": sumOf(own, ({ unused_amount }) => fieldAmount(unused_amount)),
      "being claimed": this.beingClaimed("invoice", invoice_id),
      due: less(balance),
    };
  }

  /** Counts refunds of an invoice. A second one is a duplicate, because each customer returns only one thing. */
  private refunds({ invoice_id }: JSONObject): number {
    return this.zoho.of(RefundBook).all.filter(({ invoiceID }) => invoiceID === invoice_id).length;
  }
}

function price(amount: Decimal): string {
  return Format.price(amount, "USD");
}

function excess(account: Account): Decimal {
  return Decimal.sum(Object.values(account));
}

function textOf(account: Account): string {
  const parts = Object.entries(account).filter(([, amount]) => !amount.isZero());
  return parts.map(([part, amount]) => `${part} ${amount}`).join(", ");
}

function onlyOne(count: number): Account {
  return { made: Decimal.of(count), due: less(1) };
}

function less(amount: unknown): Decimal {
  return Decimal.zero.minus(fieldAmount(amount));
}

function sumOf<Row>(rows: readonly Row[], amount: (row: Row) => Decimal): Decimal {
  return Decimal.sum(rows.map(amount));
}
