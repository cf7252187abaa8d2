import { describe } from "../../core/values/errors";
import type { JSONObject } from "../../core/values/json";
import { isTime } from "../../core/values/shape";
import { isAccessDenied } from "../../core/zoho/accessDenied";
import { PAGE_SIZE, passes } from "../../core/zoho/pagedList";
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
/** Of a list of which Zoho doesn't say what has changed. Its daily allowance is the whole company's. */
const FRESH_FOR_EACH_PAGE = 4 * MINUTE;
/** Until a list that is kept up to date is read whole again, for what was deleted. */
const WHOLE_FOR = 7 * DAY;
/** Not all computers do so at once, as on a Monday morning. */
const SPREAD = 6 * HOUR;
/** Between two pages that nobody waits for: all computers share a hundred requests a minute. */
const PAGE_REST = 4_000;
const BETWEEN_ATTEMPTS = MINUTE;
/** How many times as long as it took an open panel leaves a list alone that can't be read to its end. */
const REST = 30;
/** For somebody who looks for one thing after the other in vain. */
const BETWEEN_LOOKS = MINUTE / 2;

/** For somebody who finds something. Each list has so many of these looks a day, since all share one allowance. */
const BETWEEN_LOOKS_BEHIND = 2 * MINUTE;
const MOST_LOOKS_BEHIND = 40;

export type ListSource = ZohoAccess & ZohoSource;

export interface ListAge {
  /** When the list was as in Zoho, but for what was deleted since `wholeAt`. */
  readonly syncedAt: number;
  /** When all of it was last read, if that was earlier, or has to be again. */
  readonly wholeAt?: number | undefined;
  /** No change up to then is missing, by Zoho's clock. Null where Zoho doesn't say. */
  readonly changedAt?: number | null | undefined;
}

/**
 * Brings one of Zoho's lists: from this computer at first, then from Zoho. That is asked for all of it once, and from then on
 * for what has changed, which takes a page or two however long the list is.
 */
export abstract class ListSync {
  /** Of the list in use. */
  protected age: ListAge | null = null;
  /** Why the last sync failed, or why the list isn't on this computer as it is in use. */
  notice: string | null = null;
  /** The last sync that ended wasn't allowed to read the list. */
  isDenied = false;
  private lastAttempt = Number.NEGATIVE_INFINITY;
  private rest = { since: Number.NEGATIVE_INFINITY, length: 0 };
  /** Zoho has something that wasn't there when the latest sync began. */
  private isOutdated = false;
  /** The latest sync has. */
  private hasFailed = false;
  /** A task that was cancelled is no longer one of these, and changes nothing. */
  private loading: Task | null = null;
  protected syncing: Task | null = null;
  /** The sync under way only renews a list that is up to date. It takes its time, and nobody sees it. */
  private isQuiet = false;
  /** What has become of the sync that somebody asked for last. */
  asked: "under way" | "done" | null = null;
  private overdueSince: number | null = null;
  protected readonly looking = new SingleTask();
  /** When Zoho was last asked for what has changed. */
  private lookedAt = Number.NEGATIVE_INFINITY;
  private newsFailure: string | null = null;
  private behind = { since: Number.NEGATIVE_INFINITY, looks: 0 };
  /** When it last wouldn't say. */
  private refusedAt = Number.NEGATIVE_INFINITY;

  constructor(
    protected readonly connection: ConnectionModel,
    protected readonly notify: () => void,
  ) {}

  /** How many rows a sync has to read, where they may be many. */
  protected get length(): number {
    return 0;
  }

  get lastSync(): number | null {
    return this.age?.syncedAt ?? null;
  }

  /** All of it was read then. */
  protected set lastSync(time: number | null) {
    this.age = time === null ? null : { syncedAt: time };
  }

  get isLoading(): boolean {
    return this.loading !== null;
  }

  /** Done when the saved list is in use, or known to be missing. */
  get loaded(): Promise<void> {
    return this.loading?.done ?? Promise.resolve();
  }

  get isSyncing(): boolean {
    return this.syncing !== null && !this.isQuiet;
  }

  get canSync(): boolean {
    return this.connection.zoho !== null && !this.isSyncing;
  }

  /** Done when the list is neither loaded nor synced any more. */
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
    if (this.connection.zoho) this.asked = "under way"; // The end of a sync that has begun by itself is told, too.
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
      // Whoever has the list and hasn't asked for another needn't know of Zoho's limits.
      const isTold = isAsked || this.age === null || !(failure?.error instanceof ZohoRequestsLimited);
      this.notice = failure && isTold ? refreshProblem(failure.error) : null;
      this.isDenied = isAccessDenied(failure?.error);
      const isRead = this.lastSync !== null && this.lastSync >= began; // It may only not have been saved.
      this.hasFailed = failure !== null && !isRead;
      if (this.hasFailed) this.isOutdated = true; // However fresh it is, nobody is to see a failure that is over.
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

