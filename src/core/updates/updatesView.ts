/** The group "Updates" in Settings. */
export interface UpdateSettings {
  /** Of the running build: "0.16.0 (1674.1)". */
  readonly version: string;
  /** Null unless this build doesn't update itself. The rest is then of no use. */
  readonly unavailableReason: string | null;
  readonly automaticallyChecks: boolean;
  /** What its button does, or what is being done. */
  readonly action: string;
  readonly isBusy: boolean;
  readonly notice: UpdateNotice | null;
}

/** What came of the last check, or of an update. */
export interface UpdateNotice {
  readonly text: string;
  readonly isProblem: boolean;
}

export interface UpdateIntents {
  setAutomaticUpdates(isOn: boolean): void;
  checkForUpdates(): void;
}
