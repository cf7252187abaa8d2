import { CatalogCategory } from "../../../core/catalog/catalogCategory";
import { skuCore } from "../../../core/catalog/sku";
import { JSONNumber, type JSONObject } from "../../../core/values/json";
import { COLOURS } from "../../records/cabinets";
import { Refusal } from "../routes";
import { relayed } from "./zohoAnswers";
import { LOCATION_IDS } from "./zohoBooks";

export const ZOHO = "GET /api/tessan/zoho";
export const ZOHO_WRITE = "POST /api/tessan/zoho";

/** Simulated records of the organization in Zoho. A test may change them at any time. */
export class ZohoRecords {
  private readonly features = new Map<unknown, object>();

  constructor(
    public items: readonly JSONObject[] = [],
    public compositeItems: readonly JSONObject[] = [],
  ) {}

  /** Records of a feature: the only instance of its class, created on first use. */
  of<Records extends object>(kind: new (zoho: ZohoRecords) => Records): Records {
    if (!this.features.has(kind)) this.features.set(kind, new kind(this));
    return this.features.get(kind) as Records;
  }

  /** Changes a regular item, not a composite item. */
  change(id: string, changes: JSONObject): void {
    this.items = this.items.map(item => (item.item_id === id ? { ...item, ...changes } : item));
  }
}

/** Fault in which the service works, but passes on an error from Zoho. */
export function zohoSays(status: number, body: JSONObject, retryAfter?: number): Refusal {
  return new Refusal(200, relayed(status, body, retryAfter));
}

export function zohoItem(id: string, sku: string, forSale: number, changes: JSONObject = {}): JSONObject {
  return {
    item_id: id,
    name: `Cabinet ${sku}`,
    sku,
    description: "",
    rate: new JSONNumber("189.00"),
    unit: "pcs",
    status: "active",
    track_inventory: true,
    ...zohoStock(forSale),
    ...changes,
  };
}

/** Composite item in Zoho's format. Its parts keep the stock that they had when the kit was created. */
export function zohoKit(id: string, sku: string, parts: readonly JSONObject[], changes: JSONObject = {}): JSONObject {
  const { item_id: _, ...item } = zohoItem(id, sku, 0);
  const mapped = parts.map(part => ({ quantity: 1, ...part }));
  return { composite_item_id: id, ...item, combo_type: "kit", mapped_items: mapped, ...changes };
}

export function zohoStock(forSale: number | null, prefix = ""): JSONObject {
  return { [`${prefix}actual_available_for_sale_stock`]: forSale, [`${prefix}available_for_sale_stock`]: forSale };
}

/**
 * Items of the company in white, gray and navy, with invented prices and stock. White and gray base cabinets also exist
 * as assembled kits.
 */
export function showroom(): ZohoRecords {
  const hinge = zohoItem("4000", "HINGE_SC", 640, { name: "Soft-close hinge", rate: 4.5 });
  const rows = [...COLOURS].flatMap(([line, colour]) =>
    CatalogCategory.rows
      .filter(([sku]) => line === "WS" || sku.endsWith("_WS"))
      .map(([sku, category]) => ({ sku: sku.replace(/WS$/, line), colour, category })),
  );
  const items = rows.map(({ sku, colour, category }, place) => {
    const [main, other] = [(place * 7) % 23, place % 4];
    const kind = category === "accessories" ? "Accessory" : `${CatalogCategory.title(category)} Cabinet`;
    return zohoItem(String(4001 + place), sku, main + other, {
      name: `${colour} Shaker ${kind} ${skuCore(sku)}`,
      description: "Plywood box with solid wood doors and soft-close hardware. Ready to assemble.",
      rate: 79 + ((place * 37) % 340),
      locations: [
        {
          location_id: LOCATION_IDS.warehouse,
          location_name: "Foundry Road warehouse",
          ...zohoStock(main, "location_"),
        },
        { location_id: "2", location_name: "Showroom", ...zohoStock(other, "location_") },
      ],
    });
  });
  const kits = items
    .filter((_, place) => rows[place]?.category === "base" && rows[place].colour !== "Navy")
    .map((item, place) =>
      zohoKit(String(5001 + place), `${item.sku}x`, [item, { ...hinge, quantity: 2 }], {
        name: `${item.name} · Assembled`,
        rate: Number(item.rate) + 45,
      }),
    );
  return new ZohoRecords([...items, hinge], kits);
}
