import { quoteOwed } from "../../core/owed/quoteOwed";
import { ClaimDocument, claimDocument } from "../../core/squareSales/claim/claimDocument";
import { type ClaimTarget, claimInZoho, isSameTarget } from "../../core/squareSales/claim/claimTarget";
import { DemoSquareSales } from "../../core/squareSales/demoSquareSales";
import { type HoldEnd, SALES_ORDER_UNCONFIRMED } from "../../core/squareSales/hold/holdEnd";
import { type ActionForm, actionHold, claimHold, holdProblem } from "../../core/squareSales/hold/newHold";
import { SquareHold } from "../../core/squareSales/hold/squareHold";
import type { SquareRequest } from "../../core/squareSales/hold/squareRequest";
import type { ReviewAction } from "../../core/squareSales/review/reviewAction";
import { ReviewItem } from "../../core/squareSales/review/reviewItem";
import type { SquareHealth } from "../../core/squareSales/sale/squareHealth";
import { SquareSale } from "../../core/squareSales/sale/squareSale";
import { ShownList } from "../../core/squareSales/shownList";
import { reviewFormPlace, type SquareTab } from "../../core/squareSales/squareSalesView";
import { withID } from "../../core/values/lists";
import type { AppModel } from "../appModel";
import { clock } from "../http/runtime";
import { HeldOperations } from "./heldOperations";
import { SquareHealthWatch } from "./squareHealthWatch";
import type { SquareHoldStore } from "./squareHoldStore";
import { SquareListReads } from "./squareListReads";

type SquareSalesSurroundings = Pick<
  AppModel,
  | "connection"
  | "documents"
  | "hand"
  | "knownClaims"
  | "notify"
  | "outdatedQuotes"
  | "payments"
  | "quoteRequests"
  | "refunds"
  | "refusals"
  | "serviceAccess"
  | "shownDocument"
  | "shownQuote"
  | "toast"
  | "unsent"
  | "zohoChanges"
>;

interface SettledItem {
  readonly item: ReviewItem;
  readonly place: number;
  readonly text: string;
}

/** Sales that were rung up on Square Register, claimed for their documents in Books, and what the import couldn't place. */
export class SquareSalesModel {
  isOpen = false;
  tab: SquareTab = "sales";
  /** The document for which a sale is being claimed. */
  claimFor: ClaimDocument | null = null;
  readonly reads: SquareListReads;
  readonly held: HeldOperations;
  private readonly healthWatch: SquareHealthWatch;
  /** The claims that were sent while the choice of a sale is open. The first that is done closes it. */
  private readonly claimsOfChoice = new Set<SquareRequest | null>();
  private demo: DemoSquareSales | null = null;
  private readonly unconfirmedCheckouts = new Set<string>();
  /** Review items that were settled here, with what came of them. They keep their places while somebody is at the list. */
  private readonly settled = new Map<string, SettledItem>();
  private readUnder: string | null = null;

  constructor(
    private readonly app: SquareSalesSurroundings,
    store: SquareHoldStore,
  ) {
    this.held = new HeldOperations(app, store, {
      isOffered: ({ key, action }) => action === null || this.offered(key, action) !== null,
      told: hold => this.leadBackTo(hold),
    });
    this.reads = new SquareListReads(app, read => this.held.listRead(read));
    this.healthWatch = new SquareHealthWatch(app);
  }

  get health(): SquareHealth | null {
    return this.demo ? DemoSquareSales.health(this.demo, clock.now()) : this.healthWatch.latest;
  }

  /** The queue as somebody works through it. */
  get reviewItems(): readonly ReviewItem[] {
    const items = [...this.reads.lists.review.rows];
    for (const { item, place } of [...this.settled.values()].toSorted((left, right) => left.place - right.place)) {
      if (!withID(items, item.id)) items.splice(place, 0, item);
    }
    return items;
  }

  /** Null for an item that waits for somebody. */
  outcome(itemID: string): string | null {
    const isOpen = withID(this.reads.lists.review.rows, itemID) !== null;
    return isOpen ? null : (this.settled.get(itemID)?.text ?? null);
  }

