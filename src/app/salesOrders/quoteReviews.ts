import type { SentFix } from "../../core/salesOrders/fixForm";
import { QuoteReview } from "../../core/salesOrders/quoteReview";
import { changeProgress } from "../../core/salesOrders/reviewTexts";
import {
  acknowledgement,
  type CheckedChange,
  checkedOverride,
  type SalesOrderChange,
} from "../../core/salesOrders/salesOrderChange";
import type { SalesOrderFix } from "../../core/salesOrders/salesOrderCheck";
import { changeSalesOrder, checkSalesOrder } from "../../core/salesOrders/salesOrderRoutes";
import type { SalesOrderView } from "../../core/salesOrders/salesOrderView";
import type { AppModel } from "../appModel";
import { Errands } from "../http/errands";
import type { PlandrelAccess } from "../plandrel/serviceAccess";
import { WritesOut } from "../plandrel/writesOut";
import { QuoteFixes } from "./quoteFixes";

const LEFT_BEHIND = "Waiting for the Plandrel to answer your last change…";

/** Each quote's checks, and what is done about them: one thing at a time. */
export class QuoteReviews {
  private readonly reviews = new Map<string, QuoteReview>();
  private readonly forms = new Map<string, QuoteFixes>();
  private readonly checks = new Errands();
  private readonly writes: WritesOut;
  private moments = 0;

  constructor(
    private readonly app: Pick<AppModel, "notify" | "payments" | "serviceAccess">,
    /** Something that was done about a quote has come to this. */
    private readonly answered: (review: QuoteReview) => void,
  ) {
    this.writes = new WritesOut(app);
  }

  /** Null in the demo, and while no sales order can be made. */
  get access(): PlandrelAccess | null {
    const { access, salesOrdersMessage } = this.app.serviceAccess;
    return salesOrdersMessage === null ? access : null;
  }

  of(quoteID: string): QuoteReview {
    const review = this.reviews.get(quoteID) ?? QuoteReview.new;
    const isLeftBehind = review.view !== null && this.writes.isOut(quoteID);
    return isLeftBehind ? { ...review, doing: review.doing ?? LEFT_BEHIND } : review;
  }

  /** What is typed about the quote. Null until it has been checked. */
  fixes(quoteID: string): QuoteFixes | null {
    return this.forms.get(quoteID) ?? null;
  }

  /** For each request as it begins, and for whatever ends one. */
  moment(): number {
    this.moments += 1;
    return this.moments;
  }

  check(quoteID: string): void {
    const { access } = this;
    if (!access || !this.begin(quoteID, "Checking the quote…")) return;
    const began = this.moment();
    const asked = { organizationID: access.zoho.organizationID, estimateID: quoteID };
    this.checks.start(quoteID, signal => checkSalesOrder(access.client, asked, signal), {
      done: view => this.land(quoteID, review => QuoteReview.withCheck(review, view, began)),
      failed: error => this.land(quoteID, review => QuoteReview.withFailure(review, error, began)),
    });
    this.app.notify();
  }

  /** A quote was checked that had been asked for by its number. */
  found(view: SalesOrderView, began: number): void {
    this.land(view.estimateID, review => QuoteReview.withFound(review, view, began));
  }

  /** Sends what is typed there, to the customer in Books or for this order alone. */
  save(quoteID: string, fix: SalesOrderFix): void {
    const fixes = this.fixes(quoteID);
    if (fixes) this.change(quoteID, () => fixes.checked(fix), { fix, typed: fixes.form });
  }

  acknowledge(quoteID: string, checkID: string, isOn: boolean): void {
    this.change(quoteID, view => acknowledgement(view, checkID, isOn));
  }

  override(quoteID: string, checkID: string, reason: string): void {
    this.change(quoteID, view => checkedOverride(view, checkID, reason));
  }

  submit(quoteID: string): void {
    if (!QuoteReview.canSubmit(this.of(quoteID))) return;
    this.change(quoteID, () => ({ change: { kind: "submit" }, problem: null }));
  }

  /** What was sent is still out. */
  reset(): void {
    this.checks.cancelAll();
    this.reviews.clear();
    for (const fixes of this.forms.values()) fixes.forget();
    this.forms.clear();
  }

  private change(quoteID: string, checked: (view: SalesOrderView) => CheckedChange, fix: SentFix | null = null): void {
    const { view, doing } = this.of(quoteID);
    const { access } = this;
    if (!access || !view || doing !== null) return;
    const { change, problem } = checked(view);
    if (change) this.send(access, view, change, fix);
    else if (problem !== null) this.fixes(quoteID)?.refuse(problem);
  }

  private send(access: PlandrelAccess, view: SalesOrderView, change: SalesOrderChange, fix: SentFix | null): void {
    const { estimateID: id } = view;
    if (!this.begin(id, changeProgress(view, change))) return;
    const now = () => this.moment();
    this.writes.send(id, isHere => this.write(access, view, change, isHere), {
      done: changed => this.answered(this.land(id, review => QuoteReview.withChange(review, changed, now()), fix)),
      failed: error => this.answered(this.land(id, review => QuoteReview.withFailure(review, error, now()))),
    });
    this.app.notify();
  }

  private async write(
    { client }: PlandrelAccess,
    view: SalesOrderView,
    change: SalesOrderChange,
    isHere: () => boolean,
  ): Promise<SalesOrderView> {
    try {
      return await changeSalesOrder(client, view, change, isHere);
    } finally {
      if (!isHere()) this.land(view.estimateID, review => QuoteReview.withLateChange(review, this.moment()));
    }
  }

  /** False while something else is under way for the quote. */
  private begin(quoteID: string, doing: string): boolean {
    const review = QuoteReview.begin(this.of(quoteID), doing);
    if (!review) return false;
    this.reviews.set(quoteID, review);
    this.fixes(quoteID)?.refuse(null);
    return true;
  }

  private land(quoteID: string, step: (review: QuoteReview) => QuoteReview, saved: SentFix | null = null): QuoteReview {
    const review = step(this.reviews.get(quoteID) ?? QuoteReview.new);
    this.reviews.set(quoteID, review);
    const { view } = review;
    const fixes = this.fixes(quoteID);
    if (fixes && view) fixes.renew(view, saved);
    else if (view) this.forms.set(quoteID, new QuoteFixes(view, () => this.app.notify()));
    this.app.notify();
    return review;
  }
}
