import type { CompositeListing } from "../../core/catalog/catalogReads";
import type {
  CatalogField,
  InventoryItem,
  ItemComponent,
  ItemLocation,
  StockValues,
} from "../../core/catalog/inventoryItem";
import { forEachInSteps, type Steps } from "../../core/http/steps";
import { describe, isCancellation, TessanError } from "../../core/values/errors";
import { objectValue } from "../../core/values/json";
import {
  isDecimal,
  isFlag,
  isText,
  isTime,
  listOf,
  orMissing,
  orNull,
  recordOf,
  type Shape,
} from "../../core/values/shape";
import type { ZohoRegion } from "../../core/zoho/region";
import { inTurns } from "../http/inTurns";
import type { FileStorage } from "../storage/persistence";
import { type ListAge, savedAge } from "../zoho/listSync";

export const CATALOG_FILE = "catalog-v1.jsonl";
const ITEMS_ON_A_LINE = 250;

export interface CatalogSnapshot extends ListAge, CompositeListing {
  readonly organizationID: string;
  readonly region: ZohoRegion;
  /** Items in the order in which Zoho lists them. */
  readonly items: readonly InventoryItem[];
  /** Items sorted for the search, so that the next start doesn't have to sort them. */
  readonly searchOrder: readonly InventoryItem[];
}

type SavedRow = readonly [place: number, item: InventoryItem];

const isFigure = orNull(isDecimal);

const isStock = recordOf<StockValues>({
  physicalAvailable: isFigure,
  accountingAvailable: isFigure,
  physicalOnHand: isFigure,
  accountingOnHand: isFigure,
});

const isComponent = recordOf<ItemComponent>({
  id: isText,
  item: (value): value is InventoryItem => isItem(value),
  quantity: isFigure,
  stockError: orNull(isText),
});

const isItem: Shape<InventoryItem> = recordOf<InventoryItem>({
  id: isText,
  name: isText,
  sku: isText,
  invoiceDescription: isText,
  rate: isFigure,
  unit: isText,
  status: isText,
  kind: (value): value is InventoryItem["kind"] => value === "regular" || value === "composite",
  comboType: isText,
  tracksInventory: orNull(isFlag),
  stock: isStock,
  locations: listOf(recordOf<ItemLocation>({ id: isText, name: isText, stock: isStock })),
  components: orNull(listOf(isComponent)),
  fetchedAt: isTime,
  isDetail: isFlag,
  catalogFields: orMissing(listOf((value): value is CatalogField => isText(value))),
  stockReadAt: orMissing(recordOf<NonNullable<InventoryItem["stockReadAt"]>>({ physical: isTime, accounting: isTime })),
});

/** Saves the synced catalog as many lines of JSON. Parsing a single large text would freeze the app for seconds. */
export class CatalogStore {
  private lastSave: Promise<unknown> = Promise.resolve();

  constructor(private readonly storage: FileStorage) {}

  /**
   * Null if no catalog is saved for this organization, or if the file is damaged. The next sync downloads the catalog
   * again.
   */
  async load(organizationID: string, region: ZohoRegion, signal?: AbortSignal): Promise<CatalogSnapshot | null> {
    const [first, ...lines] = (await this.storage.readLines(CATALOG_FILE, signal)) ?? [];
    const head = objectValue(first) ?? {};
    const age = savedAge(head);
    if (head.organizationID !== organizationID || head.region !== region || !age) return null;
    const rows = await inTurns(readingRows(lines, head.count), signal);
    const [includesComposite, marksComposite] = [head.includesComposite === true, head.marksComposite === true];
    return rows && { organizationID, region, ...rows, ...age, includesComposite, marksComposite };
  }

  /** Saves the catalog once earlier saves have finished. If `signal` aborts, the previously saved file is kept. */
  save(snapshot: CatalogSnapshot, signal?: AbortSignal): Promise<void> {
    const saved = this.lastSave.then(() => this.write(snapshot, signal));
    this.lastSave = saved.catch(() => null);
    return saved;
  }

  clear(): void {
    try {
      this.storage.removeAll(CATALOG_FILE);
    } catch (error) {
      throw TessanError.message(`The saved catalog could not be removed from this computer. ${describe(error)}`);
    }
  }

  private async write(snapshot: CatalogSnapshot, signal?: AbortSignal): Promise<void> {
    const { items, searchOrder, ...head } = snapshot;
    const places = new Map<InventoryItem, number>();
    function* lines() {
      yield { ...head, count: items.length };
      for (let first = 0; first < searchOrder.length; first += ITEMS_ON_A_LINE) {
        yield searchOrder.slice(first, first + ITEMS_ON_A_LINE).map(item => [places.get(item), item]);
      }
    }
    try {
      await inTurns(
        forEachInSteps(items, item => places.set(item, places.size)),
        signal,
      );
      await this.storage.writeLines(CATALOG_FILE, lines(), signal);
    } catch (error) {
      if (isCancellation(error)) throw error;
      throw TessanError.message(`The catalog is in use, but could not be saved on this computer. ${describe(error)}`);
    }
  }
}

/**
 * Reads the items from the lines of the saved catalog. Returns null if the file is damaged, for example if two items
 * have the same position.
 */
function* readingRows(
  lines: readonly unknown[],
  count: unknown,
): Steps<Pick<CatalogSnapshot, "items" | "searchOrder"> | null> {
  if (!lines.every(Array.isArray) || lines.reduce((sum, line) => sum + line.length, 0) !== count) return null;
  const items = new Array<InventoryItem | null>(count).fill(null);
  const searchOrder: InventoryItem[] = [];
  for (const line of lines) {
    for (const row of line) {
      if (!isRow(row) || items[row[0]] !== null) return null;
      const [place, saved] = row;
      const item = saved.rate?.isZero() ? { ...saved, rate: null } : saved; // Older versions saved a missing price as 0.
      items[place] = item;
      searchOrder.push(item);
    }
    yield;
  }
  return { items: items as InventoryItem[], searchOrder };
}

function isRow(row: unknown): row is SavedRow {
  return Array.isArray(row) && typeof row[0] === "number" && isItem(row[1]);
}
