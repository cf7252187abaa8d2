import type { Hint } from "../panel/panelView";
import type { TrimRole } from "./trimRole";

/** Sheet that calculates the toe kick and molding for the quote's cabinets. */
export interface TrimSheetState {
  /**
   * Number of this version of the sheet. The page sends it with actions such as "Set on quote", which are ignored if
   * the sheet has changed meanwhile.
   */
  readonly version: number;
  readonly rows: readonly TrimRowState[];
  /** Screen reader text for the highlighted row, such as "TK8_WS: 3 pieces". */
  readonly highlighted: string;
  /** True while prices are loading after a click on "Set on quote". Meanwhile, the trim can't be changed. */
  readonly pricing: boolean;
  /**
   * Increases when a typed length is rejected because prices are loading. The text fields then show `lengthText` again
   * instead of the typed text.
   */
  readonly lengthReset: number;
  readonly asking: boolean;
  /** Button that calculates trim from the design. Null if the quote has no design in the cloud. */
  readonly designButton: { readonly title: string; readonly help: string; readonly disabled: boolean } | null;
  /** Why the service can't calculate trim from the design. Null if it can, or if the quote has no design in the cloud. */
  readonly unavailable: string | null;
  /** Why the last request to calculate trim from the design failed. */
  readonly error: string | null;
  /** Says why estimates have replaced the trim calculated from the design. */
  readonly notice: string | null;
  /** Warnings about the trim calculated from the design, such as a crown molding that won't fit. */
  readonly notes: readonly string[];
  /** True if the trim was calculated from the design. False if it is estimated. */
  readonly exact: boolean;
  /** Explains how the trim was calculated. */
  readonly source: string;
  /** Message shown if there are no rows. */
  readonly empty: string | null;
  /** Message about trim that the design needs, but that can't be added to the quote. */
  readonly missing: string | null;
  /** Why the last click on "Set on quote" failed, or which selected item is no longer available. */
  readonly problem: string | null;
  readonly blocker: string | null;
  /** What the button "Set on quote" will change. Empty while the button is disabled for the reason in `blocker`. */
  readonly summary: string;
  /** Trim on the quote that the button "Set on quote" won't change. */
  readonly staying: string | null;
  readonly setDisabled: boolean;
  readonly keyHints: readonly Hint[];
  /** True if closing the sheet would lose the user's changes. */
  readonly holdsWork: boolean;
}

export interface TrimRowState {
  readonly role: TrimRole;
  readonly name: string;
  readonly highlighted: boolean;
  readonly included: boolean;
  /** SKUs to choose from. Null if there is only one. */
  readonly choices: readonly string[] | null;
  readonly sku: string;
  /** Length calculated from the design, shown instead of the text field. Null if there is none. */
  readonly designLength: string | null;
  readonly lengthText: string;
  /** Estimated length of the trim, shown while the text field is empty. */
  readonly lengthPlaceholder: string;
  /** Text such as "3 pieces". */
  readonly pieces: string;
  /** True if the typed text isn't a length. */
  readonly invalid: boolean;
  readonly detail: string;
  /** Message about trim already on the quote. Null if there is none. */
  readonly onQuote: string | null;
}

/**
 * What the user can do in the sheet "Toe kick & molding". An action with a `version` is ignored if the sheet has
 * changed since that version.
 */
export interface TrimIntents {
  /** Opens the sheet "Toe kick & molding". The keyboard shortcut works only while the quote pane is open. */
  openTrim(source: "shortcut" | "click"): void;
  closeTrim(): void;
  highlightTrim(role: TrimRole): void;
  moveTrimHighlight(offset: -1 | 1): void;
  setTrimIncluded(role: TrimRole, included: boolean): void;
  chooseTrim(role: TrimRole, sku: string): void;
  typeTrimLength(role: TrimRole, text: string): void;
  toggleTrimHighlighted(role: TrimRole, version: number): void;
  stepTrimProfile(role: TrimRole, version: number, offset: -1 | 1): void;
  getTrimDesignCounts(version: number): void;
  setTrimOnQuote(version: number): void;
}
