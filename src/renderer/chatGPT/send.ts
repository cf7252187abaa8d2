import type { ChatGPTWindowRequests } from "../../core/chatGPT/chatGPTView";
import { requester, sender } from "../bridge/bridge";

/** Sends the user's actions in the ChatGPT window to the app. */
export const send = sender<"chatgpt">();
export const request = requester<ChatGPTWindowRequests>();
