import { Decimal } from "../../values/decimal";
import { deepEqual } from "../../values/equal";
import { onceForEach } from "../../values/once";
import { parseQuantity } from "../../values/typedNumber";
import { typedText } from "../typedText";
import { type SalesReturnInput, sameReceipt } from "./salesReturnInput";
import { salesReturnInputProblems } from "./salesReturnProblems";
import {
  canCorrectReceipts,
  type ReturnReceipt,
  receiptLabel,
  receiptQuantity,
  type SalesReturnEditView,
  type SalesReturnLine,
  salesReturnLineLabel,
} from "./salesReturnView";

/** A sales return with the user's unsaved changes. */
export interface SalesReturnForm {
  /** The return as it was loaded, before the user's changes. */
  readonly read: SalesReturnEditView;
  /** Typed texts. The field names are "number", "date", "reason", and those of `ReturnField`. */
  readonly texts: { readonly [field: string]: string };
}

/** Names of the fields for returned quantities and receipts. They contain the ID of the line or receipt. */
export const ReturnField = {
  quantity: ({ lineID }: SalesReturnLine): string => `quantity.${lineID}`,
  receiptDate: ({ id }: ReturnReceipt): string => `receipt.${id}.date`,
  receiptNotes: ({ id }: ReturnReceipt): string => `receipt.${id}.notes`,
  received: ({ id }: ReturnReceipt, { lineID }: SalesReturnLine): string => `receipt.${id}.quantity.${lineID}`,
  isOfReceipt: (field: string): boolean => field.startsWith("receipt."),
};

export const SalesReturnForm = {
  of(read: SalesReturnEditView): SalesReturnForm {
    const { number, date, reason, lines } = read;
    const quantities = lines.map(line => [ReturnField.quantity(line), line.quantity.toString()]);
    return { read, texts: { number, date, reason, ...Object.fromEntries(quantities), ...receiptTexts(read) } };
  },

  /** Returns the form with the text that the user typed in `field`. Ignores unknown fields. */
  type(form: SalesReturnForm, field: string, text: string): SalesReturnForm {
    return Object.hasOwn(form.texts, field) ? { ...form, texts: { ...form.texts, [field]: text } } : form;
  },

  withReceiptsAsRead({ read, texts }: SalesReturnForm): SalesReturnForm {
    return { read, texts: { ...texts, ...receiptTexts(read) } };
  },
};

function receiptTexts({ receipts, lines }: SalesReturnEditView): SalesReturnForm["texts"] {
  const texts = receipts.flatMap(receipt => [
    [ReturnField.receiptDate(receipt), receipt.date],
    [ReturnField.receiptNotes(receipt), receipt.notes],
    ...lines.map(line => [ReturnField.received(receipt, line), receiptQuantity(receipt, line.lineID).toString()]),
  ]);
  return Object.fromEntries(texts);
}

/** Validates a sales return. 2.0 typed in place of 2 doesn't count as a change. */
export const checkedSalesReturn = onceForEach((form: SalesReturnForm) => {
  const typed = new TypedTexts(form);
  const input = typedInput(form.read, typed);
  if (typed.problems.length > 0) return { input: null, problems: typed.problems, hasChanges: true };
  const before = typedInput(form.read, new TypedTexts(SalesReturnForm.of(form.read)));
  return {
    input,
    problems: salesReturnInputProblems(form.read, input),
    hasChanges: !deepEqual(input, before),
  };
});

/** Parses the typed texts, and collects an error message for each invalid number. */
class TypedTexts {
  readonly problems: string[] = [];

  constructor(private readonly form: SalesReturnForm) {}

  text(field: string, read: string): string {
    return typedText(this.form.texts[field] ?? "", read);
  }

  quantity(field: string, problem: string): Decimal {
    const quantity = parseQuantity(this.form.texts[field] ?? "");
    if (!quantity) this.problems.push(problem);
    return quantity ?? Decimal.zero;
  }
}

function typedInput(read: SalesReturnEditView, typed: TypedTexts): SalesReturnInput {
  const lines = read.lines.map(line => {
    const problem = `${salesReturnLineLabel(line)}: enter the quantity returned.`;
    return { lineID: line.lineID, quantity: typed.quantity(ReturnField.quantity(line), problem) };
  });
  const receipts = canCorrectReceipts(read) ? read.receipts.map(receipt => typedReceipt(read, receipt, typed)) : [];
  return {
    number: typed.text("number", read.number),
    date: typed.text("date", read.date),
    reason: typed.text("reason", read.reason),
    lines,
    receipts: receipts.some((receipt, place) => receipt !== read.receipts[place]) ? receipts : null,
    confirmedValue: null,
  };
}

/**
 * Returns the receipt with the user's corrections. If there are none, returns the loaded object itself, because callers
 * compare the objects.
 */
function typedReceipt(read: SalesReturnEditView, receipt: ReturnReceipt, typed: TypedTexts): ReturnReceipt {
  const lines = read.lines.map(line => {
    const problem = `${receiptLabel(receipt)}: enter what it received of ${salesReturnLineLabel(line)} (0 for none).`;
    return { lineID: line.lineID, quantity: typed.quantity(ReturnField.received(receipt, line), problem) };
  });
  const corrected = {
    ...receipt,
    date: typed.text(ReturnField.receiptDate(receipt), receipt.date),
    notes: typed.text(ReturnField.receiptNotes(receipt), receipt.notes),
    lines: [
      ...lines.filter(({ lineID, quantity }) => !quantity.isZero() || !receiptQuantity(receipt, lineID).isZero()),
      // Keep received lines that aren't lines of the return and so have no input.
      ...receipt.lines.filter(({ lineID }) => !lines.some(line => line.lineID === lineID)),
    ],
  };
  return sameReceipt(corrected, receipt) ? receipt : corrected;
}
