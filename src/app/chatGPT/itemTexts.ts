import { type InventoryItem, itemIsActive, itemTypeLabel, StockBasis } from "../../core/catalog/inventoryItem";
import { Draft } from "../../core/quote/quoteDraft";
import { Format } from "../../core/values/format";
import { joinPresent } from "../../core/values/text";
import type { AppModel } from "../appModel";
import { labelled, type RecordTexts, textLines } from "./recordTexts";

export function itemTexts(app: AppModel): RecordTexts<InventoryItem> {
  const { catalog, connection, preferences, quote } = app;
  const price = ({ rate }: InventoryItem) => Format.rate(rate, connection.currency, connection.pricePrecision);

  return {
    row(listed) {
      const item = catalog.preferredDetail(listed);
      const available = catalog.availableForSale(item);
      const stock = available ? `${Format.quantity(available)} available` : "stock unknown";
      return { title: item.name, subtitle: item.sku, info: joinPresent([price(item), stock], " · ") };
    },
    detailTitle: ({ name }) => name,
    detail(item) {
      const unit = item.unit || "units";
      const available = catalog.availableForSale(item);
      const unassembled = catalog.unassembledStockItem(item);
      const basis = `${StockBasis.title(preferences.current.basis).toLowerCase()} stock`;
      const counted = unassembled ? `, counting ${unassembled.sku}, which it's built from` : "";
      const currency = connection.currency && ` (standard rate, ${connection.currency})`;
      const [first, ...others] = textLines(item.invoiceDescription);
      return [
        `SKU: ${item.sku || "none"}`,
        `Price: ${price(item)}${currency}`,
        `Unit: ${unit}`,
        `Available for sale: ${available ? `${Format.quantity(available)} ${unit}` : "unknown"} (${basis}${counted})`,
        ...(item.kind === "composite" ? [`Type: ${itemTypeLabel(item)}`] : []),
        ...(itemIsActive(item) ? [] : ["Inactive in Zoho"]),
        ...labelled("In the quote", Format.quantity(Draft.quantityOf(quote.draft, item), "")),
        `Description: ${first ?? "none"}`,
        ...others,
      ];
    },
  };
}
