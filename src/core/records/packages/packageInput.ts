/*
 * Defines which package fields can be edited and moves their values between three shapes: the
 * loaded view, a flat set of texts for the form, and the JSON of a save. The flat shape gives the
 * shipment's date and notes their own names, and `packageInputJSON` nests them again. Both the
 * checks and the JSON need the view as it was loaded, to know what changed and what was never
 * read.
 */
import type { JSONObject } from "../../values/json";
import { changedProblems, type ValueRules } from "../changedProblems";
import { isRecordDate } from "../recordDate";
import { lengthProblems, lineProblems } from "../typedText";
import { withoutUnread } from "../unread";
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

/** Values of a package that the user can edit. Shipment fields are empty if the package isn't shipped. */
export type PackageInput = { readonly [Field in PackageEditField]: string };

const PACKAGE_LIMITS = { notes: 1000, carrier: 100, tracking: 100 };

/**
 * `changedProblems` gets the loaded values too, so a value that Zoho already has isn't held
 * against the user.
 */
const RULES: ValueRules<PackageInput> = {
  date: text => dateProblems("package", text),
  notes: text => lengthProblems("The package notes", text, PACKAGE_LIMITS.notes),
  shipmentDate: text => dateProblems("shipment", text),
  carrier: text => lineProblems("The carrier", text, PACKAGE_LIMITS.carrier),
  trackingNumber: text => lineProblems("The tracking number", text, PACKAGE_LIMITS.tracking),
  shipmentNotes: text => lengthProblems("The shipment notes", text, PACKAGE_LIMITS.notes),
};

/** Values of a loaded package, to compare with the user's changes. */
export function packageInputAsRead({ date, notes, shipment }: PackageEditView): PackageInput {
  // Without a shipment the defaults make its four fields empty texts, so comparing forms needs no
  // case for null.
  const { date: shipmentDate = "", carrier = "", trackingNumber = "", notes: shipmentNotes = "" } = shipment ?? {};
  return { date, notes, shipmentDate, carrier, trackingNumber, shipmentNotes };
}

/** Reasons why the package can't be saved. The user sees the first. */
export function packageInputProblems(input: PackageInput, read: PackageEditView): readonly string[] {
  return changedProblems(RULES, input, packageInputAsRead(read));
}

export function packageInputJSON(input: PackageInput, { shipment, unread }: PackageEditView): JSONObject {
  const { date, notes, shipmentDate, carrier, trackingNumber, shipmentNotes } = input;
  const shipped = { date: shipmentDate, carrier, trackingNumber, notes: shipmentNotes };
  // A package without a shipment sends null here, so shipment texts in the input are dropped. The
  // nesting has to match names in `unread` such as "shipment.carrier".
  return withoutUnread({ date, notes, shipment: shipment && shipped }, unread);
}

function dateProblems(what: string, text: string): readonly string[] {
  // An empty date is refused, and so is one that isn't in the calendar, such as "2026-02-30".
  return isRecordDate(text) ? [] : [`Enter the ${what} date as YYYY-MM-DD.`];
}
