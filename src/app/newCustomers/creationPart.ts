import type { BooksNamesake } from "../../core/newCustomers/crmImport";
import type { NewCustomerQuoteProgress } from "../../core/newCustomers/newCustomer";
import type { ZohoSource } from "../../core/zoho/zohoSource";
import type { QuoteModel, QuoteSurroundings } from "../quote/quoteModel";
import type { Attempts } from "./attempts";
import { NeedsPerson } from "./creationDecision";
import type { ZohoSteps } from "./zohoSteps";

export type CustomerEvents = Pick<QuoteSurroundings, "onCustomerMade" | "onCustomerGone">;

/** Base class for the creation of a new customer and their quote in Zoho. Its getters return the quote's present state. */
export abstract class CreationPart {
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

  protected get attempts(): Attempts {
    return this.quote.newCustomer.attempts;
  }

  /** User's decision about how to continue after the last attempt. */
  protected get agreed() {
    return this.attempts.agreed;
  }

  protected nameTaken(name: string, { customerID }: BooksNamesake, otherwise: string): NeedsPerson {
    if (!customerID) {
      const text = `Zoho Books already has ${name}, but not as an active customer. Make them one there, or ${otherwise}`;
      return new NeedsPerson(text, null);
    }
    this.events.onCustomerMade(customerID, { name }); // The app's customer list may be too old to include this customer.
    const text = `Zoho Books already has a customer named ${name}. Put them on this quote, or ${otherwise}`;
    return new NeedsPerson(text, { kind: "customers", name });
  }

  /** Error for a CRM lead that can no longer be used. If the same customer is entered again, a new lead is created. */
  protected leadLost(text: string): NeedsPerson {
    this.attempts.forget(this.attempts.names);
    return new NeedsPerson(`${text}, or start a different new customer.`, { kind: "customers" });
  }
}
