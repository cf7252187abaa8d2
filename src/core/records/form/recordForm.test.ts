/*
 * Opens records as forms, applies edits to them and looks at what `checkedForm` makes of the
 * result: whether it has changes, which problems it lists, or the JSON to send. Other tests look
 * at the amount of a line and at the reasons for refusing an item. An edit is a function from one
 * form to the next, so edits can be listed in tables and chained. Edits that aren't allowed return
 * the very form they were given, which some tests check by identity.
 */
import { expect, test } from "vitest";
import { item } from "../../../testing/records/items";
import { recordOf } from "../../../testing/records/records";
import { dec } from "../../values/decimal";
import { stringifyJSON } from "../../values/json";
import { recordInputJSON } from "../documents/recordInput";
import type { EditedKind } from "../recordKind";
import { checkedForm } from "./checkedForm";
import { itemRefusal, RecordForm } from "./recordForm";
import { type LineText, RecordFormLine } from "./recordFormLine";
import type { ChargeText } from "./typedCharges";

type Edit = (form: RecordForm) => RecordForm;

const LINE = { lineId: "11", itemId: "101", sku: "B30", name: "Base cabinet", quantity: 1, rate: 250 };
const ANN = { id: "71", name: "Ann" };
const CHARGES = { discount: { value: 10, percent: true }, shipping: 25, adjustment: 0, adjustmentDescription: "Crate" };

/**
 * `members` comes last, so a test can replace the lines, salesperson or charges given here.
 * Changed rates are rounded to 2 places.
 */
function opened(kind: EditedKind = "quote", members = {}): RecordForm {
  const lines = [LINE, { ...LINE, lineId: "12", itemId: "102", sku: "W3030" }];
  return RecordForm.of(recordOf(kind, { lines, salesperson: ANN, charges: CHARGES, ...members }), 2);
}

const keyAt = (form: RecordForm, place: number) => form.lines[place]?.key ?? "";
/**
 * Looks up the key when the edit runs and not when it is made, so it can also address a line that
 * an earlier edit has added.
 */
const line =
  (place: number, field: LineText, text: string): Edit =>
  form =>
    RecordForm.typeLine(form, keyAt(form, place), field, text);
const charge =
  (field: ChargeText, text: string): Edit =>
  form =>
    RecordForm.typeCharge(form, field, text);
/**
 * Parses the text that would be sent, so that tests can compare decimals with plain numbers and
 * notice members that are left out. Null while the form has a number that can't be read.
 */
const sent = (form: RecordForm) => {
  const { input } = checkedForm(form);
  return input && JSON.parse(stringifyJSON(recordInputJSON(input)));
};

// A rate such as "2,5" counts as a change because it leaves no input to compare. The line that
// goes there and back is looked up in the first form, so both moves concern the same line, from
// place 0 to 1 and back. A move beyond the end finds no neighbour and changes nothing.
test.each<[what: string, edit: Edit, hasChanges: boolean]>([
  ["nothing", form => form, false],
  ["250 over 250.00", line(0, "rate", "250"), false],
  ["$250.001, which is rounded", line(0, "rate", "$250.001"), false],
  ["another rate", line(0, "rate", "249"), true],
  ["a rate that can't be read", line(0, "rate", "2,5"), true],
  ["1.0 over 1", line(0, "quantity", "1.0"), false],
  ["blanks after a text", form => RecordForm.type(form, "notes", "  "), false],
  ["a city", form => ({ ...form, shipping: { ...form.shipping, city: "Bend" } }), true],
  ["10% over 10.00 per cent", charge("discount", "10 %"), false],
  ["an amount instead of a percentage", form => RecordForm.setDiscountPercent(form, false), true],
  ["no shipping charge", charge("shipping", ""), true],
  [
    "nobody as the salesperson, which leaves the one there is",
    form => RecordForm.type(form, "salespersonID", ""),
    false,
  ],
  ["another salesperson", form => RecordForm.type(form, "salespersonID", "72"), true],
  ["lines that trade places", form => RecordForm.moveLine(form, keyAt(form, 0), 1), true],
  [
    "a line there and back",
    form => [1, -1].reduce((it, by) => RecordForm.moveLine(it, keyAt(form, 0), by as 1), form),
    false,
  ],
  ["a move beyond the end", form => RecordForm.moveLine(form, keyAt(form, 1), 1), false],
])("typing %s", (_what, edit, hasChanges) => {
  expect(checkedForm(edit(opened())).hasChanges).toBe(hasChanges);
});

