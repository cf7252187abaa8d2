/**
 * Reads and changes the system's entry that starts the app when the user signs in. Each entry is identified by its
 * command-line arguments.
 */
export interface LoginItem {
  read(args: readonly string[]): LoginItemState;
  /**
   * Creates the entry, or removes it if `opensAtLogin` is false. With `isAllowed: false`, the new entry is turned off
   * in the system's list of startup apps.
   */
  write(args: readonly string[], opensAtLogin: boolean, isAllowed?: boolean): void;
}

export interface LoginItemState {
  /** True if an entry with these arguments exists, even if it is turned off in the system's list of startup apps. */
  readonly opensAtLogin: boolean;
  /** All entries of this app in the system's list of startup apps. */
  readonly entries: readonly {
    readonly args: readonly string[];
    readonly scope: string;
    readonly isEnabled: boolean;
  }[];
}
