/*
 * Turns the package editor into what its sheet shows. The typed texts come from the form, while
 * the number, the lines and the closed or open state of the fields come from the package as it was
 * read. Before the read is done, both are derived from the document that the user selected.
 */
import { packageViewFromDocument } from "../../../core/records/packages/packageDocument";
import type { PackageEditState, PackageFields } from "../../../core/records/packages/packageEditView";
import { type PackageEditForm, packageFormFromView } from "../../../core/records/packages/packageForm";
import type { PackageEditView } from "../../../core/records/packages/packageView";
import { Format } from "../../../core/values/format";
import { joinPresent } from "../../../core/values/text";
import type { AppModel } from "../../appModel";
import { editorFrame, SAVED_IN_INVENTORY } from "../editorState";
import type { PackageEditModel } from "./packageEditModel";

export function packageEditState(_app: AppModel, editor: PackageEditModel): PackageEditState | null {
  const { target } = editor;
  if (!target) return null;
  // The selected document fills the sheet while the editor has no form yet.
  const form = editor.form ?? packageFormFromView(packageViewFromDocument(target));
  const { id, number, customerName, salesOrderNumber } = form.read;
  // A package without a number is titled by its ID, for example "Package ID 501" instead of
  // "PKG-501".
  const frame = editorFrame(editor, {
    heading: "Edit package",
    title: joinPresent([number || `Package ID ${id}`, customerName, salesOrderNumber], " · "),
    caption: "Fictional demo package. Changes stay in Tessan on this device; nothing is sent to Zoho.",
    note: SAVED_IN_INVENTORY,
    saveTitle: "Save in Zoho Inventory through the Plandrel · Ctrl+Enter",
    confirmation: null,
  });
  return { editor: "package", ...frame, package: packageFields(form) };
}

function packageFields({ read, date, notes, ...typed }: PackageEditForm): PackageFields {
  const { shipmentDate, carrier, trackingNumber, shipmentNotes } = typed;
  const { shipment, lines } = read;
  // Exactly one of `shipment` and `notShipped` is null: either the shipment's fields are shown, or
  // the sentence that explains their absence. Within the shipment, the number comes from `read`
  // because it can't be edited, and the other texts are the typed ones.
  return {
    date,
    notes,
    detailsNote: whyClosed(read),
    shipment: shipment && {
      number: shipment.number,
      date: shipmentDate,
      carrier,
      trackingNumber,
      notes: shipmentNotes,
    },
    notShipped: shipment ? null : "The shipment's date, carrier and tracking number can be changed here once it ships.",
    lines: lines.map(({ lineID, sku, name, quantity, unit }, place) => ({
      key: `${place}:${lineID}`,
      sku,
      name,
      quantity: quantity ? joinPresent([Format.quantity(quantity), unit], " ") : "",
    })),
  };
}

/** Why the package's date and notes can't be edited. Null if they can, or if the whole package is locked. */
function whyClosed({ detailsEditable, blocked, shipment }: PackageEditView): string | null {
  // A blocked package, such as a delivered one, already has its own reason on the sheet. Without
  // this check, it would also get the sentence about shipping.
  if (detailsEditable || blocked) return null;
  return shipment
    ? "The package has shipped, so its date and notes stay as they are."
    : "The package's date and notes can't be changed now.";
}
