import { sender } from "../bridge/bridge";

/** For every view that the Appearance window draws. */
export const send = sender<"appearance">();
