import { quoteOwed } from "../../core/owed/quoteOwed";
import type { CreatedEstimate } from "../../core/quote/books/booksRecords";
import { Format } from "../../core/values/format";
import type { AppModel } from "../appModel";

/**
 * A quote that was changed becomes another one in Books, and what its customer has paid stays with the one before. Whoever
 * creates it learns that, or would ask for all of the money once more.
 */
export class PaidBefore {
  /** The quote whose money was read. */
  private read = "";
  private wasReading = false;
  /** What somebody has agreed to. */
  private known = "";

  constructor(private readonly app: Pick<AppModel, "documents" | "paymentLinks" | "quote" | "quoteRequests">) {}

  /** What Books has of the composer's quote from before it was changed. Or null. */
  get before(): CreatedEstimate | null {
    const { creation, draft, edits, importing } = this.app.quote;
    if (!draft.customer || importing.isLoadingQuote || creation.inBooks() !== "no") return null;
    return edits.createdFor(draft.customer.id);
  }

  get isReading(): boolean {
    const { known } = this.app.paymentLinks;
    return this.before !== null && (known.isReading(this.before.id) || known.isReadingAhead);
  }

  /** "Rosa Diaz has paid $770.00 on QT-00402; a new quote doesn't have it." Null where nothing was, or somebody knows. */
  get question(): string | null {
    const { before, app } = this;
    const record = before && app.documents.quotes.record(before.id);
    if (!record) return null;
    const { paid, asked } = quoteOwed(record, app.quoteRequests.moneyOf(record.id));
    const [amount, how] = paid.isZero() ? [asked, "was asked for"] : [paid, "has paid"];
    const text = `${record.customer} ${how} ${Format.price(amount, record.currency)} on ${record.number}; a new quote doesn't have it.`;
    return amount.isZero() || text === this.known ? null : text;
  }

  settle(): void {
    this.known = this.question ?? this.known;
  }

  /** After every change of any model. */
  follow(): void {
    const { isReading, wasReading } = this;
    this.wasReading = isReading;
    if (wasReading && !isReading) this.app.quote.notify(); // Create may wait for it.
    const { known } = this.app.paymentLinks;
    const id = this.before?.id ?? "";
    if (id === this.read) return;
    this.read = id;
    if (id === "") return;
    known.read(id, false);
    known.readPaidAhead(id);
  }

  reset(): void {
    this.read = "";
    this.known = "";
  }
}
