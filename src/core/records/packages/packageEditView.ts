import type { EditorFrame } from "../editorView";
import type { EditedPart } from "../items/itemEditView";

/** The sheet of a package. */
export interface PackageEditState extends EditorFrame {
  readonly editor: "package";
  /** As the panel has it, until the package has been read. */
  readonly package: PackageFields;
}

export interface PackageFields {
  readonly date: string;
  readonly notes: string;
  /** Why its own date and notes can't change any more, or null. */
  readonly detailsNote: string | null;
  /** Null until it ships. */
  readonly shipment: ShipmentFields | null;
  readonly notShipped: string | null;
  readonly lines: readonly EditedPart[];
}

interface ShipmentFields {
  readonly number: string;
  readonly date: string;
  readonly carrier: string;
  readonly trackingNumber: string;
  readonly notes: string;
}

export interface PackageEditIntents {
  /** One of `PACKAGE_EDIT_FIELDS`. */
  updatePackageEdit(field: string, text: string): void;
}
