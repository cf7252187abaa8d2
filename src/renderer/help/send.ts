import { sender } from "../bridge/bridge";

/** Sends an intent of the Help window to the main process. */
export const send = sender<"help">();
