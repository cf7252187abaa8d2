/*
 * Connects the page's requests for replacing items to the replace model, which holds the ticked
 * lines, query and picks until `apply` is called.
 */
import type { ReplaceModel } from "../../app/replace/replaceModel";
import type { IntentTable } from "../../core/bridge/intents";
import type { ReplaceIntents } from "../../core/replace/replaceView";
import { withText, withTexts } from "../bridge/arguments";

export function replaceIntents(replace: ReplaceModel): IntentTable<ReplaceIntents> {
  return {
    openReplace: withText(lineID => replace.open(lineID)),
    closeReplace: () => replace.close(),
    tickReplaceLine: (lineID, on) => {
      // Anything but `true` unticks the line.
      if (typeof lineID === "string") replace.setTicked(lineID, on === true);
    },
    searchReplacement: withText(text => replace.setQuery(text)),
    pickReplacement: withText(itemID => replace.pick(itemID)),
    // Calls `pick` without an ID, so arguments from the page can't reach it as one.
    pickFirstReplacement: () => replace.pick(),
    unpickReplacement: withText(itemID => replace.unpick(itemID)),
    setReplacementQuantity: withTexts((itemID, text) => replace.setQuantity(itemID, text)),
    applyReplace: () => replace.apply(),
  };
}
