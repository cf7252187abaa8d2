import type { DocumentRecord } from "../../../core/documents/document";
import type { QuoteDealState } from "../../../core/records/deals/quoteDeal";
import { changeQuoteDeal, quoteDeal } from "../../../core/records/deals/quoteDealRequests";
import { QuoteDeals } from "../../../core/records/deals/quoteDeals";
import type { DealPage } from "../../../core/records/deals/quoteDealView";
import { RecordEditError } from "../../../core/records/recordWrite";
import { describe } from "../../../core/values/errors";
import type { AppModel } from "../../appModel";
import { Task } from "../../http/runtime";
import { SingleTask } from "../../http/singleTask";
import type { EditAccess } from "../editAccess";

/** Functions of the quote's editor that are needed when the quote's deal changes. */
interface EditedQuote {
  isBeingSaved(): boolean;
  /** Loads the quote's new version after its deal has changed. Books rejects a save with the old version. */
  dealChanged(signal: AbortSignal): Promise<void>;
}

/**
 * Links the quote in the editor to a CRM deal, or unlinks it. Saves this at once, separately from the quote's other
 * fields.
 */
export class QuoteDealModel {
  /** The quote's deal, and the deals to choose from. Null until read. Stays on screen during a reload. */
  state: QuoteDealState | null = null;
  /** ID of the deal selected in the list. Empty if the list has no deals. */
  choice = "";
  private quote: DocumentRecord | null = null;
  /** False while `state` is missing or may be stale, as during a reload. */
  private isRead = false;
  private failure: unknown = null;
  private readonly reading = new SingleTask();
  private readonly changing = new SingleTask();
  /** Deals linked in demo mode, by quote. */
  private readonly demoStates = new Map<string, QuoteDealState>();

  constructor(
    private readonly app: Pick<AppModel, "connection" | "notify" | "options" | "payments" | "toast">,
    private readonly access: EditAccess,
    private readonly edited: EditedQuote,
  ) {}

  get isOpen(): boolean {
    return this.quote !== null;
  }

  get isLoading(): boolean {
    return this.reading.isUnderWay;
  }

  /** True while the quote's link to a deal is being saved. */
  get isChanging(): boolean {
    return this.changing.isUnderWay;
  }

  /** Lets the app wait for a change being saved before it quits. Null if there is none. */
  get settled(): Promise<void> | null {
    return this.isChanging ? this.changing.settled : null;
  }

  get canReopen(): boolean {
    return this.message !== null && !this.isLoading && !this.isChanging && (this.needsReopen || !this.isRead);
  }

  get canChange(): boolean {
    const { state, isRead, needsReopen, isChanging, edited } = this;
    const isFree = isRead && !needsReopen && !isChanging && !edited.isBeingSaved();
    return isFree && state !== null && QuoteDeals.changeable(state);
  }

  get canLink(): boolean {
    return this.canChange && this.choice !== "" && this.choice !== this.state?.dealID;
  }

  get canUnlink(): boolean {
    return this.canChange && this.state?.dealID !== null;
  }

  /** Error to show. Null if there is none, or if the quote's editor already explains why editing is blocked. */
  get message(): string | null {
    return this.failure === null || (this.isBlocked && !this.needsReopen) ? null : describe(this.failure);
  }

  /** Why the last change of the deal failed, or may have failed. Null if it didn't. Ignores errors from loading the deal. */
  get changeFailure(): string | null {
    return this.isRead ? this.message : null;
  }

  open(quote: DocumentRecord): void {
    this.close();
    if (this.isBlocked) return;
    this.quote = quote;
    this.load();
  }

  /** Closes the deal section. Responses that arrive later are ignored. */
  close(): void {
    this.reading.cancel();
    this.changing.cancel();
    this.quote = null;
    this.state = null;
    this.begin();
  }

  reopen(): void {
    if (this.isOpen && !this.isChanging) this.load(signal => this.edited.dealChanged(signal));
  }

  choose(dealID: string): void {
    if (!this.canChange || !this.state?.deals.some(({ id }) => id === dealID)) return;
    this.choice = dealID;
    this.app.notify();
  }

  link(): void {
    if (this.canLink) this.change(this.choice);
  }

  unlink(): void {
    if (this.canUnlink) this.change(null);
  }

  openPage(page: DealPage): void {
    const { crmURL = null, driveFolderURL = null } = this.state?.deal ?? {};
    const address = page === "crm" ? crmURL : driveFolderURL;
    if (address) new Task(() => this.app.options.platform.openURL(address));
  }

  private get isDemo(): boolean {
    return this.app.connection.isDemo;
  }

  private get isBlocked(): boolean {
    return !this.isDemo && this.access.blocker("sales") !== null;
  }

  /** True if the deal has changed in Zoho since it was read, or if the outcome of a change is unknown. */
  private get needsReopen(): boolean {
    return this.failure instanceof RecordEditError;
  }

  private load(follow = async (_signal: AbortSignal) => {}): void {
    const { quote } = this;
    this.begin();
    if (!quote) return;
    const read = async (signal: AbortSignal) => {
      const state = await this.read(quote, signal);
      await follow(signal);
      return state;
    };
    this.reading.start(read, {
      done: state => this.show(state),
      failed: error => this.fail(error),
    });
    this.app.notify();
  }

  private begin(): void {
    this.isRead = false;
    this.failure = null;
    this.app.notify();
  }

  private async read(quote: DocumentRecord, signal: AbortSignal): Promise<QuoteDealState> {
    const { id, number, customer } = quote;
    if (this.isDemo) return this.demoStates.get(this.demoKey(quote)) ?? QuoteDeals.demo(id, number, customer);
    return this.access.ask("sales", ({ client, zoho }) => quoteDeal(client, zoho.organizationID, id, signal));
  }

  private change(dealID: string | null): void {
    const { quote, state } = this;
    if (!quote || !state) return;
    this.failure = null;
    const write = async (signal: AbortSignal) => {
      const changed = await this.write(quote, state, dealID);
      await this.edited.dealChanged(signal);
      return changed;
    };
    this.changing.start(write, {
      done: changed => {
        this.show(changed);
        this.app.toast.show(changed.dealID === null ? "Deal unlinked" : "Deal linked");
      },
      failed: error => this.fail(error),
    });
    this.app.notify();
  }

  private async write(quote: DocumentRecord, state: QuoteDealState, dealID: string | null): Promise<QuoteDealState> {
    if (this.isDemo) {
      const changed = QuoteDeals.demoChanged(state, dealID);
      this.demoStates.set(this.demoKey(quote), changed);
      return changed;
    }
    return this.access.ask("sales", ({ client, zoho }) =>
      changeQuoteDeal(client, zoho.organizationID, quote.id, dealID, state.dealID),
    );
  }

  /** Key of a quote in `demoStates`. Differs in each demo session, so that a new demo starts with fresh data. */
  private demoKey({ id }: DocumentRecord): string {
    return `${this.app.payments.generation}:${id}`;
  }

  private show(state: QuoteDealState): void {
    const { deals, dealID } = state;
    this.state = state;
    this.isRead = true;
    this.choice = (deals.find(({ id }) => id === dealID) ?? deals[0])?.id ?? "";
    this.app.notify();
  }

  private fail(error: unknown): void {
    this.failure = error;
    this.app.notify();
  }
}
