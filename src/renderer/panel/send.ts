import type { PanelRequests } from "../../core/panel/panelView";
import { requester, sender } from "../bridge/bridge";

/** Sends an intent of the search panel to the main process. */
export const send = sender<"panel">();
export const request = requester<PanelRequests>();
