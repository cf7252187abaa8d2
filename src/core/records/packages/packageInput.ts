import type { JSONObject } from "../../values/json";
import { isRecordDate } from "../recordDate";
import { lengthProblems, lineProblems } from "../typedText";
import type { PackageEditView } from "./packageView";

export const PACKAGE_EDIT_FIELDS = [
  "date",
  "notes",
  "shipmentDate",
  "carrier",
  "trackingNumber",
  "shipmentNotes",
] as const;
export type PackageEditField = (typeof PACKAGE_EDIT_FIELDS)[number];

/** All that a save writes. What belongs to a shipment is empty without one. */
export type PackageInput = { readonly [Field in PackageEditField]: string };

const PACKAGE_LIMITS = { notes: 1000, carrier: 100, tracking: 100 };

const PROBLEMS: { readonly [Field in PackageEditField]: (text: string) => readonly string[] } = {
  date: text => dateProblems("package", text),
  notes: text => lengthProblems("The package notes", text, PACKAGE_LIMITS.notes),
  shipmentDate: text => dateProblems("shipment", text),
  carrier: text => lineProblems("The carrier", text, PACKAGE_LIMITS.carrier),
  trackingNumber: text => lineProblems("The tracking number", text, PACKAGE_LIMITS.tracking),
  shipmentNotes: text => lengthProblems("The shipment notes", text, PACKAGE_LIMITS.notes),
};

/** What a save of the package as it was read would send. */
export function packageInputAsRead({ date, notes, shipment }: PackageEditView): PackageInput {
  const { date: shipmentDate = "", carrier = "", trackingNumber = "", notes: shipmentNotes = "" } = shipment ?? {};
  return { date, notes, shipmentDate, carrier, trackingNumber, shipmentNotes };
}

/** What Zoho has already is no problem, whatever it is. */
export function packageInputProblems(input: PackageInput, read: PackageEditView): readonly string[] {
  return changedPackageFields(input, read).flatMap(field => PROBLEMS[field](input[field]));
}

export function changedPackageFields(input: PackageInput, read: PackageEditView): readonly PackageEditField[] {
  const before = packageInputAsRead(read);
  return PACKAGE_EDIT_FIELDS.filter(field => input[field] !== before[field]);
}

export function packageInputJSON(input: PackageInput, { shipment }: PackageEditView): JSONObject {
  const { date, notes, shipmentDate, carrier, trackingNumber, shipmentNotes } = input;
  const shipped = { date: shipmentDate, carrier, trackingNumber, notes: shipmentNotes };
  return { date, notes, shipment: shipment && shipped };
}

function dateProblems(what: string, text: string): readonly string[] {
  return isRecordDate(text) ? [] : [`Enter the ${what} date as YYYY-MM-DD.`];
}
