import type { SearchMode } from "../panel/searchMode";
import { prefixFittingUTF16 } from "../values/text";

/** State of the panel, as sent to ChatGPT. Contains random IDs instead of Zoho's. */
export interface ShownPanel {
  readonly mode: SearchMode;
  readonly modeTitle: string;
  readonly search: string;
  /** Number of all results, including results that aren't in `rows`. */
  readonly count: number;
  /** Number of the selected result, counted from 1. Null if none is selected. */
  readonly selected: number | null;
  /** At most 20 results, including the selected one. */
  readonly rows: readonly ShownRow[];
  readonly detail: ShownDetail | null;
  readonly quote: ShownQuote | null;
  /**
   * Name of the sheet, form or message that is open in the panel. ChatGPT can't change anything until the user closes
   * it.
   */
  readonly overlay: string | null;
  readonly visible: boolean;
  readonly demo?: true;
}

export interface ShownRow {
  readonly n: number;
  readonly id: string;
  readonly title: string;
  readonly subtitle: string;
  readonly info: string;
}

export interface ShownDetail {
  readonly title: string;
  readonly lines: readonly string[];
}

export interface ShownQuote {
  readonly shown: boolean;
  readonly customer: string | null;
  readonly lineCount: number;
  /** At most the first 40 lines. */
  readonly lines: readonly ShownLine[];
  readonly total: string;
}

interface ShownLine {
  readonly n: number;
  readonly id: string;
  readonly sku: string;
  readonly name: string;
  readonly quantity: string;
  readonly amount: string;
}

/** Result of a command, as sent to ChatGPT. */
export interface CommandAnswer {
  readonly ok: boolean;
  /** Message that ChatGPT passes on to the user. */
  readonly note?: string;
  readonly state: ShownPanel;
}

/** Maximum text lengths that the service accepts, in UTF-16 units. */
export const SHOWN_LIMITS = { text: 200, line: 300, note: 300, sku: 100, quantity: 20, amount: 40, total: 60 };

export function clip(text: string, limit: number): string {
  return text.length <= limit ? text : `${prefixFittingUTF16(text, limit - 1)}…`;
}
