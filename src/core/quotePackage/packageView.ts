/** State of the sheet "Combine quotes". */
export interface PackageSheetState {
  readonly customer: string;
  /** Quotes that the package can contain. */
  readonly quotes: readonly QuoteChoiceRow[];
  readonly needsMore: boolean;
  /** Lists the package's quotes in their order: "In the package: QT-501, QT-502" */
  readonly order: string;
  /** True while the chosen quotes are read for the first time. */
  readonly loading: boolean;
  /** Deposits and credits that the user can deduct from the combined quotes. Null until the service has sent them. */
  readonly funds: PackageFunds | null;
  readonly summary: PackageFigures | null;
  readonly link: PackageLinkCard | null;
  /** Reasons why the package can't get a payment link or PDF yet, warnings, and the latest error. */
  readonly problems: readonly string[];
  readonly busy: boolean;
  /** True while the payment link is being made. The sheet is locked until the response arrives. */
  readonly isMakingLink: boolean;
  readonly showSettings: boolean;
  readonly canRefresh: boolean;
  readonly canSave: boolean;
  readonly createLabel: string;
  readonly canCreate: boolean;
  /** True if closing the sheet would lose work. */
  readonly holdsWork: boolean;
}

export interface QuoteChoiceRow {
  readonly id: string;
  readonly number: string;
  readonly details: string;
  readonly total: string;
  /** Place in the package, counted from 1. Null if the quote isn't in it. */
  readonly position: number | null;
  readonly isAnchor: boolean;
  readonly canMoveUp: boolean;
  readonly canMoveDown: boolean;
}

/** Deposits and credits that the user can deduct from the price of the combined quotes. */
export interface PackageFunds {
  /** Why some credits may be missing. Null if none are. */
  readonly problem: string | null;
  readonly rows: readonly FundRow[];
  readonly giftCardNumber: string;
  readonly isFindingCard: boolean;
  readonly canFindCard: boolean;
}

export interface FundRow {
  readonly id: string;
  readonly label: string;
  readonly details: string;
  readonly deduction: FundDeduction | null;
}

interface FundDeduction {
  readonly amount: string;
  readonly estimateID: string;
}

/** Table of the package's summary page. */
export interface PackageFigures {
  readonly rows: readonly PackageFigureRow[];
  readonly total: string;
  readonly earlier: string;
  readonly deducted: string;
  readonly dueNow: string;
}

export interface PackageFigureRow {
  readonly id: string;
  readonly number: string;
  readonly total: string;
  readonly earlier: string;
  readonly deducted: string;
  /** Amount due now, as calculated by the app or typed by the user. */
  readonly charge: string;
}

export interface PackageLinkCard {
  readonly title: string;
  readonly amount: string;
  readonly status: string;
  readonly problem: string | null;
  readonly url: string | null;
  readonly isCopied: boolean;
}

/** User actions on the package in the open sheet. */
export interface PackageIntents {
  /** Starts to combine several quotes for one payment. The first is the quote shown in the panel. */
  beginPackage(): void;
  closePackage(): void;
  toggleQuoteInPackage(quoteID: string): void;
  /** Moves the quote by one place. `offset` is -1 for up and 1 for down. */
  moveQuoteInPackage(quoteID: string, offset: number): void;
  refreshPackage(): void;
  toggleDeduction(id: string): void;
  moveDeduction(id: string, quoteID: string): void;
  setGiftCardNumber(text: string): void;
  findGiftCard(): void;
  setPackageCharge(quoteID: string, text: string): void;
  createPackageLink(): void;
}

export interface PackageRequests {
  /** Starts to save the package as a PDF and returns at once. The sheet shows the result later. */
  savePackagePdf(): null;
}
