import type { AppModel } from "../../app/appModel";
import type { RequestTable } from "../../core/bridge/intents";
import type { ListRequests } from "../../core/cabinetList/listView";

export function listRequests(_app: AppModel): RequestTable<ListRequests> {
  return { matchList: () => "Lists can't be matched yet.", cancelList: () => true };
}
