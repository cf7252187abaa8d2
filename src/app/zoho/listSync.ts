import { describe } from "../../core/values/errors";
import type { JSONObject } from "../../core/values/json";
import { isTime } from "../../core/values/shape";
import { isAccessDenied } from "../../core/zoho/accessDenied";
import { isTemporary, PAGE_SIZE } from "../../core/zoho/pagedList";
import type { Urgency } from "../../core/zoho/requestGate";
import { ZohoFailure } from "../../core/zoho/zohoClient";
import { refreshProblem, ZohoRequestsLimited } from "../../core/zoho/zohoLimits";
import type { ZohoSource } from "../../core/zoho/zohoSource";
import { clock, isWithin, Task } from "../http/runtime";
import { SingleTask } from "../http/singleTask";
import type { ConnectionModel, ZohoAccess } from "../plandrel/connectionModel";

const MINUTE = 60_000;
const HOUR = 60 * MINUTE;
const DAY = 24 * HOUR;
export const FRESH_FOR = 30 * MINUTE;
/**
 * Ms between complete reads of a list, multiplied by its number of pages. Long lists are read less often to save
 * requests.
 */
const FRESH_FOR_EACH_PAGE = 4 * MINUTE;
/** Ms until a list is read completely again, because Zoho reports changes but no deletions. */
const WHOLE_FOR = 7 * DAY;
/**
 * Maximum random delay in ms before a weekly complete read. Without it, all computers might start reading at once on a
 * Monday morning.
 */
const SPREAD = 6 * HOUR;
/** Pause in ms between the pages of a slow background sync, because all computers share 100 requests a minute. */
const PAGE_REST = 4_000;
const BETWEEN_ATTEMPTS = MINUTE;
/** Pause after a sync with a lasting error, as a multiple of the time that the sync took. */
const REST = 30;
/**
 * Minimum ms between requests for new records, sent when a search finds nothing. A colleague may just have created the
 * record.
 */
const BETWEEN_LOOKS = MINUTE / 2;

/**
 * Limits for requesting new records when a search finds records, but none with the typed name: ms between requests, and
 * requests per day.
 */
const BETWEEN_LOOKS_BEHIND = 2 * MINUTE;
const MOST_LOOKS_BEHIND = 40;

export type ListSource = ZohoAccess & ZohoSource;

export interface ListAge {
  /**
   * Time of the last sync with Zoho. Records that were deleted since the last complete read (`wholeAt`) may still be in
   * the list.
   */
  readonly syncedAt: number;
  /**
   * Time when the complete list was last read. If undefined, it is `syncedAt`. Can be set to an earlier time, so that
   * the next complete read starts sooner.
   */
  readonly wholeAt?: number | undefined;
  /** Time of the latest change that the list contains, by Zoho's clock. Null if Zoho doesn't report changes. */
  readonly changedAt?: number | null | undefined;
}

/**
 * Keeps a list up to date with Zoho. Starts with the copy on this computer, then reads only the changes if possible, or
 * the complete list.
 */
export abstract class ListSync {
  /** Times of the last sync. Null until the complete list is loaded. */
  protected age: ListAge | null = null;
  /** Error message about the last sync, or about saving the list on this computer. Null if there is none. */
  notice: string | null = null;
  /** True if the last sync failed because Zoho denied access to the list. */
  isDenied = false;
  private lastAttempt = Number.NEGATIVE_INFINITY;
  private rest = { since: Number.NEGATIVE_INFINITY, length: 0 };
  /** True if the list may lack changes from Zoho and has to be read completely. */
  private isOutdated = false;
  private hasFailed = false;
  /**
   * Tasks that load the saved list and sync it with Zoho. Null while they aren't running. A cancelled task must change
   * nothing.
   */
  private loading: Task | null = null;
  protected syncing: Task | null = null;
  /** True during a slow background sync, which isn't shown to the user. */
  private isQuiet = false;
  /** State of the last sync that the user requested. Null if there was none, or if it failed. */
  asked: "under way" | "done" | null = null;
  private overdueSince: number | null = null;
  protected readonly looking = new SingleTask();
  /** Time of the last successful request for changes, in ms since 1970. */
  private lookedAt = Number.NEGATIVE_INFINITY;
  private newsFailure: string | null = null;
  private behind = { since: Number.NEGATIVE_INFINITY, looks: 0 };
  /** Time when Zoho last refused to report changes, in ms since 1970. */
  private refusedAt = Number.NEGATIVE_INFINITY;

