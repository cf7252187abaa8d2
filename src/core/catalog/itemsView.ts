import type { SymbolName } from "../bridge/symbols";
import type { Choice } from "../controls/choice";
import type { CatalogAssemblyFilter } from "./catalogAssembly";
import type { CatalogCategoryFilter } from "./catalogCategory";
import type { StockBasis } from "./models";

export interface ItemsPane {
  readonly header: string;
  readonly category: CatalogCategoryFilter;
  readonly categoryOptions: readonly Choice<CatalogCategoryFilter>[];
  readonly assembly: CatalogAssemblyFilter;
  readonly assemblyOptions: readonly Choice<CatalogAssemblyFilter>[];
  readonly rows: readonly ItemRow[];
  /** When it changes, the page asks for its photos again. */
  readonly photoVersion: number;
  /** Stands in for the rows while there are none. */
  readonly empty: EmptyItems | null;
  readonly footer: string;
  readonly syncDisabled: boolean;
  readonly detail: ItemDetail | null;
}

export interface ItemRow {
  readonly id: string;
  readonly composite: boolean;
  readonly sku: string;
  /** Empty for an item without a SKU. */
  readonly photoSKU: string;
  readonly name: string;
  readonly inactive: boolean;
  readonly price: string;
  readonly type: string;
  readonly selected: boolean;
  /** What assistive technology reads. */
  readonly accessibility: string;
}

export interface EmptyItems {
  readonly symbol: SymbolName;
  readonly title: string;
  readonly message: string | null;
  readonly showSync: boolean;
  /** A filter may be hiding what is searched for. */
  readonly showAllItems: boolean;
}

export interface ItemDetail {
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
  /** Null for what has none. */
  readonly components: ComponentInventory | null;
  readonly description: string;
  readonly descriptionEmpty: boolean;
  readonly locations: {
    readonly basis: string;
    readonly rows: readonly { readonly id: string; readonly name: string; readonly available: string }[];
  } | null;
  readonly zohoDisabled: boolean;
  readonly refreshing: boolean;
  readonly refreshDisabled: boolean;
  readonly detailError: string | null;
  readonly freshness: string;
}

export interface ComponentInventory {
  readonly basis: string;
  readonly rows: readonly ComponentRow[];
  readonly notes: readonly { readonly warning: boolean; readonly text: string }[];
  /** Said in place of the rows while they aren't known. */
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
  /** Takes both filters away. */
  showAllItems(): void;
  setStockBasis(basis: StockBasis): void;
  copySKU(): void;
  copyDescription(): void;
  copyAll(): void;
  syncCatalog(): void;
}
