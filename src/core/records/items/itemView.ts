/*
 * Turns a JSON answer about one catalog item into the view that an edit starts from. `itemView`
 * rejects the whole answer with null when the kind, name, ID, rate or purchase rate can't be used,
 * while gaps in the other texts are tolerated and the editable ones are listed in `unread`. The
 * version and the reason for blocking come from `sentState`, and composite items also carry their
 * components.
 */
import type { InventoryItem } from "../../catalog/inventoryItem";
import type { Decimal } from "../../values/decimal";
import { isOneOf } from "../../values/equal";
import { type JSONObject, JSONValue, objectValue } from "../../values/json";
import { fieldText } from "../../zoho/fields";
import { sentObjects, sentState, untrimmedText } from "../inventoryAnswer";
import { type Unread, unreadTexts } from "../unread";
import type { ItemInput } from "./itemInput";

const KINDS = ["item", "composite"] as const;
export type CatalogItemKind = (typeof KINDS)[number];

export const CatalogItemKind = {
  // Any kind but "composite" counts as "item" here, whereas `itemView` refuses a kind outside
  // `KINDS`.
  of: ({ kind }: InventoryItem): CatalogItemKind => (kind === "composite" ? "composite" : "item"),
  title: (kind: CatalogItemKind): string => (kind === "composite" ? "Composite item" : "Item"),
};

export interface ItemEditView extends ItemInput {
  readonly kind: CatalogItemKind;
  readonly id: string;
  readonly unread: Unread;
  readonly unit: string;
  readonly status: string;
  readonly version: string | null;
  /** Why the item can't be edited now. Null if it can. */
  readonly blocked: string | null;
  readonly components: readonly EditedComponent[];
}

interface EditedComponent {
  readonly itemID: string;
  readonly sku: string;
  readonly name: string;
  readonly quantity: Decimal | null;
}

/** Reads an item for editing from a response. Null if data that a save needs is missing. */
export function itemView(json: unknown): ItemEditView | null {
  const item = objectValue(json) ?? {};
  const { kind, name } = item;
  const [id, rate, purchaseRate] = [fieldText(item.id), JSONValue.number(item.rate), purchaseRateOf(item)];
  // `purchaseRate` is compared with undefined, not tested for truth, because null is a valid
  // result that means the item has none.
  if (!isOneOf(KINDS, kind) || typeof name !== "string" || id === "" || !rate || purchaseRate === undefined)
    return null;
  return {
    kind,
    id,
    name,
    rate,
    purchaseRate,
    sku: untrimmedText(item.sku),
    description: untrimmedText(item.description),
    unread: [
      ...unreadTexts(item, ["sku", "description"]),
      ...(item.purchaseRate === undefined ? ["purchaseRate"] : []),
    ],
    unit: untrimmedText(item.unit),
    status: untrimmedText(item.status),
    ...sentState(item, "item"),
    components: sentObjects(item.components).map(component),
  };
}

/** Null if the response has no purchase rate, undefined if the rate is invalid. */
function purchaseRateOf({ purchaseRate = null }: JSONObject): Decimal | null | undefined {
  // A rate of 0 stays a rate. Text such as "" is no number and becomes undefined, which makes
  // `itemView` return null.
  return purchaseRate === null ? null : (JSONValue.number(purchaseRate) ?? undefined);
}

/**
 * A component without a quantity is kept with null, so one gap doesn't make the whole item
 * unreadable.
 */
function component({ itemId, sku, name, quantity }: JSONObject): EditedComponent {
  return {
    itemID: fieldText(itemId),
    sku: fieldText(sku),
    name: fieldText(name),
    quantity: JSONValue.number(quantity),
  };
}
