import type { AppModel } from "../../app/appModel";
import type { RequestTable } from "../../core/bridge/intents";
import type { ListRequests } from "../../core/cabinetList/listView";
import { isCurrentSheet, isListOpening } from "./listArguments";

const NO_LONGER_OPEN = "This list is for a sheet that's no longer open, so nothing was matched.";

export function listRequests({ list }: AppModel): RequestTable<ListRequests> {
  return {
    matchList: (text, serial, opening) => {
      if (!isCurrentSheet(serial) || !isListOpening(opening)) return NO_LONGER_OPEN;
      return list.match(typeof text === "string" ? text : "", opening) ? null : (list.error ?? NO_LONGER_OPEN);
    },
    cancelList: serial => isCurrentSheet(serial) && list.cancel(),
  };
}
