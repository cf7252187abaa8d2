import type { QuoteReview } from "../../core/salesOrders/quoteReview";
import { isSubmitted } from "../../core/salesOrders/reviewRules";
import { SubmittedTexts } from "../../core/salesOrders/reviewTexts";
import type { SalesOrderPipeline } from "../../core/salesOrders/salesOrderPipeline";
import { checkSalesOrder, readSalesOrderPipeline } from "../../core/salesOrders/salesOrderRoutes";
import { FIND_PLACE } from "../../core/salesOrders/salesOrdersView";
import { describe } from "../../core/values/errors";
import { joinPresent, sameIgnoringCase, trim } from "../../core/values/text";
import type { AppModel } from "../appModel";
import type { Comeback } from "../feature";
import { generation } from "../http/runtime";
import { SingleTask } from "../http/singleTask";
import type { MoneyNoteStore } from "../owed/moneyNoteStore";
import type { Waiting } from "../panel/leftWork";
import { ListSheet } from "../shop/listSheet";
import { QuoteReviews } from "./quoteReviews";
import { SubmittedQuotes } from "./submittedQuotes";

type SalesOrdersSurroundings = Pick<
  AppModel,
  | "addresses"
  | "checkouts"
  | "connection"
  | "documents"
  | "droppedWork"
  | "notify"
  | "payments"
  | "quoteHistory"
  | "quoteRequests"
  | "refusals"
  | "search"
  | "serviceAccess"
  | "shownQuote"
  | "toast"
  | "unsent"
  | "zohoChanges"
>;

/** Checks quotes, lets the user correct them, and submits them as sales orders. */
export class SalesOrdersModel {
  readonly pipeline: ListSheet<SalesOrderPipeline>;
  readonly reviews: QuoteReviews;
  /** Quote that the sheet shows instead of its list. Null while it shows the list. */
  openQuoteID: string | null = null;
  /** Why the last search for a quote number failed. Null without a failure. */
  findNotice: string | null = null;
  private readonly finding = new SingleTask();
  private readonly submitted: SubmittedQuotes;

  constructor(
    private readonly app: SalesOrdersSurroundings,
    notes: MoneyNoteStore,
  ) {
    this.reviews = new QuoteReviews(
      app,
      quote => this.submitted.add(quote),
      review => this.answered(review),
    );
    this.submitted = new SubmittedQuotes(app, notes, this.reviews, id => this.isInSight(id));
    this.pipeline = new ListSheet({
      readUnder: () => app.serviceAccess.workUnder(app.serviceAccess.salesOrdersMessage),
      read: async (_, signal) => {
        const { access } = this.reviews;
        if (!access) return { entries: [] };
        return readSalesOrderPipeline(access.client, access.zoho.organizationID, signal);
      },
      notify: () => app.notify(),
      keepsPage: true,
    });
  }

  get isFinding(): boolean {
    return this.finding.isUnderWay;
  }

  /** Keeps the list of paid quotes and the visible quote up to date. Called after every change in the app. */
  follow(): void {
    this.pipeline.follow();
    this.reviews.follow(this.openQuoteID ?? this.app.shownQuote?.id ?? null);
    this.submitted.follow();
  }

  lookAgain(): void {
    if (this.openQuoteID === null) this.pipeline.lookAgain();
  }

  get leftWork(): readonly Waiting[] {
    return this.submitted.leftWork;
  }

  get heldWork(): readonly string[] {
    return this.reviews.heldWork;
  }

  /** True if the quote is visible. Clicks may arrive after the quote was closed, and are then ignored. */
  isInSight(quoteID: string): boolean {
    return quoteID === this.openQuoteID || quoteID === this.app.shownQuote?.id;
  }

  /** Opens a quote from the list of paid quotes, and checks whether it can become a sales order. */
  open(quoteID: string): void {
    const isListed = this.pipeline.page?.entries.some(({ estimateID }) => estimateID === quoteID);
    if (!this.pipeline.isOpen || !isListed) return;
    this.show(quoteID);
    this.reviews.check(quoteID);
  }

  /** Finds any quote by its number, checks whether it can become a sales order, and opens it. */
  find(number: string): void {
    const { reviews } = this;
    const { access } = reviews;
    if (!access || !this.pipeline.isOpen || trim(number) === "") return;
    const began = generation();
    const { organizationID } = access.zoho;
    let estimateNumber = trim(number);
    const isTyped = () => sameIgnoringCase(estimateNumber, trim(number));
    const check = async (signal: AbortSignal) => {
      estimateNumber = await this.app.documents.quotes.completeNumber(number, signal);
      return checkSalesOrder(access.client, { organizationID, estimateNumber }, signal);
    };
    this.findNotice = null;
    this.finding.start(check, {
      done: view => {
        const { unsent } = this.app;
        const typed = unsent.texts[FIND_PLACE] ?? JSON.stringify(number);
        reviews.found(view, began);
        if (typed !== JSON.stringify(number)) return; // The user is already typing another number.
        unsent.keep(FIND_PLACE, "");
        this.show(view.estimateID);
      },
      failed: error => {
        this.findNotice = joinPresent([describe(error), isTyped() ? "" : `Tessan looked for ${estimateNumber}.`], " ");
        this.app.notify();
      },
    });
    this.app.notify();
  }

  /** Returns to the list and reloads it. */
  backToList(): void {
    this.show(null);
    this.pipeline.refresh();
  }

  close(): void {
    this.show(null);
    this.pipeline.close();
  }

  /** Shows the quote's sales order in the search panel. */
  openSalesOrder(quoteID: string): void {
    const { search, documents, connection } = this.app;
    const { view } = this.reviews.of(quoteID);
    if (!view?.salesOrderID) return;
    this.close();
    search.switchMode("salesOrders");
    const { salesOrderID, salesOrderNumber: number, customerName: customer, quote } = view;
    documents.salesOrders.reveal(salesOrderID, { number, customer, currency: quote?.currency ?? connection.currency });
  }

  putAside(): Comeback | null {
    return this.reviews.putAside();
  }

  reset(): void {
    this.show(null);
    this.reviews.reset();
    this.submitted.reset();
    this.pipeline.forget();
  }

  /** Shows a quote in the sheet, or the list if null. Cancels a pending search for a quote number. */
  private show(quoteID: string | null): void {
    this.openQuoteID = quoteID;
    this.findNotice = null;
    this.finding.cancel();
  }

  /**
   * Tells the user that a sales order was created, or that a change to a quote has failed. The user may have left the
   * quote meanwhile.
   */
  private answered({ view, notice }: QuoteReview): void {
    const { pipeline, app } = this;
    if (!view) return;
    const { estimateID: id } = view;
    const isInSheet = () => this.openQuoteID === id; // The open sheet shows the result itself.
    if (notice === null && isSubmitted(view)) app.toast[isInSheet() ? "show" : "tell"](SubmittedTexts.title(view));
    else if (notice !== null) {
      app.refusals.addOf(
        "quotes",
        id,
        "Sales order",
        () => this.reviews.of(id).notice,
        () => this.reviews.lookUp(id),
        isInSheet,
      );
      this.submitted.refuse(id);
    }
    if (pipeline.isOpen && this.openQuoteID === null) pipeline.refresh();
  }
}