  /** Those that can be claimed for the document, and those that are being claimed for it. */
  get claimableSales(): readonly SquareSale[] {
    const { claimFor, claimedSales } = this;
    if (!claimFor) return [];
    const { rows } = this.reads.lists.sales;
    const sales = rows.filter(sale => SquareSale.isOpen(sale) || claimedSales.includes(sale));
    return ClaimDocument.inOrder(claimFor, sales).filter(({ id }) => !this.isHeldForAnother(id));
  }

  /** Those that may be the document's payment by now, whoever claims them. */
  get claimedSales(): readonly SquareSale[] {
    const { claimFor } = this;
    if (!claimFor) return [];
    return this.reads.lists.sales.rows.filter(({ id, claim }) => {
      const hold = this.held.find(id);
      return (claim && isSameTarget(claim.target, claimFor)) || (hold && SquareHold.mayPay(hold, claimFor));
    });
  }

  /** What is held, or was said, of sales and items that aren't in sight. By their IDs, with their names. */
  get unlisted(): ReadonlyMap<string, string> {
    const { held, claimFor, reads, tab } = this;
    const { sales, review } = reads.lists;
    const inSight = claimFor ? [...this.claimableSales, ...this.claimableItems] : reads.lists[tab].rows;
    const areRead = ShownList.isRead(sales) && ShownList.isRead(review);
    return new Map(
      [...held.names].filter(([key]) => {
        if (withID(inSight, key)) return false;
        if (held.notice(key, claimFor) !== null) return true;
        const isListed = withID(sales.rows, key) !== null || withID(review.rows, key) !== null;
        return areRead && !isListed && !this.isHeldForAnother(key);
      }),
    );
  }

  /** Items of the review queue whose sale can be claimed for the document. */
  get claimableItems(): readonly ReviewItem[] {
    if (!this.claimFor) return [];
    return this.reads.lists.review.rows.filter(item => this.allows(item, "claim") && !this.isHeldForAnother(item.id));
  }

  allows(item: ReviewItem, action: ReviewAction): boolean {
    return ReviewItem.allows(item, action, this.reads.rights);
  }

  /** The service closes this checkout only once the person says that it has no sales order. */
  needsConfirmation(itemID: string): boolean {
    return this.unconfirmedCheckouts.has(itemID);
  }

  open(tab: SquareTab): void {
    this.tab = tab;
    this.isOpen = true;
    this.refresh();
  }

  close(): void {
    this.closeClaim();
    this.isOpen = false;
    this.app.notify();
  }

  showTab(tab: SquareTab): void {
    this.settled.clear();
    this.tab = tab;
    this.app.notify();
  }

  /** For the document that the panel shows. */
  openClaim(): void {
    const { serviceAccess, toast } = this.app;
    const document = this.documentInSight;
    const message = serviceAccess.squareSalesMessage;
    if (!document) {
      toast.show("Open an invoice or quote with a Books customer to claim a Square sale for it.");
    } else if (message !== null) {
      toast.show(message);
    } else {
      this.choose(document);
      if (this.reads.lists.showsResolved) this.reads.showResolved(false);
      this.refresh();
    }
  }

  closeClaim(): void {
    const isUnread = (key: string) => this.app.refusals.isUnread(refusalOf(key));
    if (this.isOpen || this.claimFor) this.held.wasRead(this.claimFor, isUnread);
    this.choose(null);
    this.app.notify();
  }

  /** For whoever wants to see the lists as they are by now. */
  refresh(): void {
    this.settled.clear();
    this.readAnew();
  }

  /** Reads the lists anew, and asks about what is held. */
  private readAnew(): void {
    if (this.app.connection.isDemo) {
      this.demo ??= DemoSquareSales.begin();
      this.reads.useDemo(this.demo);
    } else {
      this.reads.refresh();
      this.healthWatch.read();
      if (this.claimFor) this.readAgain(this.claimFor);
      this.held.ask(this.asked);
    }
    this.app.notify();
  }

