import type { AppModel } from "../../app/appModel";
import { quoteListState } from "../../app/cabinetList/listState";
import type { ListPaneRow, ListPaneState } from "../../core/cabinetList/review/listView";
import { catalogOf } from "../../core/catalog/catalog";
import type { InventoryItem } from "../../core/catalog/inventoryItem";
import { listIntents } from "../../main/cabinetList/listIntents";
import { listRequests } from "../../main/cabinetList/listRequests";
import { testModel } from "./models";

export const OPENING = "list:1";

/** Simulated user of "Paste a list", who sends intents and reads the state that the page gets. */
export class Listing {
  readonly send: ReturnType<typeof listIntents>;
  readonly ask: ReturnType<typeof listRequests>;

  constructor(readonly app: AppModel) {
    this.send = listIntents(app);
    this.ask = listRequests(app);
    app.quoteActions.showQuoteComposer();
    app.list.prepareToOpen();
  }

  /** Opens an empty quote, with these items as the catalog. */
  static against(items: readonly InventoryItem[]): Listing {
    const app = testModel();
    app.connection.useDemo();
    app.catalog.replace(catalogOf(items));
    return new Listing(app);
  }

  get pane(): ListPaneState {
    const { list } = quoteListState(this.app);
    if (!list) throw new Error("No list is under review.");
    return list;
  }

  /** Rows such as "Matched 2 B30_WS", or "(Not found 1)" if the row is left out. */
  get rows(): readonly string[] {
    return this.pane.rows.map(({ statusLabel, quantity, choice, included }) => {
      const row = `${statusLabel} ${quantity} ${choice?.sku ?? ""}`.trim();
      return included ? row : `(${row})`;
    });
  }

  row(index: number): ListPaneRow {
    const row = this.pane.rows[index];
    if (!row) throw new Error(`The list has no row ${index}.`);
    return row;
  }

  match(...lines: readonly string[]): this {
    const refusal = this.ask.matchList(lines.join("\n"), null, OPENING);
    if (refusal !== null) throw new Error(String(refusal));
    return this;
  }

  pick(index: number, itemID: string): void {
    this.send.chooseListItem(index, itemID, this.pane.revision);
  }

  type(index: number, quantity: string): void {
    this.send.setListQuantity(index, quantity, this.pane.revision);
  }

  leaveOut(index: number): void {
    this.send.setListIncluded(index, false, this.pane.revision);
  }

  add(): void {
    this.send.addList(null, OPENING);
  }

  /** Replaces the catalog, and waits until the list is matched again. */
  async replaceCatalog(items: readonly InventoryItem[]): Promise<void> {
    this.app.catalog.replace(catalogOf(items));
    this.app.notify();
    await this.app.list.preparation.settled;
  }
}
