import { checkCancellation } from "../../core/http/http";
import { orderNote, submittedQuotes } from "../../core/owed/moneyNotes";
import { quoteNumber } from "../../core/quotePackage/packageTerms";
import { QuoteReview } from "../../core/salesOrders/quoteReview";
import type { SalesOrderEntry } from "../../core/salesOrders/salesOrderPipeline";
import { readSalesOrderPipeline } from "../../core/salesOrders/salesOrderRoutes";
import type { SalesOrderView } from "../../core/salesOrders/salesOrderView";
import { ZohoFailure } from "../../core/zoho/zohoClient";
import type { AppModel } from "../appModel";
import { SectionReads } from "../documents/sectionReads";
import { generation, Task } from "../http/runtime";
import type { MoneyNoteStore } from "../owed/moneyNoteStore";
import type { Waiting } from "../panel/leftWork";
import type { PlandrelAccess } from "../plandrel/serviceAccess";
import type { QuoteReviews } from "./quoteReviews";

/**
 * Ms after which the list of sales orders is read again, and after which a quote is. The quote takes longer, because all
 * users share Zoho's request limit.
 */
const [LIST_LASTS, QUOTE_LASTS] = [55_000, 5 * 60_000];
const ALL = "all";

/**
 * Reminds the user of each quote that they have submitted as a sales order, until they know the outcome. A saved note
 * keeps the reminder after a restart.
 */
export class SubmittedQuotes {
  private readonly reads = new SectionReads();
  /** Keys of notes that are no longer needed. They are ignored, because deleting them may fail. */
  private readonly over = new Set<string>();
  /** IDs of the quotes about which `refusals` tells the user that something has failed. */
  private readonly refused = new Set<string>();

  constructor(
    private readonly app: Pick<
      AppModel,
      "documents" | "droppedWork" | "notify" | "payments" | "refusals" | "search" | "serviceAccess"
    >,
    private readonly notes: MoneyNoteStore,
    private readonly reviews: QuoteReviews,
    private readonly isInSight: (quoteID: string) => boolean,
  ) {}

  get leftWork(): readonly Waiting[] {
    if (this.reads.isFirst(ALL)) return []; // Books may have confirmed the sales orders since the last start.
    return this.waiting.map(([id, number]) => ({
      key: keyOf(id),
      text: `Zoho Books hasn't confirmed the sales order of quote ${number} yet. Open the quote to check it again.`,
      open: () => this.open(id),
      drop: null,
    }));
  }

  /** Call when the quote is being submitted. */
  add({ estimateID, estimateNumber }: SalesOrderView): void {
    const name = this.noteOf(estimateID);
    this.over.delete(name);
    this.refused.delete(estimateID);
    this.app.droppedWork.delete(keyOf(estimateID));
    new Task(() => this.notes.keep(name, quoteNumber({ estimateID, number: estimateNumber })));
  }

  /** Call after adding a message to `refusals` that a change to the quote has failed. */
  refuse(quoteID: string): void {
    this.refused.add(quoteID);
  }

  /** Ends reminders whose outcome the user knows, and asks the service about the others. Called after every change. */
  follow(): void {
    for (const id of this.numbers.keys()) if (this.isKnown(id)) this.end(id);
    const { access } = this.reviews;
    const ids = this.waiting.map(([id]) => id);
    if (!access || ids.length === 0 || !this.app.search.panelVisible || !this.reads.isDue(ALL, LIST_LASTS)) return;
    const began = generation();
    const done = (entries: readonly SalesOrderEntry[]) => {
      for (const id of ids) this.reviews.listed(id, entries, began);
    };
    const failed = () => this.app.notify(); // Shows the reminders, which wait for the first read.
    this.reads.start(ALL, signal => this.read(access, ids, signal), { done, failed }, false);
  }

  reset(): void {
    this.reads.reset();
  }

  /** Numbers of the submitted quotes, by quote ID. */
  private get numbers(): ReadonlyMap<string, string> {
    const { organizationID, email } = this.place;
    const notes = [...this.notes.known].filter(([name]) => !this.over.has(name));
    return submittedQuotes(new Map(notes), organizationID, email);
  }

  /** Quotes to remind the user of, unless another message or the quote's section already tells how it stands. */
  private get waiting(): readonly (readonly [id: string, number: string])[] {
    const isSaid = (id: string) => this.isInSight(id) && this.reviews.of(id).view !== null;
    return [...this.numbers].filter(([id]) => !this.reviews.isSaving(id) && !this.isRefusalUnread(id) && !isSaid(id));
  }

  private isKnown(id: string): boolean {
    if (this.reviews.isSaving(id) || this.isRefusalUnread(id)) return false;
    const review = this.reviews.of(id);
    const isSold = this.app.documents.quotes.latest(id)?.status === "invoiced";
    const isTold = this.isInSight(id) || this.refused.has(id);
    return isSold || QuoteReview.order(review).kind === "made" || (isTold && QuoteReview.isCertain(review));
  }

  private isRefusalUnread(id: string): boolean {
    return this.app.refusals.isUnread(`Sales order ${id}`);
  }

  private open(id: string): void {
    this.app.refusals.goTo("quotes", id);
    this.reviews.check(id);
  }

  /** Asks the service for the quotes' sales orders. If there is none, the quote may have been deleted or sold otherwise. */
  private async read(
    { client, zoho }: PlandrelAccess,
    ids: readonly string[],
    signal: AbortSignal,
  ): Promise<readonly SalesOrderEntry[]> {
    const { entries } = await readSalesOrderPipeline(client, zoho.organizationID, signal);
    const { quotes } = this.app.documents;
    for (const id of ids) {
      const isMade = entries.some(({ estimateID, state }) => estimateID === id && state === "submitted");
      if (isMade || !this.reads.isDue(id, QUOTE_LASTS)) continue;
      this.reads.markAsRead(id);
      quotes.need();
      const failure = await quotes.ask(id, signal).catch((error: unknown) => error);
      checkCancellation(signal);
      if (failure instanceof ZohoFailure && failure.isMissing) this.end(id);
    }
    return entries;
  }

  private end(id: string): void {
    const name = this.noteOf(id);
    this.over.add(name);
    new Task(() => this.notes.forget(name));
  }

  private noteOf(quoteID: string): string {
    const { organizationID, email } = this.place;
    return orderNote(organizationID, email, quoteID);
  }

  private get place() {
    const { payments, serviceAccess } = this.app;
    const organizationID = serviceAccess.access?.zoho.organizationID ?? "";
    return { organizationID, email: payments.account.latest?.email ?? "" };
  }
}

const keyOf = (quoteID: string) => `sales order ${quoteID}`;