  more(list: SquareTab): void {
    this.reads.more(list);
    this.app.notify();
  }

  toggleResolved(): void {
    this.reads.showResolved(!this.reads.lists.showsResolved);
    this.refresh();
  }

  claim(paymentID: string): void {
    const { claimFor } = this;
    const sale = withID(this.claimableSales, paymentID);
    if (claimFor && sale && SquareSale.isOpen(sale)) this.send(claimHold(sale, claimFor, clock.now()));
  }

  act(itemID: string, form: ActionForm): void {
    const item = this.offered(itemID, form.action);
    if (item) this.send(actionHold(item, form, this.claimFor, clock.now()));
  }

  /** Sends once more what the service never got. */
  retry(key: string): void {
    const [hold, { claimFor }] = [this.held.find(key), this];
    if (hold && this.isHeldForAnother(key)) return;
    if (hold && SquareHold.isClaim(hold)) this.claimsOfChoice.add(hold.request);
    if (hold) this.held.resend(SquareHold.resent(hold, claimFor?.owed), this.landed);
    this.app.notify();
  }

  /** Lets go of something whose outcome the person has looked up. */
  letGo(key: string): void {
    this.held.clear(key);
    this.app.notify();
  }

  /** The panel is on the screen. */
  shown(): void {
    this.healthWatch.shown();
  }

  hidden(): void {
    this.healthWatch.hidden();
  }

  /** What is held keeps people from asking for a quote's money, so it is followed wherever they are. */
  followHeld(): void {
    this.held.ask(this.asked, true);
  }

  lookAgain(): void {
    this.held.ask(this.asked);
    if (this.isOpen || this.claimFor) this.reads.lookAgain();
  }

  /** After every change of any model. Once the account has been read, all that waited for it is read too. */
  follow(): void {
    const { serviceAccess } = this.app;
    const latest = this.claimFor && this.documentInSight;
    const isSame = latest?.kind === this.claimFor?.kind && latest?.id === this.claimFor?.id;
    // It may have been paid meanwhile. The sales that settle it come first.
    if (isSame && !this.app.hand.isAtRow) this.claimFor = latest;
    const readUnder = serviceAccess.readUnder(serviceAccess.squareAccessMessage);
    if (readUnder === this.readUnder) return;
    this.readUnder = readUnder;
    if (readUnder === null) return;
    if (this.isOpen || this.claimFor) this.refresh();
    else this.healthWatch.read();
  }

  /** The sheet stays open, and shows what there is of the next organization. */
  reset(): void {
    this.choose(null);
    this.demo = null;
    this.unconfirmedCheckouts.clear();
    this.settled.clear();
    this.reads.reset();
    this.held.reset();
    this.healthWatch.reset();
  }

  /** A sale can be claimed for it. */
  private get documentInSight(): ClaimDocument | null {
    const { connection, quoteRequests, shownDocument, shownQuote } = this.app;
    const left = shownQuote && quoteOwed(shownQuote, quoteRequests.moneyOf(shownQuote.id)).left;
    return claimDocument(shownDocument, connection.isDemo, left);
  }

  private leadBackTo(told: SquareHold): void {
    const { key, action } = told;
    const text = () => {
      const hold = this.held.find(key);
      const said = this.held.notice(key, null) ?? (hold && SquareHold.text(hold));
      return said && `${SquareHold.name(told)}: ${said}`;
    };
    const isInSight = () => this.isOpen || (this.claimFor !== null && !this.isHeldForAnother(key));
    const target = action ? null : SquareHold.target(told);
    const open = () => {
      const hold = this.held.find(key);
      const isInQueue = action !== null || (hold !== null && SquareHold.hasStopped(hold));
      if (target && !isInQueue) this.app.refusals.goTo(target.kind === "invoice" ? "invoices" : "quotes", target.id);
      if (target && !isInQueue && this.documentInSight?.id === target.id) this.openClaim();
      else this.open(isInQueue ? "review" : "sales");
    };
    this.app.refusals.add({ key: refusalOf(key), text, place: { isInSight, open } });
  }

