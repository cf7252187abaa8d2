import type { DemoSquareSales } from "../../core/squareSales/demoSquareSales";
import type { RowsRead } from "../../core/squareSales/hold/heldAfter";
import type { RowNews } from "../../core/squareSales/hold/holdEnd";
import type { ReviewRights } from "../../core/squareSales/review/reviewItem";
import type { SquareSale } from "../../core/squareSales/sale/squareSale";
import { ShownList } from "../../core/squareSales/shownList";
import { SquareLists } from "../../core/squareSales/squareLists";
import {
  type ReviewPage,
  readPages,
  readSquareReview,
  readSquareSales,
  type SquarePage,
} from "../../core/squareSales/squareRoutes";
import type { SquareTab } from "../../core/squareSales/squareSalesView";
import { describe } from "../../core/values/errors";
import type { AppModel } from "../appModel";
import { NamedTasks } from "../http/namedTasks";
import { clock, generation } from "../http/runtime";
import type { PlandrelAccess } from "../plandrel/serviceAccess";
import { squareAccess } from "./squareAccess";

const NO_RIGHTS: ReviewRights = { resolve: false, recover: false };
/**
 * Name of the background task that refreshes both lists: Square sales, and Square transactions that staff must check by
 * hand.
 */
const AGAIN = "again";

/** Loads the list of Square sales, and the list of Square transactions that staff must check by hand. */
export class SquareListReads {
  lists = SquareLists.none;
  /** What the user may do about Square transactions that staff must check by hand. Nothing until their list has loaded. */
  rights = NO_RIGHTS;
  /**
   * Error message if the lists couldn't be loaded. If only a background refresh of loaded lists fails, the error is in
   * `problem` instead.
   */
  notice: string | null = null;
  /** Error of the last background refresh. Null if there is no error. */
  problem: string | null = null;
  /** Number of loads so far, except background refreshes. */
  loads = 0;
  private readonly readTimes = new Map<SquareTab, number>();
  private readonly reading = new NamedTasks();

  constructor(
    private readonly app: Pick<AppModel, "hand" | "notify" | "serviceAccess">,
    private readonly landed: (read: RowsRead) => void,
  ) {}

  get isReading(): boolean {
    return this.reading.isUnderWay("sales") || this.reading.isUnderWay("review");
  }

  /**
   * Time when the lists were last refreshed, in ms since 1970. If the two lists differ, the older time. Null until both
   * have loaded.
   */
  get readAt(): number | null {
    const { readTimes } = this;
    return readTimes.size === 2 ? Math.min(...readTimes.values()) : null;
  }

  /** Reloads the first page of both lists of Square transactions. The old rows stay visible meanwhile. */
  refresh(): void {
    this.notice = null;
    this.read("sales", null);
    this.read("review", null);
  }

  more(list: SquareTab): void {
    const { next } = this.lists[list];
    if (next === null || this.isReading) return;
    this.notice = null;
    this.read(list, next);
  }

  /** Refreshes all loaded rows of the lists `sales` and `review` in the background. */
  lookAgain(): void {
    const access = squareAccess(this.app);
    if (!access || this.isReading || this.reading.isUnderWay(AGAIN)) return;
    const { sales, review, showsResolved: resolved } = this.lists;
    const requests: readonly PageRequest[] = [
      { list: "sales", resolved: false, before: null, length: sales.rows.length },
      { list: "review", resolved, before: null, length: review.rows.length },
    ];
    this.reading.start(AGAIN, signal => Promise.all(requests.map(request => this.readPage(access, request, signal))), {
      done: pages => {
        this.notice = null;
        for (const page of pages) this.land(page, { isWhole: true, resolved });
        this.app.notify();
      },
      failed: error => {
        if (this.readAt === null) this.notice ??= describe(error);
        else this.problem = describe(error);
        this.app.notify();
      },
    });
  }

  /**
   * Sets whether the list shows transactions that staff have already checked. Empties the list, so the caller has to
   * reload it.
   */
  showResolved(showsResolved: boolean): void {
    this.reading.cancel("review");
    this.reading.cancel(AGAIN);
    this.readTimes.delete("review");
    this.lists = { ...this.lists, showsResolved, review: ShownList.none };
  }

  know(news: readonly RowNews[], place: number): void {
    this.lists = SquareLists.withNews(this.lists, news, place);
  }

  useDemo({ sales, items }: DemoSquareSales): void {
    const { showsResolved } = this.lists;
    const shown = <Row extends { readonly id: string }>(rows: readonly Row[]) =>
      ShownList.withPage(ShownList.none, { rows, next: null }, generation());
    this.lists = { showsResolved, sales: shown(sales), review: shown(showsResolved ? [] : items) };
    this.rights = { resolve: true, recover: true };
  }

  reset(): void {
    this.reading.cancelAll();
    this.lists = { ...SquareLists.none, showsResolved: this.lists.showsResolved };
    this.rights = NO_RIGHTS;
    this.notice = null;
    this.problem = null;
    this.readTimes.clear();
  }

  /** Loads one page. `before` is the `next` value of the previous page, or null for the first page. */
  private read(list: SquareTab, before: string | null): void {
    const access = squareAccess(this.app);
    if (!access) return;
    const resolved = list === "review" && this.lists.showsResolved;
    this.reading.cancel(AGAIN);
    this.loads += 1;
    this.reading.start(list, signal => this.readPage(access, { list, resolved, before, length: 0 }, signal), {
      done: page => {
        this.land(page, { isWhole: before === null, resolved });
        this.app.notify();
      },
      failed: error => {
        this.notice ??= describe(error);
        this.app.notify();
      },
    });
  }

  /**
   * Loads a page, but returns it only once the pointer has left the rows. Otherwise a row might move just before a
   * click.
   */
  private readPage(access: PlandrelAccess, request: PageRequest, signal: AbortSignal): Promise<ReadPage> {
    const read = async () => {
      const since = { began: generation(), time: clock.now() };
      return { ...(await readPage(access, request)), ...since };
    };
    return this.app.hand.whenAway(read, signal);
  }

  private land(page: ReadPage, { isWhole, resolved }: PageRead): void {
    const read = { ...page, isWhole, isComplete: false };
    this.lists = SquareLists.withRead(this.lists, read, page.next);
    if (page.list === "review") this.rights = page.rights;
    if (isWhole) {
      this.readTimes.set(page.list, page.time);
      this.problem = null;
    }
    this.landed(page.next === null && !resolved ? SquareLists.wholeRead(this.lists, page.list) : read);
  }
}

interface PageRead {
  /** True if the loaded rows replace the list. False if they are added at its end. */
  readonly isWhole: boolean;
  readonly resolved: boolean;
}

interface PageRequest {
  readonly list: SquareTab;
  readonly resolved: boolean;
  readonly before: string | null;
  /** Minimum number of rows. Further pages are loaded until there are enough. */
  readonly length: number;
}

type ListPage = (SquarePage<SquareSale> & { readonly list: "sales" }) | (ReviewPage & { readonly list: "review" });
/** Loaded page. `began` is the sequence number of its request. `time` is when the request was sent, in ms since 1970. */
type ReadPage = ListPage & { readonly began: number; readonly time: number };

async function readPage({ client, zoho }: PlandrelAccess, request: PageRequest): Promise<ListPage> {
  const { list, resolved } = request;
  return list === "sales"
    ? { list, ...(await readPages(before => readSquareSales(client, zoho.organizationID, before), request)) }
    : {
        list,
        ...(await readPages(before => readSquareReview(client, zoho.organizationID, { resolved, before }), request)),
      };
}
