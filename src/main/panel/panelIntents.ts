import type { AppModel } from "../../app/appModel";
import type { IntentTable } from "../../core/bridge/intents";
import type { PanelFrameIntents, PanelIntents } from "../../core/panel/panelView";
import { SearchMode } from "../../core/panel/searchMode";
import type { PanelWindow } from "./panelWindow";

/** All that the panel's page may ask for, joined from the features' tables. */
export function panelIntents(app: AppModel, panel: Pick<PanelWindow, "hide">): IntentTable<PanelIntents> {
  return { ...frameIntents(app, panel) };
}

function frameIntents({ search }: AppModel, panel: Pick<PanelWindow, "hide">): IntentTable<PanelFrameIntents> {
  return {
    hideSearch: () => panel.hide(),
    setQuery: text => {
      if (typeof text === "string") search.query = text;
    },
    switchMode: mode => {
      if (SearchMode.isMode(mode)) search.switchMode(mode);
    },
  };
}
