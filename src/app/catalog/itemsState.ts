/*
 * Turns the app's models into plain data for the Items pane: the list, its messages and the detail
 * of the selected item. itemsPane() is the entry point and builds rows, empty state and detail
 * from one reading of the models. Nothing here changes a model, so the pane can be built again
 * after any change. Unknown stock stays null until it is formatted, when it becomes a dash, and
 * the notes that explain the dash are chosen from the same null.
 */
import { CatalogAssemblyFilter } from "../../core/catalog/catalogAssembly";
import { CatalogCategory, CatalogCategoryFilter } from "../../core/catalog/catalogCategory";
import {
  type InventoryItem,
  type ItemComponent,
  itemAvailable,
  itemIsActive,
  itemTypeLabel,
  partsByTracking,
  StockBasis,
  stockAvailable,
  stockReadAt,
} from "../../core/catalog/inventoryItem";
import type {
  ComponentInventory,
  ComponentRow,
  EmptyItems,
  ItemDetail,
  ItemRow,
  ItemsPane,
} from "../../core/catalog/itemsView";
import { LineStock } from "../../core/catalog/lineStock";
import { QuoteStockCatalog } from "../../core/catalog/stockCatalog";
import { choices } from "../../core/controls/choice";
import type { FilteredOut } from "../../core/panel/resultsView";
import { Draft } from "../../core/quote/quoteDraft";
import type { Decimal } from "../../core/values/decimal";
import { Format } from "../../core/values/format";
import { joinPresent } from "../../core/values/text";
import type { AppModel } from "../appModel";
import { filteredOut, noMatch, numberOffers, resultsFooter, resultsNews, syncNews } from "../panel/resultsState";
import { editOffer } from "../records/editOffer";

/**
 * The options don't depend on the app's state, so they are built once and shared by every pane.
 */
const CATEGORIES = choices(CatalogCategoryFilter.all, CatalogCategoryFilter.title);
const SHOW_ALL = "Show all items";
const ASSEMBLIES = choices(CatalogAssemblyFilter.all, CatalogAssemblyFilter.title);

export function itemsPane(app: AppModel): ItemsPane {
  const { results, selected, query, searchTurn } = app.items;
  const { catalogAssembly, catalogCategory } = app.preferences.current;
  // Worked out first, because the empty state and the news about the results both need to know
  // whether a filter hides the match.
  const hidden = filteredOut(app.items, "items", app.items.filteredOut?.sku, SHOW_ALL);
  // Null as soon as there is a result. An item hidden by a filter can still be reported above a
  // list that has other matches.
  const empty = results.length === 0 ? emptyItems(app, hidden) : null;
  const filters = `${CatalogCategoryFilter.title(catalogCategory)}, ${CatalogAssemblyFilter.title(catalogAssembly)}`;
  return {
    header: query === "" ? "Catalog" : "Matches",
    category: catalogCategory,
    categoryOptions: CATEGORIES,
    assembly: catalogAssembly,
    assemblyOptions: ASSEMBLIES,
    filteredOut: hidden,
    rows: results.map(item => itemRow(app, app.catalog.preferredDetail(item))),
    searchTurn,
    photoVersion: photoVersion(app),
    empty,
    ...resultsNews(app.items, filters, hidden, empty),
    syncNews: syncNews(app.catalogSync),
    footer: app.catalogSync.isLoading
      ? ""
      : resultsFooter(results.length, `${app.catalog.current.items.length} indexed`),
    syncDisabled: !app.catalogSync.canSync,
    detail: selected && itemDetail(app, selected),
  };
}

/**
 * Falls back to 0 while there is no picture index, so the first index with a later time gives a
 * different number.
 */
export function photoVersion({ pictures }: AppModel): number {
  return pictures.index?.fetchedAt ?? 0;
}

function itemRow(app: AppModel, item: InventoryItem): ItemRow {
  // Without a quantity for this item, the row's `quantity` stays empty instead of showing "×" and
  // a number.
  const quantity = Draft.quantityOf(app.quote.draft, item);
  const standardRate = price(app, item);
  // Formatted once for both the price column and the spoken description.
  return {
    id: item.id,
    composite: item.kind === "composite",
    sku: item.sku || "No SKU",
    photoSKU: item.sku,
    name: item.name,
    quantity: quantity && `×${Format.quantity(quantity)}`,
    inactive: !itemIsActive(item),
    price: standardRate,
    type: itemTypeLabel(item),
    selected: item.id === app.items.selectedID,
    accessibility: itemAtAGlance(app, item, standardRate),
  };
}

