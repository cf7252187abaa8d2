import type { Customer } from "../../../core/customers/customer";
import { PlandrelQuoteHandoff, type QuoteHandoff } from "../../../core/quote/plandrel/quoteHandoff";
import { describe } from "../../../core/values/errors";
import { Format } from "../../../core/values/format";
import { joinPresent } from "../../../core/values/text";
import type { AppModel } from "../../appModel";
import { Task } from "../../http/runtime";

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

type HandoffSurroundings = Pick<
  AppModel,
  | "catalog"
  | "connection"
  | "customers"
  | "palette"
  | "quickLook"
  | "quote"
  | "quotePictures"
  | "replace"
  | "search"
  | "trim"
>;

/** Makes a quote of the Plandrel's "Finish in Tessan". Any web page can send that link, so the person is asked first. */
export class DesignHandoff {
  constructor(private readonly app: HandoffSurroundings) {}

  get designHandoffBlocker(): string | null {
    const { catalog, connection, quote } = this.app;
    if (catalog.hasCatalog) return quote.design.blocker;
    return connection.isConnected ? CATALOG_TO_COME : NO_CATALOG;
  }

  /** Changes nothing. */
  designHandoffPrompt(url: string): DesignRefusal | DesignQuestion {
    let handoff: QuoteHandoff;
    try {
      handoff = PlandrelQuoteHandoff.parse(url);
    } catch (error) {
      return { kind: "refused", title: DESIGN_NOT_OPENED, message: describe(error) };
    }
    return this.refusal(handoff) ?? this.question(handoff);
  }

  /** Null when it can be opened now. */
  refusal({ design }: QuoteHandoff): DesignRefusal | null {
    const message = this.designHandoffBlocker;
    return message ? { kind: "refused", title: `Couldn't open “${design.name}”`, message } : null;
  }

  /** Once the person has agreed. */
  openDesignHandoff(handoff: QuoteHandoff): void {
    const { search, palette, quickLook, trim, replace, quotePictures, quote, connection } = this.app;
    const { customerID, booksOrganizationID } = handoff;
    palette.close();
    quickLook.close();
    trim.close();
    replace.close();
    quotePictures.pictureClosed();
    search.switchMode("items");
    if (!quote.design.startDesignQuote(handoff) || !customerID) return;
    if (connection.zoho?.organizationID === booksOrganizationID) this.findCustomer(customerID);
    else quote.design.addDesignNote(OTHER_ORGANIZATION);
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

  /** Empty when there is nothing to lose. */
  private get replacementWarning(): string {
    const { hasDraftChanges, draft } = this.app.quote;
    const lines = draft.lines.length > 0 ? ` (${Format.counted(draft.lines.length, "line")})` : "";
    return hasDraftChanges ? `This replaces the quote you're working on${lines}.` : "";
  }

  /** The saved customers may have to be read first. Whatever the person does meanwhile goes before. */
  private findCustomer(id: string): void {
    const { customers, quote } = this.app;
    const { designLink } = quote.design; // Each opening has a record of its own, also of the same design.
    new Task(async () => {
      const customer = await customers.find(id);
      quote.inTurn(() => {
        const hasNone = !quote.draft.customer && !quote.newCustomer.current && !quote.customer.isResolvingCustomer;
        if (quote.design.designLink === designLink && hasNone) this.choose(customer);
      });
    });
  }

  private choose(customer: Customer | null): void {
    const { quote } = this.app;
    if (customer) quote.customer.selectCustomer(customer);
    else quote.design.addDesignNote(UNKNOWN_CUSTOMER);
  }
}
