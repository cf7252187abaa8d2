/** The sheet "Combine quotes". */
export interface PackageSheetState {
  readonly customer: string;
  /** All that could be in the package. */
  readonly quotes: readonly QuoteChoiceRow[];
  readonly needsMore: boolean;
  /** "In the package: QT-501, QT-502" */
  readonly order: string;
  /** The first read of these quotes is under way. */
  readonly loading: boolean;
  /** Null until the service has told of the chosen quotes. */
  readonly funds: PackageFunds | null;
  readonly summary: PackageFigures | null;
  readonly link: PackageLinkCard | null;
  /** What keeps the package from going out, and what went wrong last. */
  readonly problems: readonly string[];
  readonly busy: boolean;
  /** Nothing changes until the service has answered about the link. */
  readonly isMakingLink: boolean;
  readonly showSettings: boolean;
  readonly canRefresh: boolean;
  readonly canSave: boolean;
  readonly createLabel: string;
  readonly canCreate: boolean;
  /** Escape would drop it. */
  readonly holdsWork: boolean;
}

export interface QuoteChoiceRow {
  readonly id: string;
  readonly number: string;
  readonly details: string;
  readonly total: string;
  /** In the package, counted from 1. Null for one that isn't in it. */
  readonly position: number | null;
  readonly isAnchor: boolean;
  readonly canMoveUp: boolean;
  readonly canMoveDown: boolean;
}

/** What the customer has paid already or is owed. */
export interface PackageFunds {
  /** Why some may be missing. */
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

/** The summary page's table. */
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
  /** As it was typed. */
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

/** They act on the package whose sheet is open when they arrive. */
export interface PackageIntents {
  /** With the quote that the panel shows. */
  beginPackage(): void;
  closePackage(): void;
  toggleQuoteInPackage(quoteID: string): void;
  /** By one place: -1 is earlier. */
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
  /** Replies at once. What comes of it is in the sheet's state. */
  savePackagePdf(): null;
}
