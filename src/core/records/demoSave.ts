import type { InventoryItem } from "../catalog/inventoryItem";
import { Decimal } from "../values/decimal";
import { Format } from "../values/format";
import { trim, uuid } from "../values/text";
import { recordLineAmount, recordLinesChange } from "./amountChanges";
import { RecordCharges } from "./recordCharges";
import type { RecordInput, RecordInputLine } from "./recordInput";
import type { RecordSalesperson } from "./recordSalesperson";
import type { RecordLine, RecordView } from "./recordView";

interface DemoCompany {
  readonly salespeople: readonly RecordSalesperson[];
  /** Null for a SKU that the catalog doesn't have. */
  readonly itemOf: (sku: string) => InventoryItem | null;
}

/** A demo's record after a save. Nobody works out its tax. */
export function savedInDemo(record: RecordView, input: RecordInput, company: DemoCompany): RecordView {
  const changesLines = recordLinesChange(record, input);
  const changed: RecordView = {
    ...record,
    reference: trim(input.reference),
    notes: trim(input.notes),
    terms: trim(input.terms),
    dueDate: trim(input.dueDate),
    date: trim(input.date ?? "") || record.date,
    billing: input.billing,
    shipping: input.shipping,
    salesperson: salespersonOf(record, input, company),
  };
  const withLines = changesLines ? withNewLines(changed, record, input, company) : changed;
  return withCharges(withLines, record, input, changesLines);
}

function salespersonOf({ salesperson }: RecordView, { salespersonID: id }: RecordInput, { salespeople }: DemoCompany) {
  if (id === null) return salesperson;
  return salespeople.find(person => person.id === id) ?? { id, name: `Salesperson ${id}`, email: "" };
}

/** What the total had beyond the subtotal stays. */
function withNewLines(changed: RecordView, before: RecordView, { lines: typed }: RecordInput, company: DemoCompany) {
  const lines = typed.map(line => savedLine(before, line, company));
  const subtotal = Decimal.sum(lines.map(({ total }) => total));
  return withTotal({ ...changed, lines, subtotal }, subtotal.plus(before.total).minus(before.subtotal));
}

function savedLine(record: RecordView, line: RecordInputLine, { itemOf }: DemoCompany): RecordLine {
  const before = record.lines.find(({ lineID }) => lineID === line.lineID);
  const lineID = line.lineID ?? uuid();
  const description = trim(line.description);
  if (line.category) {
    const figures = { unit: "", quantity: Decimal.zero, rate: Decimal.zero, total: Decimal.zero };
    const name = trim(line.name) || (before?.name ?? "");
    return { category: line.category, lineID, itemID: null, sku: "", name, description, ...figures };
  }
  const item = line.sku ? itemOf(line.sku) : null;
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
    total: recordLineAmount(record, line),
  };
}

function withCharges(changed: RecordView, before: RecordView, input: RecordInput, changesLines: boolean): RecordView {
  const { charges } = input;
  if (!charges || !before.charges || (!changesLines && RecordCharges.same(before.charges, charges))) return changed;
  const { subtotal } = changed;
  const discounted = subtotal.minus(RecordCharges.discountAmount(charges, subtotal));
  const withDescription = { ...charges, adjustmentDescription: trim(charges.adjustmentDescription) };
  return withTotal(
    { ...changed, charges: withDescription },
    discounted.plus(charges.shipping).plus(charges.adjustment),
  );
}

/** What was paid stays paid. */
function withTotal(record: RecordView, sum: Decimal): RecordView {
  const total = Format.roundedAmount(sum);
  return { ...record, total, balance: record.balance?.plus(total).minus(record.total) ?? null };
}
