/** "Sync with my Quorvel account" in Settings. */
export interface AppearanceSyncSettings {
  readonly on: boolean;
  /** It is off, and can't be turned on now. */
  readonly disabled: boolean;
  readonly working: boolean;
  readonly caption: string;
  readonly status: string | null;
  /** Which look is to be kept, when that is for the person to say. */
  readonly question: string | null;
  /** The account has a copy that can be removed. */
  readonly canRemove: boolean;
  /** A sign-in has replaced this device's look. */
  readonly signInNotice: string | null;
}

export interface AppearanceSyncIntents {
  setAppearanceSync(isOn: boolean): void;
  answerAppearanceSync(keep: "device" | "account"): void;
  removeAppearanceFromAccount(): void;
  answerAppearanceSignIn(answer: "keep" | "turnOff"): void;
}
