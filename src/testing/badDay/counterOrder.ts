import type { QuotePaneState } from "../../core/quote/quoteView";
import type { QuoteSheet, SheetText } from "../../core/quotePicture/quoteSheet";
import { type JSONObject, JSONValue, objectArray } from "../../core/values/json";
import { joinPresent } from "../../core/values/text";
import { lineID, type ShopSKU } from "../people/quoting";
import { EXEMPTION_IDS, LOCATION_IDS, PRICE_LIST_IDS, TAX_IDS } from "../service/zoho/zohoBooks";
import type { Chance } from "./chance";
import type { Seller } from "./seller";

const RATES: { readonly [SKU in ShopSKU]?: number } = { B30_WS: 100, W3030_WS: 50, TK8_WS: 20, B30_GS: 110 };
const SKUS = Object.keys(RATES) as readonly ShopSKU[];
/** Factor by which the Trade price list lowers a rate. */
const TRADE = 0.9;
/** Factor for rates that the salesperson lowers by hand. */
const SPECIAL = 0.75;
const DEFAULT_TAX = "MA Sales Tax";
/** Existing customers, with the tax or exemption that Books has for each. */
const CUSTOMERS: { readonly [Name in string]?: string } = {
  "Ann Plain": DEFAULT_TAX,
  "Bill Ohio": "Ohio Sales Tax",
  "Carmen Resale": "RESALE",
  "Dale Untaxed": "",
};
const TREATMENTS = [
  { name: "Ohio Sales Tax", taxID: TAX_IDS.ohio, exemptionID: "" },
  { name: "NONPROFIT", taxID: "", exemptionID: EXEMPTION_IDS.nonprofit },
  { name: "", taxID: "", exemptionID: "" },
];

/** A customer's order. Empty texts mean that nothing was asked for. */
export interface Order {
  readonly customer: string;
  readonly isNew: boolean;
  readonly quantities: ReadonlyMap<ShopSKU, number>;
  /** Items sold at a special rate. */
  readonly specials: readonly ShopSKU[];
  readonly isTrade: boolean;
  /** Percentage or dollars, such as "20%" or "15". */
  readonly discount: string;
  readonly shipping: string;
  /** Null if the customer's own tax applies. */
  readonly treatment: (typeof TREATMENTS)[number] | null;
  /** False if the office delivers. */
  readonly isFromWarehouse: boolean;
  /** Name of a design from the Plandrel, which becomes the picture's project. */
  readonly design: string;
  readonly project: string;
  readonly phone: string;
  /** The customer first wanted white base cabinets. */
  readonly isRestyled: boolean;
}

/** Part of an order, and how to enter it into the quote. */
export interface Entry {
  readonly isItem?: true;
  readonly isThere: (quote: QuotePaneState) => boolean;
  /** False until the field appears. The salesperson waits for that. */
  readonly hasField?: (quote: QuotePaneState) => boolean;
  readonly enter: (seller: Seller) => void;
}

export function randomOrder(chance: Chance, number: number): Order {
  const maybe = <Wish>(share: number, wishes: readonly Wish[]) => (chance.happens(share) ? chance.one(wishes) : null);
  const isNew = chance.happens(0.25);
  const quantities = new Map(SKUS.filter(() => chance.happens(0.6)).map(sku => [sku, 1 + chance.below(3)] as const));
  if (quantities.size === 0) quantities.set("B30_WS", 1);
  const design = maybe(0.15, [`Kitchen ${number}`]) ?? "";
  return {
    customer: isNew ? `Nora New${number}` : chance.one(Object.keys(CUSTOMERS)),
    ...{ isNew, quantities, design },
    specials: [...quantities.keys()].filter(() => chance.happens(0.2)),
    isTrade: chance.happens(0.3),
    discount: maybe(0.3, ["20%", "10%", "15"]) ?? "",
    shipping: maybe(0.6, ["35", "60"]) ?? "",
    treatment: maybe(0.2, TREATMENTS),
    isFromWarehouse: chance.happens(0.2),
    project: design || (maybe(0.3, ["Showroom", `Bath ${number}`]) ?? ""),
    phone: maybe(0.1, [`555-010${number}`]) ?? "",
    isRestyled: false,
  };
}

/**
 * Order with gray base cabinets instead of white ones. Null if there are no white ones, if gray ones are ordered
 * already, or if white has a special rate.
 */
export function restyled(order: Order): Order | null {
  const { quantities, specials } = order;
  const white = quantities.get("B30_WS");
  if (!white || quantities.has("B30_GS") || specials.includes("B30_WS")) return null;
  const others = [...quantities].filter(([sku]) => sku !== "B30_WS");
  return { ...order, quantities: new Map([...others, ["B30_GS", white]]), isRestyled: true };
}