  constructor(
    protected readonly connection: ConnectionModel,
    protected readonly notify: () => void,
  ) {}

  /**
   * Number of rows in the list. Subclasses override this if the list can be long, because long lists are reloaded less
   * often.
   */
  protected get length(): number {
    return 0;
  }

  get lastSync(): number | null {
    return this.age?.syncedAt ?? null;
  }

  /** Sets the time of the last sync. Use it only if that sync has read the complete list. */
  protected set lastSync(time: number | null) {
    this.age = time === null ? null : { syncedAt: time };
  }

  get isLoading(): boolean {
    return this.loading !== null;
  }

  /** Resolves when the saved list is loaded, or known to be missing. */
  get loaded(): Promise<void> {
    return this.loading?.done ?? Promise.resolve();
  }

  get isSyncing(): boolean {
    return this.syncing !== null && !this.isQuiet;
  }

  get canSync(): boolean {
    return this.connection.zoho !== null && !this.isSyncing;
  }

  /** Resolves when the list is neither loading nor syncing. Doesn't wait for slow background syncs. */
  async atRest(): Promise<void> {
    const underWay = () => this.loading ?? (this.isSyncing ? this.syncing : null);
    for (let task = underWay(); task; task = underWay()) await task.done;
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
    if (this.connection.zoho) this.asked = "under way"; // An automatic sync that is already running counts as the requested one.
    this.readAgain(true);
  }

  private readAgain(isAsked: boolean): void {
    const { zoho } = this.connection;
    if (!zoho || !this.canSync || (this.syncing && !isAsked)) return;
    this.syncing?.cancel();
    this.isQuiet = !isAsked && this.canCatchUp && !this.isOutdated && this.length > PAGE_SIZE;
    const rest = this.isQuiet ? PAGE_REST : 0;
    const began = clock.now();
    this.lastAttempt = began;
    this.isOutdated = false;
    this.syncing = new Task(async signal => {
      const failure = await this.read({ ...zoho, signal, now: clock.now, rest }).then(
        () => null,
        (error: unknown) => ({ error }),
      );
      if (signal.aborted) return;
      // Request limits are reported only if the user asked for the sync or has no list yet.
      const isTold = isAsked || this.age === null || !(failure?.error instanceof ZohoRequestsLimited);
      this.notice = failure && isTold ? refreshProblem(failure.error) : null;
      this.isDenied = isAccessDenied(failure?.error);
      const isRead = this.lastSync !== null && this.lastSync >= began; // False if reading failed, but not if only saving failed.
      this.hasFailed = failure !== null && !isRead;
      if (this.hasFailed) this.isOutdated = true; // Causes a new sync when the list is next opened, so that the error message disappears soon.
      this.restAfter(failure?.error, began);
      this.syncing = null;
      this.asked &&= failure ? null : "done";
      this.isQuiet = false;
      this.overdueSince = null;
      this.notify();
    });
    this.notify();
  }

  syncIfMissing(): void {
    this.onceLoaded(() => {
      if (this.age === null) this.syncUnasked();
    });
  }

  /** Refreshes the list if it is old. Waits until the saved copy has loaded, because its age is needed. */
  syncIfStale(): void {
    this.onceLoaded(() => {
      const { isOutdated, isWholeDue } = this;
      const isRested = !isWithin(this.lastAttempt, BETWEEN_ATTEMPTS);
      // Reading a long list completely takes minutes and may fail each time, so its changes are read first.
      const comesFirst = this.canCatchUp && this.length > PAGE_SIZE && (!isOutdated || this.hasFailed);
      if ((comesFirst || !(isOutdated || isWholeDue)) && this.mayLook(FRESH_FOR)) this.catchUp();
      else if ((isOutdated || isWholeDue) && isRested) this.syncUnasked();
    });
  }

