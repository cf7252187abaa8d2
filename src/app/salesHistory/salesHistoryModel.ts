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

/** Past checkouts, refunds and exchanges made by anyone in the organization, with a search filter. */
export class SalesHistoryModel {
  readonly list: ListSheet<SalesHistoryPage>;
  /** Search filter of the list. Closing the sheet doesn't clear it. */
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

  /** Error in the filter, such as an end date before the start date. Null if there is none. */
  get problem(): string | null {
    return SalesHistoryFilter.problem(this.filter);
  }

  search(filter: SalesHistoryFilter): void {
    this.filter = filter;
    this.list.refresh();
  }

  /** Closes the history and opens the sale's invoice or quote. */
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

  /**
   * Reloads the list if the user's access has changed, such as after a new sign-in. Called after every change in the
   * app.
   */
  follow(): void {
    this.list.follow();
  }

  lookAgain(): void {
    this.list.lookAgain();
  }

  /**
   * Unsaved work to name in the warning before quitting. Always empty, because the user can quickly set the filter
   * again.
   */
  readonly heldWork = [];

  putAside(): Comeback | null {
    const { filter } = this;
    const bring = () => {
      this.filter = filter;
      this.list.forget();
    };
    return SalesHistoryFilter.isEmpty(filter) ? null : { overPanel: false, bring };
  }

  /** Clears the list and its filter, before the app switches to another user, another organization or the demo. */
  reset(): void {
    this.filter = SalesHistoryFilter.everything;
    this.list.forget();
  }

  /** Checkouts and refunds that the user made in the demo. */
  private get demoSales(): readonly SalesHistoryEntry[] {
    const { checkouts, refunds } = this.app;
    return [...checkouts.demoCheckouts.map(entryOfCheckout), ...refunds.demoRefunds.map(entryOfRefund)];
  }
}