/** Describes an item in one line: "B30_WS, 30″ White Shaker Base Cabinet, $189.00, 8 available, 2 in the quote". */
export function itemAtAGlance(app: AppModel, item: InventoryItem, standardRate = price(app, item)): string {
  const { sku, name, unit } = item;
  const stock = app.catalog.stockOf(item);
  const quantity = Draft.quantityOf(app.quote.draft, item);
  // Missing stock or quantity becomes an empty text, which joinPresent() leaves out, so no stray
  // commas appear.
  const figures = [
    standardRate,
    stock ? LineStock.label(stock, unit) : "",
    quantity ? `${Format.quantity(quantity)} in the quote` : "",
  ];
  return joinPresent([sku, name, ...figures, itemIsActive(item) ? "" : "Inactive"], ", ");
}

/**
 * Chooses the texts for a list without results. A match hidden by a filter comes first, then
 * loading, then the plain message that nothing was found.
 */
function emptyItems(app: AppModel, hidden: FilteredOut | null): EmptyItems {
  const { catalog, catalogSync, preferences } = app;
  const { catalogAssembly, catalogCategory } = preferences.current;
  // A hidden match is already known, so a running sync doesn't turn the message into "Loading".
  const isBusy = !hidden && (catalogSync.isSyncing || catalogSync.isLoading);
  const hasFilter = catalogAssembly !== "all" || catalogCategory !== "all";
  // Used only while there is no catalog. During loading it is null, because the title already says
  // what is happening.
  const howToLoad = isBusy ? null : "Use Sync catalog to load your items.";
  const whyNone = noMatch({ isLooking: false, hasDirectory: catalog.hasCatalog }, "items");
  // "Show all items" needs both a catalog and an active filter, as it would change nothing
  // otherwise. The sync button is left out while loading and when a filter is the reason for the
  // empty list.
  return {
    isBusy,
    symbol: isBusy ? "arrow.triangle.2.circlepath" : "magnifyingglass",
    title: hidden?.text ?? (isBusy ? "Loading your catalog…" : whyNone),
    message: hidden ? null : catalog.hasCatalog ? "Try a shorter SKU or another word." : howToLoad,
    showAll: catalog.hasCatalog && hasFilter ? SHOW_ALL : null,
    numberModes: numberOffers(app),
    showSync: catalogSync.canSync && !isBusy && !hidden,
  };
}

/**
 * Builds the detail from two versions of the item. Price, description and the main stock figure
 * come from the given item, while parts and locations come from `whole`.
 */
export function itemDetail(app: AppModel, item: InventoryItem): ItemDetail {
  const { basis } = app.preferences.current;
  // The item that an assembled one is built from, if there is one. Its stock counts towards the
  // available figure, so the caption and the help text name it: B30_WSx gets "With B30_WS ·
  // Physical · pcs".
  const unassembled = app.catalog.unassembledStockItem(item);
  const available = app.catalog.availableForSale(item);
  const isComposite = item.kind === "composite";
  const { isRefreshing, detailError } = app.itemRefresh;
  // During a refresh, parts and locations are taken from withPartsBefore(), so that those already
  // known can stay on screen until the new ones arrive.
  const whole = isRefreshing ? app.catalog.withPartsBefore(item) : item;
  return {
    id: item.id,
    composite: isComposite,
    type: itemTypeLabel(item).toUpperCase(),
    category: CatalogCategory.title(CatalogCategory.of(item.sku)).toUpperCase(),
    inactive: !itemIsActive(item),
    name: item.name,
    sku: item.sku,
    skuEmpty: item.sku === "",
    price: price(app, item),
    priceCaption: `Standard rate · ${app.connection.currency}`,
    availableLabel: isComposite ? "Composite available for sale" : "Available for sale",
    available: Format.quantity(available),
    availableCaption: [...(unassembled ? [`With ${unassembled.sku}`] : []), StockBasis.title(basis), unitOf(item)].join(
      " · ",
    ),
    availableHelp:
      unassembled &&
      `Counts ${unassembled.sku}'s stock, which this assembled item is built from, with any of its own. Negative balances don't subtract.`,
    basis,
    stockMessages: [
      ...(available ? [] : [QuoteStockCatalog.unknownNote(item, unassembled)]),
      ...(isComposite ? ["Composite stock is reported by Zoho. Tracked component counts are shown below."] : []),
    ],
    components: isComposite ? componentInventory(whole, basis, isRefreshing) : null,
    description: item.invoiceDescription || "No sales description was returned for this item.",
    descriptionEmpty: item.invoiceDescription === "",
    locations:
      whole.locations.length === 0
        ? null
        : {
            basis: availableOn(basis),
            rows: whole.locations.map(({ id, name, stock }) => ({
              id,
              name,
              available: Format.quantity(stockAvailable(stock, basis)),
            })),
          },
    edit: editOffer(app, "item", "Zoho Inventory through the Plandrel"),
    isPartial: isRefreshing && !whole.isDetail,
    openDisabled: app.items.zohoAddress === null,
    refreshing: isRefreshing,
    refreshDisabled: isRefreshing || app.connection.zoho === null,
    detailError,
    freshness: freshness(app, item),
  };
}

