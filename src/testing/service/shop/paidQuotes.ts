import { fieldAmount } from "../../../core/paymentLinks/paymentLink";
import { percentOf } from "../../../core/quote/quoteDraft";
import type { JSONObject } from "../../../core/values/json";
import { linkState, SquareLinks } from "../money/squareLinks";
import type { ZohoRecords } from "../zoho/zoho";
import { Books } from "../zoho/zohoBooks";
import { Documents, zohoDocument } from "../zoho/zohoDocuments";

const JUST_PAID = 6;

/** Review of a quote before its sales order is created, as the service stores it. */
export interface OrderReview {
  /** Choices that the user has sent. Missing choices are taken from the quote. */
  readonly choices: JSONObject;
  readonly acknowledged: readonly unknown[];
  readonly overrides: { readonly [checkID: string]: JSONObject };
  /** Null until the quote has been checked. */
  readonly checkedAt: number | null;
  /** True if the quote was submitted, but it's unknown whether Books has the sales order. */
  readonly isUncertain: boolean;
}

const NEW: OrderReview = { choices: {}, acknowledged: [], overrides: {}, checkedAt: null, isUncertain: false };

/** Quotes with a paid deposit. At the start, a few customers have just paid by link. */
export class PaidQuotes {
  /** False leaves the outcome of submitted quotes unknown. */
  booksAnswers = true;
  private readonly reviews = new Map<unknown, OrderReview>();
  private readonly documents: Documents;

  constructor(private readonly zoho: ZohoRecords) {
    this.documents = zoho.of(Documents);
    const links = zoho.of(SquareLinks);
    const open = links.all.filter(link => linkState(link) === "open");
    for (const link of open.slice(0, JUST_PAID)) {
      links.pay(link.id);
      links.check(links.find(link.id) ?? link);
    }
  }

  /** Includes checked quotes without a deposit. */
  get all(): readonly JSONObject[] {
    const quotes = this.documents.all("quotes");
    return quotes.filter(quote => this.deposit(quote) || this.reviews.has(quote.estimate_id));
  }

  deposit({ estimate_number }: JSONObject): JSONObject | undefined {
    const isFor = ({ project_or_estimate_name: names }: JSONObject) =>
      String(names).split(", ").includes(String(estimate_number));
    return this.documents.all("retainerInvoices").find(retainer => retainer.status === "paid" && isFor(retainer));
  }

  order({ estimate_id }: JSONObject): JSONObject | undefined {
    return this.documents.all("salesOrders").find(order => order.estimate_id === estimate_id);
  }

  review({ estimate_id }: JSONObject): OrderReview {
    return this.reviews.get(estimate_id) ?? NEW;
  }

  change(quote: JSONObject, changes: Partial<OrderReview>): void {
    this.reviews.set(quote.estimate_id, { ...this.review(quote), ...changes });
  }

  submit(quote: JSONObject): void {
    this.change(quote, { isUncertain: !this.booksAnswers });
    if (this.booksAnswers && !this.order(quote)) this.documents.add("salesOrders", this.newOrder(quote));
  }

  private newOrder(quote: JSONObject): JSONObject {
    const { choices, overrides } = this.review(quote);
    const { customer_id, customer_name, currency_code, line_items, sub_total, estimate_id, estimate_number } = quote;
    const tax = this.zoho.of(Books).taxes.find(({ tax_id }) => tax_id === choices.taxId);
    const taxTotal = tax
      ? percentOf(fieldAmount(sub_total), fieldAmount(tax.tax_percentage))
      : fieldAmount(quote.tax_total);
    const shipping = fieldAmount(choices.shippingCharge ?? quote.shipping_charge);
    return zohoDocument("salesOrders", "", {
      ...this.documents.next("salesOrders"),
      ...{ customer_id, customer_name, currency_code, line_items, sub_total, estimate_id },
      ...{
        reference_number: estimate_number,
        date: new Date().toISOString().slice(0, 10),
        created_time: new Date().toISOString(),
      },
      ...{ shipment_date: choices.shipmentDate, delivery_method: choices.deliveryMethod },
      ...{ tax_total: taxTotal, shipping_charge: shipping },
      total: fieldAmount(sub_total).plus(taxTotal).plus(shipping),
      notes: Object.values(overrides)
        .map(({ by, reason }) => `${by}: ${reason}`)
        .join("\n"),
    });
  }
}