  /**
   * Refreshes the list if it is old. Called regularly, but does nothing for a while after a failed sync, to save
   * requests.
   */
  keepFresh(): void {
    if (!isWithin(this.rest.since, this.rest.length)) this.syncIfStale();
  }

  /**
   * Called when a search finds nothing. Reads new records from Zoho, because a colleague may just have created the
   * right one.
   */
  nothingFound(): void {
    if (this.mayLook(BETWEEN_LOOKS)) this.catchUp("asked");
    this.notify();
  }

  /**
   * Reads new records from Zoho after a search that has results, but none with the typed name. A colleague may just
   * have created that record.
   */
  somethingFound(): void {
    if (!isWithin(this.behind.since, DAY)) this.behind = { since: clock.now(), looks: 0 };
    if (this.behind.looks >= MOST_LOOKS_BEHIND || !this.mayLook(BETWEEN_LOOKS_BEHIND)) return;
    this.behind.looks += 1;
    this.catchUp("figure");
  }

  get isLooking(): boolean {
    return this.looking.isUnderWay;
  }

  /** True if a search without results would now request new records from Zoho. */
  get wouldLook(): boolean {
    return this.mayLook(BETWEEN_LOOKS);
  }

  /** Marks the list as outdated, so that it is synced when next needed. */
  outdate(): void {
    this.isOutdated = true;
    this.lastAttempt = Number.NEGATIVE_INFINITY;
  }

  /** Cancels all tasks and clears the state. A cancelled task must not change the list or its saved copy. */
  reset(): void {
    this.stopLoading();
    this.syncing?.cancel();
    this.syncing = null;
    this.asked = null;
    this.looking.cancel();
    this.age = null;
    this.isQuiet = false;
    this.overdueSince = null;
    this.lookedAt = Number.NEGATIVE_INFINITY;
    this.refusedAt = Number.NEGATIVE_INFINITY;
    this.lastAttempt = Number.NEGATIVE_INFINITY;
    this.rest = { since: Number.NEGATIVE_INFINITY, length: 0 };
    this.isOutdated = false;
    this.hasFailed = false;
    this.notice = null;
    this.isDenied = false;
  }

  /** Loads the saved list, if there is one. */
  protected abstract load(zoho: ZohoAccess, signal: AbortSignal): Promise<void>;

  /** Reads the complete list from Zoho and saves it. */
  protected abstract read(source: ListSource): Promise<void>;

  /**
   * Returns the times to save with a completely read list. The first read of a long list may miss rows, so it is
   * repeated after a day.
   */
  protected wholeAge(changedAt: number | null, length: number): ListAge {
    const syncedAt = clock.now();
    const isFirst = this.age === null && changedAt !== null && length > PAGE_SIZE;
    return { syncedAt, changedAt, ...(isFirst && { wholeAt: syncedAt + DAY - WHOLE_FOR }) };
  }

  /**
   * Reads the changes after `since`, or only the newest records if it is null. Returns the time of the latest change,
   * or null if the complete list has to be read. Both times are by Zoho's clock.
   */
  protected readNews?(source: ListSource, since: number | null): Promise<number | null>;

  /** True if `readNews` accepts null for `since`, and then reads only the newest records. */
  protected get knowsNewest(): boolean {
    return false;
  }

