import { preparingToMatch } from "../../core/cabinetList/catalog/practice";
import type { InventoryItem } from "../../core/catalog/inventoryItem";
import type { CatalogModel } from "../catalog/catalogModel";
import { inTurns } from "../http/inTurns";
import { SingleTask } from "../http/singleTask";

/** Gets the catalog ready for lists ahead of time. That takes too long for a turn, so it is done only while a list is near. */
export class ListPreparation {
  /** Those that are ready, or are getting so. */
  private items: readonly InventoryItem[] | null = null;
  private readonly preparing = new SingleTask();

  constructor(
    private readonly catalog: CatalogModel,
    private readonly onReady: () => void,
  ) {}

  get settled(): Promise<void> {
    return this.preparing.settled;
  }

  /** From now on, and again after each change of the catalog. */
  start(): void {
    const items = this.catalog.listedItems;
    if (items === this.items) return;
    this.items = items;
    this.preparing.start(signal => inTurns(preparingToMatch(items), signal), {
      done: this.onReady,
      failed: error => console.error(error),
    });
  }

  /** After any change of the app. */
  follow(): void {
    if (this.items) this.start();
  }

  stop(): void {
    this.items = null;
    this.preparing.cancel();
  }
}
