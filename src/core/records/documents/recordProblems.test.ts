/*
 * Tests the validation of an edited record, together with the data that a save sends for it. A
 * large table pairs a record kind and some changes with the exact list of problems expected. Each
 * case starts from a loaded record whose lines are replaced by one valid new line, so the changes
 * alone cause the problems. The tests after it cover a loaded line with a negative rate, the JSON
 * of a save, the comparison of two inputs and the rounding of rates.
 */
import { expect, test } from "vitest";
import { inputOf, recordOf } from "../../../testing/records/records";
import { dec } from "../../values/decimal";
import { parseJSON, stringifyJSON } from "../../values/json";
import { AddressFields } from "../addressFields";
import type { EditedKind } from "../recordKind";
import { RecordCharges } from "./recordCharges";
import { type ItemInputLine, type RecordInput, recordInputJSON, recordRate, sameRecordInput } from "./recordInput";
import { recordInputProblems } from "./recordProblems";

/**
 * Valid as it is for kinds whose lines have items. With `read` null it has no loaded quantity and
 * rate to match, so its figures are checked in each case that uses it.
 */
const NEW: ItemInputLine = {
  ...{ category: null, read: null, itemID: null, sku: "B15", description: "" },
  ...{ quantity: dec("1"), rate: dec("10") },
};
/**
 * Has neither a SKU nor an item ID, which is what a retainer invoice's line needs to pass.
 */
const AMOUNT: ItemInputLine = { ...NEW, sku: "" };
/**
 * `as const` keeps the category as the literal "header". As a plain string it wouldn't fit the
 * type of a section line.
 */
const HEADER = { category: "header", read: null, name: "Kitchen", description: "" } as const;
/**
 * Starts from no charges, so that nothing but the discount can cause a problem.
 */
const discount = (value: string, percent: boolean) => ({
  charges: { ...RecordCharges.none, discount: { value: dec(value), percent } },
});

// The limits are tested on both sides: 50 characters pass once the trailing spaces and line break
// are trimmed, 51 don't. The family emoji takes 8 UTF-16 units, so 50 of them have a `length` of
// 400 and still have to pass as 50 characters. February 29 is accepted for 2024 and refused for
// 2023.
test.each<[kind: EditedKind, changes: Partial<RecordInput>, problems: readonly string[]]>([
  ["quote", { reference: `${"r".repeat(50)}  \n` }, []],
  ["quote", { reference: "👩‍👩‍👧".repeat(50) }, []],
  ["quote", { reference: "r".repeat(51) }, ["Reference can be at most 50 characters."]],
  ["quote", { reference: "a\tb", notes: "a\nb" }, []],
  ["quote", { reference: "a\u2028b" }, ["Reference can't have line breaks or control characters."]],
  ["invoice", { date: "" }, ["Enter the invoice's date as YYYY-MM-DD."]],
  ["quote", { date: " 2024-02-29 ", dueDate: "2023-02-29" }, ["Enter the date as YYYY-MM-DD, or leave it empty."]],
  ["quote", { dueDate: "2024-13-01" }, ["Enter the date as YYYY-MM-DD, or leave it empty."]],
  ["creditNote", { dueDate: "soon" }, ["A credit note has no due date."]],
  ["quote", { salespersonID: "12a" }, ["Choose a salesperson from the list."]],
  [
    "creditNote",
    { salespersonID: "12" },
    ["A credit note's salesperson can't be changed here. Change it in Zoho Books."],
  ],
  [
    "quote",
    {
      billing: { ...AddressFields.empty, address: "s".repeat(501) },
      shipping: { ...AddressFields.empty, zip: "4\n3" },
    },
    [
      "Billing street can be at most 500 characters.",
      "Shipping zip code can't have line breaks or control characters.",
    ],
  ],
  ["quote", discount("100", true), []],
  ["quote", discount("12.345", false), []],
  ["quote", discount("-1", false), ["A discount has to be more than 0, or none."]],
  ["quote", discount("100.01", true), ["A discount can be at most 100%."]],
  ["quote", discount("12.345", true), ["A percent discount can have at most 2 decimal places."]],
  [
    "retainerInvoice",
    { lines: [AMOUNT], charges: { ...RecordCharges.none, shipping: dec("-1") } },
    [
      "A retainer invoice has no discount, shipping charge or adjustment here.",
      "The shipping charge can't be negative.",
    ],
  ],
  ["quote", { lines: [] }, ["Keep at least one line."]],
  ["quote", { lines: [HEADER] }, ["Keep at least one line that isn't a section header or subtotal."]],
  ["quote", { lines: Array(201).fill(NEW) }, ["A record can have at most 200 lines."]],
  [
    "quote",
    {
      lines: [
        { ...HEADER, name: " " },
        { ...HEADER, category: "subtotal", name: "" },
        { ...NEW, sku: " " },
      ],
    },
    ["Line 1: name the section.", "Line 3: choose an item SKU."],
  ],
  ["quote", { lines: [{ ...NEW, read: recordOf("quote").lines[0] ?? null, sku: "" }] }, []],
  [
    "quote",
    { lines: ["0", "0.0000001", "0.000001"].map(quantity => ({ ...NEW, quantity: dec(quantity) })) },
    ["Line 1: the quantity has to be more than 0.", "Line 2: the quantity can have at most 6 decimal places."],
  ],
  [
    "retainerInvoice",
    { lines: [{ ...NEW, quantity: dec("2"), rate: dec("-1") }] },
    [
      "Line 1: a retainer invoice's lines have no item.",
      "Line 1: a retainer invoice's lines are an amount, with no quantity.",
      "Line 1: the amount can't be negative.",
    ],
  ],
])("%s: %j", (kind, changes, problems) => {
  // `changes` comes last, so a case with its own lines replaces the default line. The default has
  // no SKU for a retainer invoice, because an item there would add a problem to each such case.
  const input = inputOf(recordOf(kind), {
    lines: [{ ...NEW, sku: kind === "retainerInvoice" ? "" : NEW.sku }],
    ...changes,
  });
  // Compares the whole list in its order, so a case also fails if an additional problem is
  // reported.
  expect(recordInputProblems(input)).toEqual(problems);
});

