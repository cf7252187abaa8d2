import { Document, type DocumentRecord } from "../../core/documents/document";
import type { OwedSource } from "../../core/owed/owedReads";
import { whySettled } from "../../core/owed/quoteOwed";
import { TessanError } from "../../core/values/errors";
import type { AppModel } from "../appModel";
import { clock } from "../http/runtime";
import type { PlandrelAccess } from "../plandrel/serviceAccess";

/** What a quote is asked to become, or to bring in. Two at a time would each not know of the other. */
export type QuoteWish = "payment link" | "checkout" | "sales order" | "exchange";

const UNCLEAR =
  "Tessan can't tell yet whether the last Checkout has put this on Square Register, so a payment link has to wait. Look under In-person checkout.";

/** Where a request first looks up what is owed. */
export function owedSource({ client, zoho }: PlandrelAccess, signal: AbortSignal): OwedSource {
  return { client, books: { ...zoho, signal, now: clock.now } };
}

/**
 * The one door for whatever asks a customer for a quote's money or makes an order of it. While a request is out, whoever
 * works where and whatever became of the panel meanwhile, no other goes through for any of its quotes.
 */
export class QuoteRequests {
  private readonly out = new Map<string, QuoteWish>();

  constructor(private readonly app: Pick<AppModel, "checkouts" | "documents" | "refunds" | "serviceAccess">) {}

  /** Why nothing can be asked for these quotes now, in a sentence. Null when something can. */
  obstacle(quoteIDs: readonly string[]): string | null {
    for (const id of quoteIDs) {
      const wish = this.out.get(this.scopeOf(id));
      const isExchanged = this.app.refunds.isSelling(id);
      if (!wish && !isExchanged) continue;
      const quote = quoteIDs.length > 1 ? this.app.documents.quotes.record(id) : null;
      const name = quote ? `quote ${Document.displayNumber(quote)}` : "this quote";
      if (isExchanged) return `An exchange is selling ${name}, and collects its money.`;
      return `${wish === "exchange" ? "An" : "A"} ${wish} for ${name} is still being made. Wait a moment, then try again.`;
    }
    return null;
  }

  /** The same for a payment link. A quote may be on Square Register already when its last Checkout got no answer. */
  linkObstacle(quoteIDs: readonly string[]): string | null {
    const isUnclear = quoteIDs.some(id => this.app.checkouts.starts.waitOf(id) !== null);
    return this.obstacle(quoteIDs) ?? (isUnclear ? UNCLEAR : null);
  }

  /** Why nothing can be asked for the quote any more, as far as is known here. */
  settled(quote: DocumentRecord): string | null {
    return whySettled(quote, this.app.checkouts.sale(quote.id));
  }

  /** `request` first reads what is owed by now, and throws when that is less than it would ask for. */
  async send<Answer>(quoteIDs: readonly string[], wish: QuoteWish, request: () => Promise<Answer>): Promise<Answer> {
    const obstacle = wish === "payment link" ? this.linkObstacle(quoteIDs) : this.obstacle(quoteIDs);
    if (obstacle !== null) throw TessanError.message(obstacle);
    const scopes = quoteIDs.map(id => this.scopeOf(id));
    for (const scope of scopes) this.out.set(scope, wish);
    try {
      return await request();
    } finally {
      for (const scope of scopes) this.out.delete(scope);
    }
  }

  private scopeOf(quoteID: string): string {
    return `${this.app.serviceAccess.access?.zoho.organizationID}:${quoteID}`;
  }
}
