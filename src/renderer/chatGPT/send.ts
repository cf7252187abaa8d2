import { sender } from "../bridge/bridge";

/** For every view that ChatGPT's window draws. */
export const send = sender<"chatgpt">();
