/*
 * Checks a record's input before a save and returns a sentence for each problem found.
 * `recordInputProblems` joins the results of small checks for the texts, dates, addresses, charges
 * and lines, and an empty list means that nothing was found. Most checks are generators, so one of
 * them can report several problems, while an `else if` chain reports only the first that applies.
 * What a kind of record allows is asked of `RecordKind`.
 */
import { Decimal } from "../values/decimal";
import { characterCount, trim } from "../values/text";
import { ADDRESS_KEYS, type AddressFields } from "./addressFields";
import type { RecordCharges } from "./recordCharges";
import { isRecordDate } from "./recordDate";
import type { ItemInputLine, RecordInput, RecordInputLine, SectionInputLine } from "./recordInput";
import { type EditedKind, RecordKind } from "./recordKind";
import { RecordSalesperson } from "./recordSalesperson";

/**
 * Limits in characters, counted after trimming.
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
/** Of a line's quantity. */
const MOST_PLACES = 6;
/** All control characters but the tab. */
const LINE_BREAKS = /[^\P{Cc}\t]|[\u2028\u2029]/u;
const ADDRESS_LABELS: AddressFields = {
  attention: "attention",
  address: "street",
  street2: "street line 2",
  city: "city",
  state: "state",
  zip: "zip code",
  country: "country",
};

/** All that keeps a record from being saved, what to mend first at the front. */
export function recordInputProblems(kind: EditedKind, input: RecordInput): readonly string[] {
  // The order of these checks is the order of the problems, so moving one changes which comes
  // first. Lines are counted from 1 in the messages.
  return [
    ...lineOfText("Reference", input.reference, LONGEST.reference),
    ...tooLong("Notes", input.notes, LONGEST.notes),
    ...tooLong("Terms", input.terms, LONGEST.terms),
    ...headProblems(kind, input),
    ...addressProblems("Billing", input.billing),
    ...addressProblems("Shipping", input.shipping),
    ...(input.charges ? chargeProblems(kind, input.charges) : []),
    ...listProblems(input.lines),
    ...input.lines.flatMap((line, place) => lineProblems(kind, line).map(problem => `Line ${place + 1}: ${problem}`)),
  ];
}

function* headProblems(kind: EditedKind, { date, salespersonID, dueDate }: RecordInput): Generator<string> {
  const what = RecordKind.singular(kind);
  if (date !== null && !isRecordDate(trim(date))) yield `Enter the ${what}'s date as YYYY-MM-DD.`;
  // Null passes for every kind, because it leaves the salesperson alone. Any other value is
  // refused for a retainer invoice or credit note, even a valid ID.
  if (salespersonID !== null && !RecordKind.editsSalesperson(kind)) {
    yield `A ${what}'s salesperson can't be changed here. Change it in Zoho Books.`;
  } else if (salespersonID !== null && !RecordSalesperson.isID(trim(salespersonID))) {
    yield "Choose a salesperson from the list.";
  }
  // An empty due date is fine for every kind, also for those that have none.
  if (trim(dueDate) === "") return;
  if (!RecordKind.hasDueDate(kind)) yield `A ${what} has no due date.`;
  else if (!isRecordDate(trim(dueDate))) yield "Enter the date as YYYY-MM-DD, or leave it empty.";
}

function* addressProblems(heading: string, address: AddressFields): Generator<string> {
  for (const key of ADDRESS_KEYS) {
    // The key `address` holds only the street, which may be longer than the other parts.
    const limit = key === "address" ? LONGEST.street : LONGEST.addressLine;
    yield* lineOfText(`${heading} ${ADDRESS_LABELS[key]}`, address[key], limit);
  }
}

