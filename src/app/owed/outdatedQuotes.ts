import { sharingWith } from "../../core/owed/deposits";
import { PaymentLink } from "../../core/paymentLinks/paymentLink";
import type { AppModel } from "../appModel";
import type { Waiting } from "../panel/leftWork";
import { SETTLING_TIME } from "../records/editorModel";

/** In milliseconds. All share Zoho's allowance, and such a notice can stand for days. */
const FIGURES_LAST = 10 * 60_000;

/**
 * Quotes of which a customer holds something that isn't so any more. Whoever changed one, gave it to its customer or takes its
 * payment is told over the panes, wherever they are by then, until it is mended or they drop that.
 */
export class OutdatedQuotes {
  /** By quote: what they don't want to read again. */
  private readonly dropped = new Map<string, string>();
  /** By their e-mail address. */
  private owner: string | null = null;

  constructor(
    private readonly app: Pick<
      AppModel,
      | "checkouts"
      | "documents"
      | "notify"
      | "paymentLinks"
      | "payments"
      | "quoteCheck"
      | "quoteRequests"
      | "search"
      | "shownQuote"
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

  /** It comes to something else by now, or a sale was claimed for it. What its customer has paid may not fit any more. */
  mayNotFit(quoteID: string): void {
    this.add(quoteID);
    const { documents, paymentLinks } = this.app;
    paymentLinks.known.readPaidAhead(quoteID, 0, () => {
      const quote = documents.quotes.record(quoteID);
      // What is too much of a deposit for several quotes is told of the last of them.
      for (const number of quote ? sharingWith(quote, documents.retainerInvoices.records) : []) {
        const other = documents.quotes.numbered(number);
        if (other) this.add(other.id);
      }
    });
  }

  get leftWork(): readonly Waiting[] {
    return [...this.dropped].flatMap(([id, dropped]) => {
      const onRegister = this.onRegister(id);
      const text = onRegister ?? this.textOf(id);
      // A payment on Register may be taken at any moment, so that is said here all the same.
      const isOver = text === "" || text === dropped || (onRegister === null && this.isSaidInSight(id, text));
      const work = { key: `outdated quote ${id}`, text, open: () => this.open(id), drop: () => this.drop(id) };
      return isOver ? [] : [{ ...work, isUrgent: onRegister !== null }];
    });
  }

  /** After every change of any model. What is mended and comes up again is news. */
  follow(): void {
    const { latest } = this.app.payments.account;
    if (latest && latest.email !== this.owner) {
      if (this.owner !== null) this.dropped.clear(); // Somebody else works here from now on.
      this.owner = latest.email;
    }
    for (const [id, dropped] of this.dropped) if (dropped && this.textOf(id) === "") this.dropped.set(id, "");
  }

  /** Others change them, and mend them, while the person looks elsewhere. */
  lookAgain(): void {
    const { documents, paymentLinks } = this.app;
    const isSold = (id: string) => documents.quotes.latest(id)?.status === "invoiced";
    const open = [...this.dropped.keys()].filter(id => !isSold(id) || this.textOf(id) !== "");
    if (open.length > 0) documents.quotes.keepFresh();
    const isAsked = (id: string) => paymentLinks.known.latest(id)?.asked.isZero() !== true; // Or nobody knows.
    for (const id of open.filter(isAsked)) paymentLinks.known.read(id, false);
    const isDue = (id: string) => this.textOf(id) !== "" || paymentLinks.known.isAheadUnread(id);
    const renewed = open.filter(isDue).filter(id => paymentLinks.known.readPaidAhead(id, FIGURES_LAST));
    documents.quotes.due.add(renewed); // Whoever follows an old figure ends a good link.
  }

  forget(): void {
    this.dropped.clear();
  }

  /** Why the customer could pay for the quote as it was, and what to do. Or null. */
  byPaying(id: string): string | null {
    const quote = this.app.documents.quotes.latest(id);
    return this.onRegister(id) ?? (quote && this.app.quoteRequests.outdatedLinks(quote));
  }

  private open(id: string): void {
    this.app.search.switchMode("quotes");
    this.app.documents.quotes.reveal(id);
  }

  private drop(id: string): void {
    this.dropped.set(id, this.textOf(id));
    this.app.notify();
  }

  private onRegister(id: string): string | null {
    const { checkouts } = this.app;
    const sale = checkouts.sale(id);
    return sale && checkouts.onRegister.outdated(sale);
  }

  private isSaidInSight(id: string, text: string): boolean {
    const { quoteCheck, shownQuote } = this.app;
    return shownQuote?.id === id || (quoteCheck.isInComposer(id) && text === quoteCheck.changeOfGiven(id));
  }

  private textOf(id: string): string {
    return this.byPaying(id) ?? this.app.quoteCheck.changeOfGiven(id);
  }
}
