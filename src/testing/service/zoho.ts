/*
 * Answers read requests for items and kits as Zoho Inventory would, from two lists held in memory.
 * A request's query names the service and path; `answer` picks the list from them, then returns a
 * page or a single record. Either result is wrapped with Zoho's own status, so an error from Zoho
 * still travels inside an ordinary answer. The builder functions make the records, and `showroom`
 * combines them into a full catalog.
 */
import { CatalogCategory } from "../../core/catalog/catalogCategory";
import { JSONNumber, type JSONObject } from "../../core/values/json";
import { type Fields, Refusal, type Routes } from "./routes";

export const ZOHO = "GET /api/tessan/zoho";

/** What the organization has in Zoho. A test may change it at any time. */
export class ZohoRecords {
  constructor(
    public items: readonly JSONObject[] = [],
    public compositeItems: readonly JSONObject[] = [],
  ) {}

  /** The service's answer, with Zoho's inside. */
  answer(query: Fields): JSONObject {
    // Splits the path into list and ID: "items/4001" gives "items" and "4001", while plain "items"
    // leaves the ID undefined and so asks for a page. Another service or path leaves the list
    // undefined and throws, so a test fails at once.
    const { service, path = "" } = query;
    const [, list, id] = (service === "inventory" && /^(items|compositeitems)(?:\/(\d+))?$/.exec(path)) || [];
    if (!list) throw new Error(`The stand-in for Zoho doesn't know ${service} ${path}.`);
    const [records, key] = list === "items" ? [this.items, "item"] : [this.compositeItems, "composite_item"];
    if (id === undefined) return success(page(records, `${key}s`, query));
    const record = records.find(each => each[`${key}_id`] === id);
    return record ? success({ [key]: record }) : relayed(404, { code: 1002, message: "Item does not exist." });
  }

  /** Changes a regular item. */
  change(id: string, changes: JSONObject): void {
    // Builds a new array and a new record, so a list or record read earlier keeps its old values.
    // An unknown ID changes nothing.
    this.items = this.items.map(item => (item.item_id === id ? { ...item, ...changes } : item));
  }
}

export const zohoRoutes: Routes = { [ZOHO]: { scope: "zoho", answer: ({ zoho, query }) => zoho.answer(query) } };

/** For a fault: the service answers well, and Zoho's own failure stands inside. */
export function zohoSays(status: number, body: JSONObject, retryAfter?: number): Refusal {
  return new Refusal(200, relayed(status, body, retryAfter));
}

/** A regular item as Zoho has it. */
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

/** Its list of parts has their stock as it was when the kit was made. */
export function zohoKit(id: string, sku: string, parts: readonly JSONObject[], changes: JSONObject = {}): JSONObject {
  // A kit carries `composite_item_id` instead of `item_id`, and its own stock is 0 unless
  // `changes` sets it.
  const { item_id: _, ...item } = zohoItem(id, sku, 0);
  // The part is spread last, so its own quantity replaces the default of 1.
  const mapped = parts.map(part => ({ quantity: 1, ...part }));
  return { composite_item_id: id, ...item, combo_type: "kit", mapped_items: mapped, ...changes };
}

export function zohoStock(forSale: number | null, prefix = ""): JSONObject {
  return { [`${prefix}actual_available_for_sale_stock`]: forSale, [`${prefix}available_for_sale_stock`]: forSale };
}

/** The company's own SKUs with made-up prices and stock, each base cabinet also as an assembled kit. */
export function showroom(): ZohoRecords {
  const hinge = zohoItem("4000", "HINGE_SC", 640, { name: "Soft-close hinge", rate: 4.5 });
  const items = CatalogCategory.rows.map(([sku, category], place) => {
    // Stock and rate follow from the position alone, so they are the same on each run. Position 4
    // gives 28 % 23 = 5 in the warehouse, 0 in the showroom and a rate of 79 + 148 = 227.
    const [main, other] = [(place * 7) % 23, place % 4];
    const kind = category === "accessories" ? "Accessory" : `${CatalogCategory.title(category)} Cabinet`;
    return zohoItem(String(4001 + place), sku, main + other, {
      name: `White Shaker ${kind} ${sku.replace("_WS", "")}`,
      description: "Plywood box with solid wood doors and soft-close hardware. Ready to assemble.",
      rate: 79 + ((place * 37) % 340),
      locations: [
        { location_id: "1", location_name: "Foundry Road warehouse", ...zohoStock(main, "location_") },
        { location_id: "2", location_name: "Showroom", ...zohoStock(other, "location_") },
      ],
    });
  });
  // `place` counts the filtered base cabinets, so the kits' IDs run on from 5001 without gaps.
  const kits = items
    .filter(({ sku }) => CatalogCategory.of(String(sku)) === "base")
    .map((item, place) =>
      zohoKit(String(5001 + place), `${item.sku}x`, [item, { ...hinge, quantity: 2 }], {
        name: `${item.name} · Assembled`,
        rate: Number(item.rate) + 45,
      }),
    );
  return new ZohoRecords([...items, hinge], kits);
}

/** A list's rows have neither locations nor parts. */
function page(records: readonly JSONObject[], key: string, query: Fields): JSONObject {
  // Pages count from 1 and hold at most 200 rows. With 450 records, page 2 covers indexes 200 to
  // 399, and 400 < 450 reports another page.
  const [number, size] = [Number(query.page ?? 1), Math.min(Number(query.per_page ?? 200), 200)];
  const rows = records.slice((number - 1) * size, number * size).map(({ locations, mapped_items, ...row }) => row);
  return { [key]: rows, page_context: { page: number, per_page: size, has_more_page: number * size < records.length } };
}

function success(body: JSONObject): JSONObject {
  return relayed(200, { code: 0, message: "success", ...body });
}

function relayed(status: number, body: JSONObject, retryAfter?: number): JSONObject {
  return { zoho: { status, retryAfter, body } };
}
