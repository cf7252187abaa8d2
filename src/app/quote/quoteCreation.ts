import { documentURL } from "../../core/documents/document";
import { STEPS } from "../../core/newCustomers/newCustomer";
import { inBooksAs } from "../../core/quote/automaticNumber";
import type { BooksQuoteReference, CreatedEstimate } from "../../core/quote/booksRecords";
import { createEstimate } from "../../core/quote/createEstimate";
import type { QuoteDraft } from "../../core/quote/quoteDraft";
import type { QuoteNotice } from "../../core/quote/quoteView";
import { describe } from "../../core/values/errors";
import { Errand } from "../http/errand";
import { clock, Task } from "../http/runtime";
import { NewCustomerRoad } from "../newCustomers/newCustomerRoad";
import type { ZohoAccess } from "../plandrel/connectionModel";
import { creationBlocker, hasPassingBlocker } from "./creationBlocker";
import type { QuoteModel, QuoteSurroundings } from "./quoteModel";

export const UNCONFIRMED =
  "Could not confirm draft creation. No automatic retry was made; check Zoho Books Quotes before trying again.";

const LEFT_BEHIND =
  "A quote was still being created in Zoho. Check there what has become of it before you create it again.";

/** Makes the quote a draft in Books: one request for one press, and none for a quote that is there already. */
export class QuoteCreation {
  private readonly creating = new Errand();
  private refusal: { readonly blocker: string; readonly notice: QuoteNotice | null } | null = null;
  /** When it was last pressed, as the quote's turns count. */
  private pressed = 0;

  constructor(
    private readonly quote: QuoteModel,
    private readonly surroundings: QuoteSurroundings,
  ) {}

  get isCreating(): boolean {
    return this.creating.isUnderWay;
  }

  get hasCreatedCurrentDraft(): boolean {
    return this.quote.state.createdEstimate !== null;
  }

  /** The quote in Books that this one is. */
  get currentBooksQuote(): BooksQuoteReference | null {
    const { createdEstimate, draft } = this.quote.state;
    return createdEstimate ? { id: createdEstimate.id, number: createdEstimate.number } : draft.booksQuote;
  }

  /** The composer still says that the last quote sent may be in Books. */
  get warnsOfUnconfirmed(): boolean {
    return this.quote.notice?.text.startsWith(UNCONFIRMED) ?? false;
  }

  /** The notice says why Create was refused, and that has been mended since, or has passed. */
  get isRefusalOver(): boolean {
    return this.refusal?.notice === this.quote.notice && this.refusal?.blocker !== this.creationBlocker;
  }

  get creationBlocker(): string | null {
    return creationBlocker(this.quote, this.surroundings.connection);
  }

  /** Now, or once what is on its way has landed. */
  get canCreateOrOpen(): boolean {
    return !this.isCreating && (hasPassingBlocker(this.quote) || this.creationBlocker === null);
  }

  get createButtonTitle(): string {
    const { current, canRecoverBooksImport, isStarted } = this.quote.newCustomer;
    if (this.isCreating) return "Working in Zoho…";
    if (this.hasCreatedCurrentDraft) return "Open in Quotes";
    if (canRecoverBooksImport) return "Find customer & continue";
    if (isStarted) return "Continue & open in Quotes";
    return current ? "Create customer & quote" : "Create & open in Quotes";
  }

  get createdQuoteURL(): string | null {
    const { zoho } = this.surroundings.connection;
    const { createdEstimate } = this.quote.state;
    return (
      zoho &&
      createdEstimate &&
      documentURL(zoho.region, zoho.organizationID, { kind: "quotes", id: createdEstimate.id })
    );
  }

  reset(): void {
    if (this.isCreating) this.surroundings.toast.show(LEFT_BEHIND, true);
    this.creating.cancel();
  }

  /** Pressed twice in a row it is one wish. */
  createOrOpen(): void {
    const { quote } = this;
    if (quote.isBusy && quote.turns.asked === this.pressed) return;
    const isDue = () => !hasPassingBlocker(quote) && !this.isCreating;
    quote.inTurn(isThere => this.createOrOpenNow(isThere), { isDue, endsQuote: "sent" });
    this.pressed = quote.turns.asked;
  }

  openCreatedInZoho(): void {
    const address = this.createdQuoteURL;
    if (address) new Task(() => this.surroundings.platform.openURL(address));
  }

  private createOrOpenNow(isThere: () => boolean): void {
    const isInBooks = this.hasCreatedCurrentDraft || this.quote.newCustomer.holdsQuote;
    if (!isInBooks) this.quote.shipping.finishEditingDestination(); // That one changes no more.
    const { creationBlocker: blocker, quote, surroundings } = this;
    const { createdEstimate } = quote.state;
    const { zoho } = surroundings.connection;
    if (blocker) this.refuse(blocker);
    else if (createdEstimate) this.open(createdEstimate, isThere);
    else if (zoho && quote.newCustomer.current) this.createWithCustomer(zoho, isThere);
    else if (zoho) this.create(zoho, isThere);
  }

  /** Nobody who has gone on is led away from there. */
  private open(estimate: CreatedEstimate, isThere: () => boolean): void {
    if (isThere()) this.surroundings.onOpenCreated(estimate);
  }

  private refuse(blocker: string): void {
    this.quote.fail(blocker, { inFooter: false });
    this.refusal = { blocker, notice: this.quote.notice };
  }

  private create(zoho: ZohoAccess, isThere: () => boolean): void {
    const { draft, lines } = this.quote;
    const linked = lines.applyBooksMappings(draft);
    this.creating.start(signal => createEstimate({ ...zoho, signal, now: clock.now }, linked), {
      done: estimate => this.created(estimate, draft, isThere),
      failed: error => this.report(`${UNCONFIRMED} ${describe(error)}`),
    });
    this.quote.tell(null);
  }

  /** What it has done stays done. It says what came in the way, and the next press goes on from there. */
  private createWithCustomer(zoho: ZohoAccess, isThere: () => boolean): void {
    const { quote } = this;
    const { newCustomer } = quote;
    const road = (signal: AbortSignal) => new NewCustomerRoad(quote, zoho, signal, newCustomer.onStep).run();
    this.creating.start(road, {
      done: estimate => this.created(estimate, quote.draft, isThere),
      failed: error => {
        const mayBeInBooks = newCustomer.current?.progress.pendingStep === STEPS.quote;
        this.report((mayBeInBooks ? `${UNCONFIRMED} ` : "") + describe(error));
        if (quote.state.pendingCustomerTaxDefaultsForID !== null) quote.choices.sync();
      },
    });
    quote.tell(null);
  }

  private created(createdEstimate: CreatedEstimate, draft: QuoteDraft, isThere: () => boolean): void {
    const { quote } = this;
    if (quote.draft === draft) quote.edits.absorb(inBooksAs(quote.state, createdEstimate));
    this.open(createdEstimate, isThere);
    quote.publish(`Draft ${createdEstimate.number || createdEstimate.id} created in Zoho Books.`);
  }

  /** Whoever has left the composer meanwhile hears of it too. */
  private report(problem: string): void {
    this.quote.fail(problem, { inFooter: !this.quote.isPresented });
  }
}
