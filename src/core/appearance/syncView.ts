/** State of the setting "Sync with my Quorvel account". */
export interface AppearanceSyncSettings {
  readonly on: boolean;
  /** True if sync is off and can't be turned on now. */
  readonly disabled: boolean;
  readonly working: boolean;
  readonly caption: string;
  readonly status: string | null;
  /** Asks the user which appearance to keep. Null if there is nothing to decide. */
  readonly question: string | null;
  /** True if the appearance can be deleted from the account. */
  readonly canRemove: boolean;
  /** Says that signing in replaced this device's appearance. Null if there is nothing to say. */
  readonly signInNotice: string | null;
}

export interface AppearanceSyncIntents {
  setAppearanceSync(isOn: boolean): void;
  answerAppearanceSync(keep: "device" | "account"): void;
  removeAppearanceFromAccount(): void;
  answerAppearanceSignIn(answer: "keep" | "turnOff"): void;
}
