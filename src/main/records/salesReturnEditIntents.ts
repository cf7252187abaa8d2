/*
 * Gives the page its single way to change a sales return, handing the field and its text through
 * `withTexts` to the editor.
 */
import type { SalesReturnEditModel } from "../../app/records/salesReturns/salesReturnEditModel";
import type { IntentTable } from "../../core/bridge/intents";
import type { SalesReturnEditIntents } from "../../core/records/salesReturns/salesReturnEditView";
import { withTexts } from "../bridge/arguments";

export function salesReturnEditIntents(editor: SalesReturnEditModel): IntentTable<SalesReturnEditIntents> {
  return { updateSalesReturnEdit: withTexts((field, text) => editor.update(field, text)) };
}
