import { preparingToMatch } from "../../core/cabinetList/catalog/practice";
import type { InventoryItem } from "../../core/catalog/inventoryItem";
import type { CatalogModel } from "../catalog/catalogModel";
import { inTurns } from "../http/inTurns";
import { SingleTask } from "../http/singleTask";

/** Prepares the catalog for matching pasted lists. Works in small steps, because doing it at once would freeze the app. */
export class ListPreparation {
  /** Catalog items that are prepared, or being prepared, for matching pasted lists. Null before `start` and after `stop`. */
  private items: readonly InventoryItem[] | null = null;
  private readonly preparing = new SingleTask();

  constructor(
    private readonly catalog: CatalogModel,
    private readonly onReady: () => void,
  ) {}

  get settled(): Promise<void> {
    return this.preparing.settled;
  }

  /**
   * Prepares the catalog for matching pasted lists. Until `stop` is called, prepares it again after each change of the
   * catalog.
   */
  start(): void {
    const items = this.catalog.listedItems;
    if (items === this.items) return;
    this.items = items;
    this.preparing.start(signal => inTurns(preparingToMatch(items), signal), {
      done: this.onReady,
      failed: error => console.error(error),
    });
  }

  /** Prepares the catalog again if it has changed. Called after every change in the app. */
  follow(): void {
    if (this.items) this.start();
  }

  stop(): void {
    this.items = null;
    this.preparing.cancel();
  }
}
