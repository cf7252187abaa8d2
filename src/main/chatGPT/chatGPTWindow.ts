/*
 * Builds the window for ChatGPT control by handing its state, intents, requests and keys to
 * OrdinaryWindow. The intents start and stop the link, and the state is computed from the link's
 * status, so the window keeps no status of its own.
 */
import type { ChatGPTLink } from "../../app/chatGPT/chatGPTLink";
import { chatGPTWindowState } from "../../app/chatGPT/chatGPTState";
import type { IntentTable, RequestTable } from "../../core/bridge/intents";
import type { ChatGPTWindowIntents, ChatGPTWindowRequests } from "../../core/chatGPT/chatGPTView";
import { OPENING_ADDRESS, OPENING_MESSAGE } from "../../core/chatGPT/openingMessage";
import type { AppWindows } from "../shell/appWindows";
import { OrdinaryWindow, type WindowSurroundings } from "../shell/ordinaryWindow";
import { windowKeys } from "../shell/windowKeys";

type Windows = Pick<AppWindows, "openSettings" | "openHelp" | "showPalette">;

/** Window where the user opens ChatGPT on a phone and lets it control the panel. */
export class ChatGPTWindow extends OrdinaryWindow<"chatgpt"> {
  constructor(surroundings: WindowSurroundings, windows: Windows, link: ChatGPTLink) {
    const { copy, options } = surroundings.app;
    const { platform, isPreview } = options;
    const intents: IntentTable<ChatGPTWindowIntents> = {
      startChatGPT: () => {
        // In a preview the intent is accepted but has no effect, so the link isn't started.
        if (!isPreview) link.start();
      },
      stopChatGPT: () => link.stop(),
      openChatGPTHere: () => platform.openURL(OPENING_ADDRESS),
      openPlandrelSettings: () => windows.openSettings(),
    };
    const requests: RequestTable<ChatGPTWindowRequests> = {
      copyChatGPTMessage: () => copy(OPENING_MESSAGE, "Message for ChatGPT"),
    };
    // The Escape handler may mention this inside the arguments of super because it runs only on a
    // key press, after construction. Escape comes after the spread and so replaces an Escape entry
    // from windowKeys.
    super(surroundings, {
      kind: "chatgpt",
      width: 700,
      height: 640,
      minimumWidth: 560,
      minimumHeight: 520,
      state: () => chatGPTWindowState(link.status, isPreview),
      intents,
      requests,
      keys: { ...windowKeys(windows), Escape: () => this.hide() },
    });
  }
}
