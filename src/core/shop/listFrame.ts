/** Status, errors and age of a list from the service. Shared by all sheets with such a list. */
export interface ListFrame {
  /** Reason why the list is unavailable, such as a missing sign-in. Null if it is available. */
  readonly message: string | null;
  /** True to show a Settings button next to `message`. */
  readonly showSettings: boolean;
  /** True while the list is loading, except during a background refresh. */
  readonly loading: boolean;
  /** Number of these loads so far. */
  readonly loads: number;
  /**
   * Message about a problem, such as why the list couldn't be loaded. Errors of background refreshes are in `checked`
   * instead.
   */
  readonly notice: string | null;
  readonly checked: ListAge | null;
  /** Number of rows for screen readers, such as "12 orders". Null if no rows are shown. */
  readonly summary: string | null;
}

export interface ListAge {
  /** Time since the list was last loaded, such as "Checked 5 min ago". */
  readonly text: string;
  /** Error of the last background refresh. Null if there is no error. */
  readonly problem: string | null;
}
