import type { DesignLink } from "../../../core/quote/plandrel/designLink";
import { PlandrelQuoteHandoff, type QuoteHandoff } from "../../../core/quote/plandrel/quoteHandoff";
import { describe } from "../../../core/values/errors";
import { Format } from "../../../core/values/format";
import { joinPresent } from "../../../core/values/text";
import type { AppModel } from "../../appModel";
import { SingleTask } from "../../http/singleTask";
import type { QuoteModel } from "../quoteModel";

export const DESIGN_NOT_OPENED = "Couldn't open the design";
const NO_CATALOG =
  "Tessan's catalog isn't loaded yet. Sign in to Quorvel in Settings and let the catalog sync, then use Finish in Tessan again.";
const CATALOG_TO_COME = "Tessan's catalog isn't loaded yet. Let it sync, then use Finish in Tessan again.";
const OTHER_ORGANIZATION = "The design's customer is in another Books organization. Choose the customer here.";
const UNKNOWN_CUSTOMER =
  "The design's customer isn't in Tessan's customers. Sync customers, or choose the customer here.";

export interface DesignRefusal {
  readonly kind: "refused";
  readonly title: string;
  readonly message: string;
}

export interface DesignQuestion {
  readonly kind: "confirm";
  readonly title: string;
  readonly message: string;
  readonly confirm: string;
  readonly handoff: QuoteHandoff;
}

type HandoffSurroundings = Pick<AppModel, "catalog" | "connection" | "covers" | "customers" | "quote" | "quoteActions">;

/**
 * Opens links from the company's web service that turn a design into a quote. Asks the user first, because any web page
 * can send such a link.
 */
export class DesignHandoff {
  /** The design's customer, until their record is loaded. */
  private awaited: { readonly id: string; readonly designLink: DesignLink | null } | null = null;
  private readonly finding = new SingleTask();

  constructor(private readonly app: HandoffSurroundings) {}

  get designHandoffBlocker(): string | null {
    const { catalog, connection, quote } = this.app;
    if (catalog.hasCatalog) return quote.design.blocker;
    return connection.isConnected ? CATALOG_TO_COME : NO_CATALOG;
  }

  /** Returns the question to ask before the design is opened, or why it can't be opened. Changes nothing. */
  designHandoffPrompt(url: string): DesignRefusal | DesignQuestion {
    let handoff: QuoteHandoff;
    try {
      handoff = PlandrelQuoteHandoff.parse(url);
    } catch (error) {
      return { kind: "refused", title: DESIGN_NOT_OPENED, message: describe(error) };
    }
    return this.refusal(handoff) ?? this.question(handoff);
  }

  /** Why the design can't be opened now. Null if it can. */
  refusal({ design }: QuoteHandoff): DesignRefusal | null {
    const message = this.designHandoffBlocker;
    return message ? { kind: "refused", title: `Couldn't open “${design.name}”`, message } : null;
  }

  /** Replaces the quote with the design's items, after the user has agreed. */
  openDesignHandoff(handoff: QuoteHandoff): void {
    const { connection, covers, quote, quoteActions } = this.app;
    const { customerID, booksOrganizationID } = handoff;
    quoteActions.showQuoteComposer();
    if (!quote.design.startDesignQuote(handoff)) return;
    covers.endWithQuote();
    covers.makeWay();
    if (!customerID) return;
    if (connection.zoho?.organizationID === booksOrganizationID) this.findCustomer(customerID);
    else quote.design.addCustomerNote(OTHER_ORGANIZATION);
  }

  /** Puts the design's customer on the quote as soon as their record is loaded. Called after every change of any model. */
  follow(): void {
    const { awaited } = this;
    const customer = awaited && this.app.customers.record(awaited.id);
    if (!customer) return;
    this.awaited = null;
    this.unlessCustomerChosen(awaited.designLink, quote => quote.customer.selectCustomer(customer));
  }

  reset(): void {
    this.finding.cancel();
  }

  private question(handoff: QuoteHandoff): DesignQuestion {
    const { design, items, customerID } = handoff;
    const become = items.length === 1 ? "1 item becomes" : `${items.length} items become`;
    const sentences = [
      `Its ${become} a new quote, priced from Tessan's catalog, for you to add tax, assembly and delivery.`,
      customerID ? "The design's Books customer is chosen when Tessan has them." : "",
      this.replacementWarning,
    ];
    const title = `Open “${design.name}” from the Plandrel?`;
    return { kind: "confirm", title, message: joinPresent(sentences, " "), confirm: "Open as Quote", handoff };
  }

  /** Tells which unfinished work the design would replace. Empty if there is none. */
  private get replacementWarning(): string {
    const { covers, quote } = this.app;
    const { length } = quote.draft.lines;
    const lines = length > 0 ? ` (${Format.counted(length, "line")})` : "";
    const replaces = quote.hasDraftChanges ? `replaces the quote you're working on${lines}` : "";
    const closes = covers.goingWithQuote && `closes ${covers.goingWithQuote}`;
    const losses = joinPresent([replaces, closes], " and ");
    return losses && `This ${losses}.`;
  }

  private findCustomer(id: string): void {
    const { customers, quote } = this.app;
    const { designLink } = quote.design; // Every opening creates a new object, even for the same design.
    const settled = () => {
      if (this.awaited) this.unlessCustomerChosen(designLink, ({ design }) => design.addCustomerNote(UNKNOWN_CUSTOMER));
    };
    this.awaited = { id, designLink };
    this.follow();
    this.finding.start(signal => customers.readIfMissing(id, signal), { done: settled, failed: settled });
  }

  /** Runs `act` unless the user has replaced the quote or chosen a customer since the design was opened. */
  private unlessCustomerChosen(designLink: DesignLink | null, act: (quote: QuoteModel) => void): void {
    const { quote } = this.app;
    quote.inTurn(() => {
      const somebody = quote.draft.customer ?? quote.newCustomer.current ?? quote.customer.wanted;
      if (quote.design.designLink === designLink && !somebody) act(quote);
    });
  }
}
