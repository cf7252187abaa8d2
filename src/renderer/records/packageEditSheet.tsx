import type { PackageEditState } from "../../core/records/packages/packageEditView";
import type { PackageEditField } from "../../core/records/packages/packageInput";
import { Section } from "../panel/detail";
import { send } from "../panel/send";
import { EditedParts } from "./editedParts";
import { EditorField, EditorText } from "./editorFields";
import { EditorSheet } from "./editorSheet";

const DATE = "YYYY-MM-DD";

/** Editor for a package. Shows the shipment first, because only the shipment can still change after shipping. */
export function PackageEditSheet({ editor }: { readonly editor: PackageEditState }) {
  const { date, notes, detailsNote, shipment, notShipped, lines } = editor.package;
  return (
    <EditorSheet editor={editor}>
      {shipment && <Shipment {...shipment} />}
      <fieldset className="inventory-fields" disabled={detailsNote !== null}>
        <div className="package-row">
          <EditorField label="Package date" placeholder={DATE} value={date} onChange={typing("date")} />
          <EditorText label="Package notes" value={notes} onChange={typing("notes")} />
        </div>
        {detailsNote && <p className="caption">{detailsNote}</p>}
        {notShipped && <p className="caption">{notShipped}</p>}
      </fieldset>
      {lines.length > 0 && <EditedParts title="Packed items" parts={lines} note="Packed items aren't changed here." />}
    </EditorSheet>
  );
}

function Shipment({
  number,
  date,
  carrier,
  trackingNumber,
  notes,
}: NonNullable<PackageEditState["package"]["shipment"]>) {
  return (
    <Section title={number ? `Shipment ${number}` : "Shipment"}>
      <div className="inventory-fields">
        <div className="package-row">
          <EditorField label="Shipment date" placeholder={DATE} value={date} onChange={typing("shipmentDate")} />
          <div className="editor-row">
            <EditorField label="Carrier (delivery method)" value={carrier} onChange={typing("carrier")} />
            <EditorField label="Tracking number" value={trackingNumber} onChange={typing("trackingNumber")} />
          </div>
        </div>
        <EditorText label="Shipment notes" value={notes} onChange={typing("shipmentNotes")} />
      </div>
    </Section>
  );
}

function typing(field: PackageEditField): (text: string) => void {
  return text => send("updatePackageEdit", field, text);
}
