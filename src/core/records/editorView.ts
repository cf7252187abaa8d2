/** Heading, messages and buttons that all record editors have in common. */
export interface EditorFrame {
  /** Heading of the editor, such as "Edit quote". */
  readonly heading: string;
  /** Names the edited record: "QT-00402 · Ann Lee". */
  readonly title: string;
  /** Explains that the demo saves nothing in Zoho. Null outside the demo. */
  readonly caption: string | null;
  /** Tells where changes are saved. Null in the demo, and while `message` is shown. */
  readonly note: string | null;
  readonly loading: boolean;
  readonly saving: boolean;
  /** True while nothing can be edited. */
  readonly locked: boolean;
  /** True if Escape keeps the editor for later, because of unsaved changes or a save in progress. */
  readonly keptOnEscape: boolean;
  /** Why no record of this kind can be edited. The user may be able to fix this in Settings. */
  readonly blocker: string | null;
  /** Why this record can't be edited now. */
  readonly blocked: string | null;
  /** First error in the values that the user typed. */
  readonly problem: string | null;
  /** Why loading or saving failed, or what colleagues changed meanwhile. */
  readonly message: string | null;
  /** Outcome of the last save. Null once the user edits again. */
  readonly result: EditResult | null;
  /** Question that the user has to answer before saving. Shown instead of the buttons. Null if there is none. */
  readonly confirmation: EditConfirmation | null;
  readonly closeLabel: string;
  readonly showReopen: boolean;
  readonly saveLabel: string;
  readonly saveTitle: string;
  readonly saveDisabled: boolean;
}

/** Edit button of the selected record. */
export interface EditOffer {
  /** Tooltip of the button. */
  readonly title: string;
  readonly disabled: boolean;
}

export interface EditResult {
  readonly text: string;
  /** True if `text` is a warning, for example because only a part of the changes was saved. */
  readonly isPartial: boolean;
}

/** Asks the user to confirm new amounts, or changes that can't be undone. */
export interface EditConfirmation {
  /** Amounts that the save would change. Null if there are none. */
  readonly amounts: ChangedAmounts | null;
  readonly warning: string | null;
  readonly note: string;
  readonly confirmLabel: string;
  readonly confirmTitle: string;
}

export interface ChangedAmounts {
  readonly rows: readonly AmountRow[];
  /** Message to show if there are no rows. */
  readonly empty: string | null;
  readonly total: AmountRow;
  /** Changed amounts for screen readers. Only the total if there are many rows. */
  readonly spoken: string;
}

export interface AmountRow {
  readonly label: string;
  readonly old: string;
  readonly new: string;
}

/** Requests that all record editors share. Only one editor can be open at a time. */
export interface EditorIntents {
  editSelected(): void;
  saveEdit(): void;
  confirmEdit(): void;
  cancelEditConfirmation(): void;
  /** Loads the record again and keeps unsaved changes. */
  reopenEdit(): void;
  /** Closes the editor and discards unsaved changes. A save in progress isn't cancelled. */
  closeEdit(): void;
  /** Closes the editor but keeps unsaved changes for later. */
  leaveEdit(): void;
  editSettings(): void;
}
