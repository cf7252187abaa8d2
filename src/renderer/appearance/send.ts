import { sender } from "../bridge/bridge";

/** Sends the user's actions in the Appearance window to the main process. */
export const send = sender<"appearance">();
