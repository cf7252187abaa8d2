import { demoSalesHistory } from "../../core/salesHistory/demoSalesHistory";
import { entryOfCheckout, entryOfRefund } from "../../core/salesHistory/entryOfSale";
import type { SalesHistoryEntry } from "../../core/salesHistory/salesHistoryEntry";
import { SalesHistoryFilter } from "../../core/salesHistory/salesHistoryFilter";
import { readSalesHistory, type SalesHistoryPage } from "../../core/salesHistory/salesHistoryRoutes";
import { salesHistoryTarget } from "../../core/salesHistory/salesHistoryTexts";
import { withID } from "../../core/values/lists";
import type { AppModel } from "../appModel";
import type { Comeback } from "../feature";
import { clock } from "../http/runtime";
import { ListSheet } from "../shop/listSheet";

type SalesHistorySurroundings = Pick<
  AppModel,
  "checkouts" | "documents" | "notify" | "refunds" | "search" | "serviceAccess"
>;

/** Past checkouts, refunds and exchanges, whoever made them. */
export class SalesHistoryModel {
  readonly list: ListSheet<SalesHistoryPage>;
  /** It outlasts the sheet. */
  filter = SalesHistoryFilter.everything;

  constructor(private readonly app: SalesHistorySurroundings) {
    this.list = new ListSheet({
      readUnder: () => (this.problem === null ? app.serviceAccess.readUnder(app.serviceAccess.checkoutMessage) : null),
      read: async (shown, signal) => {
        const { access } = app.serviceAccess;
        if (!access) return demoSalesHistory(this.demoSales, this.filter, clock.now());
        return readSalesHistory(access.client, access.zoho.organizationID, this.filter, shown, signal);
      },
      notify: () => app.notify(),
    });
  }

  /** What is wrong with the filter. Nothing is read with it. */
  get problem(): string | null {
    return SalesHistoryFilter.problem(this.filter);
  }

  search(filter: SalesHistoryFilter): void {
    this.filter = filter;
    this.list.refresh();
  }

  /** Leaves the history for the sale's document. */
  open(id: string): void {
    const entry = withID(this.list.page?.rows ?? [], id);
    const target = entry && salesHistoryTarget(entry);
    if (!target) return;
    const { search, documents } = this.app;
    const { customerName: customer, currency } = entry;
    this.list.close();
    search.switchMode(target.kind);
    documents[target.kind].reveal(target.id, { number: target.number, customer, currency });
  }

  /** After every change of any model. */
  follow(): void {
    this.list.follow();
  }

  lookAgain(): void {
    this.list.lookAgain();
  }

  /** A filter is soon chosen again. */
  readonly heldWork = [];

  putAside(): Comeback | null {
    const { filter } = this;
    const bring = () => {
      this.filter = filter;
      this.list.forget();
    };
    return SalesHistoryFilter.isEmpty(filter) ? null : { overPanel: false, bring };
  }

  /** What one person has looked for is no other one's, and says nothing of the demo. */
  reset(): void {
    this.filter = SalesHistoryFilter.everything;
    this.list.forget();
  }

  /** What the person has sold and taken back in the demo. */
  private get demoSales(): readonly SalesHistoryEntry[] {
    const { checkouts, refunds } = this.app;
    return [...checkouts.demoCheckouts.map(entryOfCheckout), ...refunds.demoRefunds.map(entryOfRefund)];
  }
}
