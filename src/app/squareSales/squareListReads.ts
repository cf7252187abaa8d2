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
import { describe } from "../../core/values/errors";
import type { AppModel } from "../appModel";
import { Errands } from "../http/errands";
import { generation } from "../http/runtime";
import type { PlandrelAccess } from "../plandrel/serviceAccess";
import { squareAccess } from "./squareAccess";

const NO_RIGHTS: ReviewRights = { resolve: false, recover: false };

/** The sales that wait for a claim, and the review queue, as far as they have been read. */
export class SquareListReads {
  lists = SquareLists.none;
  /** What the person may do with the queue. */
  rights = NO_RIGHTS;
  /** Why the last read failed. */
  notice: string | null = null;
  private readonly reading = new Errands();

  constructor(
    private readonly app: Pick<AppModel, "notify" | "serviceAccess">,
    private readonly landed: (read: ListRead) => void,
  ) {}

  get isReading(): boolean {
    return this.reading.isUnderWay("sales") || this.reading.isUnderWay("review");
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

  /** The queue has to be read anew afterwards. */
  showResolved(showsResolved: boolean): void {
    this.reading.cancel("review");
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
  }

  /** The first page, or the one for which the page before has a `next`. */
  private read(list: SquareTab, before: string | null): void {
    const access = squareAccess(this.app);
    if (!access) return;
    const began = generation();
    const resolved = list === "review" && this.lists.showsResolved;
    this.reading.start(list, () => readPage(access, { list, resolved, before }), {
      done: page => {
        const read = { ...page, began, isWhole: before === null, isComplete: false };
        this.lists = SquareLists.withRead(this.lists, read, page.next);
        if (page.list === "review") this.rights = page.rights;
        this.landed(page.next === null && !resolved ? SquareLists.wholeRead(this.lists, list) : read);
        this.app.notify();
      },
      failed: error => {
        this.notice ??= describe(error);
        this.app.notify();
      },
    });
  }
}

interface PageWish {
  readonly list: SquareTab;
  readonly resolved: boolean;
  readonly before: string | null;
}

type ReadPage = (SquarePage<SquareSale> & { readonly list: "sales" }) | (ReviewPage & { readonly list: "review" });

async function readPage({ client, zoho }: PlandrelAccess, { list, ...wish }: PageWish): Promise<ReadPage> {
  return list === "sales"
    ? { list, ...(await readSquareSales(client, zoho.organizationID, wish.before)) }
    : { list, ...(await readSquareReview(client, zoho.organizationID, wish)) };
}
