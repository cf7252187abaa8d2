import { sender } from "../bridge/bridge";

/** For every view that the search panel draws. */
export const send = sender<"panel">();
