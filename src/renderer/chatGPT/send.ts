import type { ChatGPTWindowRequests } from "../../core/chatGPT/chatGPTView";
import { requester, sender } from "../bridge/bridge";

/** For every view that ChatGPT's window draws. */
export const send = sender<"chatgpt">();
export const request = requester<ChatGPTWindowRequests>();
