import type { LeftWork } from "../../core/panel/leftWork";
import type { AppModel } from "../appModel";

/**
 * Quotes of which a customer holds something that isn't so any more. Whoever changed one, gave it to its customer or takes its
 * payment is told over the panes, wherever they are by then, until it is mended or they drop that.
 */
export class OutdatedQuotes {
  /** By quote: what they don't want to read again. */
  private readonly dropped = new Map<string, string>();

  constructor(
    private readonly app: Pick<
      AppModel,
      "checkouts" | "documents" | "notify" | "quoteCheck" | "quoteRequests" | "search" | "shownQuote"
    >,
  ) {}

  /** The person here has to do with this one. */
  add(quoteID: string): void {
    if (!this.dropped.has(quoteID)) this.dropped.set(quoteID, "");
  }

  get leftWork(): readonly LeftWork[] {
    return [...this.dropped].flatMap(([id, dropped]) => {
      const text = this.textOf(id);
      return text === "" || text === dropped ? [] : [{ key: keyOf(id), text }];
    });
  }

  open(key: string): void {
    const id = this.quoteOf(key);
    if (!id) return;
    this.app.search.switchMode("quotes");
    this.app.documents.quotes.reveal(id);
  }

  drop(key: string): void {
    const id = this.quoteOf(key);
    if (id) this.dropped.set(id, this.textOf(id));
    this.app.notify();
  }

  reset(): void {
    this.dropped.clear();
  }

  private quoteOf(key: string): string | undefined {
    return [...this.dropped.keys()].find(id => keyOf(id) === key);
  }

  /** Why the customer could pay for the quote as it was, and what to do. Or null. */
  byPaying(id: string): string | null {
    const quote = this.app.documents.quotes.latest(id);
    return this.onRegister(id) ?? (quote && this.app.quoteRequests.outdatedLinks(quote));
  }

  private onRegister(id: string): string | null {
    const { checkouts } = this.app;
    const sale = checkouts.sale(id);
    return sale && checkouts.onRegister.outdated(sale);
  }

  /** What the pane in sight says isn't said twice. But a payment on Register may be taken at any moment. */
  private textOf(id: string): string {
    const isInSight = this.app.shownQuote?.id === id;
    return (isInSight ? this.onRegister(id) : this.byPaying(id)) ?? this.app.quoteCheck.changeOfGiven(id);
  }
}

const keyOf = (quoteID: string) => `outdated quote ${quoteID}`;
