/** All that the window draws from which a salesperson gets ChatGPT onto a phone and lets it control the panel. */
export interface ChatGPTWindowState {
  readonly window: "chatgpt";
  readonly isOn: boolean;
  /** It can't be turned on now. */
  readonly isUnavailable: boolean;
  readonly status: string;
  /** What ChatGPT did last, or nothing. */
  readonly last: string;
  readonly problem: string | null;
  readonly offersSignIn: boolean;
}

export interface ChatGPTWindowRequests {
  /** The one that begins a chat. Gives whether it is on the clipboard. */
  copyChatGPTMessage(): boolean;
}

export interface ChatGPTWindowIntents {
  startChatGPT(): void;
  stopChatGPT(): void;
  openChatGPTHere(): void;
  openPlandrelSettings(): void;
}

/** What the panel says while ChatGPT control is on. */
export interface ChatGPTBadgeState {
  readonly isConnecting: boolean;
  /** What ChatGPT did last, or nothing. */
  readonly last: string;
  /** The same with who asked for it. */
  readonly lastInFull: string;
}

export interface ChatGPTBadgeIntents {
  stopChatGPT(): void;
}
