import { panelState } from "../../app/panel/panelState";
import type { JSONObject } from "../../core/values/json";
import { ItemEditing, PackageEditing } from "../people/inventoryEditing";
import { READ_ITEM, SAVE_ITEM } from "../service/records/items";
import { zohoItem } from "../service/zoho/zoho";
import { zohoLine } from "../service/zoho/zohoDocuments";
import { BUILD } from "./panelStates";

const LONG_TEXTS: JSONObject = {
  name: "30″ White Shaker Base Cabinet with two full-extension soft-close drawers and a finished left end",
  description: "Plywood box with solid wood doors and soft-close hardware. ".repeat(20),
};
const LONG_ITEM: JSONObject = { ...LONG_TEXTS, rate: 12345678.9, purchase_rate: 9876543.21 };
const SHIPPED: JSONObject = {
  status: "shipped",
  notes: "Two pallets, wrapped.",
  shipment_order: {
    shipment_number: "SHP-00031",
    shipping_date: "2026-01-12",
    delivery_method: "Prairie Freight",
    tracking_number: "TRK740000123",
  },
};
const LONG_PACKAGE: JSONObject = {
  ...SHIPPED,
  customer_name: "Bartholomew-Alexander Featherstonehaugh & Daughters Custom Kitchens of Worthington, LLC",
  line_items: Array.from({ length: 30 }, (_, place) =>
    zohoLine(`${601 + place}`, zohoItem("1", "B30-2DR-FE-SC-FINISHED-LEFT_WSx", 5, LONG_TEXTS), 1 + (place % 3)),
  ),
};

function inventoryShown({ app, sheet }: ItemEditing | PackageEditing): object {
  return { ...panelState(app, ...BUILD), editor: sheet };
}

async function item(play: (at: ItemEditing) => unknown, ...record: Parameters<typeof ItemEditing.at>): Promise<object> {
  const at = await ItemEditing.at(...record);
  await play(at);
  return inventoryShown(at);
}

async function packed(changes?: JSONObject): Promise<object> {
  return inventoryShown(await PackageEditing.at(changes));
}

const keep = () => {};

/** Every state of the item and package editors, for tests of the page. */
export const INVENTORY_EDITORS = {
  item: () => item(keep),
  kit: () => item(keep, "B30x"),
  longItem: () => item(keep, "DOOR", LONG_ITEM),
  reading: () =>
    item(at => {
      at.service.hold(READ_ITEM);
      at.editor.close();
      at.send.editSelected(); // Not awaited, because a response that never arrives would keep the test worker busy.
    }),
  changed: () =>
    item(at => {
      at.type("sku", "FRONT");
      at.type("rate", "199");
    }),
  saved: () =>
    item(async at => {
      at.type("rate", "199");
      await at.save();
    }),
  doubtful: () =>
    item(async at => {
      at.service.next(SAVE_ITEM, { answer: "dropped", landed: true });
      at.type("rate", "199");
      await at.save();
    }),
  package: () => packed(),
  shipped: () => packed(SHIPPED),
  delivered: () => packed({ ...SHIPPED, status: "delivered" }),
  longPackage: () => packed(LONG_PACKAGE),
} as const;
