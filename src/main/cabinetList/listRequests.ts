/*
 * Answers the page's requests to match a pasted list or to cancel it. Both first check that the
 * serial belongs to the current list sheet, so that a late request from an earlier sheet can't
 * change the present one.
 */
import type { AppModel } from "../../app/appModel";
import type { RequestTable } from "../../core/bridge/intents";
import type { ListRequests } from "../../core/cabinetList/review/listView";
import { reviewSerial } from "../assistants/reviewSerial";
import { isListOpening } from "./listArguments";

const NO_LONGER_OPEN = "This list is for a sheet that's no longer open, so nothing was matched.";

export function listRequests({ list, pasting, assistantQuotes }: AppModel): RequestTable<ListRequests> {
  return {
    // The answer is null on success and otherwise a text saying why nothing was matched.
    matchList: (text, serial, opening) => {
      if (!assistantQuotes.isCurrentListSheet(reviewSerial(serial)) || !isListOpening(opening)) return NO_LONGER_OPEN;
      if (!list.match(typeof text === "string" ? text : "", opening)) return list.error ?? NO_LONGER_OPEN;
      pasting.listMatched();
      return null;
    },
    cancelList: serial => {
      const review = reviewSerial(serial);
      // The sheet is checked first, so an outdated serial returns false without reaching
      // list.cancel.
      if (!assistantQuotes.isCurrentListSheet(review) || !list.cancel()) return false;
      pasting.close();
      assistantQuotes.end(review);
      return true;
    },
  };
}
