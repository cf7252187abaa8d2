import type { Hint } from "../panel/panelView";
import type { TrimRole } from "./trimRole";

/** Toe kick & molding, over the composer. */
export interface TrimSheetState {
  /** What acts on what was shown carries it back. */
  readonly version: number;
  readonly rows: readonly TrimRowState[];
  /** What has become of the highlighted kind: "Toe kick, TK8_WS: 3 pieces" */
  readonly highlighted: string;
  /** Set on quote waits for Books' rates, and nothing can be changed. */
  readonly pricing: boolean;
  /** When it changes, the fields show their `lengthText` again. */
  readonly lengthReset: number;
  readonly asking: boolean;
  /** Only for a quote from a design in the cloud. */
  readonly designButton: { readonly title: string; readonly help: string; readonly disabled: boolean } | null;
  /** Why that design can't be asked. */
  readonly unavailable: string | null;
  /** Why it gave no counts. */
  readonly error: string | null;
  /** Why its counts were put away. */
  readonly notice: string | null;
  /** What it had to say with them. */
  readonly notes: readonly string[];
  /** The design's counts are shown. */
  readonly exact: boolean;
  /** What the numbers rest on. */
  readonly source: string;
  /** Why there are no rows. */
  readonly empty: string | null;
  /** What the design needs and the catalog lacks. */
  readonly missing: string | null;
  /** Why the last Set on quote set nothing, or what can't be set any more. */
  readonly problem: string | null;
  readonly blocker: string | null;
  /** What Set on quote will change. Empty while there is a blocker. */
  readonly summary: string;
  /** The trim that it leaves alone. */
  readonly staying: string | null;
  readonly setDisabled: boolean;
  readonly keyHints: readonly Hint[];
  /** Escape would drop it. */
  readonly holdsWork: boolean;
}

export interface TrimRowState {
  readonly role: TrimRole;
  readonly name: string;
  readonly highlighted: boolean;
  readonly included: boolean;
  /** The SKUs to choose from. Null where there is only one. */
  readonly choices: readonly string[] | null;
  readonly sku: string;
  /** Stands in the place of the field. */
  readonly designLength: string | null;
  readonly lengthText: string;
  /** The estimate. */
  readonly lengthPlaceholder: string;
  /** "3 pieces" */
  readonly pieces: string;
  /** What was typed is no length. */
  readonly invalid: boolean;
  readonly detail: string;
  /** How many the quote has already. */
  readonly onQuote: string | null;
}

/** Those with a version act only on the sheet as it was drawn with that. */
export interface TrimIntents {
  /** Its key opens it only over a composer that is shown. */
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
