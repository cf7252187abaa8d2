/** What the frame of each list that the service keeps is drawn from. */
export interface ListFrame {
  /** Why there is no list now. */
  readonly message: string | null;
  /** Settings can mend that. */
  readonly showSettings: boolean;
  /** Somebody waits for it. */
  readonly loading: boolean;
  /** What went wrong last. */
  readonly notice: string | null;
  readonly checked: ListAge | null;
  /** What there is in it, such as "12 orders", for whoever can't see that. Null while it is empty. */
  readonly summary: string | null;
}

export interface ListAge {
  /** "Checked 5 min ago" */
  readonly text: string;
  /** Why it couldn't be checked since. */
  readonly problem: string | null;
}
