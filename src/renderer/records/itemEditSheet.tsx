import type { ItemEditState } from "../../core/records/items/itemEditView";
import type { ItemEditField } from "../../core/records/items/itemInput";
import { Icon } from "../controls/icons";
import { send } from "../panel/send";
import { EditedParts } from "./editedParts";
import { EditorField, EditorText } from "./editorFields";
import { EditorSheet } from "./editorSheet";

/** Editor for a catalog item. Warnings appear below the text fields, so that no field moves while the user types. */
export function ItemEditSheet({ editor }: { readonly editor: ItemEditState }) {
  const { name, sku, description, rate, rateLabel, purchaseRate, rateNotice, skuNotice, components } = editor.item;
  return (
    <EditorSheet editor={editor}>
      <div className="inventory-fields">
        <EditorField label="Name" value={name} onChange={typing("name")} />
        <EditorText label="Sales description" value={description} onChange={typing("description")} />
        <div className="item-figures">
          <EditorField label="SKU" value={sku} onChange={typing("sku")} />
          <EditorField isFigure label={rateLabel} value={rate} onChange={typing("rate")} />
          {purchaseRate !== null && (
            <EditorField isFigure label="Purchase rate" value={purchaseRate} onChange={typing("purchaseRate")} />
          )}
        </div>
        {skuNotice && (
          <p className="warning" data-news>
            <Icon name="exclamationmark.triangle" size={14} /> {skuNotice}
          </p>
        )}
        {rateNotice && (
          <p className="caption" data-news>
            {rateNotice}
          </p>
        )}
      </div>
      {components && (
        <EditedParts
          title="Components"
          parts={components}
          empty="Zoho listed no components."
          note="Components are changed in Zoho Inventory, not here."
        />
      )}
    </EditorSheet>
  );
}

function typing(field: ItemEditField): (text: string) => void {
  return text => send("updateItemEdit", field, text);
}
