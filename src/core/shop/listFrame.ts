/** What the frame of each list that the service keeps is drawn from. */
export interface ListFrame {
  /** Why there is no list now. */
  readonly message: string | null;
  /** Settings can mend that. */
  readonly showSettings: boolean;
  readonly loading: boolean;
  /** What went wrong last. */
  readonly notice: string | null;
}