test("what nobody touches goes back as it was read", () => {
  // The rate has four decimal places although the form rounds to two. It must go back as 12.3456,
  // because only changed rates are rounded.
  const lines = [
    { lineId: "10", category: "header", name: "Kitchen", description: "" },
    { ...LINE, quantity: 1.5, rate: 12.3456, description: "Two doors\nWhite" },
  ];
  const form = opened("quote", { lines, dueDate: "2026-02-05", reference: "PO 7", billing: { city: "Bend", zip: "" } });
  expect(sent(RecordForm.type(form, "notes", "Call first"))).toMatchObject({
    ...{ date: "2026-01-05", dueDate: "2026-02-05", reference: "PO 7", notes: "Call first", charges: CHARGES },
    billing: { city: "Bend", zip: "" },
    lines: [
      { lineId: "10", category: "header", name: "Kitchen", description: "" },
      { lineId: "11", itemId: "101", description: "Two doors\nWhite", quantity: 1.5, rate: 12.3456 },
    ],
  });
  // An unchanged salesperson is null in the input and has no member in the JSON.
  expect(sent(form)).not.toHaveProperty("salespersonId");
});

test("a changed rate is rounded as the organization rounds", () => {
  // Rounds to 3 places instead of the 2 that `opened` uses. The typed 12.3455 is halfway between
  // 12.345 and 12.346 and becomes the higher one.
  const form = RecordForm.of(recordOf("quote", { lines: [{ ...LINE, rate: 12.3456 }] }), 3);
  expect(sent(line(0, "rate", "12.3455")(form)).lines[0].rate).toBe(12.346);
});

test("a line has Books' own amount until its figures change, and then what they come to, if that can be told", () => {
  // Types the rate that the line already has, then another quantity, then a rate that can't be
  // read, each into a newly opened form.
  const amounts = (total: number) =>
    [line(0, "rate", "250"), line(0, "quantity", "2"), line(0, "rate", "x")].map(edit => {
      const form = edit(opened("quote", { lines: [{ ...LINE, total }] }));
      const [edited] = form.lines;
      return edited && (RecordFormLine.amount(edited, form)?.toString() ?? null);
    });
  // One piece at 250 comes to 250, so a quantity of 2 gives 500. A total of 225 doesn't follow
  // from quantity and rate, so it stays while they are the same, but no amount can be told for 2
  // pieces.
  expect([amounts(250), amounts(225)]).toEqual([
    ["250", "500", null],
    ["225", "unknown", null],
  ]);
});

// Undefined means that the JSON has no date at all, while an empty text is sent as a blank date.
// Only a quote that had no date and gets none leaves it out.
test.each<[what: string, kind: EditedKind, members: object, date: string | undefined]>([
  ["a quote that never had a date", "quote", { date: "" }, undefined],
  ["a quote that had one", "quote", {}, ""],
  ["an invoice", "invoice", {}, ""],
])("a blank date of %s", (_what, kind, members, date) => {
  expect(sent(RecordForm.type(opened(kind, members), "date", "")).date).toBe(date);
});

test.each([
  ["Crate", true],
  ["", false],
  [undefined, false],
])("a blank description over %j clears one: %j", (adjustmentDescription, clears) => {
  const form = opened("quote", { charges: { ...CHARGES, adjustmentDescription } });
  // The typed blank counts as empty once it is trimmed. Whether it clears anything depends on the
  // record having had a description.
  const { input } = checkedForm(charge("adjustmentDescription", " ")(form));
  expect(input?.clearsAdjustmentDescription).toBe(clears);
});

test("charges that Books keeps to itself can't be typed, and stay", () => {
  const form = opened("quote", { charges: { ...CHARGES, blocked: "Each line has a discount." } });
  // The form has null instead of charges while they are blocked, so typing one returns the same
  // form.
  expect(charge("shipping", "5")(form)).toBe(form);
  expect(sent(form)).not.toHaveProperty("charges");
});

