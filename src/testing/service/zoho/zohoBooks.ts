/*
 * Simulates the part of Zoho Books that quotes need: catalog, taxes, exemptions, locations and
 * price lists. The routes read them from the one `Books` that `zoho.of(Books)` creates on first
 * use, so a test that replaces a list there changes later responses. Items are converted from
 * Inventory's records once, in the constructor. A price list joins a row, which is sent as it is,
 * with a function that works out the rate for an item and quantity.
 */
import { CatalogCategory } from "../../../core/catalog/catalogCategory";
import { MAKER } from "../../../core/maker";
import { Decimal, dec } from "../../../core/values/decimal";
import { type JSONObject, JSONValue } from "../../../core/values/json";
import type { ZohoRecords } from "./zoho";
import { isListed, page, refused, success } from "./zohoAnswers";
import { Modified } from "./zohoModified";
import type { ZohoRoutes } from "./zohoRelay";

export const TAX_IDS = { massachusetts: "2101", ohio: "2102", inactive: "2103" } as const;
export const EXEMPTION_IDS = { resale: "2201", nonprofit: "2202" } as const;
/**
 * The showroom's items name `warehouse` as a stock location too, so their stock there can be
 * matched with the location listed here.
 */
export const LOCATION_IDS = { warehouse: "2301", office: "2302", inactive: "2303" } as const;
export const PRICE_LIST_IDS = { trade: "2401", canadian: "2402", purchase: "2403", inactive: "2404" } as const;
/** Items that exist only in Inventory, so quotes contain them as custom lines. */
export const SKUS_NOT_IN_BOOKS: readonly unknown[] = ["HINGE_SC", "SAMPLE DOOR_WS"];

export interface PriceList {
  /** Price list in Books' format. */
  readonly row: JSONObject;
  /** Null if the list has no price for the item. */
  rate(item: JSONObject, quantity: Decimal): Decimal | null;
}

/**
 * Tests should get it through `zoho.of(Books)`, because an instance constructed separately isn't
 * the one that the routes read.
 */
export class Books {
  /** Catalog as it was on first use. Later changes of the catalog are missing here. */
  items: readonly JSONObject[];
  taxes: readonly JSONObject[] = [
    zohoTax(TAX_IDS.massachusetts, "MA Sales Tax", 6.25),
    zohoTax(TAX_IDS.ohio, "Ohio Sales Tax", 7.5),
    zohoTax(TAX_IDS.inactive, "Ohio Sales Tax 2019", 7.25, { status: "Inactive" }),
  ];
  exemptions: readonly JSONObject[] = [
    exemption(EXEMPTION_IDS.resale, "RESALE", "Resale certificate on file"),
    exemption(EXEMPTION_IDS.nonprofit, "NONPROFIT", "Charitable organization"),
  ];
  locations: readonly JSONObject[] = [
    zohoLocation(LOCATION_IDS.warehouse, "Foundry Road warehouse", { is_primary: true }),
    zohoLocation(LOCATION_IDS.office, `${MAKER.town} Office`),
    zohoLocation(LOCATION_IDS.inactive, "Dayton Outlet", { status: "inactive" }),
  ];
  priceLists: readonly PriceList[] = [
    zohoPriceList(PRICE_LIST_IDS.trade, "Trade", tradeRate),
    zohoPriceList(PRICE_LIST_IDS.canadian, "Canadian dealers", item => share(item, "1.35"), { currency_code: "CAD" }),
    zohoPriceList(PRICE_LIST_IDS.purchase, "Factory cost", item => share(item, "0.5"), {
      sales_or_purchase_type: "purchases",
    }),
    zohoPriceList(PRICE_LIST_IDS.inactive, "Spring sale", item => share(item, "0.85"), { status: "inactive" }),
  ];
  /** False simulates an old service without price lists. The app then has to read them from Books. */
  serviceHasPriceLists = true;

  constructor({ items, compositeItems }: ZohoRecords) {
    // Kits join regular items in one catalog. The filter compares whole SKUs, so the hinge itself
    // is left out, but a kit that contains it stays.
    this.items = [...items, ...compositeItems].filter(({ sku }) => !SKUS_NOT_IN_BOOKS.includes(sku)).map(booksItem);
  }

  item(id: unknown): JSONObject | undefined {
    return this.items.find(item => item.item_id === id);
  }

  priceList(id: unknown): PriceList | undefined {
    return this.priceLists.find(({ row }) => row.pricebook_id === id);
  }
}

