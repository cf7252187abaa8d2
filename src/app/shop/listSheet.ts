import { describe } from "../../core/values/errors";
import { clock } from "../http/runtime";
import { SingleTask } from "../http/singleTask";

interface ListSource<Page extends object> {
  /** As `ServiceAccess.readUnder` gives it. */
  readonly readUnder: () => string | null;
  /**
   * Gives those shown and the page after them, or the first page. A page without a `next` is the whole list. Whoever reads it
   * more than once before that calls `begin` each time.
   */
  readonly read: (shown: Page | null, signal: AbortSignal, begin: () => void) => Promise<Page>;
  readonly notify: () => void;
  /** An old list is still of use: it stays while somebody has it read anew, and when that fails. */
  readonly keepsPage?: boolean;
}

/** A sheet with a list that the service alone keeps. It is read when the sheet opens, and again while it is in sight. */
export class ListSheet<Page extends object> {
  isOpen = false;
  /** Null before the first page has come. */
  page: Page | null = null;
  /** Why the last read that somebody waited for failed. */
  notice: string | null = null;
  /** When all that is shown was read. */
  readAt: number | null = null;
  /** Why it couldn't be read again since. */
  problem: string | null = null;
  private under: string | null = null;
  private readonly reading = new SingleTask();
  private isLookingAgain = false;
  private began = 0;
  private readonly begin = () => {
    this.began = clock.now();
  };

  constructor(private readonly source: ListSource<Page>) {}

  /** Somebody waits for it. */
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

  /** Reads the first page anew. */
  refresh(): void {
    const { keepsPage, notify } = this.source;
    this.follow();
    if (!keepsPage) this.drop();
    if (this.under !== null) this.read(null);
    notify();
  }

  /** Reads the page after those shown. */
  more(): void {
    if (!this.hasMore || this.isReading) return;
    this.read(this.page);
    this.source.notify();
  }

  /** Reads all that is shown anew, for whoever has it in sight. It stays until then, and when that fails. */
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

  /** After every change of any model. Nobody sees what was read under another sign-in, organization or account check. */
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

  /** It stays open, and is read anew as soon as it can be. */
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
    this.reading.start(signal => read(shown, signal, this.begin), {
      done: page => {
        if (shown === null) this.show(page);
        else this.page = page; // The pages before it are as old as they were.
        notify();
      },
      failed: error => {
        if (!keepsPage) this.drop();
        this.notice = describe(error);
        notify();
      },
    });
  }

  /** Somebody may have loaded several pages. */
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