/** Sorted so that no entry undoes an earlier one: a price list changes all rates. */
export function entriesOf({ quantities, specials, discount, shipping, treatment, ...order }: Order): readonly Entry[] {
  const kind = discount.endsWith("%") ? "percentage" : "amount";
  const off = discount.replace("%", "");
  const entries: readonly (Entry | false | null)[] = [
    order.isTrade && {
      isThere: ({ priceListID }) => priceListID === PRICE_LIST_IDS.trade,
      enter: seller => seller.send("selectPriceList", PRICE_LIST_IDS.trade),
    },
    ...Array.from(quantities).flatMap(([sku, quantity]) =>
      Array.from({ length: quantity }, (_, at) => item(sku, at + 1)),
    ),
    discount !== "" && {
      isThere: quote => quote.discountKind === kind && quote.discountText === off,
      enter: seller => {
        seller.send("setDiscountKind", kind);
        seller.send("setDiscountText", off);
      },
    },
    treatment && {
      isThere: ({ taxID, exemptionID }) => taxID === treatment.taxID && exemptionID === treatment.exemptionID,
      enter: seller =>
        treatment.exemptionID
          ? seller.send("selectExemption", treatment.exemptionID)
          : seller.send("selectTax", treatment.taxID),
    },
    order.isFromWarehouse && {
      isThere: ({ locationID }) => locationID === LOCATION_IDS.warehouse,
      enter: seller => seller.send("selectLocation", LOCATION_IDS.warehouse),
    },
    sheetText("project", order.project),
    sheetText("phone", order.phone),
    ...specials.map(special),
    shipping !== "" && {
      isThere: ({ shippingText }) => Number(shippingText) === Number(shipping),
      enter: seller => seller.send("setShippingText", shipping),
    },
  ];
  return entries.filter(entry => entry !== null && entry !== false);
}

/** "Ann Plain: 2 B30_WS at 90; by Trade; 20% off; delivered for 35; MA Sales Tax; project Showroom" */
export function inWords(order: Order): string {
  const { customer, quantities, specials, isTrade, treatment, isFromWarehouse, design, project, phone } = order;
  const listed = (sku: ShopSKU) => (isTrade && sku !== "TK8_WS" ? TRADE : 1); // The Trade list has no price for the toe kick.
  const rate = (sku: ShopSKU) => (RATES[sku] ?? 0) * (specials.includes(sku) ? SPECIAL : listed(sku));
  return words({
    customer,
    lines: Array.from(quantities, ([sku, quantity]) => `${quantity} ${sku} at ${rate(sku)}`),
    priceList: isTrade ? "Trade" : "",
    discount: order.discount,
    shipping: order.shipping || "0",
    taxes: [treatment ? treatment.name : (CUSTOMERS[customer] ?? DEFAULT_TAX)],
    location: isFromWarehouse ? "Foundry Road warehouse" : "",
    reference: design && `${design} (Plandrel design ${designID(design)})`,
    sheet: { project, phone },
  });
}

/** Describes a quote in Books in the format of `inWords`, to compare it with an order. */
export function estimateInWords(estimate: JSONObject, sheet: Pick<QuoteSheet, "project" | "phone">): string {
  const rows = objectArray(estimate.line_items) ?? [];
  const line = ({ quantity, sku, name, rate }: JSONObject) =>
    `${JSONValue.number(quantity)} ${String(sku || name).replace(/^.* /, "")} at ${JSONValue.number(rate)}`;
  const text = (value: unknown) => String(value ?? "");
  return words({
    customer: text(estimate.customer_name),
    lines: rows.map(line),
    priceList: text(estimate.pricebook_name),
    discount: text(estimate.discount),
    shipping: text(estimate.shipping_charge),
    taxes: rows.map(row => text(row.tax_name ?? row.tax_exemption_code)),
    location: estimate.location_id === LOCATION_IDS.office ? "" : text(estimate.location_name),
    reference: text(estimate.reference_number),
    sheet,
  });
}

export function designID(design: string): string {
  return design.replace(" ", "-");
}

interface Quoted {
  readonly customer: string;
  readonly lines: readonly string[];
  readonly priceList: string;
  readonly discount: string;
  readonly shipping: string;
  readonly taxes: readonly string[];
  readonly location: string;
  readonly reference: string;
  readonly sheet: Pick<QuoteSheet, "project" | "phone">;
}

function words({ customer, lines, priceList, discount, shipping, taxes, location, reference, sheet }: Quoted): string {
  const parts = [
    lines.toSorted().join(", "),
    priceList && `by ${priceList}`,
    discount && `${discount} off`,
    `delivered for ${shipping}`,
    [...new Set(taxes)].join(" and ") || "untaxed",
    location && `from ${location}`,
    reference,
    sheet.project && `project ${sheet.project}`,
    sheet.phone && `phone ${sheet.phone}`,
  ];
  return `${customer}: ${joinPresent(parts, "; ")}`;
}

function item(sku: ShopSKU, quantity: number): Entry {
  return {
    isItem: true,
    isThere: ({ lines }) => lines.some(line => line.title === sku && Number(line.quantity) >= quantity),
    enter: seller => {
      seller.app.search.search("", "items");
      seller.send("selectItem", lineID(sku));
      seller.send("addSelectedToQuote");
      seller.app.quoteActions.showQuoteComposer();
    },
  };
}

function special(sku: ShopSKU): Entry {
  const rate = (RATES[sku] ?? 0) * SPECIAL;
  return {
    isThere: ({ lines }) => lines.some(line => line.title === sku && Number(line.rate) === rate),
    hasField: ({ lines }) => lines.some(({ title }) => title === sku),
    enter: seller => seller.send("setRate", lineID(sku), String(rate)),
  };
}

function sheetText(field: SheetText, text: string): Entry | false {
  return (
    text !== "" && {
      isThere: ({ picture }) => picture.typed[field] === text,
      enter: seller => seller.send("setSheet", field, text),
    }
  );
}
