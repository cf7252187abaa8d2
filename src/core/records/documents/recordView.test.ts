/*
 * Checks how `recordView` and `RecordSalesperson.list` turn an answer into typed values or refuse
 * it. One test reads a whole invoice, then two tables change single fields of a quote: the first
 * for answers that are still read, the second for those that give null. `toMatchObject` compares
 * only the fields a case names, so a case says nothing about the others.
 */
import { expect, test } from "vitest";
import { recordAnswer, recordOf } from "../../../testing/records/records";
import { dec } from "../../values/decimal";
import { type JSONObject, parseJSON, stringifyJSON } from "../../values/json";
import { AddressFields } from "../addressFields";
import { RecordSalesperson } from "./recordSalesperson";
import { recordView } from "./recordView";

/**
 * There is no total, so it's calculated: 3 × 1.005 = 3.015, which rounds to 3.02. Binary floating
 * point holds 1.005 as slightly less and would end at 3.01, so the figures have to stay decimal.
 */
const LINE = { lineId: "601", quantity: 3, rate: 1.005 };
const CHARGES = { discount: null, shipping: 20, adjustment: "-5.50" };

test("a record is read whole, with its figures as Books has them", () => {
  // Written as text because a JavaScript object would lose forms such as 20.00 before `parseJSON`
  // sees them.
  const answer = `{
    "kind": "invoice", "id": 501, "number": " INV-1 ", "currency": "usd", "version": " rev-7 ", "editable": true,
    "blocked": "Not said while it can be edited", "dueDate": "2026-02-04",
    "billing": { "attention": " Ann ", "address": "12 Elm St", "zip": 43215 },
    "lines": [
      { "lineId": "600", "category": "header", "name": "Kitchen", "total": 7 },
      { "lineId": "601", "itemId": "4001", "sku": "B15", "quantity": 2, "rate": 12.3456, "total": 20.00 }
    ],
    "total": 25.5, "balance": "25.50",
    "salesperson": { "id": "460001", "name": " " },
    "charges": { "discount": { "value": 12.5, "percent": true }, "shipping": 8, "adjustment": 0 }
  }`;
  // The answer has no subtotal, so the lines are added up: the header's 7 counts as 0 and the
  // item's own 20.00 is kept, although 2 × 12.3456 is 24.6912. That gives 20, while `total` stays
  // at the stated 25.5. The version keeps its spaces because it has to go back exactly as it came.
  expect(recordView(parseJSON(answer), "invoice")).toMatchObject({
    ...{ id: "501", number: "INV-1", currency: "USD", version: " rev-7 ", blocked: null, dueDate: "2026-02-04" },
    billing: { ...AddressFields.empty, attention: "Ann", address: "12 Elm St", zip: "43215" },
    shipping: AddressFields.empty,
    lines: [
      { category: "header", name: "Kitchen", quantity: dec("0"), rate: dec("0"), total: dec("0") },
      { category: null, itemID: "4001", quantity: dec("2"), rate: dec("12.3456"), total: dec("20") },
    ],
    ...{ subtotal: dec("20"), total: dec("25.5"), balance: dec("25.5") },
    ...{ salesperson: { id: "460001", name: "Salesperson 460001", email: "" }, salespersonGiven: true },
    charges: { discount: { value: dec("12.5"), percent: true }, shipping: dec("8"), adjustmentDescriptionGiven: false },
  });
});

// Only an explicit null means that nobody sold the record. A missing or unreadable salesperson is
// null as well, but `salespersonGiven` is then false, which tells the two apart. A discount that
// can't be read makes all charges null, even though shipping and adjustment are fine.
test.each<[what: string, changes: JSONObject, expected: object]>([
  ["a line's total is rounded when Books gives none", { lines: [LINE] }, { subtotal: dec("3.02"), total: dec("3.02") }],
  [
    "a reason is found for a record that can't be edited",
    { editable: false },
    { blocked: "This quote can't be edited now." },
  ],
  [
    "the service's reason comes first",
    { editable: false, blocked: "It was accepted." },
    { blocked: "It was accepted." },
  ],
  ["a version that is no text can't go back", { version: 7 }, { version: null }],
  ["nobody sold it", { salesperson: null }, { salesperson: null, salespersonGiven: true }],
  ["who sold it isn't said", { salesperson: undefined }, { salesperson: null, salespersonGiven: false }],
  ["who sold it can't be read", { salesperson: { id: "abc" } }, { salesperson: null, salespersonGiven: false }],
  [
    "a discount of 0 is none",
    { charges: { ...CHARGES, discount: { value: 0, percent: false } } },
    { charges: { discount: null } },
  ],
  ["half a discount spoils the charges", { charges: { ...CHARGES, discount: { value: 5 } } }, { charges: null }],
  ["a discount without its kind does too", { charges: { ...CHARGES, discount: 5 } }, { charges: null }],
  [
    "an empty description is one",
    { charges: { ...CHARGES, adjustmentDescription: "" } },
    { charges: { adjustmentDescriptionGiven: true } },
  ],
  [
    "a blank description is none",
    { charges: { ...CHARGES, adjustmentDescription: "   " } },
    { charges: { adjustmentDescriptionGiven: false } },
  ],
])("%s", (_, changes, expected) => expect(recordOf("quote", changes)).toMatchObject(expected));

// One bad field is enough to refuse the whole record. In the case without a line ID, the first
// line is valid and still isn't returned. A missing rate counts as zero only for headers and
// subtotals, so an ordinary line without one fails.
test.each<[what: string, changes: JSONObject]>([
  ["another kind", { kind: "creditNote" }],
  ["an endless ID", { id: "1".repeat(31) }],
  ["no word on whether it can be edited", { editable: "true" }],
  ["a line without an ID", { lines: [LINE, { ...LINE, lineId: "" }] }],
  ["a line without a rate", { lines: [{ ...LINE, rate: undefined }] }],
  ["no lines", { lines: null }],
])("a record with %s isn't read", (_, changes) => {
  expect(recordView(parseJSON(stringifyJSON(recordAnswer("quote", changes))), "quote")).toBeNull();
});

// An empty list is a proper answer and differs from null. Sam has no ID, so Dana's valid entry
// isn't returned either.
test("salespeople are read all or not at all", () => {
  const dana = { id: "460002", name: "Dana", email: "dana@quorvel.example" };
  expect(RecordSalesperson.list([dana])).toEqual([dana]);
  expect(RecordSalesperson.list([])).toEqual([]);
  expect(RecordSalesperson.list([dana, { name: "Sam" }])).toBeNull();
});
