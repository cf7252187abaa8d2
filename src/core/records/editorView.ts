/** What every editor draws around its fields. */
export interface EditorFrame {
  /** "Edit quote" */
  readonly heading: string;
  /** Which one it is. */
  readonly title: string;
  /** Only in the demo. */
  readonly caption: string | null;
  /** Whose records a save changes. Null in the demo, and while there is a message. */
  readonly note: string | null;
  readonly loading: boolean;
  readonly saving: boolean;
  /** Nothing can be typed now. */
  readonly locked: boolean;
  /** Whoever steps aside from it finds it as it was. */
  readonly waits: boolean;
  /** Why nothing of the kind can be edited. Settings may help. */
  readonly blocker: string | null;
  /** Why this one can't be edited. */
  readonly blocked: string | null;
  /** What is still wrong with what was typed. */
  readonly problem: string | null;
  /** Why opening or saving failed. */
  readonly message: string | null;
  /** What the last save did. */
  readonly result: EditResult | null;
  /** Takes the place of the buttons until the person confirms or goes back. */
  readonly confirmation: EditConfirmation | null;
  readonly closeLabel: string;
  readonly showReopen: boolean;
  readonly saveLabel: string;
  readonly saveTitle: string;
  readonly saveDisabled: boolean;
}

/** The button that opens an editor. */
export interface EditOffer {
  /** The hover text. */
  readonly title: string;
  readonly disabled: boolean;
}

export interface EditResult {
  readonly text: string;
  /** Something is left for the person to do. */
  readonly isPartial: boolean;
}

/** What a save would change that is owed, or can't be taken back. */
export interface EditConfirmation {
  /** Null when no amount changes. */
  readonly amounts: ChangedAmounts | null;
  readonly warning: string | null;
  readonly note: string;
  readonly confirmLabel: string;
  readonly confirmTitle: string;
}

export interface ChangedAmounts {
  readonly rows: readonly AmountRow[];
  /** In place of rows. */
  readonly empty: string | null;
  readonly total: AmountRow;
  /** All of it, or the total alone where that would be long, for whoever only listens. */
  readonly spoken: string;
}

export interface AmountRow {
  readonly label: string;
  readonly old: string;
  readonly new: string;
}

/** One editor is open at a time, and these are for that one. */
export interface EditorIntents {
  /** The record that is selected when this arrives. */
  editSelected(): void;
  saveEdit(): void;
  confirmEdit(): void;
  cancelEditConfirmation(): void;
  /** Reads the record again. What wasn't saved stays. */
  reopenEdit(): void;
  /** Drops what wasn't saved. A save under way goes on. */
  closeEdit(): void;
  /** Goes on to something else. What wasn't saved waits behind a notice. */
  leaveEdit(): void;
  editSettings(): void;
}
