/*
 * Gives the page its single way to change an item, handing the field and its text through
 * `withTexts` to the editor.
 */
import type { ItemEditModel } from "../../app/records/items/itemEditModel";
import type { IntentTable } from "../../core/bridge/intents";
import type { ItemEditIntents } from "../../core/records/items/itemEditView";
import { withTexts } from "../bridge/arguments";

export function itemEditIntents(editor: ItemEditModel): IntentTable<ItemEditIntents> {
  return { updateItemEdit: withTexts((field, text) => editor.update(field, text)) };
}
