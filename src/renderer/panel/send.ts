import type { PanelRequests } from "../../core/panel/panelView";
import { requester, sender } from "../bridge/bridge";

/** For every view that the search panel draws. */
export const send = sender<"panel">();
export const request = requester<PanelRequests>();
