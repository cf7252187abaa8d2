import type { AppModel } from "../../app/appModel";
import type { RequestTable } from "../../core/bridge/intents";
import type { PanelRequests } from "../../core/panel/panelView";
import { joined } from "../bridge/dispatch";
import { photoRequests } from "../catalog/photoRequests";

/** All that the panel's page may ask with a reply, joined from the features' tables. */
export function panelRequests(app: AppModel): RequestTable<PanelRequests> {
  return joined(photoRequests(app.pictures));
}
