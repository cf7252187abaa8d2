/** Whether the app starts when the person signs in, with these arguments. */
export interface LoginItem {
  read(args: readonly string[]): LoginItemState;
  /** `isAllowed` false keeps the entry, but turned off in the system's own list. */
  write(args: readonly string[], opensAtLogin: boolean, isAllowed?: boolean): void;
}

export interface LoginItemState {
  /** There is an entry with these arguments, be it turned on or off in the system's list. */
  readonly opensAtLogin: boolean;
  /** All of the app's entries in that list. */
  readonly entries: readonly {
    readonly args: readonly string[];
    readonly scope: string;
    readonly isEnabled: boolean;
  }[];
}