export const booksRoutes: ZohoRoutes = {
  "books GET items": ({ zoho, query }) => {
    const items = zoho.of(Modified).sorted("books items", "item_id", zoho.of(Books).items, query);
    // Filtering comes before paging, so that pages are full and `has_more_page` counts only listed
    // items.
    const listed = items.filter(item => isListed(item, query));
    return page("items", listed, query);
  },
  "books GET settings/taxes": ({ zoho, query }) => page("taxes", zoho.of(Books).taxes, query),
  "books GET settings/taxexemptions": ({ zoho }) => success({ tax_exemptions: zoho.of(Books).exemptions }),
  "books GET locations": ({ zoho }) => success({ locations: zoho.of(Books).locations }),
  "books GET pricebooks": ({ zoho, query }) => {
    // Inactive and purchase lists are included. `isForSales` tells which ones suit a quote.
    const rows = zoho.of(Books).priceLists.map(({ row }) => row);
    return page("pricebooks", rows, query);
  },
  "books GET items/pricebookrate": ({ zoho, query }) => {
    const books = zoho.of(Books);
    // `item_ids` is compared as a whole with one ID, so a request asks for one item.
    const [list, item] = [books.priceList(query.pricebook_id), books.item(query.item_ids)];
    const quantity = JSONValue.number(query.quantity);
    // The price list is checked first, so if both values are wrong, the message names
    // `pricebook_id`.
    if (!list || !quantity) return refused(`Invalid value passed for ${list ? "quantity" : "pricebook_id"}.`);
    // An unknown item gives an empty list, and an item without a rate in this price list gives an
    // empty string. Both are successes, not errors.
    return success({ items: item ? [{ item_id: item.item_id, pricebook_rate: list.rate(item, quantity) ?? "" }] : [] });
  },
};

/** Books and Inventory use the same ID for an item. */
export function booksItemID(inventoryID: string): string {
  return inventoryID;
}

export function zohoTax(id: string, name: string, percentage: number, changes: JSONObject = {}): JSONObject {
  return { tax_id: id, tax_name: name, tax_percentage: percentage, tax_type: "tax", status: "Active", ...changes };
}

export function zohoLocation(id: string, name: string, changes: JSONObject = {}): JSONObject {
  return { location_id: id, location_name: name, type: "general", status: "active", is_primary: false, ...changes };
}

export function zohoPriceList(id: string, name: string, rate: PriceList["rate"], changes: JSONObject = {}): PriceList {
  const row = { pricebook_id: id, name, currency_code: "USD", status: "active", sales_or_purchase_type: "sales" };
  return { row: { ...row, ...changes }, rate };
}

/**
 * Of the four default lists, "Trade" and "Canadian dealers" pass. The currency isn't considered,
 * so a caller that needs US dollars has to check `currency_code` itself.
 */
export function isForSales({ row }: PriceList): boolean {
  return row.status === "active" && row.sales_or_purchase_type === "sales";
}

function exemption(id: string, code: string, description: string): JSONObject {
  return { tax_exemption_id: id, tax_exemption_code: code, description, type: "customer" };
}

function booksItem({ item_id, composite_item_id, name, sku, description, unit, rate, status }: JSONObject): JSONObject {
  // Regular items have `item_id` and kits have `composite_item_id`. Merging them into `item_id`
  // lets `Books.item` find both kinds. Stock, locations and parts are dropped.
  const id = booksItemID(String(item_id ?? composite_item_id));
  return { item_id: id, name, sku, description, unit, rate, status, can_be_sold: true };
}

/** 10% off, or 20% from 10 pieces. Null for accessories, which have no trade rate. */
function tradeRate(item: JSONObject, quantity: Decimal): Decimal | null {
  if (CatalogCategory.of(String(item.sku)) === "accessories") return null;
  // For a rate of 189.00, 9 pieces cost 170.10 each and 10 pieces cost 151.20 each.
  return share(item, quantity.gte(Decimal.of(10)) ? "0.8" : "0.9");
}

/**
 * Multiplies the item's own rate and rounds to cents: 189.00 at "1.35" gives 255.15. The factor is
 * a string, so it becomes a decimal without passing through a binary fraction. An unreadable rate
 * gives null.
 */
function share({ rate }: JSONObject, factor: string): Decimal | null {
  return JSONValue.number(rate)?.times(dec(factor)).rounded(2) ?? null;
}
