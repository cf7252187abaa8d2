/** State of the window where the user opens ChatGPT on a phone and lets it control the panel. */
export interface ChatGPTWindowState {
  readonly window: "chatgpt";
  readonly isOn: boolean;
  /** True if ChatGPT control can't be turned on now. */
  readonly isUnavailable: boolean;
  readonly status: string;
  /** ChatGPT's latest action. Empty if there is none. */
  readonly last: string;
  readonly problem: string | null;
  readonly offersSignIn: boolean;
}

export interface ChatGPTWindowRequests {
  /** Copies the message that starts a chat. False if copying failed. */
  copyChatGPTMessage(): boolean;
}

export interface ChatGPTWindowIntents {
  startChatGPT(): void;
  stopChatGPT(): void;
  openChatGPTHere(): void;
  openPlandrelSettings(): void;
}

/** Row in the panel that is shown while ChatGPT control is on. */
export interface ChatGPTBadgeState {
  readonly isConnecting: boolean;
  /** ChatGPT's latest action. Empty if there is none. */
  readonly last: string;
  /** ChatGPT's latest action, with the name of the user who asked for it. */
  readonly lastInFull: string;
}

export interface ChatGPTBadgeIntents {
  stopChatGPT(): void;
}
