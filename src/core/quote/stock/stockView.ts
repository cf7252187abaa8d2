export interface QuoteStockState {
  readonly stockHeader: StockHeader | null;
  readonly stockBanner: StockBanner | null;
}

/** How current the lines' figures are. */
export interface StockHeader {
  readonly text: string;
  readonly tone: "busy" | "missing" | "stale" | "current";
  readonly refreshTitle: "Refresh" | "Sync" | null;
}

/** The lines that ask for more than there is. */
export interface StockBanner {
  readonly severity: "out" | "short";
  readonly summary: string;
  /** "B30_WS, SB36_WS and 2 more" */
  readonly lines: string;
  /** Goes on from the summary: where and when that was so. */
  readonly caption: string;
}

export interface StockBadgeState {
  readonly level: "none" | "loading" | "notLoaded" | "unknown" | "out" | "short" | "inStock";
  /** Null hides the badge. */
  readonly label: string | null;
  readonly alert: boolean;
  readonly stale: boolean;
  /** When a stale figure was read. */
  readonly note: string | null;
  readonly tooltip: string;
}
