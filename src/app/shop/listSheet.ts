import { describe } from "../../core/values/errors";
import { Errand } from "../http/errand";

interface ListSource<Page extends object> {
  /** As `ServiceAccess.readUnder` gives it. */
  readonly readUnder: () => string | null;
  /** Gives those shown and the page after them, or the first page. A page without a `next` is the whole list. */
  readonly read: (shown: Page | null, signal: AbortSignal) => Promise<Page>;
  readonly notify: () => void;
  /** An old list is still of use: it stays while it is read anew, and when that fails. */
  readonly keepsPage?: boolean;
}

/** A sheet with a list that the service alone keeps. It is read anew each time the sheet opens. */
export class ListSheet<Page extends object> {
  isOpen = false;
  /** Null before the first page has come. */
  page: Page | null = null;
  /** Why the last read failed. */
  notice: string | null = null;
  private under: string | null = null;
  private readonly reading = new Errand();

  constructor(private readonly source: ListSource<Page>) {}

  get isReading(): boolean {
    return this.reading.isUnderWay;
  }

  get hasMore(): boolean {
    const { page } = this;
    return page !== null && "next" in page && page.next !== null;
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
    if (!keepsPage) this.page = null;
    if (this.under !== null) this.read(null);
    notify();
  }

  /** Reads the page after those shown. */
  more(): void {
    if (!this.hasMore || this.isReading) return;
    this.read(this.page);
    this.source.notify();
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
    this.page = null;
    this.notice = null;
    this.under = null;
  }

  private read(shown: Page | null): void {
    const { read, keepsPage, notify } = this.source;
    this.notice = null;
    this.reading.start(signal => read(shown, signal), {
      done: page => {
        this.page = page;
        notify();
      },
      failed: error => {
        if (!keepsPage) this.page = null;
        this.notice = describe(error);
        notify();
      },
    });
  }
}
