/*
 * Finds the reasons why an edited record can't be saved, as sentences for the user. Tables of
 * rules map a field to a function that returns its messages, and `changedProblems` applies a table
 * to the edited values and the loaded ones. Rules that depend on the kind of record, or on several
 * values at once, are in separate functions. `recordInputProblems` runs everything and joins the
 * results, with the line's number in front of a line's messages. Texts are trimmed before they are
 * checked, because a save sends them trimmed.
 */
import { Decimal } from "../../values/decimal";
import { trim } from "../../values/text";
import { ADDRESS_KEYS, type AddressFields, type AddressKey } from "../addressFields";
import { changedProblems, type ValueRules } from "../changedProblems";
import { isRecordDate } from "../recordDate";
import { type EditedKind, RecordKind } from "../recordKind";
import { changedText, lengthProblems } from "../typedText";
import type { RecordCharges, RecordDiscount } from "./recordCharges";
import type { ItemInputLine, RecordInput, RecordInputLine, SectionInputLine } from "./recordInput";
import { RecordSalesperson } from "./recordSalesperson";
import type { SectionCategory } from "./recordView";

/**
 * Maximum number of characters. `street` applies to the `address` field, `addressLine` to the
 * other address fields, and `adjustmentLabel` to the adjustment's description.
 */
const LONGEST = {
  reference: 50,
  notes: 5000,
  terms: 5000,
  description: 2000,
  street: 500,
  addressLine: 255,
  sectionName: 200,
  adjustmentLabel: 100,
};
const MOST_LINES = 200;
/** Maximum number of decimal places in a quantity. */
const MOST_PLACES = 6;
/** Line breaks and all other control characters except the tab. */
const LINE_BREAKS = /[^\P{Cc}\t]|[\u2028\u2029]/u;

/**
 * Completes a heading to form the subject of a message, such as "Billing street" or "Shipping zip
 * code".
 */
const ADDRESS_LABELS: AddressFields = {
  attention: "attention",
  address: "street",
  street2: "street line 2",
  city: "city",
  state: "state",
  zip: "zip code",
  country: "country",
};

/**
 * The values that are checked differently for item lines and for a retainer invoice's amounts.
 */
type Figures = Pick<ItemInputLine, "quantity" | "rate">;
type SectionValues = Pick<SectionInputLine, "name" | "description">;

/**
 * The reference has to be a single line. Notes and terms may have line breaks, so only their
 * length is checked.
 */
const TEXTS: ValueRules<Pick<RecordInput, "reference" | "notes" | "terms">> = {
  reference: text => lineOfText("Reference", text, LONGEST.reference),
  notes: text => tooLong("Notes", text, LONGEST.notes),
  terms: text => tooLong("Terms", text, LONGEST.terms),
};
const BILLING = addressRules("Billing");
const SHIPPING = addressRules("Shipping");
/**
 * The adjustment itself has no rule, because a negative one is valid and lowers the total.
 */
const CHARGES: ValueRules<RecordCharges> = {
  discount: discount => [...discountProblems(discount)],
  shipping: charge => (charge.isNegative() ? ["The shipping charge can't be negative."] : []),
  adjustmentDescription: text => lineOfText("The adjustment's description", text, LONGEST.adjustmentLabel),
};
const DESCRIPTION = { description: (text: string) => tooLong("the description", text, LONGEST.description) };
/**
 * A header needs a name, while a subtotal may go without one. The mapped type makes the compiler
 * demand rules for each category.
 */
