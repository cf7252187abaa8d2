/** Entry that starts the app with certain arguments when the user signs in to the system. */
export interface LoginItem {
  read(args: readonly string[]): LoginItemState;
  /** With `isAllowed: false` the entry exists, but is turned off in the system's list of startup apps. */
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
