export interface UpdateSettings {
  /** Version and build of the running app: "0.16.0 (1674.1)". */
  readonly version: string;
  /** Why this build never looks for updates. Null if it does. */
  readonly unavailableReason: string | null;
  readonly automaticallyChecks: boolean;
  /** Label of the button, such as "Check for updates…" or "Downloading update…". */
  readonly action: string;
  readonly isBusy: boolean;
  readonly notice: UpdateNotice | null;
}

/** Message about the last check or installation. */
export interface UpdateNotice {
  readonly text: string;
  readonly isProblem: boolean;
}

export interface UpdateIntents {
  setAutomaticUpdates(isOn: boolean): void;
  checkForUpdates(): void;
}