  private choose(document: ClaimDocument | null): void {
    this.claimFor = document;
    this.claimsOfChoice.clear();
  }

  /** An open item with which the person may do that. */
  private offered(itemID: string, action: ReviewAction): ReviewItem | null {
    const item = withID(this.reads.lists.review.rows, itemID);
    return item && this.allows(item, action) ? item : null;
  }

  /** To try it again here would claim its sale for the other document. */
  isHeldForAnother(key: string): boolean {
    const hold = this.held.find(key);
    return hold !== null && this.claimFor !== null && SquareHold.isForAnother(hold, this.claimFor);
  }

  private send(hold: SquareHold): void {
    const problem = holdProblem(hold);
    if (problem !== null) this.held.say(hold, problem);
    else if (this.demo) this.playDemo(this.demo, hold);
    else {
      if (SquareHold.isClaim(hold)) this.claimsOfChoice.add(hold.request);
      this.held.send(hold, this.landed);
    }
    this.app.notify();
  }

  private playDemo(demo: DemoSquareSales, hold: SquareHold): void {
    const { key, action, request } = hold;
    const target = request?.target;
    const step = action ? DemoSquareSales.act(demo, key, action) : target && DemoSquareSales.claim(demo, key, target);
    if (!step) return;
    this.settle(key, step.toast);
    this.demo = step.demo;
    this.reads.useDemo(step.demo);
    this.app.toast.show(step.toast);
    this.app.unsent.keep(reviewFormPlace(key), "");
    if (SquareHold.isClaim(hold)) this.choose(null);
  }

  private readonly asked = (hold: SquareHold, end: HoldEnd, place: number): void => {
    this.learn(hold, end, place);
    const isNewDoubt = end.next === "uncertain" && hold.state !== "uncertain";
    if (isNewDoubt || end.code === "expected_mismatch") this.reads.refresh();
  };

  private readonly landed = (hold: SquareHold, end: HoldEnd, place: number): void => {
    if (end.toast !== null) this.settle(hold.key, end.toast);
    this.learn(hold, end, place);
    if (end.next !== "unsent") this.readAnew(); // Or its row may go, which somebody is about to press again.
  };

  private settle(itemID: string, text: string): void {
    const items = this.reviewItems;
    const place = items.findIndex(({ id }) => id === itemID);
    const item = items[place];
    if (item) this.settled.set(itemID, { item, place, text });
  }

  private learn(hold: SquareHold, { rows, toast, code }: HoldEnd, place: number): void {
    this.reads.know(rows, place);
    if (toast !== null && this.claimsOfChoice.has(hold.request)) this.choose(null);
    if (toast !== null) {
      if (this.isOpen || this.claimFor) this.app.toast.show(toast);
      else this.app.toast.tell(toast);
      this.app.unsent.keep(reviewFormPlace(hold.key), "");
    }
    if (code === SALES_ORDER_UNCONFIRMED) this.unconfirmedCheckouts.add(hold.key);
    const target = SquareHold.target(hold);
    if (toast !== null) this.app.knownClaims.ended(SquareHold.sale(hold));
    if (target?.kind === "quote" && toast !== null) this.app.outdatedQuotes.mayNotFit(target.id);
    if (target?.kind === "invoice" && toast !== null) this.app.refunds.paidOtherwise([target.id]);
    if (target && toast !== null) {
      this.held.paid(target);
      this.app.zohoChanges.tell(claimInZoho(target));
    } else if (target) this.readAgain(target); // Its payment may be there by now, or somebody else's.
  }

  /** The document, if that is in sight. */
  private readAgain({ kind, id }: ClaimTarget): void {
    const documents = this.app.documents[kind === "invoice" ? "invoices" : "quotes"];
    if (id === documents.selectedID) documents.refreshSelected();
  }
}

const refusalOf = (key: string) => `Square ${key}`;
