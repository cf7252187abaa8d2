import type { LeftWork } from "../../core/panel/leftWork";
import { PaymentLink } from "../../core/paymentLinks/paymentLink";
import type { AppModel } from "../appModel";
import { SETTLING_TIME } from "../records/editorModel";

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
      "checkouts" | "documents" | "notify" | "paymentLinks" | "quoteCheck" | "quoteRequests" | "search" | "shownQuote"
    >,
  ) {}

  /** The person here has to do with this one. */
  add(quoteID: string): void {
    if (!this.dropped.has(quoteID)) this.dropped.set(quoteID, "");
  }

  /** Somebody may be saving one of its quotes at this moment. */
  givenByLink(link: PaymentLink): void {
    const ids = PaymentLink.ofEachQuote(link).map(({ estimateID }) => estimateID);
    for (const id of ids) this.add(id);
    this.app.documents.quotes.due.add(ids, SETTLING_TIME);
  }

  /** What takes money now comes first. */
  get leftWork(): readonly LeftWork[] {
    const ids = [...this.dropped.keys()].toSorted(
      (one, other) => Number(this.isPaying(other)) - Number(this.isPaying(one)),
    );
    return ids.flatMap(id => {
      const text = this.textOf(id);
      const isOver = text === "" || text === this.dropped.get(id) || this.isSaidInSight(id);
      return isOver ? [] : [{ key: keyOf(id), text }];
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

  /** After every change of any model. What is mended and comes up again is news. */
  follow(): void {
    for (const [id, dropped] of this.dropped) if (dropped && this.textOf(id) === "") this.dropped.set(id, "");
  }

  /** Others change them, and mend them, while the person looks elsewhere. */
  lookAgain(): void {
    const { documents, paymentLinks } = this.app;
    const unsold = [...this.dropped.keys()].filter(id => documents.quotes.latest(id)?.status !== "invoiced");
    if (unsold.length > 0) documents.quotes.keepFresh();
    for (const id of unsold) paymentLinks.known.read(id, false);
  }

  forget(): void {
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

  private isPaying(id: string): boolean {
    return this.onRegister(id) !== null;
  }

  /** A payment on Register may be taken at any moment, so that is said here all the same. */
  private isSaidInSight(id: string): boolean {
    if (this.isPaying(id)) return false;
    return this.app.shownQuote?.id === id || (this.byPaying(id) === null && this.app.quoteCheck.isInComposer(id));
  }

  private textOf(id: string): string {
    return this.byPaying(id) ?? this.app.quoteCheck.changeOfGiven(id);
  }
}

const keyOf = (quoteID: string) => `outdated quote ${quoteID}`;