// Problems of lines come first, in the order of the lines, followed by those of the charges. The
// record opens with its discount as a percentage, so typing "$10" contradicts that at once, while
// "10%" does so only after the switch to an amount.
test.each<[kind: EditedKind, edits: readonly Edit[], problems: readonly string[]]>([
  [
    "quote",
    [line(0, "quantity", ""), line(1, "rate", "12,34")],
    ["Line 1: enter a quantity.", "Line 2: enter a rate."],
  ],
  ["retainerInvoice", [RecordForm.addAmount], ["Line 3: enter an amount."]],
  ["invoice", [line(0, "rate", "-1")], ["Line 1: the rate can't be negative."]],
  [
    "quote",
    [charge("discount", "%"), charge("shipping", "free"), charge("adjustment", "1,0")],
    [
      "Enter the discount as a number, or leave it empty.",
      "Enter the shipping charge as an amount.",
      "Enter the adjustment as an amount.",
    ],
  ],
  [
    "quote",
    [charge("discount", "10%"), form => RecordForm.setDiscountPercent(form, false)],
    ["Remove the % from the discount, or take it as a percent."],
  ],
  ["quote", [charge("discount", "$10")], ["Remove the $ from the discount, or take it as an amount."]],
  ["quote", [form => RecordForm.addSection(form, "header")], ["Line 3: name the section."]],
])("says what is wrong with a %s", (kind, edits, problems) => {
  const lines = kind === "retainerInvoice" ? { lines: [1, 2].map(id => ({ lineId: id, quantity: 1, rate: 5 })) } : {};
  expect(checkedForm(edits.reduce((form, edit) => edit(form), opened(kind, lines))).problems).toEqual(problems);
});

test("an item from the catalog fills a line, which keeps its quantity", () => {
  // The blanks around the SKU must be gone in what is sent.
  const sink = item({ id: "301", sku: " SB36 ", name: "Sink base", invoiceDescription: "One door", rate: dec("99.5") });
  const form = line(1, "quantity", "3")(opened());
  const changed = RecordForm.changeItem(form, keyAt(form, 1), sink, "USD");
  // Lines that an edit doesn't concern stay the same objects.
  expect(changed.lines[0]).toBe(form.lines[0]);
  // Both lines are compared whole, so this also checks that a line with a newly chosen item is
  // sent with its SKU and without an item ID. The replaced line keeps its quantity of 3, and the
  // added one starts with 1.
  expect(sent(RecordForm.addItem(changed, sink, "USD")).lines.slice(1)).toEqual([
    { lineId: "12", sku: "SB36", description: "One door", quantity: 3, rate: 99.5 },
    { sku: "SB36", description: "One door", quantity: 1, rate: 99.5 },
  ]);
  const typed = line(2, "rate", "80")(RecordForm.addItem(form, sink, "CAD"));
  expect(checkedForm(RecordForm.addItem(typed, sink, "CAD")).problems).toEqual(["Line 4: enter a rate."]);
  // Another item doesn't overwrite a typed rate when the catalog's rate can't take its place.
  expect(RecordForm.changeItem(typed, keyAt(typed, 2), sink, "CAD").lines[2]?.rate).toBe("80");
});

// The line has item 101 with SKU B30. On an invoice or credit note, item 999 is refused only under
// that same SKU, and on a quote it is accepted. A blank SKU is refused even on a quote.
test.each<[kind: EditedKind, itemID: string, sku: string, refusal: string | null]>([
  ["invoice", "999", "B30", "Tessan can't change which item this line uses on an invoice. Change it in Zoho Books."],
  [
    "creditNote",
    "999",
    "B30",
    "Tessan can't change which item this line uses on a credit note. Change it in Zoho Books.",
  ],
  ["invoice", "999", "B33", null],
  ["invoice", "101", "B30", null],
  ["quote", "999", "B30", null],
  ["quote", "999", " ", "Tessan can't put an item without a SKU on a line. Add it in Zoho Books."],
])("a line of a %s takes item %s with SKU %s, or says why not", (kind, id, sku, refusal) => {
  const form = opened(kind);
  const chosen = item({ id, sku });
  expect(itemRefusal(form, keyAt(form, 0), chosen)).toBe(refusal);
  // An accepted item gives a new form, even if it is the one that the line already has. Only a
  // refusal returns the same object.
  expect(RecordForm.changeItem(form, keyAt(form, 0), chosen, "USD") === form).toBe(refusal !== null);
});
