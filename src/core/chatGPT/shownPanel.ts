import type { SearchMode } from "../panel/searchMode";
import { prefixFittingUTF16 } from "../values/text";

/** All that ChatGPT is told of the panel, as it is sent: texts for reading, and handles in place of Zoho's IDs. */
export interface ShownPanel {
  readonly mode: SearchMode;
  readonly modeTitle: string;
  readonly search: string;
  /** How many results the list has. */
  readonly count: number;
  /** The selected one's number in it. */
  readonly selected: number | null;
  /** Those around it. */
  readonly rows: readonly ShownRow[];
  readonly detail: ShownDetail | null;
  readonly quote: ShownQuote | null;
  /** What covers the panel. Until that is gone ChatGPT can only read. */
  readonly overlay: string | null;
  /** On the screen. */
  readonly visible: boolean;
  /** The records are made up. */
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
  /** The first of them. */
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

/** What became of a command. */
export interface CommandAnswer {
  readonly ok: boolean;
  /** For ChatGPT, which passes it on. */
  readonly note?: string;
  readonly state: ShownPanel;
}

/** The service takes texts up to these lengths, in UTF-16 units. */
export const SHOWN_LIMITS = { text: 200, line: 300, note: 300, sku: 100, quantity: 20, amount: 40, total: 60 };

export function clip(text: string, limit: number): string {
  return text.length <= limit ? text : `${prefixFittingUTF16(text, limit - 1)}…`;
}
