import { RegisterCheckout } from "../../core/checkout/registerCheckout";
import { outdatedSale } from "../../core/owed/givenOut";
import { serviceTime } from "../../core/shop/serviceTime";
import type { AppModel } from "../appModel";
import { RecordWatch } from "../documents/recordWatch";
import { NamedTasks } from "../http/namedTasks";
import { isWithin, stopwatch } from "../http/runtime";

/** In milliseconds. Whoever takes a payment is to know within 15 s that a colleague has changed its quote. */
const READ_EVERY = 13_000;
const UNREAD_FOR = 30_000;
/** Somebody may take a deposit for it elsewhere, which happens less often. Of so many looks at the quote, one is also at these. */
const DEPOSITS_EVERY = 5;
/** What was wrong with an older sale has long been settled, or never will be. */
const RECENTLY_PAID = 24 * 60 * 60_000;
const CANT_TELL =
  "Tessan can't tell right now whether this quote has changed in Zoho Books. Compare its total with the customer before you take payment.";

/** Colleagues can change a quote while its payment is taken, so Books is asked about it until the money is there. */
export class QuotesOnRegister {
  private readonly watch = new RecordWatch(READ_EVERY);
  private readonly reads = new NamedTasks();
  private readonly now = stopwatch();
  private looks = 0;
  private sales: readonly RegisterCheckout[] = [];
  /** By sale: when its quote was last read, or when that began. */
  private since: ReadonlyMap<string, number> = new Map();
  /** Those whose quote was read since they are known. What was read before may be older than the sale. */
  private readonly read = new Set<string>();

  /** `readSale` has the service say how a quote's sale stands: it may be over. */
  constructor(
    private readonly app: Pick<
      AppModel,
      "connection" | "documents" | "notify" | "outdatedQuotes" | "paymentLinks" | "quoteRequests"
    >,
    private readonly readSale: (quoteID: string) => void,
  ) {}

  /** After every change of any model. `sales` await their payment. */
  follow(sales: readonly RegisterCheckout[]): void {
    const ids = sales.map(({ id }) => id);
    if (ids.join() !== [...this.since.keys()].join()) {
      this.since = new Map(ids.map(id => [id, this.now()]));
      // The customer may have paid by link as well, right before the money was taken.
      for (const sale of this.sales) if (!ids.includes(sale.id)) this.readLinks(sale);
    }
    this.sales = sales;
    this.watch.follow(ids.join() || null, () => {
      for (const sale of sales) this.ask(sale);
      const isTurn = this.looks % DEPOSITS_EVERY === 0;
      for (const sale of isTurn ? sales : []) this.app.paymentLinks.known.readPaidAhead(RegisterCheckout.quoteOf(sale));
      this.looks += 1;
    });
    for (const sale of sales) if (sale.mine) this.app.outdatedQuotes.add(RegisterCheckout.quoteOf(sale));
  }

  /** Why the customer would pay for the quote as it was, and what to do. */
  outdated(sale: RegisterCheckout): string | null {
    const { connection, documents, quoteRequests } = this.app;
    const quote = documents.quotes.latest(RegisterCheckout.quoteOf(sale));
    const paidAt = sale.paid ? (serviceTime(sale.updatedAt) ?? 0) : 0;
    const isSince = isWithin(paidAt, RECENTLY_PAID) && (quote?.fetchedAt ?? 0) > paidAt; // As after a new start.
    if (!quote || !(this.read.has(sale.id) || isSince || connection.isDemo)) return null;
    return outdatedSale(quote, sale, connection.isDemo ? null : quoteRequests.moneyOf(quote.id));
  }

  /** Why nobody can say whether that is so. */
  doubt(sale: RegisterCheckout): string | null {
    return this.now() - (this.since.get(sale.id) ?? Number.POSITIVE_INFINITY) > UNREAD_FOR ? CANT_TELL : null;
  }

  reset(): void {
    this.watch.follow(null, () => {});
    this.reads.cancelAll();
    this.since = new Map();
    this.sales = [];
    this.read.clear();
  }

  private readLinks(sale: RegisterCheckout): void {
    this.app.paymentLinks.known.read(RegisterCheckout.quoteOf(sale), false);
  }

  private ask(sale: RegisterCheckout): void {
    const { id } = sale;
    const quoteID = RegisterCheckout.quoteOf(sale);
    this.readSale(quoteID);
    this.readLinks(sale); // A colleague may be asking for the same money.
    if (this.reads.isUnderWay(id)) return;
    const done = () => {
      this.read.add(id);
      this.since = new Map(this.since).set(id, this.now());
      this.app.notify();
    };
    const { quotes } = this.app.documents;
    this.reads.start(id, signal => quotes.renew(quoteID, signal), { done, failed: () => {} });
  }
}
