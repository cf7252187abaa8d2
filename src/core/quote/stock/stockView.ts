export interface QuoteStockState {
  readonly stockHeader: StockHeader | null;
  readonly stockBanner: StockBanner | null;
}

/** Status above the lines that tells how current their stock figures are. */
export interface StockHeader {
  readonly text: string;
  readonly tone: "busy" | "missing" | "stale" | "current";
  readonly refreshTitle: "Refresh" | "Sync" | null;
}

/** Warning about lines that need more than is in stock. */
export interface StockBanner {
  readonly severity: "out" | "short";
  readonly summary: string;
  /** Lines that need more than is in stock: "B30_WS, SB36_WS and 2 more". */
  readonly lines: string;
  /** Location and time of the stock figures, shown after the summary. */
  readonly caption: string;
}

export interface StockBadgeState {
  readonly level: "none" | "loading" | "notLoaded" | "unknown" | "out" | "short" | "inStock";
  /** Null hides the badge. */
  readonly label: string | null;
  readonly alert: boolean;
  readonly stale: boolean;
  /** Time of a stale figure, such as "as of 9:30 AM". Null for a current figure. */
  readonly note: string | null;
  readonly tooltip: string;
}
