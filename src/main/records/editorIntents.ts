import type { AppModel } from "../../app/appModel";
import type { IntentTable } from "../../core/bridge/intents";
import type { EditorsIntents } from "../../core/records/editorsView";
import type { PanelWishes } from "../shell/appWindows";
import { customerEditIntents } from "./customerEditIntents";
import { itemEditIntents } from "./itemEditIntents";
import { packageEditIntents } from "./packageEditIntents";
import { paymentEditIntents } from "./paymentEditIntents";
import { recordEditIntents } from "./recordEditIntents";
import { salesReturnEditIntents } from "./salesReturnEditIntents";

/** The first are for whichever editor is open. */
export function editorIntents(app: AppModel, windows: PanelWishes): IntentTable<EditorsIntents> {
  const { editors } = app;
  return {
    editSelected: () => editors.editSelected(),
    saveEdit: () => editors.open?.save(),
    confirmEdit: () => editors.open?.confirmSave(),
    cancelEditConfirmation: () => editors.open?.cancelConfirmation(),
    reopenEdit: () => editors.open?.reopen(),
    closeEdit: () => editors.open?.close(),
    editSettings: () => {
      // What has been typed waits there for a sign-in that can save it.
      if (!editors.open?.holdsWork) editors.open?.close();
      windows.openSettings();
    },
    ...recordEditIntents(app),
    ...customerEditIntents(editors.customer),
    ...paymentEditIntents(editors.payment),
    ...salesReturnEditIntents(editors.salesReturn),
    ...itemEditIntents(editors.item),
    ...packageEditIntents(editors.package),
  };
}