const SECTIONS: { readonly [Category in SectionCategory]: ValueRules<SectionValues> } = {
  header: { name: name => (trim(name) === "" ? ["name the section."] : sectionName(name)), ...DESCRIPTION },
  subtotal: { name: sectionName, ...DESCRIPTION },
};
const ITEM: ValueRules<Figures> = {
  quantity: quantityProblems,
  // A rate of 0 is accepted, unlike a quantity of 0.
  rate: rate => (rate.isNegative() ? ["the rate can't be negative."] : []),
};
/** Validation rules for the lines of a retainer invoice. Their quantity must be 1, because they only have an amount. */
const AMOUNT: ValueRules<Figures> = {
  quantity: quantity =>
    quantity.eq(Decimal.one) ? [] : ["a retainer invoice's lines are an amount, with no quantity."],
  rate: amount => (amount.isNegative() ? ["the amount can't be negative."] : []),
};

/** Reasons why the record can't be saved. The user sees the first. Unchanged values are always accepted. */
export function recordInputProblems(input: RecordInput): readonly string[] {
  const { read, billing, shipping, lines } = input;
  // The order matters, since the user sees the first problem: texts, dates and salesperson,
  // addresses, charges, the list of lines, and then the single lines.
  return [
    ...changedProblems(TEXTS, input, read),
    ...headProblems(input),
    ...changedProblems(BILLING, billing, read.billing),
    ...changedProblems(SHIPPING, shipping, read.shipping),
    ...chargeProblems(input),
    ...listProblems(input),
    ...lines.flatMap((line, place) => lineProblems(read.kind, line).map(problem => `Line ${place + 1}: ${problem}`)),
  ];
}

function* headProblems({ read, date, salespersonID, dueDate }: RecordInput): Generator<string> {
  const { kind } = read;
  const what = RecordKind.singular(kind);
  // Null keeps the record's date and needs no check. An emptied date is a change and not a valid
  // date, so it is reported here.
  if (date !== null && isWrongDate(date, read.date)) yield `Enter the ${what}'s date as YYYY-MM-DD.`;
  if (salespersonID !== null && !RecordKind.editsSalesperson(kind)) {
    yield `A ${what}'s salesperson can't be changed here. Change it in Zoho Books.`;
  } else if (salespersonID !== null && !RecordSalesperson.isID(trim(salespersonID))) {
    yield "Choose a salesperson from the list.";
  }
  // An empty due date is valid for all kinds: it removes the date where there is one. The return
  // has to come before the next check, or kinds without a due date could never be saved.
  if (trim(dueDate) === "") return;
  if (!RecordKind.hasDueDate(kind)) yield `A ${what} has no due date.`;
  else if (isWrongDate(dueDate, read.dueDate)) yield "Enter the date as YYYY-MM-DD, or leave it empty.";
}

/**
 * A loaded date that the user didn't change passes in whatever form it has. A typed one may have
 * spaces around it.
 */
function isWrongDate(typed: string, read: string): boolean {
  return changedText(typed, read) && !isRecordDate(trim(typed));
}

function addressRules(heading: string): ValueRules<AddressFields> {
  // Takes the key first, so that the returned rule knows its label and limit when it is given
  // nothing but the text.
  const rule = (key: AddressKey) => (text: string) =>
    lineOfText(`${heading} ${ADDRESS_LABELS[key]}`, text, key === "address" ? LONGEST.street : LONGEST.addressLine);
  return Object.fromEntries(ADDRESS_KEYS.map(key => [key, rule(key)]));
}

function chargeProblems({ read, charges }: RecordInput): readonly string[] {
  // Null leaves the charges as they are in Books, so there is nothing to check.
  if (!charges) return [];
  const what = RecordKind.singular(read.kind);
  const isOdd = !RecordKind.hasCharges(read.kind);
  // The values are checked even if this kind has no charges. A retainer invoice with shipping of
  // -1 therefore gets two messages.
  return [
    ...(isOdd ? [`A ${what} has no discount, shipping charge or adjustment here.`] : []),
    ...changedProblems(CHARGES, charges, read.charges),
  ];
}

/**
 * Yields one message at most, and none for null. An amount of money has no upper limit or limit on
 * decimal places here: 12.345 is accepted as money but refused as a percentage, and 100.01% is
 * reported as too high, not as too precise.
 */
