import { TessanError } from "../../core/values/errors";
import type { AppModel } from "../appModel";

/** What a quote is asked to become, or to bring in. Two at a time would each not know of the other. */
export type QuoteWish = "payment link" | "checkout" | "sales order";

/**
 * The one door for whatever asks a customer for a quote's money or makes an order of it. While a request is out, whoever
 * works where and whatever became of the panel meanwhile, no other goes through for any of its quotes.
 */
export class QuoteRequests {
  private readonly out = new Map<string, QuoteWish>();

  constructor(private readonly app: Pick<AppModel, "serviceAccess">) {}

  /** Why nothing can be asked for these quotes now, in a sentence. Null when something can. */
  obstacle(quoteIDs: readonly string[]): string | null {
    for (const id of quoteIDs) {
      const wish = this.out.get(this.scopeOf(id));
      if (wish) return `A ${wish} for this quote is still being made. Wait a moment, then try again.`;
    }
    return null;
  }

  /** `request` first reads what is owed by now, and throws when that is less than it would ask for. */
  async send<Answer>(quoteIDs: readonly string[], wish: QuoteWish, request: () => Promise<Answer>): Promise<Answer> {
    const obstacle = this.obstacle(quoteIDs);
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
