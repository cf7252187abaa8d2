/*
 * Passes the page's customer edits to the editor, with field changes going through `withTexts`
 * first.
 */
import type { CustomerEditModel } from "../../app/records/customers/customerEditModel";
import type { IntentTable } from "../../core/bridge/intents";
import type { CustomerEditIntents } from "../../core/records/customers/customerEditView";
import { withTexts } from "../bridge/arguments";

export function customerEditIntents(editor: CustomerEditModel): IntentTable<CustomerEditIntents> {
  return {
    updateCustomerEdit: withTexts((field, text) => editor.update(field, text)),
    // Only a real `true` turns this on; a missing value or the text "true" turns it off.
    setCustomerShippingSame: isSame => editor.setShippingSameAsBilling(isSame === true),
  };
}
