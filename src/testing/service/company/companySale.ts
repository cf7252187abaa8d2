import { DocumentKind } from "../../../core/documents/documentKind";
import { percentOf } from "../../../core/quote/quoteDraft";
import { Decimal, dec } from "../../../core/values/decimal";
import { type JSONObject, JSONValue } from "../../../core/values/json";
import { booksItemID, SKUS_NOT_IN_BOOKS, TAX_IDS } from "../zoho/zohoBooks";
import { type Documents, lastIDBefore, zohoDocument } from "../zoho/zohoDocuments";
import { nth } from "./companyContacts";

const QUOTE_STATUS = {
  draft: "draft",
  sent: "sent",
  declined: "declined",
  expired: "expired",
  accepted: "accepted",
  ordered: "accepted",
  void: "accepted",
  unpaid: "invoiced",
  partlyPaid: "invoiced",
  paid: "invoiced",
  returned: "invoiced",
} as const;

export type Outcome = keyof typeof QUOTE_STATUS;

const FIRST_DAY = Date.UTC(2025, 8, 15);
const DAY = 86_400_000;
const TAX = { tax_id: TAX_IDS.ohio, tax_name: "Ohio Sales Tax", tax_percentage: 7.5 };
const HALF = dec("0.5");
const ROOMS = ["Kitchen remodel", "Laundry room", "Rental unit kitchen", "Basement bar", "Primary bath"];
const PAYMENT_MODES = ["Credit Card", "Check", "Bank Transfer", "Cash"];
const SALESPEOPLE = ["Sam Ortiz", "Dana Whitfield", "Lee Nakamura"];
const CARRIERS = ["Scioto Freight", "Own truck", "Buckeye Parcel"];

/** Writes all documents of one customer's project. Each sale begins a day after the one before. */
export class Sale {
  constructor(
    private readonly documents: Documents,
    private readonly place: number,
    private readonly customer: JSONObject,
    private readonly lines: readonly JSONObject[],
  ) {}

  write(outcome: Outcome): void {
    const quote = this.add("quotes", 0, {
      ...this.priced(this.lines.map(quoted)),
      status: QUOTE_STATUS[outcome],
      expiry_date: this.date(30),
      notes: "Measurements to be confirmed on site before the order is placed.",
      terms: "Half is due with the order and the rest before delivery. Assembled cabinets can't be returned.",
    });
    if (outcome === "accepted" || outcome === "ordered") this.retain(quote, outcome === "ordered");
    if (outcome === "ordered") this.pack(this.order(quote, nth(["open", "open", "draft"], this.place)), "not_shipped");
    if (outcome === "void") this.invoice(this.order(quote, "void"), this.lines, "void");
    if (QUOTE_STATUS[outcome] === "invoiced") this.fulfil(quote, outcome);
  }

  private fulfil(quote: JSONObject, outcome: Outcome): void {
    const isPaid = outcome === "paid" || outcome === "returned";
    const order = this.order(quote, isPaid ? "closed" : "invoiced");
    const parts = isPaid && this.place % 6 === 0 ? [this.lines.slice(0, 1), this.lines.slice(1)] : [this.lines];
    const invoices = parts.map(lines => this.invoice(order, lines, nth(["overdue", "sent", "draft"], this.place)));
    if (outcome === "unpaid") return;
    const half = (invoice: JSONObject) => figure(invoice.total).times(HALF).rounded(2);
    const owing = this.pay(invoices, 5, half);
    if (isPaid) this.pay(owing, 10, invoice => figure(invoice.balance));
    this.pack(order, isPaid ? nth(["delivered", "delivered", "shipped"], this.place) : "not_shipped");
    if (outcome === "returned") this.takeBack(order, nth(invoices, 0));
  }

  /** Adds a deposit for a quote. A paid deposit stays unused until there is an invoice. */
  private retain(quote: JSONObject, isPaid: boolean): void {
    const deposit = figure(quote.total).times(HALF).rounded(2);
    const { retainerinvoice_id, retainerinvoice_number } = this.add("retainerInvoices", 2, {
      status: isPaid ? "paid" : nth(["sent", "sent", "draft"], this.place),
      project_or_estimate_name: quote.estimate_number,
      total: deposit,
      balance: isPaid ? 0 : deposit,
      line_items: [
        { line_item_id: String(8_000_000 + this.place), description: "Deposit", rate: deposit, item_total: deposit },
      ],
    });
    if (!isPaid) return;
    this.add("paymentsReceived", 3, {
      retainerinvoice_id,
      description: `Deposit on ${retainerinvoice_number}`,
      amount: deposit,
      unused_amount: deposit,
    });
  }

  private order({ estimate_id, estimate_number }: JSONObject, status: string): JSONObject {
    const sale = this.priced(this.lines);
    return this.add("salesOrders", 3, { ...sale, status, estimate_id, reference_number: estimate_number });
  }

  private invoice(order: JSONObject, lines: readonly JSONObject[], status: string): JSONObject {
    const sale = this.priced(lines);
    return this.add("invoices", 4, {
      ...sale,
      status,
      salesorder_id: order.salesorder_id,
      reference_number: order.salesorder_number,
      due_date: this.date(34),
      balance: status === "void" ? 0 : sale.total,
    });
  }

