/*
 * Gives the page its single way to change a package, handing the field and its text through
 * `withTexts` to the editor.
 */
import type { PackageEditModel } from "../../app/records/packages/packageEditModel";
import type { IntentTable } from "../../core/bridge/intents";
import type { PackageEditIntents } from "../../core/records/packages/packageEditView";
import { withTexts } from "../bridge/arguments";

export function packageEditIntents(editor: PackageEditModel): IntentTable<PackageEditIntents> {
  return { updatePackageEdit: withTexts((field, text) => editor.update(field, text)) };
}
