/*
 * Follows a package from the response through the form to the JSON of a save, then covers the
 * demo's conversion and the copy shown in the panel. The cases turn on two conditions that decide
 * what can change: whether there is a shipment, and whether the date and notes are still open.
 */
import { expect, test } from "vitest";
import { documentOf } from "../../../testing/records/documents";
import { type JSONObject, parseJSON, stringifyJSON } from "../../values/json";
import { documentWithPackageView, packageViewFromDocument } from "./packageDocument";
import { checkedPackage, packageFormFromView } from "./packageForm";
import { packageInputJSON } from "./packageInput";
import { type PackageEditView, packageView } from "./packageView";

/**
 * The spaces after "Fragile" here and "UPS" below show that loaded texts keep them.
 */
const SENT = { kind: "package", id: "501", date: "2026-01-05", notes: "Fragile ", editable: true };
const SHIPPED = { shipment: { number: "SHP-1", date: "2026-01-06", carrier: "UPS ", trackingNumber: "1Z", notes: "" } };

function read(changes: JSONObject = {}): PackageEditView | null {
  return packageView(parseJSON(stringifyJSON({ ...SENT, ...changes })));
}

// When the response doesn't say whether the details can be edited, that follows from the shipment:
// open without one, closed with one. An explicit `detailsEditable` wins, as in the third row.
test.each<[what: string, changes: JSONObject, found: object | null]>([
  ["not shipped yet", {}, { shipment: null, detailsEditable: true, blocked: null, notes: "Fragile " }],
  ["shipped", SHIPPED, { shipment: { number: "SHP-1", carrier: "UPS " }, detailsEditable: false }],
  ["shipped, and still open", { ...SHIPPED, detailsEditable: true }, { detailsEditable: true }],
  ["a shipment that is a text", { shipment: "SHP-1" }, null],
  ["without a date", { date: undefined }, null],
  ["another record", { kind: "item" }, null],
])("a package is read: %s", (_, changes, found) => {
  if (found) expect(read(changes)).toMatchObject(found);
  else expect(read(changes)).toBeNull();
});

const AS_READ = { date: "2026-01-05", notes: "Fragile " };
/**
 * The number is missing because a save doesn't send it.
 */
const SHIPMENT = { date: "2026-01-06", carrier: "UPS ", trackingNumber: "1Z", notes: "" };

// `sent` is the expected JSON, or null if the typed text should come to no change. Text typed into
// closed fields is ignored: a date and notes for the shipped package, or a carrier where there is
// no shipment. In the last row the empty date was loaded like that, so it causes no problem while
// the notes change.
test.each<[what: string, changes: JSONObject, typed: object, sent: object | null, problems?: readonly string[]]>([
  ["spaces are no change", {}, { notes: "Fragile" }, null],
  ["texts are sent trimmed", {}, { date: " 2026-01-07 " }, { ...AS_READ, date: "2026-01-07", shipment: null }],
  ["there is no shipment to change", {}, { carrier: "FedEx" }, null],
  ["its details are closed", SHIPPED, { date: "2026-01-07", notes: "" }, null],
  [
    "a shipment changes, and nothing else",
    SHIPPED,
    { date: "2026-01-07", trackingNumber: "1Z9 " },
    { ...AS_READ, shipment: { ...SHIPMENT, trackingNumber: "1Z9" } },
  ],
  [
    "dates are held to the calendar",
    { ...SHIPPED, detailsEditable: true },
    { date: "", shipmentDate: "2026-02-30" },
    { ...AS_READ, date: "", shipment: { ...SHIPMENT, date: "2026-02-30" } },
    ["Enter the package date as YYYY-MM-DD.", "Enter the shipment date as YYYY-MM-DD."],
  ],
  [
    "texts are held to their limits",
    SHIPPED,
    { carrier: "U\nPS", shipmentNotes: "n".repeat(1001) },
    { ...AS_READ, shipment: { ...SHIPMENT, carrier: "U\nPS", notes: "n".repeat(1001) } },
    ["The carrier can't have line breaks or control characters.", "The shipment notes can be at most 1000 characters."],
  ],
  ["a date that Zoho has is no problem", { date: "" }, { notes: "" }, { date: "", notes: "", shipment: null }],
])("of what is typed, %s", (_, changes, typed, sent, problems = []) => {
  const before = read(changes) ?? expect.unreachable();
  // The typed fields are laid over the loaded form, as if the user had replaced just those.
  const checked = checkedPackage({ ...packageFormFromView(before), ...typed });
  expect(checked).toMatchObject({ hasChanges: sent !== null, problems });
  // Without changes the JSON must still repeat the loaded values, including the space in "Fragile
  // ".
  expect(packageInputJSON(checked.input, before)).toEqual(
    sent ?? { ...AS_READ, shipment: before.shipment && SHIPMENT },
  );
});

// A tracking number alone makes a package without a status count as shipped. A null `carrier`
// expects no shipment at all, and a row that leaves it out skips that check.
test.each([
  { of: { status: "Delivered" }, blocked: "This package was delivered, so it can't be changed.", status: "Delivered" },
  { of: { status: "", trackingNumber: "1Z" }, blocked: null, status: "shipped", carrier: "" },
  { of: { status: "shipped", carrier: "UPS" }, blocked: null, status: "shipped", carrier: "UPS" },
  { of: { status: "" }, blocked: null, status: "not_shipped", carrier: null },
])("the demo's package of $of is $status", ({ of, blocked, status, carrier }) => {
  const view = packageViewFromDocument(documentOf("packages", of));
  // In the demo, the details are open exactly when there is no shipment, since both follow from
  // the same condition.
  expect(view).toMatchObject({ blocked, status, detailsEditable: view.shipment === null });
  if (carrier !== undefined) expect(view.shipment?.carrier ?? null).toBe(carrier);
});

test("a saved package shows in the panel, with its carrier wherever that stands", () => {
  const shipped = read({ ...SHIPPED, status: "shipped" }) ?? expect.unreachable();
  const shown = (fields: object) => documentWithPackageView(documentOf("packages", fields), shipped);
  // Both carrier names were "FedEx", so both are replaced by the saved "UPS ".
  expect(shown({ carrier: "FedEx", deliveryMethod: "FedEx" })).toMatchObject({
    ...{ status: "shipped", date: "2026-01-05", notes: "Fragile ", shipmentDate: "2026-01-06", trackingNumber: "1Z" },
    ...{ carrier: "UPS ", deliveryMethod: "UPS " },
  });
  // The two names differ here, so the saved carrier goes to `deliveryMethod` and "Own van" stays.
  expect(shown({ carrier: "Own van", deliveryMethod: "FedEx" })).toMatchObject({ carrier: "Own van" });
});
