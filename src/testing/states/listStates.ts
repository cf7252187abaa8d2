import { catalogOf } from "../../core/catalog/catalog";
import type { InventoryItem } from "../../core/catalog/inventoryItem";
import { Decimal } from "../../core/values/decimal";
import type { Quoting } from "../people/quoting";
import { COMPANY_ITEMS } from "../records/cabinets";
import { kitchen } from "./quoteStates";

/** List of 40 lines as a contractor writes it. The user has to decide about seven of them. */
export const CONTRACTOR_LIST = `Hi Dana, here is the Hendricks kitchen:
2 B30
SB36
B18 x 2
DB24-3
Lazy susan 36
B20
b9sr
B33
W3030 x 2
W3036
hood liner 30 stainless
W1830
w24
WDC2430
W3612
glass door wall 15
W2130
W2730
W30 (1 1/2)
B12 and B15
pantry 24x90
fridge panel
3 fillers
toe kick 20 ft
crown 32 ft
scribe x 4
vsd3621 left
V24
BBC42
base 27
trash pullout 18
touch up kit
DB18
W1230 x 2
wine rack
W0930
B24 189.00
B21
W1530
Thanks, Mike (614) 555-0187`;

/** The company's items with made-up prices, each also assembled. */
export function pricedItems(line = "WS", finish = "White Shaker"): readonly InventoryItem[] {
  return COMPANY_ITEMS.flatMap((item, place) => {
    const sku = item.sku.replace("_WS", `_${line}`);
    const name = `${finish} ${item.name}`;
    const rate = 79 + ((place * 37) % 340);
    return [
      { ...item, id: sku, sku, name, rate: Decimal.of(rate) },
      { ...item, id: `${sku}x`, sku: `${sku}x`, name: `${name} · Assembled`, rate: Decimal.of(rate + 45) },
    ];
  });
}

/** Opens a quote with three lines, and with `items` as the catalog. */
export async function beforeList(items = pricedItems()): Promise<Quoting> {
  const at = await kitchen();
  at.app.catalog.replace(catalogOf(items));
  return at;
}

export async function reviewing(text: string, items?: readonly InventoryItem[]): Promise<Quoting> {
  const at = await beforeList(items);
  if (!at.app.list.match(text, "list:before")) throw new Error(String(at.app.list.error));
  return at;
}