// Books can hold lines that the editor wouldn't accept as new ones. They mustn't block a save that
// leaves them alone.
test("a credit among the lines stays as it is, and nothing else can be made of it", () => {
  const credit = { lineId: "601", itemId: "4001", name: "Credit", quantity: 1, rate: -20 };
  const input = inputOf(recordOf("invoice", { lines: [credit] }));
  // Changes the quantity from 1 to 2 and keeps the rate of -20. The expected problem is about the
  // rate, although the user didn't touch it.
  const lines = input.lines.map(line => (line.category ? line : { ...line, quantity: dec("2") }));
  expect(recordInputProblems(input)).toEqual([]);
  expect(recordInputProblems({ ...input, lines })).toEqual(["Line 1: the rate can't be negative."]);
});

test("a save sends what it changes, trimmed and exact", () => {
  const record = recordOf("invoice", {
    lines: [{ lineId: "600", category: "header", name: "Kitchen", description: "" }],
  });
  const input = inputOf(record, {
    date: " 2026-01-06 ",
    notes: " Call first \n",
    lines: [...inputOf(record).lines, { ...NEW, sku: " B15 ", rate: dec("12.3456") }],
    confirmedSubtotal: dec("12.35"),
    charges: { ...RecordCharges.none, adjustmentDescriptionGiven: false },
  });
  // Both sides go through `parseJSON`, so that numbers such as 12.3456 are represented alike. The
  // adjustment's description is absent because it is empty and marked as not given, and the new
  // line has no `lineId`.
  expect(parseJSON(stringifyJSON(recordInputJSON(input)))).toEqual(
    parseJSON(`{
      "date": "2026-01-06", "notes": "Call first", "reference": "", "terms": "", "dueDate": "",
      "charges": { "discount": null, "shipping": 0, "adjustment": 0 },
      "amounts": { "confirmed": true, "subtotal": 12.35 },
      "billing": ${stringifyJSON(AddressFields.empty)}, "shipping": ${stringifyJSON(AddressFields.empty)},
      "lines": [
        { "category": "header", "name": "Kitchen", "description": "", "lineId": "600" },
        { "sku": "B15", "description": "", "quantity": 1, "rate": 12.3456 }
      ]
    }`),
  );
});

test("only what would be saved makes two inputs differ", () => {
  const input = inputOf(recordOf("quote"), { lines: [{ ...NEW, rate: dec("12.5") }] });
  // Blank notes are trimmed to empty, 12.50 is the same number as 12.5, and
  // `clearsAdjustmentDescription` isn't part of the JSON. None of them may count as a change.
  const same = { ...input, notes: " ", lines: [{ ...NEW, rate: dec("12.50") }], clearsAdjustmentDescription: true };
  expect(sameRecordInput(input, same)).toBe(true);
  expect(sameRecordInput(input, { ...input, shipping: { ...input.shipping, city: "Columbus" } })).toBe(false);
});

// Halves are rounded away from zero for both signs. The number of places is limited to the range
// from 0 to 6: 9 gives six places, and -1 gives a whole number.
test.each([
  ["1.005", undefined, "1.01"],
  ["-1.005", 2, "-1.01"],
  ["1.23456789", 9, "1.234568"],
  ["15", -1, "15"],
])("%s to %s places is %s", (value, places, rounded) => {
  expect(recordRate(dec(value), places)).toEqual(dec(rounded));
});
