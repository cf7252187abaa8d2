import { sender } from "../bridge/bridge";

/** Sends a user's action in the Help window, such as a typed search, to the main process. */
export const send = sender<"help">();
