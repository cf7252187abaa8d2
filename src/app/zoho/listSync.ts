import { describe } from "../../core/values/errors";
import { isAccessDenied } from "../../core/zoho/accessDenied";
import { PAGE_SIZE, passes } from "../../core/zoho/pagedList";
import { clock, isWithin, Task } from "../http/runtime";
import type { ConnectionModel, ZohoAccess } from "../plandrel/connectionModel";

export const FRESH_FOR = 30 * 60_000;
/** Of a panel that stays open. Zoho's daily allowance is the whole company's. */
const FRESH_FOR_EACH_PAGE = 4 * 60_000;
const BETWEEN_ATTEMPTS = 60_000;
/** How many times as long as it took an open panel leaves a list alone that can't be read to its end. */
const REST = 30;

/** Brings one of Zoho's lists: from this computer at first, from Zoho when it is old or somebody asks. */
export abstract class ListSync {
  /** When the list in use was read from Zoho. */
  lastSync: number | null = null;
  /** Why the last sync failed, or why the list isn't on this computer as it is in use. */
  notice: string | null = null;
  /** The last sync that ended wasn't allowed to read the list. */
  isDenied = false;
  private lastAttempt = Number.NEGATIVE_INFINITY;
  private rest = { since: Number.NEGATIVE_INFINITY, length: 0 };
  /** Zoho has something that wasn't there when the latest sync began. */
  private isOutdated = false;
  /** A task that was cancelled is no longer one of these, and changes nothing. */
  private loading: Task | null = null;
  private syncing: Task | null = null;

  constructor(
    protected readonly connection: ConnectionModel,
    protected readonly notify: () => void,
  ) {}

  /** How many rows a sync has to read, where they may be many. */
  protected get length(): number {
    return 0;
  }

  get isLoading(): boolean {
    return this.loading !== null;
  }

  /** Done when the saved list is in use, or known to be missing. */
  get loaded(): Promise<void> {
    return this.loading?.done ?? Promise.resolve();
  }

  get isSyncing(): boolean {
    return this.syncing !== null;
  }

  get canSync(): boolean {
    return this.connection.zoho !== null && !this.isSyncing;
  }

  /** Done when the list is neither loaded nor synced any more. */
  async atRest(): Promise<void> {
    for (let task = this.loading ?? this.syncing; task; task = this.loading ?? this.syncing) await task.done;
  }

  loadSaved(): void {
    const { zoho } = this.connection;
    if (!zoho) return;
    this.stopLoading();
    this.loading = new Task(async signal => {
      try {
        await this.load(zoho, signal);
      } finally {
        if (!signal.aborted) this.loading = null;
        this.notify();
      }
    });
  }

  sync(): void {
    if (this.canSync) this.notice = null;
    this.readAgain();
  }

  private readAgain(): void {
    const { zoho } = this.connection;
    if (!zoho || !this.canSync) return;
    const began = clock.now();
    this.lastAttempt = began;
    this.isOutdated = false;
    this.syncing = new Task(async signal => {
      const failure = await this.read(zoho, signal).then(
        () => null,
        (error: unknown) => ({ error }),
      );
      if (signal.aborted) return;
      this.notice = failure && describe(failure.error);
      this.isDenied = isAccessDenied(failure?.error);
      const isRead = this.lastSync !== null && this.lastSync >= began; // It may only not have been saved.
      if (failure && !isRead) this.isOutdated = true; // However fresh it is, nobody is to see a failure that is over.
      const since = clock.now();
      const length = failure && !passes(failure.error) ? Math.min((since - began) * REST, FRESH_FOR) : 0;
      this.rest = { since, length };
      this.syncing = null;
      this.notify();
    });
    this.notify();
  }

  syncIfMissing(): void {
    this.syncIf(() => this.lastSync === null);
  }

  syncIfStale(): void {
    this.syncIfOlder(FRESH_FOR);
  }

  /**
   * While nobody does anything: a long list is read less often. One that fails at the same page each time must neither use up
   * the allowance nor say "Loading" for ever.
   */
  keepFresh(): void {
    if (isWithin(this.rest.since, this.rest.length)) return;
    this.syncIfOlder(Math.max(FRESH_FOR, (this.length / PAGE_SIZE) * FRESH_FOR_EACH_PAGE));
  }

  /** The app has had something made in Zoho that this list can't have yet. It is synced as soon as somebody needs it. */
  outdate(): void {
    this.isOutdated = true;
    this.lastAttempt = Number.NEGATIVE_INFINITY;
  }

  /** Nothing that is under way lands after this, neither in the app nor on the computer. */
  reset(): void {
    this.stopLoading();
    this.syncing?.cancel();
    this.syncing = null;
    this.lastSync = null;
    this.lastAttempt = Number.NEGATIVE_INFINITY;
    this.rest = { since: Number.NEGATIVE_INFINITY, length: 0 };
    this.isOutdated = false;
    this.notice = null;
    this.isDenied = false;
  }

  /** Takes the saved list into use, if there is one. */
  protected abstract load(zoho: ZohoAccess, signal: AbortSignal): Promise<void>;

  /** Takes Zoho's list into use, and saves it. */
  protected abstract read(zoho: ZohoAccess, signal: AbortSignal): Promise<void>;

  /** Because the list is old or missing. What went wrong stays said meanwhile, or it would be read out each time. */
  protected syncUnasked(): void {
    this.readAgain();
  }

  /** After a change that was saved in Zoho: the next start has the list as it was before. */
  protected saveFailed(error: unknown): void {
    this.notice = describe(error);
    this.notify();
  }

  protected stopLoading(): void {
    this.loading?.cancel();
    this.loading = null;
  }

  private syncIfOlder(age: number): void {
    const isFresh = () => !this.isOutdated && this.lastSync !== null && isWithin(this.lastSync, age);
    this.syncIf(() => !isFresh() && !isWithin(this.lastAttempt, BETWEEN_ATTEMPTS));
  }

  /** Only the saved list can tell whether a sync is needed. */
  private syncIf(isNeeded: () => boolean): void {
    const { loading } = this;
    if (loading) void loading.done.then(() => loading.isCancelled || this.syncIf(isNeeded));
    else if (isNeeded()) this.syncUnasked();
  }
}
