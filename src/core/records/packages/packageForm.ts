import { deepEqual } from "../../values/equal";
import { onceForEach } from "../../values/once";
import { typedText } from "../typedText";
import { type PackageEditField, type PackageInput, packageInputAsRead, packageInputProblems } from "./packageInput";
import type { PackageEditView } from "./packageView";

/** A package with the user's unsaved changes. */
export type PackageEditForm = PackageInput & {
  /** The package as it was loaded, before the user's changes. */
  readonly read: PackageEditView;
};

/** Result of validating the package editor's form. */
interface CheckedPackage {
  readonly input: PackageInput;
  readonly problems: readonly string[];
  readonly hasChanges: boolean;
}

export function packageFormFromView(read: PackageEditView): PackageEditForm {
  return { read, ...packageInputAsRead(read) };
}

export const checkedPackage = onceForEach((form: PackageEditForm): CheckedPackage => {
  const { read } = form;
  const input = packageInputFromForm(form);
  return {
    input,
    problems: packageInputProblems(input, read),
    hasChanges: !deepEqual(input, packageInputAsRead(read)),
  };
});

/** Values to save. Fields that can't be edited keep their loaded values, even if the user typed something there earlier. */
function packageInputFromForm({ read, ...typed }: PackageEditForm): PackageInput {
  const before = packageInputAsRead(read);
  const text = (field: PackageEditField) => typedText(typed[field], before[field]);
  const details = read.detailsEditable ? { date: text("date"), notes: text("notes") } : {};
  const shipment = read.shipment && {
    shipmentDate: text("shipmentDate"),
    carrier: text("carrier"),
    trackingNumber: text("trackingNumber"),
    shipmentNotes: text("shipmentNotes"),
  };
  return { ...before, ...details, ...shipment };
}
