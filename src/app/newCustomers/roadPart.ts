import type { BooksNamesake } from "../../core/newCustomers/crmImport";
import type { NewCustomerQuoteProgress } from "../../core/newCustomers/newCustomer";
import type { ZohoSource } from "../../core/zoho/zohoSource";
import type { QuoteModel, QuoteSurroundings } from "../quote/quoteModel";
import type { Tries } from "./tries";
import { RoadEnd } from "./wayOut";
import type { ZohoSteps } from "./zohoSteps";

export type CustomerEvents = Pick<QuoteSurroundings, "onCustomerMade" | "onCustomerGone">;

/** A part of the road to a new customer's quote. It sees them as they are by now. */
export abstract class RoadPart {
  protected readonly source: ZohoSource;

  constructor(
    protected readonly quote: QuoteModel,
    protected readonly steps: ZohoSteps,
    protected readonly events: CustomerEvents,
  ) {
    this.source = steps.source;
  }

  protected get customer() {
    const { newCustomer } = this.quote.state;
    if (!newCustomer) throw new Error("The quote's customer is in Zoho.");
    return newCustomer;
  }

  protected get progress(): NewCustomerQuoteProgress {
    return this.customer.progress;
  }

  protected get name(): string {
    return this.quote.newCustomer.name;
  }

  protected get tries(): Tries {
    return this.quote.newCustomer.progress.tries;
  }

  /** What the person has decided. */
  protected get agreed() {
    return this.tries.agreed;
  }

  protected nameTaken(name: string, { customerID }: BooksNamesake, otherwise: string): RoadEnd {
    if (!customerID) {
      const text = `Zoho Books already has ${name}, but not as an active customer. Make them one there, or ${otherwise}`;
      return new RoadEnd(text, null);
    }
    this.events.onCustomerMade(customerID, { name }); // A colleague may have made them since the list was read.
    const text = `Zoho Books already has a customer named ${name}. Put them on this quote, or ${otherwise}`;
    return new RoadEnd(text, { kind: "customers", name });
  }

  /** Whoever types them in again gets a new lead, since the one that is there leads nowhere. */
  protected leadLost(text: string): RoadEnd {
    this.tries.forget(this.tries.names);
    return new RoadEnd(`${text}, or start a different new customer.`, { kind: "customers" });
  }
}
