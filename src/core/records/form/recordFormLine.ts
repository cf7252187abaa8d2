import type { InventoryItem } from "../../catalog/inventoryItem";
import { Decimal } from "../../values/decimal";
import { Format } from "../../values/format";
import { trim, uuid } from "../../values/text";
import { recordLineAmount } from "../amountChanges";
import { type RecordInputLine, recordRate } from "../recordInput";
import { RecordKind } from "../recordKind";
import type { RecordLine, RecordView, SectionCategory } from "../recordView";
import { typedDecimal } from "./typedDecimal";

export const LINE_TEXTS = ["name", "description", "quantity", "rate"] as const;
export type LineText = (typeof LINE_TEXTS)[number];

/** A record's line as it is typed. */
export interface RecordFormLine {
  /** What the page calls it by. A save leaves it to a line that was read. */
  readonly key: string;
  /** Null for a line that was added here. */
  readonly read: RecordLine | null;
  /** Null for a line that sells something. */
  readonly category: SectionCategory | null;
  readonly itemID: string | null;
  readonly sku: string;
  readonly name: string;
  readonly description: string;
  readonly unit: string;
  /** Doesn't count in a retainer invoice. */
  readonly quantity: string;
  readonly rate: string;
}

/** What of its form a line depends on. */
interface LineSurroundings {
  readonly read: RecordView;
  readonly ratePrecision: number;
}

export const RecordFormLine = {
  of(read: RecordLine): RecordFormLine {
    const { category, itemID, sku, name, description, unit } = read;
    const [quantity, rate] = [read.quantity.toString(), Format.amountText(read.rate)];
    return { key: read.lineID, read, category, itemID, sku, name, description, unit, quantity, rate };
  },

  empty(): RecordFormLine {
    const texts = { sku: "", name: "", description: "", unit: "", quantity: "1", rate: "" };
    return { key: uuid(), read: null, category: null, itemID: null, ...texts };
  },

  section(category: SectionCategory): RecordFormLine {
    return { ...RecordFormLine.empty(), category, name: category === "subtotal" ? "Subtotal" : "" };
  },

  /** Filled from the catalog. Without the item's rate somebody has to type one. */
  withItem(line: RecordFormLine, item: InventoryItem, takesRate: boolean): RecordFormLine {
    const { id, name, invoiceDescription, unit } = item;
    const rate = takesRate && item.rate ? Format.amountText(item.rate) : "";
    return { ...line, itemID: id, sku: trim(item.sku), name, description: invoiceDescription, unit, rate };
  },

  /** Null while a figure can't be read. */
  amount(line: RecordFormLine, form: LineSurroundings): Decimal | null {
    const input = RecordFormLine.input(line, form);
    return input && recordLineAmount(form.read, input);
  },

  /** What is still to be typed. */
  problems(line: RecordFormLine, form: LineSurroundings): readonly string[] {
    const { quantity, rate } = figures(line, form);
    const missingRate = RecordKind.linesHaveItems(form.read.kind) ? "enter a rate." : "enter an amount.";
    if (line.category) return [];
    return [...(quantity ? [] : ["enter a quantity."]), ...(rate ? [] : [missingRate])];
  },

  /** Null for a line with problems. */
  input(line: RecordFormLine, form: LineSurroundings): RecordInputLine | null {
    const { category, read, name, description } = line;
    const lineID = read?.lineID ?? null;
    if (category) return { category, lineID, name, description };
    const { quantity, rate } = figures(line, form);
    if (!quantity || !rate) return null;
    // An item is told by its SKU: Books may know it by another ID than the catalog that it was chosen from.
    const item = line.sku === read?.sku ? { itemID: read.itemID, sku: "" } : { itemID: null, sku: line.sku };
    return { category, lineID, ...item, description, quantity, rate };
  },
};

/** As they are sent. A rate that is as it was read keeps all its places. */
function figures({ quantity, rate, read }: RecordFormLine, form: LineSurroundings) {
  const typedRate = typedDecimal(rate);
  const isAsRead = typedRate !== null && read?.rate.eq(typedRate);
  return {
    quantity: RecordKind.linesHaveItems(form.read.kind) ? typedDecimal(quantity) : Decimal.one,
    rate: isAsRead ? typedRate : typedRate && recordRate(typedRate, form.ratePrecision),
  };
}