  /** Reads changes from Zoho at once. If that is impossible, marks the list as outdated, so that it is read completely. */
  protected catchUp(urgency: Urgency = "list"): void {
    const { zoho } = this.connection;
    const { age } = this;
    if (!zoho || !age || !this.canLook) {
      this.outdate();
      return;
    }
    const began = clock.now();
    // A record's time may lie in the future. Starting there would miss changes made before that time.
    const since = this.canCatchUp ? Math.min(age.changedAt ?? 0, age.syncedAt) : null;
    const read = async (signal: AbortSignal) =>
      this.readNews?.({ ...zoho, signal, now: clock.now, urgency }, since) ?? null;
    this.looking.start(read, {
      done: changedAt => {
        this.lookedAt = began;
        if (this.notice === this.newsFailure) this.notice = null;
        if (changedAt === null) this.outdate();
        else if (this.age && since !== null) {
          this.age = { wholeAt: this.age.wholeAt ?? this.age.syncedAt, syncedAt: began, changedAt };
        }
        this.caughtUp();
        this.notify();
      },
      failed: error => {
        const isRefused = error instanceof ZohoFailure && !isTemporary(error);
        if (isRefused && since !== null) {
          this.refusedAt = began; // No error message, because the list is then read in another way.
          this.catchUp(urgency);
          return;
        }
        if (!(error instanceof ZohoRequestsLimited)) this.notice = this.newsFailure = describe(error);
        this.restAfter(error, began);
        this.caughtUp();
        this.notify();
      },
    });
  }

  /** Called after each attempt to read changed records from Zoho, even a failed one. Subclasses can override it. */
  protected caughtUp(): void {}

  /**
   * Syncs the list in the background. Keeps the last error message, because screen readers would read it out again if
   * it disappeared and came back.
   */
  protected syncUnasked(): void {
    this.readAgain(false);
  }

  /**
   * Shows an error if changes to the list couldn't be saved on this computer. The next start of the app then loads the
   * old list.
   */
  protected saveFailed(error: unknown): void {
    this.notice = describe(error);
    this.notify();
  }

  protected stopLoading(): void {
    this.loading?.cancel();
    this.loading = null;
  }

  /** Pauses automatic syncs after an error that is likely to last. */
  private restAfter(error: unknown, began: number): void {
    const since = clock.now();
    const isDaily = error instanceof ZohoRequestsLimited && error.dailyOf !== null;
    const length = error && !isTemporary(error) ? Math.min((since - began) * REST, FRESH_FOR) : 0;
    this.rest = { since, length: isDaily ? HOUR : length };
  }

  private get isWholeDue(): boolean {
    if (this.age === null) return true;
    const wholeAt = this.age.wholeAt ?? this.age.syncedAt;
    const pages = this.length / PAGE_SIZE;
    const byLength = Math.max(pages * FRESH_FOR_EACH_PAGE, FRESH_FOR);
    if (!this.canCatchUp || pages <= 1) return !isWithin(wholeAt, byLength);
    if (isWithin(wholeAt, WHOLE_FOR)) return false;
    this.overdueSince ??= clock.now();
    const chance = (wholeAt % 1_000) / 1_000;
    return !isWithin(wholeAt, 2 * WHOLE_FOR) || !isWithin(this.overdueSince, chance * SPREAD);
  }

  private get canCatchUp(): boolean {
    const isTold = (this.age?.changedAt ?? null) !== null && !isWithin(this.refusedAt, DAY);
    return this.readNews !== undefined && isTold;
  }

  private get canLook(): boolean {
    return this.canCatchUp || (this.age !== null && this.knowsNewest);
  }

  /** True if the app may ask Zoho for changes now, and the list was last updated more than `oldest` ms ago. */
  private mayLook(oldest: number): boolean {
    const isRecent = [this.lastSync ?? 0, this.lookedAt].some(time => isWithin(time, oldest));
    return this.connection.zoho !== null && this.canLook && !isRecent && !this.isLoading && !this.isLooking;
  }

  protected onceLoaded(then: () => void): void {
    const { loading } = this;
    if (loading) void loading.done.then(() => loading.isCancelled || this.onceLoaded(then));
    else then();
  }
}

/** Reads the age from the file of a saved list. Null if the file contains no valid time. */
export function savedAge({ syncedAt, wholeAt, changedAt }: JSONObject): ListAge | null {
  if (!isTime(syncedAt)) return null;
  return { syncedAt, ...(isTime(wholeAt) && { wholeAt }), ...(isTime(changedAt) && { changedAt }) };
}
