import type { RequestTable } from "../../core/bridge/intents";
import type { PanelRequests } from "../../core/panel/panelView";

/** All that the panel's page may ask with a reply, joined from the features' tables. */
export function panelRequests(): RequestTable<PanelRequests> {
  return {};
}
