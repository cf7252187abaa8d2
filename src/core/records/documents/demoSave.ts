/*
 * Works out the record that follows from a save, using the typed input and the record that was
 * read before. Plain fields are taken over first, then changed lines bring a new subtotal and
 * total, and charges come last because a percentage discount depends on that subtotal. The record
 * that was read isn't modified; each step returns a new one.
 */
import type { InventoryItem } from "../../catalog/inventoryItem";
import { Decimal } from "../../values/decimal";
import { Format } from "../../values/format";
import { trim, uuid } from "../../values/text";
import { recordLineAmount, recordLinesChange } from "./amountChanges";
import { RecordCharges } from "./recordCharges";
import type { RecordInput, RecordInputLine } from "./recordInput";
import type { RecordSalesperson } from "./recordSalesperson";
import type { RecordLine, RecordView } from "./recordView";

interface DemoCompany {
  readonly salespeople: readonly RecordSalesperson[];
  /** Finds an item by ID or SKU. Null if the catalog doesn't have the item. */
  readonly itemOf: (id: string, sku: string) => InventoryItem | null;
}

/** Applies a save in the demo. Tax isn't recalculated. */
export function savedInDemo(input: RecordInput, company: DemoCompany): RecordView {
  const { read: record } = input;
  const changesLines = recordLinesChange(input);
  // An empty date keeps the old one, whereas an empty due date, reference, note or terms clears
  // the field.
  const changed: RecordView = {
    ...record,
    reference: trim(input.reference),
    notes: trim(input.notes),
    terms: trim(input.terms),
    dueDate: trim(input.dueDate),
    date: trim(input.date ?? "") || record.date,
    billing: input.billing,
    shipping: input.shipping,
    salesperson: salespersonOf(input, company),
  };
  const withLines = changesLines ? withNewLines(changed, input, company) : changed;
  return withCharges(withLines, input, changesLines);
}

function salespersonOf({ read, salespersonID: id }: RecordInput, { salespeople }: DemoCompany) {
  // Null means that the salesperson wasn't changed. An ID that isn't in the list still gives a
  // person, named after the ID.
  if (id === null) return read.salesperson;
  return salespeople.find(person => person.id === id) ?? { id, name: `Salesperson ${id}`, email: "" };
}

/** Replaces the lines and recalculates the totals. Tax and charges keep their old amounts. */
function withNewLines(changed: RecordView, { read: before, lines: typed }: RecordInput, company: DemoCompany) {
  const lines = typed.map(line => savedLine(line, before, company));
  const subtotal = Decimal.sum(lines.map(({ total }) => total));
  // Carries over the difference between the old total and subtotal. If they were 120 and 100, a
  // new subtotal of 150 gives a total of 170.
  return withTotal({ ...changed, lines, subtotal }, subtotal.plus(before.total).minus(before.subtotal));
}

function savedLine(line: RecordInputLine, record: RecordView, { itemOf }: DemoCompany): RecordLine {
  const { read: before } = line;
  const lineID = before?.lineID ?? uuid();
  const description = trim(line.description);
  if (line.category) {
    const figures = { unit: "", quantity: Decimal.zero, rate: Decimal.zero, total: Decimal.zero, unread: [] };
    const name = trim(line.name) || (before?.name ?? "");
    return { category: line.category, lineID, itemID: null, sku: "", name, description, ...figures };
  }
  // The catalog is asked only if a SKU was typed or the item ID differs. Otherwise the line keeps
  // its name and unit, even if the catalog has others by now.
  const isNew = line.sku !== "" || line.itemID !== (before?.itemID ?? null);
  const item = isNew ? itemOf(line.itemID ?? "", line.sku) : null;
  // The total can't be left open here. Where `recordLineAmount` returns null, it becomes quantity
  // times rate: a line of 100 discounted to 95 costs 200 once its quantity is 2.
  return {
    category: null,
    lineID,
    itemID: item?.id ?? before?.itemID ?? null,
    sku: line.sku || (before?.sku ?? ""),
    name: item?.name ?? (line.sku || (before?.name ?? "")),
    description,
    unit: item?.unit ?? before?.unit ?? "",
    quantity: line.quantity,
    rate: line.rate,
    total: recordLineAmount(line, record) ?? Format.roundedAmount(line.quantity.times(line.rate)),
    unread: [],
  };
}

function withCharges(changed: RecordView, input: RecordInput, changesLines: boolean): RecordView {
  const { read: before, charges } = input;
  // Changed lines require a new calculation even if the charges are the same, since a percentage
  // then gives another amount. If neither changed, the total stays untouched.
  if (!charges || !before.charges || (!changesLines && RecordCharges.same(before.charges, charges))) return changed;
  const { subtotal } = changed;
  // The discount is taken from the subtotal before shipping and adjustment are added. With a
  // subtotal of 200, a discount of 20, shipping of 8 and an adjustment of 3, the total is 191.
  const discounted = subtotal.minus(RecordCharges.discountAmount(charges, subtotal));
  const withDescription = { ...charges, adjustmentDescription: trim(charges.adjustmentDescription) };
  return withTotal(
    { ...changed, charges: withDescription },
    discounted.plus(charges.shipping).plus(charges.adjustment),
  );
}

/** Sets a new total. Changes the balance by the same amount, so that the paid amount stays unchanged. */
function withTotal(record: RecordView, sum: Decimal): RecordView {
  // Rounding comes first, so that total and balance move by the same amount. If the total rises
  // from 100 to 130, a balance of 40 becomes 70 and the paid 60 stays. A null balance stays null.
  const total = Format.roundedAmount(sum);
  return { ...record, total, balance: record.balance?.plus(total).minus(record.total) ?? null };
}
