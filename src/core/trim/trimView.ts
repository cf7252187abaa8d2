import type { Hint } from "../panel/panelView";
import type { TrimRole } from "./trimRole";

/** Sheet that counts toe kick and molding for the quote in the composer. */
export interface TrimSheetState {
  /** Identifies what the page shows. Some actions send it back, and are ignored if the sheet has changed meanwhile. */
  readonly version: number;
  readonly rows: readonly TrimRowState[];
  /** Screen reader text for the highlighted row, such as "TK8_WS: 3 pieces". */
  readonly highlighted: string;
  /** True while Set on quote waits for prices from Books. Nothing can be changed then. */
  readonly pricing: boolean;
  /** When this number changes, the fields show `lengthText` again. */
  readonly lengthReset: number;
  readonly asking: boolean;
  /** Null if the quote has no design in the cloud. */
  readonly designButton: { readonly title: string; readonly help: string; readonly disabled: boolean } | null;
  /** Why the design's counts can't be requested. Null if they can. */
  readonly unavailable: string | null;
  /** Why the last request for the design's counts failed. */
  readonly error: string | null;
  /** Why the design's counts were removed. */
  readonly notice: string | null;
  /** Warnings about the design's counts, such as a crown molding that won't fit. */
  readonly notes: readonly string[];
  /** True if the design's counts are shown instead of estimates. */
  readonly exact: boolean;
  /** Explains where the counts come from. */
  readonly source: string;
  /** Message shown if there are no rows. */
  readonly empty: string | null;
  /** Message about trim that the design needs and the catalog lacks. */
  readonly missing: string | null;
  /** Why the last Set on quote failed, or which item can no longer be chosen. */
  readonly problem: string | null;
  readonly blocker: string | null;
  /** What Set on quote will change. Empty while `blocker` disables it. */
  readonly summary: string;
  /** Trim on the quote that Set on quote leaves unchanged. */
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
  /** Length from the design, shown instead of the text field. Null without the design's counts. */
  readonly designLength: string | null;
  readonly lengthText: string;
  /** Estimated length. */
  readonly lengthPlaceholder: string;
  /** Text such as "3 pieces". */
  readonly pieces: string;
  /** True if the typed text isn't a length. */
  readonly invalid: boolean;
  readonly detail: string;
  /** Message about trim already on the quote. Null if there is none. */
  readonly onQuote: string | null;
}

/** Actions of the Toe kick & molding sheet. If `version` is outdated, they are ignored. */
export interface TrimIntents {
  /** The shortcut works only while the composer is shown. */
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
