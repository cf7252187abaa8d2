/*
 * Reads and saves single items and composite items. The version in a row is a hash of the row's
 * other fields; a save has to send it back and is refused if they have changed since. An accepted
 * save updates the item, then its counterpart in Books, and answers with a fresh read that has the
 * new version.
 */
import { createHash } from "node:crypto";
import { JSONNumber, type JSONObject, objectArray, objectValue, stringifyJSON } from "../../../core/values/json";
import { fieldText } from "../../../core/zoho/fields";
import { type Answer, Refusal, type RouteRequest, type Routes } from "../routes";
import type { ZohoRecords } from "../zoho/zoho";
import { Books, booksItemID } from "../zoho/zohoBooks";

export const READ_ITEM = "GET /api/tessan/items";
export const SAVE_ITEM = "PUT /api/tessan/items";

const UNKNOWN = new Refusal(404, { code: "not_found" });
const CHANGED = new Refusal(409, { code: "record_changed" });
const INVALID = new Refusal(400, { error: "An item was sent that can't be saved.", code: "invalid_request" });

export const itemRoutes: Routes = {
  [READ_ITEM]: { scope: "payments", answer: ({ zoho, query }) => read(zoho, query) },
  [SAVE_ITEM]: { scope: "payments", answer: save },
};

function read(zoho: ZohoRecords, asked: JSONObject): Answer {
  const item = itemOf(zoho, asked);
  return item ? { item: itemRow(asked.kind, item) } : UNKNOWN;
}

function save({ zoho, body }: RouteRequest): Answer {
  const [item, sent] = [itemOf(zoho, body), objectValue(body.item)];
  if (!item) return UNKNOWN;
  if (body.version !== itemRow(body.kind, item).version) return CHANGED;
  if (!sent || !isSound(sent)) return INVALID;
  const { purchaseRate, ...texts } = sent;
  // A missing or null purchase rate leaves the old one. Zero is still saved, because a JSONNumber
  // is an object and therefore truthy.
  const changes = { ...texts, ...(purchaseRate ? { purchase_rate: purchaseRate } : {}) };
  // The item was found in one of the two lists. Comparing by identity lets the same function run
  // over both and change only that item.
  const changing = (list: readonly JSONObject[]) => list.map(each => (each === item ? { ...each, ...changes } : each));
  zoho.items = changing(zoho.items);
  zoho.compositeItems = changing(zoho.compositeItems);
  const books = zoho.of(Books);
  const isSame = ({ item_id }: JSONObject) => item_id === booksItemID(String(body.id));
  // Books gets the name, SKU, description and rate, but not the purchase rate.
  books.items = books.items.map(each => (isSame(each) ? { ...each, ...texts } : each));
  return read(zoho, body);
}

function itemOf({ items, compositeItems }: ZohoRecords, { id, kind }: JSONObject): JSONObject | undefined {
  // Any kind other than composite is looked up among the single items.
  return kind === "composite"
    ? compositeItems.find(item => fieldText(item.composite_item_id) === id)
    : items.find(item => fieldText(item.item_id) === id);
}

/** Missing fields are valid, and stay unchanged. */
function isSound({ name, sku = "", description = "", rate, purchaseRate = null, ...others }: JSONObject): boolean {
  // The name and the rate have no default here, so a request without them is refused, unlike one
  // without a SKU, description or purchase rate.
  const areTexts = [name, sku, description].every(text => typeof text === "string");
  const isRate = (value: unknown) => value instanceof JSONNumber;
  const areRates = isRate(rate) && (purchaseRate === null || isRate(purchaseRate));
  return areTexts && name !== "" && areRates && Object.keys(others).length === 0;
}

/** `version` changes with every change of the item, except of its stock. */
function itemRow(kind: unknown, item: JSONObject): JSONObject {
  const { item_id, composite_item_id, name, sku, description, rate, purchase_rate, unit, status, mapped_items } = item;
  const row = {
    ...{ kind, id: item_id ?? composite_item_id, name, sku, description, rate, purchaseRate: purchase_rate },
    ...{ unit, status, editable: true },
    components: objectArray(mapped_items)?.map(part => ({
      ...{ itemId: part.item_id, sku: part.sku, name: part.name, quantity: part.quantity },
    })),
  };
  // The kind is part of the hash, so a save has to name the same kind as the read did.
  return { ...row, version: createHash("sha256").update(stringifyJSON(row)).digest("hex").slice(0, 16) };
}
