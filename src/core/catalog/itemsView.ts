import type { Choice } from "../controls/choice";
import type { NoResults, RecordReading, ResultRow, Results } from "../panel/resultsView";
import type { EditOffer } from "../records/editorView";
import type { CatalogAssemblyFilter } from "./catalogAssembly";
import type { CatalogCategoryFilter } from "./catalogCategory";
import type { StockBasis } from "./inventoryItem";

export interface ItemsPane extends Results<ItemRow, EmptyItems> {
  readonly category: CatalogCategoryFilter;
  readonly categoryOptions: readonly Choice<CatalogCategoryFilter>[];
  readonly assembly: CatalogAssemblyFilter;
  readonly assemblyOptions: readonly Choice<CatalogAssemblyFilter>[];
  /** Changes when the list of photos does. The page then requests its photos again. */
  readonly photoVersion: number;
  readonly detail: ItemDetail | null;
}

export interface ItemRow extends ResultRow {
  readonly composite: boolean;
  readonly sku: string;
  /** SKU by which the photo is found. Empty if the item has no SKU. */
  readonly photoSKU: string;
  readonly name: string;
  /** Quantity on the quote, such as "×2". Null if the item isn't on the quote. */
  readonly quantity: string | null;
  readonly inactive: boolean;
  readonly price: string;
  readonly type: string;
}

export interface EmptyItems extends NoResults {
  readonly showSync: boolean;
}

export interface ItemDetail extends RecordReading {
  readonly edit: EditOffer;
  readonly id: string;
  readonly composite: boolean;
  readonly type: string;
  readonly category: string;
  readonly inactive: boolean;
  readonly name: string;
  readonly sku: string;
  readonly skuEmpty: boolean;
  readonly price: string;
  readonly priceCaption: string;
  readonly availableLabel: string;
  readonly available: string;
  readonly availableCaption: string;
  readonly availableHelp: string | null;
  readonly basis: StockBasis;
  readonly stockMessages: readonly string[];
  /** Null unless the item is composite. */
  readonly components: ComponentInventory | null;
  readonly description: string;
  readonly descriptionEmpty: boolean;
  readonly locations: {
    readonly basis: string;
    readonly rows: readonly { readonly id: string; readonly name: string; readonly available: string }[];
  } | null;
}

export interface ComponentInventory {
  readonly basis: string;
  readonly rows: readonly ComponentRow[];
  readonly notes: readonly { readonly warning: boolean; readonly text: string }[];
  /** Text shown instead of the table of parts, if the parts of the composite item aren't known. */
  readonly message: string | null;
}

export interface ComponentRow {
  readonly id: string;
  readonly name: string;
  readonly sku: string;
  readonly per: string;
  readonly error: string | null;
  readonly available: string;
  readonly unit: string;
}

export interface ItemsIntents {
  selectItem(id: string): void;
  setCatalogCategory(category: CatalogCategoryFilter): void;
  setCatalogAssembly(assembly: CatalogAssemblyFilter): void;
  setStockBasis(basis: StockBasis): void;
  copySKU(): void;
  copyDescription(): void;
  copyAll(): void;
}