  private pay(
    invoices: readonly JSONObject[],
    day: number,
    share: (invoice: JSONObject) => Decimal,
  ): readonly JSONObject[] {
    this.add("paymentsReceived", day, {
      payment_mode: nth(PAYMENT_MODES, this.place),
      amount: Decimal.sum(invoices.map(share)),
      unused_amount: 0,
      invoices: invoices.map(invoice => {
        const { invoice_id, invoice_number, date, total } = invoice;
        return { invoice_id, invoice_number, date, invoice_amount: total, amount_applied: share(invoice) };
      }),
    });
    return invoices.map(invoice => {
      const balance = figure(invoice.balance).minus(share(invoice));
      const changes = { balance, status: balance.isZero() ? "paid" : "partially_paid" };
      this.documents.change("invoices", String(invoice.invoice_id), changes);
      return { ...invoice, ...changes };
    });
  }

  private pack({ salesorder_id, salesorder_number, status: orderStatus }: JSONObject, status: string): void {
    if (orderStatus === "draft") return;
    const carrier = nth(CARRIERS, this.place + Math.floor(this.place / 3));
    const shipment = {
      status,
      carrier,
      delivery_method: carrier,
      tracking_number: `TRK${740_000_000 + this.place * 7919}`,
      shipping_date: this.date(12),
    };
    this.add("packages", 11, {
      status,
      salesorder_id,
      salesorder_number,
      total_quantity: Decimal.sum(this.lines.map(line => figure(line.quantity))),
      line_items: this.lines.map(unpriced),
      shipment_order: status === "not_shipped" ? {} : shipment,
    });
  }

  /** Returns one unit of the first line. The credit follows once the unit has arrived. */
  private takeBack({ salesorder_id, salesorder_number }: JSONObject, invoice: JSONObject): void {
    const first = nth(this.lines, 0);
    const piece = { ...first, quantity: 1, item_total: first.rate };
    const status = nth(["closed", "approved", "closed", "declined", "closed"], this.place);
    const receipt = {
      receive_id: String(8_100_000 + this.place),
      receive_number: `RR-${serial(this.place)}`,
      date: this.date(18),
      notes: "Carton crushed at one corner.",
      line_items: [unpriced(piece)],
    };
    const { salesreturn_id, salesreturn_number } = this.add("salesReturns", 15, {
      salesreturn_status: status,
      salesorder_id,
      salesorder_number,
      reason: "Damaged in transit",
      line_items: [unpriced(piece)],
      salesreturnreceives: status === "closed" ? [receipt] : [],
    });
    if (status !== "closed") return;
    const credit = this.priced([piece]);
    const isRefunded = this.place % 2 === 0;
    this.add("creditNotes", 19, {
      ...credit,
      status: isRefunded ? "closed" : "open",
      salesreturn_id,
      invoice_id: invoice.invoice_id,
      reference_number: salesreturn_number,
      total_refunded_amount: isRefunded ? credit.total : 0,
      balance: isRefunded ? 0 : credit.total,
    });
  }

  private priced(lines: readonly JSONObject[]): JSONObject {
    const subtotal = Decimal.sum(lines.map(line => figure(line.item_total)));
    const tax = percentOf(subtotal, figure(TAX.tax_percentage));
    return {
      salesperson_id: String(460_001 + (this.place % SALESPEOPLE.length)),
      salesperson_name: nth(SALESPEOPLE, this.place),
      line_items: lines,
      sub_total: subtotal,
      tax_total: tax,
      total: subtotal.plus(tax),
    };
  }

  private add(kind: DocumentKind, day: number, fields: JSONObject): JSONObject {
    const count = this.documents.all(kind).length + 1;
    const id = String(lastIDBefore(kind) + count);
    const document = zohoDocument(kind, id, {
      [DocumentKind.numberKey(kind)]: `${DocumentKind.standardPrefixes(kind)[0]}-${serial(count)}`,
      customer_id: this.customer.contact_id,
      customer_name: this.customer.contact_name,
      date: this.date(day),
      reference_number: nth(ROOMS, this.place),
      ...fields,
    });
    this.documents.add(kind, document);
    return document;
  }

  /** `day` is the number of days since the quote. */
  private date(day: number): string {
    return new Date(FIRST_DAY + (this.place + day) * DAY).toISOString().slice(0, 10);
  }
}

function figure(value: unknown): Decimal {
  return JSONValue.number(value) ?? Decimal.of(0);
}

function serial(count: number): string {
  return String(count).padStart(5, "0");
}

/** Lines of a quote name their tax, and use the item's ID from Books. */
function quoted({ item_id, ...line }: JSONObject): JSONObject {
  return { ...line, ...TAX, item_id: SKUS_NOT_IN_BOOKS.includes(line.sku) ? "" : booksItemID(String(item_id)) };
}

function unpriced({ rate, item_total, ...line }: JSONObject): JSONObject {
  return line;
}
