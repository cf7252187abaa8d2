import type { InventoryItem } from "../../catalog/inventoryItem";
import { trim } from "../../values/text";
import type { AddressFields } from "../addressFields";
import type { RecordView, SectionCategory } from "../documents/recordView";
import { RecordKind } from "../recordKind";
import { type LineText, RecordFormLine } from "./recordFormLine";
import { type ChargeText, TypedCharges } from "./typedCharges";

export const RECORD_TEXTS = ["date", "dueDate", "salespersonID", "reference", "notes", "terms"] as const;
type RecordText = (typeof RECORD_TEXTS)[number];

/** A quote, sales order, invoice, retainer invoice or credit note with the user's unsaved changes. */
export type RecordForm = { readonly [Text in RecordText]: string } & {
  /** The record as it was loaded, before the user's changes. */
  readonly read: RecordView;
  /** Number of decimal places to which a changed rate is rounded. */
  readonly ratePrecision: number;
  readonly billing: AddressFields;
  readonly shipping: AddressFields;
  readonly lines: readonly RecordFormLine[];
  /** Discount, shipping charge and adjustment as typed. Null if the record has none, or if they can't be changed here. */
  readonly charges: TypedCharges | null;
};

/** Functions that create or change the form. If a change isn't allowed, they return the form itself. */
export const RecordForm = {
  of(read: RecordView, ratePrecision: number): RecordForm {
    const { date, dueDate, salesperson, reference, notes, terms, billing, shipping, charges } = read;
    return {
      read,
      ratePrecision,
      date,
      dueDate,
      reference,
      notes,
      terms,
      billing,
      shipping,
      salespersonID: salesperson?.id ?? "",
      lines: RecordFormLine.all(read.lines),
      charges: charges?.blocked === null ? TypedCharges.of(charges) : null,
    };
  },

  type: (form: RecordForm, field: RecordText, text: string): RecordForm => ({ ...form, [field]: text }),

  typeCharge: (form: RecordForm, field: ChargeText, text: string): RecordForm => withCharges(form, { [field]: text }),

  setDiscountPercent: (form: RecordForm, discountPercent: boolean): RecordForm =>
    form.charges?.discountPercent === discountPercent ? form : withCharges(form, { discountPercent }),

  /** Changes a text of a line. Ignores the name of an item, because only sections have an editable name. */
  typeLine(form: RecordForm, key: string, field: LineText, text: string): RecordForm {
    const line = lineOf(form, key);
    return line && (field !== "name" || line.category) ? withLine(form, { ...line, [field]: text }) : form;
  },

  addSection: (form: RecordForm, category: SectionCategory): RecordForm =>
    hasItems(form) ? withNew(form, RecordFormLine.section(category)) : form,

  /** Adds a line with just a description and an amount. Only retainer invoices have such lines. */
  addAmount: (form: RecordForm): RecordForm => (hasItems(form) ? form : withNew(form, RecordFormLine.empty())),

  /** `offset` is -1 to move the line up, and 1 to move it down. */
  moveLine(form: RecordForm, key: string, offset: -1 | 1): RecordForm {
    const place = form.lines.findIndex(line => line.key === key);
    const [line, neighbour] = [form.lines[place], form.lines[place + offset]];
    if (!line || !neighbour) return form;
    return { ...form, lines: form.lines.with(place, neighbour).with(place + offset, line) };
  },

  removeLine(form: RecordForm, key: string): RecordForm {
    return lineOf(form, key) ? { ...form, lines: form.lines.filter(line => line.key !== key) } : form;
  },

  /** `currency` is the currency of the catalog's rates. */
  addItem(form: RecordForm, item: InventoryItem, currency: string): RecordForm {
    if (!hasItems(form) || itemRefusal(form, null, item)) return form;
    return withNew(
      form,
      RecordFormLine.withItem(RecordFormLine.empty(), item, whyRatesDiffer(form, currency) === null),
    );
  },

  /** Replaces the item of a line, but keeps the quantity. */
  changeItem(form: RecordForm, key: string, item: InventoryItem, currency: string): RecordForm {
    const line = lineOf(form, key);
    if (!line || line.category || !hasItems(form) || itemRefusal(form, key, item)) return form;
    return withLine(form, RecordFormLine.withItem(line, item, whyRatesDiffer(form, currency) === null));
  },
};

/** Why the catalog's rates don't apply to this record, so that the user has to type them. Null if they apply. */
export function whyRatesDiffer({ read }: RecordForm, currency: string): string | null {
  const what = RecordKind.singular(read.kind);
  if (read.priceListName !== "") {
    return `These are the catalog's rates. This ${what} has the price list ${read.priceListName}, so type the rate on the line.`;
  }
  if (currency === "" || currency.toUpperCase() === read.currency) return null;
  return `These rates are in ${currency}. This ${what} is in ${read.currency}, so type the rate on the line.`;
}

/**
 * Reason why the item can't be put on the line, or null. `key` is null for a new line. On invoices and credit notes,
 * the service finds items only by SKU, so it can't replace an item with another of the same SKU.
 */
export function itemRefusal(form: RecordForm, key: string | null, item: InventoryItem): string | null {
  const { kind } = form.read;
  const read = lineOf(form, key)?.read;
  if (trim(item.sku) === "") return "Tessan can't put an item without a SKU on a line. Add it in Zoho Books.";
  if (!RecordKind.isMoney(kind) || !read || trim(item.sku) !== read.sku || item.id === read.itemID) return null;
  const record = kind === "invoice" ? "an invoice" : `a ${RecordKind.singular(kind)}`;
  return `Tessan can't change which item this line uses on ${record}. Change it in Zoho Books.`;
}

function hasItems({ read }: RecordForm): boolean {
  return RecordKind.linesHaveItems(read.kind);
}

function lineOf({ lines }: RecordForm, key: string | null): RecordFormLine | null {
  return lines.find(line => line.key === key) ?? null;
}

function withLine(form: RecordForm, line: RecordFormLine): RecordForm {
  return { ...form, lines: form.lines.map(each => (each.key === line.key ? line : each)) };
}

function withNew(form: RecordForm, line: RecordFormLine): RecordForm {
  return { ...form, lines: [...form.lines, line] };
}

function withCharges(form: RecordForm, change: Partial<TypedCharges>): RecordForm {
  return form.charges ? { ...form, charges: { ...form.charges, ...change } } : form;
}
