/*
 * Turns the page's actions on the catalog into calls on the items model and changes of the
 * preferences. The category, assembly and stock basis are stored only if they are among the known
 * values, so an unknown one leaves the preference as it was. Selecting and copying go straight to
 * the items model.
 */
import type { AppModel } from "../../app/appModel";
import type { IntentTable } from "../../core/bridge/intents";
import { CatalogAssemblyFilter } from "../../core/catalog/catalogAssembly";
import { CatalogCategoryFilter } from "../../core/catalog/catalogCategory";
import { StockBasis } from "../../core/catalog/inventoryItem";
import type { ItemsIntents } from "../../core/catalog/itemsView";
import { isOneOf } from "../../core/values/equal";

export function itemsIntents({ items, preferences }: AppModel): IntentTable<ItemsIntents> {
  return {
    selectItem: id => items.selectByID(id),
    setCatalogCategory: category => {
      if (CatalogCategoryFilter.isFilter(category)) preferences.change({ catalogCategory: category });
    },
    setCatalogAssembly: assembly => {
      if (CatalogAssemblyFilter.isFilter(assembly)) preferences.change({ catalogAssembly: assembly });
    },
    setStockBasis: basis => {
      if (isOneOf(StockBasis.allCases, basis)) preferences.change({ basis });
    },
    copySKU: () => items.copyIdentifier(),
    copyDescription: () => items.copySelection(),
    copyAll: () => items.copyAll(),
  };
}
