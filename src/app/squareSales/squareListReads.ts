import type { DemoSquareSales } from "../../core/squareSales/demoSquareSales";
import type { ListRead } from "../../core/squareSales/heldAfter";
import type { RowNews } from "../../core/squareSales/holdEnd";
import type { ReviewRights } from "../../core/squareSales/reviewItem";
import { ShownList } from "../../core/squareSales/shownList";
import { SquareLists } from "../../core/squareSales/squareLists";
import {
  type ReviewPage,
  readSquareReview,
  readSquareSales,
  type SquarePage,
} from "../../core/squareSales/squareRoutes";
import type { SquareSale } from "../../core/squareSales/squareSale";
import type { SquareTab } from "../../core/squareSales/squareSalesView";
import { deepEqual } from "../../core/values/equal";
import { describe } from "../../core/values/errors";
import type { AppModel } from "../appModel";
import { Errands } from "../http/errands";
import { clock, generation } from "../http/runtime";
import type { PlandrelAccess } from "../plandrel/serviceAccess";
import { squareAccess } from "./squareAccess";

const NO_RIGHTS: ReviewRights = { resolve: false, recover: false };
/** Both lists, while nobody waits for them. */
const AGAIN = "again";

/** The sales that wait for a claim, and the review queue, as far as they have been read. */
export class SquareListReads {
  lists = SquareLists.none;
  /** What the person may do with the queue. */
  rights = NO_RIGHTS;
  /** Why the last read failed. */
  notice: string | null = null;
  /** As those of `ListSheet`. */
  problem: string | null = null;
  changes = 0;
  private readonly readTimes = new Map<SquareTab, number>();
  private readonly reading = new Errands();

  constructor(
    private readonly app: Pick<AppModel, "notify" | "serviceAccess">,
    private readonly landed: (read: ListRead) => void,
  ) {}

  get isReading(): boolean {
    return this.reading.isUnderWay("sales") || this.reading.isUnderWay("review");
  }

  /** The time of the older one. */
  get readAt(): number | null {
    const { readTimes } = this;
    return readTimes.size === 2 ? Math.min(...readTimes.values()) : null;
  }

  /** Reads both anew. What is shown stays until then. */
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

  /** Reads as much of both anew as is shown, for whoever has them in sight. */
  lookAgain(): void {
    const access = squareAccess(this.app);
    if (!access || this.isReading || this.reading.isUnderWay(AGAIN)) return;
    const [began, time] = [generation(), clock.now()];
    const { sales, review, showsResolved: resolved } = this.lists;
    const wishes: readonly PageWish[] = [
      { list: "sales", resolved: false, before: null, length: sales.rows.length },
      { list: "review", resolved, before: null, length: review.rows.length },
    ];
    this.reading.start(AGAIN, () => Promise.all(wishes.map(wish => readPage(access, wish))), {
      done: pages => {
        this.showAnew(() => {
          this.notice = null;
          for (const page of pages) this.land(page, { began, time, isWhole: true, resolved });
        });
      },
      failed: error => {
        if (this.readAt === null) this.notice ??= describe(error);
        else this.problem = describe(error);
        this.app.notify();
      },
    });
  }

  /** The queue has to be read anew afterwards. */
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

  /** The first page, or the one for which the page before has a `next`. */
  private read(list: SquareTab, before: string | null): void {
    const access = squareAccess(this.app);
    if (!access) return;
    const [began, time] = [generation(), clock.now()];
    const resolved = list === "review" && this.lists.showsResolved;
    this.reading.cancel(AGAIN);
    this.reading.start(list, () => readPage(access, { list, resolved, before, length: 0 }), {
      done: page => {
        const land = () => this.land(page, { began, time, isWhole: before === null, resolved });
        if (before === null && this.readTimes.has(list)) this.showAnew(land);
        else {
          land(); // Where nothing was yet.
          this.app.notify();
        }
      },
      failed: error => this.showAnew(() => (this.notice ??= describe(error))),
    });
  }

  /** An answer may move the rows that somebody is about to press. */
  private showAnew(land: () => void): void {
    const shown = () => [this.lists.sales.rows, this.lists.review.rows, this.notice];
    const before = shown();
    land();
    if (!deepEqual(before, shown())) this.changes += 1;
    this.app.notify();
  }

  private land(page: ReadPage, { began, time, isWhole, resolved }: PageRead): void {
    const read = { ...page, began, isWhole, isComplete: false };
    this.lists = SquareLists.withRead(this.lists, read, page.next);
    if (page.list === "review") this.rights = page.rights;
    if (isWhole) {
      this.readTimes.set(page.list, time);
      this.problem = null;
    }
    this.landed(page.next === null && !resolved ? SquareLists.wholeRead(this.lists, page.list) : read);
  }
}

interface PageRead {
  readonly began: number;
  readonly time: number;
  /** It begins the list anew. */
  readonly isWhole: boolean;
  readonly resolved: boolean;
}

interface PageWish {
  readonly list: SquareTab;
  readonly resolved: boolean;
  readonly before: string | null;
  /** Pages are read until there are so many rows. */
  readonly length: number;
}

type ReadPage = (SquarePage<SquareSale> & { readonly list: "sales" }) | (ReviewPage & { readonly list: "review" });

async function readPage({ client, zoho }: PlandrelAccess, wish: PageWish): Promise<ReadPage> {
  const { list, resolved } = wish;
  return list === "sales"
    ? { list, ...(await readAsFar(before => readSquareSales(client, zoho.organizationID, before), wish)) }
    : {
        list,
        ...(await readAsFar(before => readSquareReview(client, zoho.organizationID, { resolved, before }), wish)),
      };
}

async function readAsFar<Page extends SquarePage<unknown>>(
  read: (before: string | null) => Promise<Page>,
  { before, length }: PageWish,
): Promise<Page> {
  let page = await read(before);
  while (page.next !== null && page.rows.length < length) {
    const more = await read(page.next);
    page = { ...more, rows: [...page.rows, ...more.rows] };
  }
  return page;
}
