/*
 * Turns the page's requests into changes to the record being edited. The arguments arrive untyped,
 * so each handler checks them and drops a request that doesn't fit. Changes to lines, charges,
 * sections and the discount type are functions from `RecordForm` that `record.edit` applies to the
 * form, while the picker and line removal have methods of their own on the record. The deal's
 * requests are merged in from `quoteDealIntents`.
 */
import type { RecordEditModel } from "../../app/records/documents/recordEditModel";
import type { IntentTable } from "../../core/bridge/intents";
import type { RecordEditIntents } from "../../core/records/documents/recordEditView";
import { RecordForm } from "../../core/records/form/recordForm";
import { LINE_TEXTS } from "../../core/records/form/recordFormLine";
import { CHARGE_TEXTS } from "../../core/records/form/typedCharges";
import { isOneOf } from "../../core/values/equal";
import { withText, withTexts } from "../bridge/arguments";
import { quoteDealIntents } from "./quoteDealIntents";

export function recordEditIntents(record: RecordEditModel): IntentTable<RecordEditIntents> {
  return {
    updateRecordEdit: withTexts((field, text) => record.update(field, text)),
    updateRecordLine: (key, field, text) => {
      // One wrong argument drops the whole request, so a line is never partly changed.
      if (typeof key !== "string" || !isOneOf(LINE_TEXTS, field) || typeof text !== "string") return;
      record.edit(form => RecordForm.typeLine(form, key, field, text));
    },
    updateRecordCharge: (field, text) => {
      if (!isOneOf(CHARGE_TEXTS, field) || typeof text !== "string") return;
      record.edit(form => RecordForm.typeCharge(form, field, text));
    },
    setRecordDiscountPercent: percent => {
      // Both true and false are meaningful, so a value of another type is ignored and not read as
      // false.
      if (typeof percent === "boolean") record.edit(form => RecordForm.setDiscountPercent(form, percent));
    },
    moveRecordLine: (key, offset) => {
      // A line moves one place at a time: -1 and 1 are accepted, while 0 or 2 does nothing.
      if (typeof key !== "string" || !isOneOf([-1, 1] as const, offset)) return;
      record.edit(form => RecordForm.moveLine(form, key, offset));
    },
    removeRecordLine: withText(key => record.removeLine(key)),
    addRecordAmountLine: () => record.edit(RecordForm.addAmount),
    addRecordSection: category => {
      if (!isOneOf(["header", "subtotal"] as const, category)) return;
      record.edit(form => RecordForm.addSection(form, category));
    },
    openRecordPicker: withText(target => record.openPicker(target)),
    setRecordPickerQuery: withText(query => record.setPickerQuery(query)),
    pickRecordItem: itemID => {
      // Null is let through to `pick` alongside an ID.
      if (itemID === null || typeof itemID === "string") record.pick(itemID);
    },
    closeRecordPicker: () => record.closePicker(),
    ...quoteDealIntents(record.deal),
  };
}
