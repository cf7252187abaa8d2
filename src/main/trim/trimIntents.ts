/*
 * Turns messages from the trim view into calls on `trim` and its sheet. Roles, versions and texts
 * are checked first, and a message with a wrong one is dropped. Calls on the sheet also do nothing
 * while there is no sheet, so a late message does no harm.
 */
import type { AppModel } from "../../app/appModel";
import type { IntentTable } from "../../core/bridge/intents";
import { isTrimRole } from "../../core/trim/trimRole";
import type { TrimIntents } from "../../core/trim/trimView";
import type { PanelActions } from "../shell/appWindows";

export function trimIntents({ trim }: AppModel, windows: PanelActions): IntentTable<TrimIntents> {
  return {
    // Passes a function, not a value, so that `trim` can ask about the panel at the moment it
    // needs to know.
    openTrim: source => trim.open(source === "shortcut", () => !windows.isPanelModal),
    closeTrim: () => trim.close(),
    highlightTrim: role => {
      if (isTrimRole(role)) trim.sheet?.highlight(role);
    },
    // Anything but -1 counts as one step forward, so a message can't jump several rows.
    moveTrimHighlight: offset => trim.sheet?.moveHighlight(offset === -1 ? -1 : 1),
    setTrimIncluded: (role, included) => {
      if (isTrimRole(role)) trim.sheet?.setIncluded(role, included === true);
    },
    chooseTrim: (role, sku) => {
      if (isTrimRole(role) && typeof sku === "string") trim.sheet?.choose(role, sku);
    },
    typeTrimLength: (role, text) => {
      if (isTrimRole(role) && typeof text === "string") trim.sheet?.typeLength(role, text);
    },
    toggleTrimHighlighted: (role, version) => {
      if (isTrimRole(role) && typeof version === "number") trim.sheet?.toggleShown(role, version);
    },
    stepTrimProfile: (role, version, offset) => {
      const step = offset === -1 ? -1 : 1;
      if (isTrimRole(role) && typeof version === "number") trim.sheet?.stepProfileShown(role, version, step);
    },
    getTrimDesignCounts: version => {
      if (typeof version === "number") trim.sheet?.getDesignCountsShown(version);
    },
    setTrimOnQuote: version => {
      // Goes to `trim` itself, so a missing sheet doesn't stop the call here.
      if (typeof version === "number") trim.setOnQuote(version);
    },
  };
}