function* chargeProblems(kind: EditedKind, charges: RecordCharges): Generator<string> {
  const { discount, shipping, adjustmentDescription } = charges;
  if (!RecordKind.hasCharges(kind)) {
    yield `A ${RecordKind.singular(kind)} has no discount, shipping charge or adjustment here.`;
  }
  // No discount is null, not 0, so a 0 is refused. The chain names one problem at most: 100.555%
  // is only told about the 100% limit.
  if (discount?.value.lte(Decimal.zero)) yield "A discount has to be more than 0, or none.";
  else if (discount?.percent && discount.value.gt(Decimal.hundred)) yield "A discount can be at most 100%.";
  else if (discount?.percent && hasMorePlaces(discount.value, 2)) {
    yield "A percent discount can have at most 2 decimal places.";
  }
  if (shipping.isNegative()) yield "The shipping charge can't be negative.";
  yield* lineOfText("The adjustment's description", adjustmentDescription, LONGEST.adjustmentLabel);
}

function* listProblems(lines: readonly RecordInputLine[]): Generator<string> {
  // Has to come first, because `every` is true for an empty list.
  if (lines.length === 0) yield "Keep at least one line.";
  else if (lines.every(({ category }) => category)) {
    yield "Keep at least one line that isn't a section header or subtotal.";
  }
  if (lines.length > MOST_LINES) yield `A record can have at most ${MOST_LINES} lines.`;
}

function lineProblems(kind: EditedKind, line: RecordInputLine): readonly string[] {
  const itsOwn = line.category ? sectionProblems(line) : itemProblems(kind, line);
  return [...itsOwn, ...tooLong("the description", line.description, LONGEST.description)];
}

function* sectionProblems({ category, name }: SectionInputLine): Generator<string> {
  // Only a header needs a name. Other section lines may leave it empty.
  if (category === "header" && trim(name) === "") yield "name the section.";
  yield* lineOfText("a section's name", name, LONGEST.sectionName);
}

function* itemProblems(kind: EditedKind, line: ItemInputLine): Generator<string> {
  const { lineID, itemID, sku, quantity, rate } = line;
  const hasItems = RecordKind.linesHaveItems(kind);
  if (!hasItems) {
    const lines = `a ${RecordKind.singular(kind)}'s lines`;
    // SKU and item ID are joined, so that a line with both gets one message.
    if (trim(sku + (itemID ?? "")) !== "") yield `${lines} have no item.`;
    // The rate is the whole amount here, so the quantity must be exactly 1. A quantity of 0 is
    // reported here and again below.
    if (!quantity.eq(Decimal.one)) yield `${lines} are an amount, with no quantity.`;
  } else if (!lineID && trim(sku) === "") {
    // Only a new line needs a SKU. A line with an ID keeps its item when the SKU is empty.
    yield "choose an item SKU.";
  }
  if (quantity.lte(Decimal.zero)) yield "the quantity has to be more than 0.";
  else if (hasMorePlaces(quantity, MOST_PLACES)) yield `the quantity can have at most ${MOST_PLACES} decimal places.`;
  if (rate.isNegative()) yield `the ${hasItems ? "rate" : "amount"} can't be negative.`;
}

function* lineOfText(subject: string, text: string, limit: number): Generator<string> {
  yield* tooLong(subject, text, limit);
  // Breaks at the ends don't count, since the text is trimmed before it is sent.
  if (LINE_BREAKS.test(trim(text))) yield `${subject} can't have line breaks or control characters.`;
}

function tooLong(subject: string, text: string, limit: number): readonly string[] {
  // The plain length is a quick first test, and the trimmed character count decides. A reference
  // of 50 letters with 3 spaces after it has length 53, but passes.
  const isTooLong = text.length > limit && characterCount(trim(text)) > limit;
  return isTooLong ? [`${subject} can be at most ${limit} characters.`] : [];
}

function hasMorePlaces(value: Decimal, places: number): boolean {
  // Cutting off further digits changes the value only if they aren't zero: with 2 places, 12.345
  // becomes 12.34 and is refused, while 12.340 passes.
  return !value.rounded(places, "down").eq(value);
}