/**
 * Makes one row for each tracked part and explains what the rows can't show. Each return spreads
 * `block` first and then overrides only what differs.
 */
function componentInventory(item: InventoryItem, basis: StockBasis, isRefreshing: boolean): ComponentInventory {
  const block = { basis: availableOn(basis), rows: [], notes: [], message: null };
  // A missing list of parts isn't the same as an empty one. Without a list there is just a
  // message, which says "Loading" while a read may still bring it. An empty list goes on and gets
  // the note about no tracked components.
  if (!item.components) {
    const missing = "Component inventory was not provided. Refresh to try again.";
    return { ...block, message: isRefreshing ? "Loading component inventory…" : missing };
  }
  // Parts that are known to be untracked, such as services, are in neither group and are left out.
  // Those whose tracking is unknown get no row but are named in a warning.
  const { tracked, unconfirmed } = partsByTracking(item.components);
  // True if at least one row will show a dash, either because the count is missing or because the
  // part couldn't be read.
  const isUnknown = tracked.some(component => !availableOf(component, basis));
  // Conditions that don't hold leave false in the list, so each note keeps its place. The warning
  // must stay first, because the mapping below recognizes it by position 0.
  const notes = [
    unconfirmed.length > 0 &&
      `Inventory tracking could not be confirmed for: ${unconfirmed.map(({ item }) => item.name).join(", ")}. Refresh to try again.`,
    unconfirmed.length === 0 && tracked.length === 0 && "No inventory-tracked components.",
    isUnknown && "A dash means available stock could not be confirmed for this basis.",
    tracked.length > 0 && "Counts are for individual components. Build capacity is not calculated.",
  ];
  // For one tracked part that couldn't be read, the list is false, false, the dash note and the
  // count note. The last two sit at places 2 and 3, so neither becomes a warning. Removing the
  // false entries before this step would move the dash note to 0 and mark it as one.
  return {
    ...block,
    rows: tracked.map(component => componentRow(component, item, basis)),
    notes: notes.flatMap((text, place) => (text ? [{ warning: place === 0, text }] : [])),
  };
}

/**
 * The unit is that of the part, while the type is that of the kit: two hinges in a kit give "2 pcs
 * per kit".
 */
function componentRow(component: ItemComponent, kit: InventoryItem, basis: StockBasis): ComponentRow {
  const { id, item, quantity: needed, stockError } = component;
  return {
    id,
    name: item.name,
    sku: item.sku,
    per: `${Format.quantity(needed)} ${unitOf(item)} per ${itemTypeLabel(kit).toLowerCase()}`,
    error: stockError,
    available: Format.quantity(availableOf(component, basis)),
    unit: unitOf(item),
  };
}

/** Available stock of a kit's part. Null if it is unknown, or may be outdated because the part couldn't be read. */
function availableOf({ item, stockError }: ItemComponent, basis: StockBasis): Decimal | null {
  // A read error hides the count even if the part still carries one. A hinge with 4 in stock and
  // an error shows a dash.
  return stockError === null ? itemAvailable(item, basis) : null;
}

function freshness(app: AppModel, item: InventoryItem): string {
  const { isDemo, canLeaveDemo } = app.connection;
  // Demo stock has no meaningful time of reading, so this returns before a date is formatted. The
  // advice depends on whether there is a connected catalog to go back to.
  if (isDemo) {
    const way = canLeaveDemo ? "Click Use connected catalog in Settings" : "Connect Zoho";
    return `Illustrative demo data. ${way} to see your actual inventory.`;
  }
  // The time belongs to the chosen stock basis, so switching the basis may change it. The label
  // tells a read of this single item from a figure that came with the whole catalog.
  const readAt = Format.dateTime(stockReadAt(item, app.preferences.current.basis));
  return `${item.isDetail ? "Item checked" : "Catalog snapshot"}: ${readAt}. Quantities may change after this time.`;
}

function price({ connection }: AppModel, item: InventoryItem): string {
  return Format.rate(item.rate, connection.currency, connection.pricePrecision);
}

function unitOf(item: InventoryItem): string {
  // Also replaces an empty unit, so that a count always has a word after it.
  return item.unit || "units";
}

/**
 * Heads both the parts and the locations, so that the two use the same wording: "Available ·
 * physical" for the physical basis.
 */
function availableOn(basis: StockBasis): string {
  return `Available · ${StockBasis.title(basis).toLowerCase()}`;
}
