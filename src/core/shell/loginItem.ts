/**
 * Reads and changes the system's entry that starts the app when the user signs in. Each entry is identified by its
 * command-line arguments.
 */
export interface LoginItem {
  read(args: readonly string[]): LoginItemState;
  /**
   * Adds the app to the system's list of startup apps, or removes it. With `isAllowed: false`, the new entry is turned
   * off.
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
