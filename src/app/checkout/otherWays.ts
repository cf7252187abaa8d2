import { KnownCheckouts } from "../../core/checkout/knownCheckouts";
import { linkObstacle } from "../../core/checkout/linkObstacle";
import { readDocumentDetail } from "../../core/documents/documentReads";
import { type AskedForQuote, quoteOwed, readAsked, whySettled } from "../../core/owed/quoteOwed";
import type { AppModel } from "../appModel";
import type { PlandrelAccess } from "../plandrel/serviceAccess";
import type { CheckoutRecords } from "./checkoutRecords";

/** Sentences on why the quote can't be sold. Null when it can. */
interface StandsInTheWay {
  readonly settled: string | null;
  readonly obstacle: string | null;
}

/** The other ways in which a quote is paid or becomes a sales order. Beside one of them, Checkout would do it twice. */
export class OtherWays {
  constructor(
    private readonly app: Pick<
      AppModel,
      "documents" | "paymentLinks" | "knownClaims" | "quoteRequests" | "salesOrders"
    >,
    private readonly records: CheckoutRecords,
  ) {}

  /** Why the quote can't be checked out, as far as is known here. */
  obstacle(quoteID: string): string | null {
    return this.app.salesOrders.reviews.orderObstacle(quoteID) ?? this.linkObstacle(quoteID);
  }

  /** One that may be gone by now: the customer or a colleague can end a payment link elsewhere. */
  linkObstacle(quoteID: string): string | null {
    const { documents, quoteRequests } = this.app;
    const [money, quote] = [quoteRequests.moneyOf(quoteID), documents.quotes.latest(quoteID)];
    const owed = quote && quoteOwed(quote, money);
    return linkObstacle(money.links, money.deposits, owed?.settled === null ? owed : null);
  }

  /**
   * Right before the quote is sold: a colleague may have been quicker. What that finds is shown in its own place, and decides
   * as if it had been known before. `obstacle` is what stands there by then.
   */
  async look(access: PlandrelAccess, quoteID: string, isHere: () => boolean): Promise<StandsInTheWay> {
    const { documents, salesOrders } = this.app;
    const source = this.app.knownClaims.source(access, new AbortController().signal);
    const [asked, quote, listOrder] = await Promise.all([
      readAsked(source, quoteID),
      readDocumentDetail(source.books, "quotes", quoteID),
      salesOrders.reviews.readProgress(access, quoteID),
    ]);
    if (!isHere()) return { settled: null, obstacle: null }; // That stops the sale too.
    if (documents.quotes.record(quoteID)) documents.quotes.showSaved(quote);
    listOrder();
    return { settled: whySettled(quote, asked), obstacle: this.obstacle(quoteID) };
  }

  /** What an answer from now on has of a quote that is new is shown in its own place. */
  learner(): (quoteID: string, asked: AskedForQuote) => void {
    const request = this.records.begin();
    return (quoteID, { sale, links }) => {
      if (sale) this.records.know(KnownCheckouts.withAnswer(this.records.known, sale, request));
      this.app.paymentLinks.known.learn(quoteID, links);
    };
  }
}
