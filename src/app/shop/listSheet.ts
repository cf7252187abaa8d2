import { describe } from "../../core/values/errors";
import { clock } from "../http/runtime";
import { SingleTask } from "../http/singleTask";

interface ListSource<Page extends object> {
  /** Key that changes when the list must be reloaded, such as after a new sign-in. Null while the list can't be loaded. */
  readonly readUnder: () => string | null;
  /**
   * Loads the next page and adds it to `shown`, or loads the first page if `shown` is null. Call `begin` before each
   * retry, to record when the list was requested.
   */
  readonly read: (shown: Page | null, signal: AbortSignal, begin: () => void) => Promise<Page>;
  readonly notify: () => void;
  /** True to keep showing the old list while it is reloaded, and if that fails. Background refreshes always keep it. */
  readonly keepsPage?: boolean;
}

/**
 * Sheet with a list from the service, such as the pickups. Loads the list on opening and refreshes it while the sheet
 * is visible.
 */
export class ListSheet<Page extends object> {
  isOpen = false;
  /** Loaded part of the list. Null if nothing is loaded. */
  page: Page | null = null;
  /**
   * Error message if the list couldn't be loaded. If only a background refresh of a loaded list fails, the error is in
   * `problem` instead.
   */
  notice: string | null = null;
  /** Start time of the last successful refresh, in ms since 1970. Loading more pages doesn't change it. */
  readAt: number | null = null;
  /** Error of the last background refresh. Null if there is no error. */
  problem: string | null = null;
  /** Number of loads so far, except background refreshes. */
  loads = 0;
  private under: string | null = null;
  private readonly reading = new SingleTask();
  private isLookingAgain = false;
  private began = 0;
  private readonly begin = () => {
    this.began = clock.now();
  };

  constructor(private readonly source: ListSource<Page>) {}

  /** True while the list is loading, except during a background refresh. */
  get isReading(): boolean {
    return this.reading.isUnderWay && !this.isLookingAgain;
  }

  get hasMore(): boolean {
    return this.page !== null && hasNext(this.page);
  }

  open(): void {
    this.isOpen = true;
    this.refresh();
  }

  close(): void {
    this.isOpen = false;
    this.reading.cancel();
    this.source.notify();
  }

  /** Reloads the list from the first page. */
  refresh(): void {
    const { keepsPage, notify } = this.source;
    this.follow();
    if (!keepsPage) this.drop();
    if (this.under !== null) this.read(null);
    notify();
  }

  /** Loads the next page. */
  more(): void {
    if (!this.hasMore || this.isReading) return;
    this.read(this.page);
    this.source.notify();
  }

  /** Refreshes all loaded pages in the background. The old rows stay visible meanwhile, and if the refresh fails. */
  lookAgain(): void {
    if (!this.isOpen || this.under === null || this.reading.isUnderWay) return;
    const { notify } = this.source;
    this.begin();
    this.isLookingAgain = true;
    this.reading.start(signal => this.readAsFar(signal), {
      done: page => {
        this.show(page);
        notify();
      },
      failed: error => {
        if (this.page) this.problem = describe(error);
        else this.notice = describe(error);
        notify();
      },
    });
  }

  /**
   * Reloads the list if the key from `readUnder` has changed, such as after a new sign-in. Called after every change in
   * the app.
   */
  follow(): void {
    const under = this.source.readUnder();
    if (under === this.under) return;
    this.forget();
    this.under = under;
    if (!this.isOpen || under === null) return;
    this.read(null);
    this.source.notify();
  }

  reset(): void {
    this.isOpen = false;
    this.forget();
  }

  /** Clears the list but leaves the sheet open. The next call of `follow` reloads the list. */
  forget(): void {
    this.reading.cancel();
    this.drop();
    this.notice = null;
    this.under = null;
  }

  private read(shown: Page | null): void {
    const { read, keepsPage, notify } = this.source;
    this.begin();
    this.notice = null;
    this.isLookingAgain = false;
    this.loads += 1;
    this.reading.start(signal => read(shown, signal, this.begin), {
      done: page => {
        if (shown === null) this.show(page);
        else this.page = page; // `readAt` stays, because the earlier pages weren't refreshed.
        notify();
      },
      failed: error => {
        if (!keepsPage) this.drop();
        this.notice = describe(error);
        notify();
      },
    });
  }

  /** Reloads the list from the first page, until it has at least as many rows as before. */
  private async readAsFar(signal: AbortSignal): Promise<Page> {
    const { read } = this.source;
    const length = this.page ? lengthOf(this.page) : 0;
    let page = await read(null, signal, this.begin);
    while (hasNext(page) && lengthOf(page) < length) page = await read(page, signal, this.begin);
    return page;
  }

  private show(page: Page): void {
    this.notice = null;
    this.page = page;
    this.readAt = this.began;
    this.problem = null;
  }

  private drop(): void {
    this.page = null;
    this.readAt = null;
    this.problem = null;
  }
}

function hasNext(page: object): boolean {
  return "next" in page && page.next !== null;
}

function lengthOf(page: object): number {
  return "rows" in page && Array.isArray(page.rows) ? page.rows.length : 0;
}
