import type { DocumentRecord } from "../../../core/documents/document";
import { quoteShown } from "../../../core/quote/books/automaticNumber";
import type { BooksQuoteReference } from "../../../core/quote/books/booksRecords";
import { changeInBooks, numberedAsIn } from "../../../core/quote/books/changeInBooks";
import type { AppModel } from "../../appModel";
import type { QuoteModel } from "../quoteModel";

interface Heard {
  /** With the lines that were read last. */
  readonly record: DocumentRecord;
  /** How it differs from the quote here, as the person knows. */
  readonly change: string;
}

/**
 * What a customer holds of the composer's quote and what Books has are the same, or whoever is at it is told so: whenever the
 * list of quotes hears something new of it, from wherever.
 */
export class QuoteCheck {
  private readonly heard = new WeakMap<BooksQuoteReference, Heard>();
  private leaving = new AbortController();

  constructor(private readonly app: Pick<AppModel, "documents" | "quote" | "quoteNews">) {}

  /** After every change of any model. */
  follow(): void {
    const { quote } = this.app;
    const { state } = quote;
    const shown = quoteShown(state);
    const record = shown && !quote.importing.isLoadingQuote ? this.latest(shown) : null;
    if (!shown || !record) return;
    const before = this.heard.get(shown)?.change ?? "";
    const change = changeInBooks(state, record);
    this.heard.set(shown, { record, change });
    if (change !== before || (change !== "" && state.automaticNumber)) {
      quote.edits.follow(each => numberedAsIn(each, record));
    }
    if (change === before) return;
    const again = `Quote ${record.number} is in Zoho Books as it is here again.`;
    quote.tell(change || again, { isProblem: change !== "", at: "both" });
  }

  /**
   * Has Books asked for the quote as it is now, since it goes out. Done when `follow` has said what is new, or nobody can know.
   * Whoever has gone on to another quote meanwhile hears it all the same.
   */
  async ask({ state }: QuoteModel): Promise<void> {
    const { documents, quoteNews } = this.app;
    const { signal } = this.leaving;
    const shown = quoteShown(state);
    if (!shown) return;
    await documents.quotes.ask(shown.id, signal).catch(() => {});
    const record = signal.aborted ? null : this.latest(shown);
    const change = record && changeInBooks(state, record);
    if (!change || change === this.heard.get(shown)?.change) return;
    this.heard.set(shown, { record, change });
    quoteNews.say(change);
  }

  /** The app leaves these records. */
  reset(): void {
    this.leaving.abort();
    this.leaving = new AbortController();
  }

  /** A newer row of the list has no lines. */
  private latest(shown: BooksQuoteReference): DocumentRecord | null {
    const record = this.app.documents.quotes.record(shown.id);
    const before = this.heard.get(shown)?.record;
    if (!record || record.isDetail || !before?.isDetail) return record;
    return { ...record, lines: before.lines, isDetail: true };
  }
}