  /** Somebody opens the list. Only the saved one can tell whether Zoho has to be asked. */
  syncIfStale(): void {
    this.onceLoaded(() => {
      const { isOutdated, isWholeDue } = this;
      const isRested = !isWithin(this.lastAttempt, BETWEEN_ATTEMPTS);
      // To read all of a long list takes minutes, and may fail each time: what has changed comes first.
      const comesFirst = this.canCatchUp && this.length > PAGE_SIZE && (!isOutdated || this.hasFailed);
      if ((comesFirst || !(isOutdated || isWholeDue)) && this.mayLook(FRESH_FOR)) this.catchUp();
      else if ((isOutdated || isWholeDue) && isRested) this.syncUnasked();
    });
  }

  /**
   * While nobody does anything. A list that fails at the same page each time must neither use up the allowance nor say
   * "Loading" for ever.
   */
  keepFresh(): void {
    if (!isWithin(this.rest.since, this.rest.length)) this.syncIfStale();
  }

  /** Nothing is found for what somebody looks for. A colleague may have made it a moment ago. */
  nothingFound(): void {
    if (this.mayLook(BETWEEN_LOOKS)) this.catchUp("asked");
    this.notify();
  }

  /** Something is found, but it may be older than what is looked for: a colleague may have made that a moment ago. */
  somethingFound(): void {
    if (!isWithin(this.behind.since, DAY)) this.behind = { since: clock.now(), looks: 0 };
    if (this.behind.looks >= MOST_LOOKS_BEHIND || !this.mayLook(BETWEEN_LOOKS_BEHIND)) return;
    this.behind.looks += 1;
    this.catchUp("figure");
  }

  get isLooking(): boolean {
    return this.looking.isUnderWay;
  }

  /** `nothingFound` would ask Zoho now. */
  get wouldLook(): boolean {
    return this.mayLook(BETWEEN_LOOKS);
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

  /** Takes the saved list into use, if there is one. */
  protected abstract load(zoho: ZohoAccess, signal: AbortSignal): Promise<void>;

  /** Takes Zoho's list into use, and saves it. */
  protected abstract read(source: ListSource): Promise<void>;

  /**
   * Of a list of which all was read just now. What slips from page to page is noticed only by a list before it, so the first of
   * all is read again a day later.
   */
  protected wholeAge(changedAt: number | null, length: number): ListAge {
    const syncedAt = clock.now();
    const isFirst = this.age === null && changedAt !== null && length > PAGE_SIZE;
    return { syncedAt, changedAt, ...(isFirst && { wholeAt: syncedAt + DAY - WHOLE_FOR }) };
  }

  /**
   * Takes over what was changed since then, by Zoho's clock. Gives up to when, or null where it is too much. Null for `since`
   * where Zoho doesn't say what has changed: then it takes over what was made last.
   */
  protected readNews?(source: ListSource, since: number | null): Promise<number | null>;

  /** Whether `readNews` can do that. */
  protected get knowsNewest(): boolean {
    return false;
  }

  /** Asks Zoho for what is new, whenever it was asked last. Where it doesn't say, the whole list is due. */
  protected catchUp(urgency: Urgency = "list"): void {
    const { zoho } = this.connection;
    const { age } = this;
    if (!zoho || !age || !this.canLook) {
      this.outdate();
      return;
    }
    const began = clock.now();
    // A record's time can lie in the future. What is changed until then must not be missed for it.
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
        const isRefused = error instanceof ZohoFailure && !passes(error);
        if (isRefused && since !== null) {
          this.refusedAt = began; // Nobody needs to know: the list is read in another way.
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

  /** Or it has failed. */
  protected caughtUp(): void {}

  /** Because the list is old or missing. What went wrong stays said meanwhile, or it would be read out each time. */
  protected syncUnasked(): void {
    this.readAgain(false);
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

  /** What doesn't pass within minutes is left alone for a while. */
  private restAfter(error: unknown, began: number): void {
    const since = clock.now();
    const isDaily = error instanceof ZohoRequestsLimited && error.dailyOf !== null;
    const length = error && !passes(error) ? Math.min((since - began) * REST, FRESH_FOR) : 0;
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

  /** Also during a sync, whose pages may take minutes. */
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

/** As a saved list has it. */
export function savedAge({ syncedAt, wholeAt, changedAt }: JSONObject): ListAge | null {
  if (!isTime(syncedAt)) return null;
  return { syncedAt, ...(isTime(wholeAt) && { wholeAt }), ...(isTime(changedAt) && { changedAt }) };
}
