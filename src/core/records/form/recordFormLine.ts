import type { InventoryItem } from "../../catalog/inventoryItem";
import { Decimal } from "../../values/decimal";
import { Format } from "../../values/format";
import { trim, uuid } from "../../values/text";
import { parseNumber, parseQuantity } from "../../values/typedNumber";
import { recordLineAmount } from "../documents/amountChanges";
import { type ItemInputLine, type RecordInputLine, recordRate } from "../documents/recordInput";
import type { RecordLine, RecordView, SectionCategory } from "../documents/recordView";
import { RecordKind } from "../recordKind";

export const LINE_TEXTS = ["name", "description", "quantity", "rate"] as const;
export type LineText = (typeof LINE_TEXTS)[number];

/** A record's line with the user's unsaved changes. */
export interface RecordFormLine {
  /** Unique key, based on the line's ID in Books. Random for a new line. */
  readonly key: string;
  /** The line as it was loaded. Null for a new line. */
  readonly read: RecordLine | null;
  /** "header" for a line that is only a title, "subtotal" for a line that is only a sum. Null for all other lines. */
  readonly category: SectionCategory | null;
  readonly itemID: string | null;
  readonly sku: string;
  readonly name: string;
  readonly description: string;
  readonly unit: string;
  /** Ignored for a retainer invoice, whose lines have no quantity. */
  readonly quantity: string;
  readonly rate: string;
}

/** Parts of the form that are needed to calculate a line. */
interface LineSurroundings {
  readonly read: RecordView;
  readonly ratePrecision: number;
}

export const RecordFormLine = {
  /** Creates the form's lines with unique keys, because Books may return several lines with one ID. */
  all: (lines: readonly RecordLine[]): readonly RecordFormLine[] =>
    lines.map((line, place) => {
      const earlier = lines.slice(0, place).filter(({ lineID }) => lineID === line.lineID).length;
      return RecordFormLine.of(line, earlier === 0 ? line.lineID : `${line.lineID}/${earlier}`);
    }),

  of(read: RecordLine, key: string): RecordFormLine {
    const { category, itemID, sku, name, description, unit } = read;
    const [quantity, rate] = [read.quantity.toString(), Format.amountText(read.rate)];
    return { key, read, category, itemID, sku, name, description, unit, quantity, rate };
  },

  empty(): RecordFormLine {
    const texts = { sku: "", name: "", description: "", unit: "", quantity: "1", rate: "" };
    return { key: uuid(), read: null, category: null, itemID: null, ...texts };
  },

  section(category: SectionCategory): RecordFormLine {
    return { ...RecordFormLine.empty(), category, name: category === "subtotal" ? "Subtotal" : "" };
  },

  /** Puts a catalog item on a line. Uses the catalog's rate only if `takesRate` is true. */
  withItem(line: RecordFormLine, item: InventoryItem, takesRate: boolean): RecordFormLine {
    const { id, name, invoiceDescription, unit } = item;
    const quoted = id === line.read?.itemID ? Format.amountText(line.read.rate) : "";
    const typed = id === line.itemID ? line.rate : quoted;
    const rate = takesRate && item.rate ? Format.amountText(item.rate) : typed;
    return { ...line, itemID: id, sku: trim(item.sku), name, description: invoiceDescription, unit, rate };
  },

  /** Amount of the line. Null if a number is invalid, "unknown" if only Books can calculate it. */
  amount(line: RecordFormLine, form: LineSurroundings): Decimal | "unknown" | null {
    const input = RecordFormLine.input(line, form);
    return input && (recordLineAmount(input, form.read) ?? "unknown");
  },

  /** Error messages for missing or invalid numbers. */
  problems(line: RecordFormLine, form: LineSurroundings): readonly string[] {
    const { quantity, rate } = figures(line, form);
    if (line.category) return [];
    return [...(quantity ? [] : ["enter a quantity."]), ...(rate ? [] : [missingRate(form.read)])];
  },

  /** Values of the line to save. Null if a number is missing or invalid. */
  input(line: RecordFormLine, form: LineSurroundings): RecordInputLine | null {
    const { category, read, name, description } = line;
    if (category) return { category, read, name, description };
    const { quantity, rate } = figures(line, form);
    if (!quantity || !rate) return null;
    return { category, read, ...itemOf(line, form), description, quantity, rate };
  },
};

function missingRate({ kind, priceListName }: RecordView): string {
  if (!RecordKind.linesHaveItems(kind)) return "enter an amount.";
  const whose = priceListName && ` This ${RecordKind.singular(kind)} has the price list ${priceListName}.`;
  return `enter a rate.${whose}`;
}

/**
 * Returns the line's item for the save request. An unchanged item is sent by ID, because its SKU may belong to another
 * item now.
 */
function itemOf({ read, itemID, sku }: RecordFormLine, form: LineSurroundings): Pick<ItemInputLine, "itemID" | "sku"> {
  if (!RecordKind.linesHaveItems(form.read.kind)) return { itemID: null, sku: "" };
  return sku === read?.sku ? { itemID, sku: "" } : { itemID: null, sku };
}

/** Quantity and rate that are saved in Books. The rate is rounded only if the user has changed it. */
function figures({ quantity, rate, read }: RecordFormLine, form: LineSurroundings) {
  const typedRate = parseNumber(rate);
  const isAsRead = typedRate !== null && read?.rate.eq(typedRate);
  const ofAmount = isAsRead && read ? read.quantity : Decimal.one;
  return {
    quantity: RecordKind.linesHaveItems(form.read.kind) ? parseQuantity(quantity) : ofAmount,
    rate: isAsRead ? typedRate : typedRate && recordRate(typedRate, form.ratePrecision),
  };
}
