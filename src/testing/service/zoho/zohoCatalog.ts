import type { JSONObject } from "../../../core/values/json";
import { fieldText } from "../../../core/zoho/fields";
import { page, record } from "./zohoAnswers";
import { Modified } from "./zohoModified";
import type { ZohoRoutes } from "./zohoRelay";

export const catalogRoutes: ZohoRoutes = {
  "inventory GET items": ({ zoho, query }) =>
    page("items", zoho.of(Modified).sorted("items", "item_id", zoho.items, query), query, row),
  "inventory GET items/:id": ({ zoho, ids }) => {
    const item = zoho.items.find(each => fieldText(each.item_id) === ids.id);
    const { is_combo_product, ...rest } = item ?? {};
    return record("item", item && rest, "Item");
  },
  "inventory GET compositeitems": ({ zoho, query }) => {
    const listed = zoho.of(Modified).sorted("composite_items", "composite_item_id", zoho.compositeItems, query);
    return page("composite_items", listed, query, row);
  },
  "inventory GET compositeitems/:id": ({ zoho, ids }) => {
    const item = zoho.compositeItems.find(each => fieldText(each.composite_item_id) === ids.id);
    return record("composite_item", item, "Item");
  },
};

/** Rows of Zoho's list have no locations and no parts. */
function row({ locations, mapped_items, ...rest }: JSONObject): JSONObject {
  return rest;
}
