import type { AppModel } from "../../app/appModel";
import type { IntentTable } from "../../core/bridge/intents";
import type { ListIntents } from "../../core/cabinetList/listView";

export function listIntents(app: AppModel): IntentTable<ListIntents> {
  const untilThereIsAModel = () => {};
  return {
    requestPasteList: () => app.quoteActions.requestPasteList(),
    closeList: untilThereIsAModel,
    chooseListItem: untilThereIsAModel,
    setListQuantity: untilThereIsAModel,
    setListIncluded: untilThereIsAModel,
    setListAssembled: untilThereIsAModel,
    setListProductLine: untilThereIsAModel,
    searchList: untilThereIsAModel,
    setListReplacing: untilThereIsAModel,
    splitListLine: untilThereIsAModel,
    joinListLine: untilThereIsAModel,
    addList: untilThereIsAModel,
  };
}
