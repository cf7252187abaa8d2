import type { DocumentRecord } from "../../core/documents/document";
import { sleep } from "../../core/http/http";
import { beingPaid, outdatedLinks } from "../../core/owed/givenOut";
import { type QuoteMoney, type QuoteTaken, readAsked, whySettled } from "../../core/owed/quoteOwed";
import { quoteNumber } from "../../core/quotePackage/packageTerms";
import { Exchange } from "../../core/refunds/exchange";
import { TessanError } from "../../core/values/errors";
import type { AppModel } from "../appModel";
import { NO_LINKS } from "../paymentLinks/knownLinks";
import type { MoneyNoteStore } from "./moneyNoteStore";

/**
 * Request that sells a quote's items or takes payment for them. "claim" records an earlier Square sale as the quote's
 * payment.
 */
export type QuoteRequestKind = "payment link" | "checkout" | "sales order" | "exchange" | "claim";

interface RequestFacts {
  readonly name: string;
  /** Words for the request in the message "… has to wait", such as "a payment link". */
  readonly waits: string;
  /**
   * True if the request asks the customer for money. It is blocked while a Square sale is being recorded as the quote's
   * payment.
   */
  readonly asksForMoney: boolean;
}

const REQUESTS: Readonly<Record<QuoteRequestKind, RequestFacts>> = {
  "payment link": { name: "A payment link", waits: "a payment link", asksForMoney: true },
  checkout: { name: "A checkout", waits: "another Checkout", asksForMoney: true },
  "sales order": { name: "A sales order", waits: "its sales order", asksForMoney: false },
  exchange: { name: "An exchange", waits: "an exchange", asksForMoney: true },
  claim: { name: "A claim of a Square sale", waits: "a Square sale", asksForMoney: false },
};

/** Ms to wait for a response from the service. After that, the app uses the data that it has already read. */
const ANSWERS_WITHIN = 2_500;
const NOTES_HELD =
  "Another program has the file open in which Tessan notes what may be selling a quote, so nothing was sent. Try again in a moment.";

/**
 * Sends checkouts, payment links and similar requests for quotes. Allows one at a time for each quote, or the customer
 * could pay twice.
 */
export class QuoteRequests {
  private readonly out = new Map<string, QuoteRequestKind>();

  constructor(
    private readonly app: Pick<
      AppModel,
      "checkouts" | "documents" | "editors" | "knownClaims" | "paymentLinks" | "refunds" | "serviceAccess"
    >,
    private readonly notes: MoneyNoteStore,
  ) {}

  /**
   * Why no request of this `kind` can be sent for these quotes now. Ignores the exchange with the ID `requestID`, which
   * is the request to be sent.
   */
  obstacle(quoteIDs: readonly string[], kind: QuoteRequestKind, requestID: string | null = null): string | null {
    const { checkouts, knownClaims, refunds } = this.app;
    for (const id of quoteIDs) {
      const number = this.numberOf(id);
      const out = this.out.get(this.scopeOf(id));
      if (out) {
        return `${REQUESTS[out].name} for quote ${number} is still being made. Wait a moment, then try again.`;
      }
      const exchange = refunds.exchangeOf(id);
      if (exchange && exchange.id !== requestID) return Exchange.whyQuoteIsTaken(exchange, number);
      const doubt = refunds.starts.inDoubt(id).find(each => each.requestID !== requestID);
      if (doubt) return Exchange.whyQuoteMayBeTaken(doubt, number);
      if (kind !== "checkout" && checkouts.starts.waitOf(id) !== null) return unclear(number, kind);
      const claimed = REQUESTS[kind].asksForMoney ? knownClaims.whyQuoteBlocked(id) : null;
      if (claimed !== null) return claimed;
    }
    return null;
  }

  /** Why no more money can be requested for the quote. Null if more can. Uses only data that the app has already read. */
  settled(quote: DocumentRecord): string | null {
    return whySettled(quote, this.takenBy(quote.id));
  }

  /**
   * Why the quote's payment links no longer fit its total. Null if they fit. Uses only data that the app has already
   * read.
   */
  outdatedLinks(quote: DocumentRecord): string | null {
    return outdatedLinks(quote, this.moneyOf(quote.id));
  }

  /** Why the quote's total shouldn't be changed now: the customer may be paying it. Null if it can be changed. */
  async beingPaid(quote: DocumentRecord): Promise<string | null> {
    const { knownClaims, serviceAccess } = this.app;
    const { access } = serviceAccess;
    const source = access && knownClaims.source(access, new AbortController().signal);
    const asking = source && readAsked(source, quote.id).catch(() => null);
    const asked = await Promise.race([asking, sleep(ANSWERS_WITHIN)]);
    return beingPaid(quote, asked || this.takenBy(quote.id));
  }

  /** Payments and payment requests of a quote. Uses only data that the app has already read. */
  moneyOf(quoteID: string): QuoteMoney {
    const { documents, paymentLinks } = this.app;
    const links = paymentLinks.known.latest(quoteID) ?? NO_LINKS;
    const quoteNumbered = (number: string) => documents.quotes.numbered(number);
    return { ...this.takenBy(quoteID), links, deposits: documents.retainerInvoices.records, quoteNumbered };
  }

  private takenBy(quoteID: string): QuoteTaken {
    const { checkouts, knownClaims, refunds } = this.app;
    return {
      sale: checkouts.sale(quoteID),
      exchange: refunds.exchangeOf(quoteID),
      claimed: knownClaims.whyQuoteBlocked(quoteID),
    };
  }

  /**
   * Sends a request for these quotes, or throws if one of them is blocked. `request` itself must check what the
   * customer still owes.
   */
  async send<Answer>(
    quoteIDs: readonly string[],
    kind: QuoteRequestKind,
    request: () => Promise<Answer>,
    requestID: string | null = null,
  ): Promise<Answer> {
    // The locked notes may name a sale that blocks these quotes.
    const obstacle = this.notes.areHeld() ? NOTES_HELD : this.obstacle(quoteIDs, kind, requestID);
    if (obstacle !== null) throw TessanError.message(obstacle);
    const scopes = quoteIDs.map(id => this.scopeOf(id));
    for (const scope of scopes) this.out.set(scope, kind);
    try {
      await this.app.editors.savesOf(quoteIDs); // A save in flight may change the totals.
      if (kind !== "checkout") await Promise.all(quoteIDs.map(id => this.checkPrepared(id, kind)));
      return await request();
    } finally {
      for (const scope of scopes) this.out.delete(scope);
    }
  }

  private async checkPrepared(quoteID: string, kind: QuoteRequestKind): Promise<void> {
    const { checkouts, serviceAccess } = this.app;
    const { access } = serviceAccess;
    const isPreparing = access && (await checkouts.starts.isPreparing(access, quoteID));
    if (isPreparing) throw TessanError.message(unclear(this.numberOf(quoteID), kind));
  }

  private numberOf(quoteID: string): string {
    const { number = "" } = this.app.documents.quotes.record(quoteID) ?? {};
    return quoteNumber({ estimateID: quoteID, number });
  }

  private scopeOf(quoteID: string): string {
    return `${this.app.serviceAccess.access?.zoho.organizationID}:${quoteID}`;
  }
}

function unclear(number: string, kind: QuoteRequestKind): string {
  return `Tessan can't tell yet whether quote ${number} is on Square Register, so ${REQUESTS[kind].waits} has to wait. Look under its In-person checkout.`;
}