function* discountProblems(discount: RecordDiscount | null): Generator<string> {
  if (discount?.value.lte(Decimal.zero)) yield "A discount has to be more than 0, or none.";
  else if (discount?.percent && discount.value.gt(Decimal.hundred)) yield "A discount can be at most 100%.";
  else if (discount?.percent && hasMorePlaces(discount.value, 2)) {
    yield "A percent discount can have at most 2 decimal places.";
  }
}

function* listProblems({ read, lines }: RecordInput): Generator<string> {
  // Sections have a category and other lines have null. `every` is true for an empty list, so no
  // lines at all count as selling nothing too.
  const sellsNothing = (list: readonly { readonly category: unknown }[]) => list.every(({ category }) => category);
  // A record that was loaded without any item or amount line may stay that way.
  if (sellsNothing(lines) && !sellsNothing(read.lines)) {
    yield lines.length === 0
      ? "Keep at least one line."
      : "Keep at least one line that isn't a section header or subtotal.";
  }
  // A record that already has more lines may keep that number: one loaded with 230 lines can be
  // saved with 230, but not with 231.
  if (lines.length > Math.max(MOST_LINES, read.lines.length)) yield `A record can have at most ${MOST_LINES} lines.`;
}

function lineProblems(kind: EditedKind, line: RecordInputLine): readonly string[] {
  if (line.category) return changedProblems(SECTIONS[line.category], line, line.read);
  const hasItems = RecordKind.linesHaveItems(kind);
  // An ID stands for the item that the line already has, a SKU for a newly chosen one. Either is
  // enough.
  const hasItem = trim(line.sku) !== "" || line.itemID !== null;
  const { read } = line;
  // Check quantity and rate together: if either changes, the service validates both.
  const isPricedAsRead = read?.quantity.eq(line.quantity) && read.rate.eq(line.rate);
  // A loaded line without an item may stay without one, so just new lines have to name a SKU. The
  // figures are checked with null instead of `read`, or the rule for an unchanged rate would be
  // skipped when the quantity alone changes. For a new line `isPricedAsRead` is undefined, so its
  // figures are checked as well.
  return [
    ...(hasItems && !read && !hasItem ? ["choose an item SKU."] : []),
    ...(!hasItems && hasItem ? ["a retainer invoice's lines have no item."] : []),
    ...(isPricedAsRead ? [] : changedProblems(hasItems ? ITEM : AMOUNT, line, null)),
    ...changedProblems(DESCRIPTION, line, read),
  ];
}

function quantityProblems(quantity: Decimal): readonly string[] {
  // Returns early, so a quantity that is 0 or less isn't also reported for its decimal places.
  if (quantity.lte(Decimal.zero)) return ["the quantity has to be more than 0."];
  return hasMorePlaces(quantity, MOST_PLACES) ? [`the quantity can have at most ${MOST_PLACES} decimal places.`] : [];
}

function sectionName(name: string): readonly string[] {
  return lineOfText("a section's name", name, LONGEST.sectionName);
}

function lineOfText(subject: string, text: string, limit: number): readonly string[] {
  // Tests the trimmed text: a line break at the end is dropped by the save and does no harm, one
  // in the middle is reported. A text can have both problems, and then its length comes first.
  const breaks = LINE_BREAKS.test(trim(text)) ? [`${subject} can't have line breaks or control characters.`] : [];
  return [...tooLong(subject, text, limit), ...breaks];
}

function tooLong(subject: string, text: string, limit: number): readonly string[] {
  return lengthProblems(subject, trim(text), limit);
}

/**
 * Cutting off the additional places changes the value if there are any that count. With 2 places,
 * 12.345 becomes 12.34 and differs, while 12.340 stays equal and passes.
 */
function hasMorePlaces(value: Decimal, places: number): boolean {
  return !value.rounded(places, "down").eq(value);
}
