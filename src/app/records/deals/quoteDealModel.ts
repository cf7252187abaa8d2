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

/** What the deal has to do with the quote's own fields. */
interface EditedQuote {
  isBeingSaved(): boolean;
  /** Done when the quote can be saved again. Another deal gives it another version. */
  dealChanged(signal: AbortSignal): Promise<void>;
}

/** The deal of the quote that is edited. It has a life of its own: a change is one write, apart from the quote's. */
export class QuoteDealModel {
  /** Null until it has been read. It stays in sight while it is read again. */
  state: QuoteDealState | null = null;
  /** The deal that can be linked next. Empty for none. */
  choice = "";
  private quote: DocumentRecord | null = null;
  /** The state is what the last read or change gave. */
  private isRead = false;
  private failure: unknown = null;
  private readonly reading = new SingleTask();
  private readonly changing = new SingleTask();
  /** What was linked in each demo, by quote. */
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

  /** The editor stays open until it is known what came of it. */
  get isChanging(): boolean {
    return this.changing.isUnderWay;
  }

  /** For a quit: done when the change under way has been answered. */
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

  /** The editor says itself why nothing can be edited. */
  get message(): string | null {
    return this.failure === null || (this.isBlocked && !this.needsReopen) ? null : describe(this.failure);
  }

  /** Why the last change didn't go through, or may not have. */
  get changeFailure(): string | null {
    return this.isRead ? this.message : null;
  }

  open(quote: DocumentRecord): void {
    this.close();
    if (this.isBlocked) return;
    this.quote = quote;
    this.load();
  }

  /** Nothing that is under way lands any more. */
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

  /** One of the linked deal's own pages. */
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

  /** The deal changed in Zoho, or a change may have landed. */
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

  /** Another demo begins anew. */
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
