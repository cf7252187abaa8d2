import { sender } from "../bridge/bridge";

/** For every view that the Settings window draws. */
export const send = sender<"settings">();
