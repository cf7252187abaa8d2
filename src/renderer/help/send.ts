import { sender } from "../bridge/bridge";

/** For every view that the Help window draws. */
export const send = sender<"help">();
