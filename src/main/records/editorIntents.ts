import type { AppModel } from "../../app/appModel";
import type { EditorSet } from "../../app/records/editorSet";
import type { Editors } from "../../app/records/editors";
import type { IntentTable } from "../../core/bridge/intents";
import type { EditorsIntents } from "../../core/records/editorsView";
import type { PanelActions } from "../shell/appWindows";
import { customerEditIntents } from "./customerEditIntents";
import { itemEditIntents } from "./itemEditIntents";
import { packageEditIntents } from "./packageEditIntents";
import { paymentEditIntents } from "./paymentEditIntents";
import { recordEditIntents } from "./recordEditIntents";
import { salesReturnEditIntents } from "./salesReturnEditIntents";

/** Handles the page's requests to the editors, such as to save or to change a field. */
export function editorIntents(app: AppModel, windows: PanelActions): IntentTable<EditorsIntents> {
  const { editors } = app;
  return {
    editSelected: () => editors.editSelected(),
    saveEdit: () => editors.open?.save(),
    confirmEdit: () => editors.open?.confirmSave(),
    cancelEditConfirmation: () => editors.open?.cancelConfirmation(),
    reopenEdit: () => editors.open?.reopen(),
    closeEdit: () => editors.close(),
    leaveEdit: () => editors.leave(),
    editSettings: () => {
      // Unsaved changes stay in the editor until the user has signed in with the required permission.
      if (!editors.open?.holdsWork) editors.close();
      windows.openSettings();
    },
    ...ofCurrent(editors, ({ record, customer, payment, salesReturn, item, package: packed }) => ({
      ...recordEditIntents(record),
      ...customerEditIntents(customer),
      ...paymentEditIntents(payment),
      ...salesReturnEditIntents(salesReturn),
      ...itemEditIntents(item),
      ...packageEditIntents(packed),
    })),
  };
}

/** Returns functions that pass the page's requests to the current editors, even after `editors.current` has changed. */
function ofCurrent<Table extends object>(editors: Editors, tableOf: (set: EditorSet) => Table): Table {
  const names = Object.keys(tableOf(editors.current)) as (keyof Table)[];
  const intentOf = (name: keyof Table) => tableOf(editors.current)[name] as (...args: readonly unknown[]) => void;
  return Object.fromEntries(
    names.map(name => [name, (...args: readonly unknown[]) => intentOf(name)(...args)]),
  ) as Table;
}
