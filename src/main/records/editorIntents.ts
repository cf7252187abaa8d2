import type { AppModel } from "../../app/appModel";
import type { IntentTable } from "../../core/bridge/intents";
import type { EditorIntents } from "../../core/records/editorView";
import type { PanelWishes } from "../shell/appWindows";

/** For whichever editor is open. */
export function editorIntents({ editors }: AppModel, windows: PanelWishes): IntentTable<EditorIntents> {
  return {
    editSelected: () => editors.editSelected(),
    saveEdit: () => editors.open?.save(),
    confirmEdit: () => editors.open?.confirmSave(),
    cancelEditConfirmation: () => editors.open?.cancelConfirmation(),
    reopenEdit: () => editors.open?.reopen(),
    closeEdit: () => editors.open?.close(),
    editSettings: () => {
      editors.open?.close();
      if (!editors.open) windows.openSettings();
    },
  };
}
