/*
 * Turns the sales return editor into plain data for the panel to draw. It changes nothing and
 * keeps nothing: the rows are derived anew from the form, which pairs the return as it was read
 * with the texts typed so far, by field key. Old quantities come from the first, amounts and
 * totals from the second, so the money follows the typing. `editorFrame` adds what surrounds the
 * fields.
 */
import { recordStatusLabel, recordStatusTone } from "../../../core/records/documents/recordStatus";
import { receiptWarning } from "../../../core/records/salesReturns/salesReturnConfirmation";
import type {
  NamedText,
  ReceiptFields,
  ReturnedLineRow,
  SalesReturnEditState,
  SalesReturnFields,
} from "../../../core/records/salesReturns/salesReturnEditView";
import { ReturnField, type SalesReturnForm } from "../../../core/records/salesReturns/salesReturnForm";
import {
  type ReturnReceipt,
  receiptLabel,
  receivedQuantity,
  returned,
  type SalesReturnLine,
  salesReturnLineAmount,
  salesReturnLineLabel,
} from "../../../core/records/salesReturns/salesReturnView";
import { Decimal } from "../../../core/values/decimal";
import { Format } from "../../../core/values/format";
import { joinPresent } from "../../../core/values/text";
import { parseQuantity } from "../../../core/values/typedNumber";
import type { AppModel } from "../../appModel";
import { changedAmounts, editorFrame, SAVED_IN_INVENTORY } from "../editorState";
import type { SalesReturnEditModel } from "./salesReturnEditModel";

/**
 * Null if no return is open. While there is a target but no form, the frame is still shown, with
 * `status` and `salesReturn` null.
 */
export function salesReturnEditState(app: AppModel, editor: SalesReturnEditModel): SalesReturnEditState | null {
  const { target, form, confirmation } = editor;
  if (!target) return null;
  // Uses `||`, not `??`, so that an empty number is passed over as well. The ID is the last
  // resort, so the title is never without a name for the return.
  const number = form?.read.number || target.number || `Sales return ID ${target.id}`;
  const frame = editorFrame(editor, {
    heading: "Edit sales return",
    title: joinPresent([number, form?.read.customerName || target.customer], " · "),
    caption: "Fictional demo sales return. Changes stay in Tessan on this device; nothing is sent to Zoho Inventory.",
    note: SAVED_IN_INVENTORY,
    saveTitle: "Save in Zoho Inventory through the Plandrel · Ctrl+Enter",
    confirmation: confirmation && {
      amounts:
        confirmation.changes.amounts &&
        changedAmounts(confirmation.changes.amounts, form?.read.currency ?? "", "Returned lines"),
      warning: receiptWarning(confirmation.changes.replaced),
      note: "Nothing is saved until you confirm.",
      confirmLabel: "Confirm and save",
      confirmTitle: "Save these changes in Zoho Inventory · Ctrl+Enter",
    },
  });
  return {
    editor: "salesReturn",
    ...frame,
    status: form && { label: recordStatusLabel(form.read.status), tone: recordStatusTone(form.read.status) },
    salesReturn: form && fields(app, editor, form),
  };
}

function fields(app: AppModel, editor: SalesReturnEditModel, form: SalesReturnForm): SalesReturnFields {
  const { read, texts } = form;
  // The receipts can be locked without a blocker, for instance when the return is closed.
  // `receiptsSignIn` is true only if the permission is the reason, because only then does signing
  // in again help.
  const { receiptsBlocker } = editor;
  return {
    number: texts.number ?? "",
    date: texts.date ?? "",
    reason: texts.reason ?? "",
    lines: read.lines.map((line, place) => lineRow(app, form, line, place)),
    value: Format.price(typedValue(form), read.currency),
    receipts: read.receipts.map(receipt => receiptFields(form, receipt)),
    receiptsLocked: editor.areReceiptsLocked,
    receiptsNote: receiptsBlocker ?? receiptsNote(form),
    receiptsSignIn: receiptsBlocker !== null,
  };
}

/**
 * The order decides which note wins. A return without receipts says so even if it is blocked too.
 * For a blocked return, the note is null if there is no separate reason concerning the receipts.
 */
function receiptsNote({ read: { receipts, blocked, receiptsBlocked } }: SalesReturnForm): string | null {
  if (receipts.length === 0) return "Nothing has come back for this return yet. Receive it in Zoho Inventory.";
  if (blocked || receiptsBlocked) return receiptsBlocked;
  return "Zoho Inventory can't change a receipt. One that you correct is deleted and recorded again, and may get a new number.";
}

function lineRow({ catalog }: AppModel, form: SalesReturnForm, line: SalesReturnLine, place: number): ReturnedLineRow {
  const { receipts, currency } = form.read;
  // Adds up the receipts as they were read, not as typed, so “was 2 · 1 received” stays put while
  // the person edits. If nothing was received, only the “was” part remains.
  const received = receivedQuantity(receipts, line.lineID);
  return {
    label: salesReturnLineLabel(line),
    distinctTitle: distinctTitle(line, place),
    name: line.sku ? line.name : "",
    itemID: catalog.lineItemFor(line.itemID, line.sku)?.id ?? null,
    was: joinPresent(
      [
        `was ${returned(line, line.quantity)}`,
        received.gt(Decimal.zero) ? `${Format.quantity(received)} received` : "",
      ],
      " · ",
    ),
    quantity: named(form, ReturnField.quantity(line)),
    amount: Format.price(typedAmount(form, line), currency),
  };
}

function distinctTitle(line: SalesReturnLine, place: number): string {
  return `${salesReturnLineLabel(line)}, line ${place + 1}`;
}

/**
 * Has a row for each line of the return, even one that this receipt doesn't contain. The “of”
 * quantity is the one typed for the line above, so changing it there changes it in the receipts at
 * once.
 */
function receiptFields(form: SalesReturnForm, receipt: ReturnReceipt): ReceiptFields {
  return {
    id: receipt.id,
    label: receiptLabel(receipt),
    date: named(form, ReturnField.receiptDate(receipt)),
    notes: named(form, ReturnField.receiptNotes(receipt)),
    lines: form.read.lines.map((line, place) => ({
      label: salesReturnLineLabel(line),
      distinctTitle: distinctTitle(line, place),
      received: named(form, ReturnField.received(receipt, line)),
      of: `of ${Format.quantity(parseQuantity(named(form, ReturnField.quantity(line)).text))}`,
    })),
  };
}

/** Value of the returned goods. Null while a quantity is invalid. */
function typedValue(form: SalesReturnForm): Decimal | null {
  const amounts = form.read.lines.map(line => typedAmount(form, line));
  // A single invalid quantity makes the whole value null, because a sum of the other lines would
  // look like a valid total that is too low. With $189.00 and $50.00 it is $239.00.
  return amounts.every(amount => amount !== null) ? Decimal.sum(amounts) : null;
}

function typedAmount({ texts }: SalesReturnForm, line: SalesReturnLine): Decimal | null {
  const quantity = parseQuantity(texts[ReturnField.quantity(line)] ?? "");
  // Null if the text isn't a quantity. A zero is a `Decimal` object and therefore truthy, so it
  // still gets an amount.
  return quantity && salesReturnLineAmount(line, quantity);
}

function named({ texts }: SalesReturnForm, field: string): NamedText {
  // The key travels with the text, because `update` in the edit model needs it to know which field
  // was typed into.
  return { field, text: texts[field] ?? "" };
}
