import type { EditorFrame } from "../editorView";
import type { EditedPart } from "../items/itemEditView";

export interface PackageEditState extends EditorFrame {
  readonly editor: "package";
  /**
   * Values of the form's fields. Until the package is loaded for editing, they come from the copy in the panel, which
   * may be outdated.
   */
  readonly package: PackageFields;
}

export interface PackageFields {
  readonly date: string;
  readonly notes: string;
  /** Why the package's date and notes can't be edited. Null if they can, or if the whole package is locked. */
  readonly detailsNote: string | null;
  /** Null until the package is shipped. */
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
  /** `field` is one of `PACKAGE_EDIT_FIELDS`. */
  updatePackageEdit(field: string, text: string): void;
}
