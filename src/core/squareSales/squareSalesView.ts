import type { UnsentPlace } from "../panel/unsentTexts";
import type { ListFrame } from "../shop/listFrame";
import type { ReviewAction } from "./review/reviewAction";
import type { SquareHealth } from "./sale/squareHealth";

/** Where it is kept what somebody types about a review item. */
export const reviewFormPlace = (itemID: string): UnsentPlace => `squareReview ${itemID}`;

export type SquareTab = "sales" | "review";

/** The section "Square sale" of a quote or an invoice. */
export interface SquareSaleSection {
  readonly canClaim: boolean;
  /** What the button says of itself. */
  readonly hint: string;
}

/** The sheet "Square sales", and the one in which a sale is claimed for a document. */
export interface SquareSalesState extends ListFrame {
  readonly isDemo: boolean;
  readonly health: HealthCard | null;
  /** In the place of the lists. */
  readonly claim: ClaimPicker | null;
  /** What is still held, or went wrong, where no row of the list shows it. */
  readonly unlisted: readonly UnlistedRow[];
  readonly tab: SquareTab;
  readonly sales: SaleList;
  readonly review: ReviewList;
}

export interface SaleList {
  readonly rows: readonly SquareSaleRow[];
  readonly more: boolean;
  readonly empty: string | null;
}

export interface ReviewList {
  readonly rows: readonly ReviewRow[];
  readonly more: boolean;
  readonly empty: string | null;
  readonly showsResolved: boolean;
  /** How many are open, for the tab. Null when that isn't known. */
  readonly count: number | null;
}

export interface ClaimPicker {
  /** "Claim a Square sale for invoice INV-001" */
  readonly title: string;
  readonly customer: string;
  readonly owed: string | null;
  readonly sales: readonly SquareSaleRow[];
  readonly items: readonly ReviewRow[];
  readonly empty: string | null;
}

/** What is held under a row, and what can be done about that. */
export interface HeldState {
  /** What was sent for it, and how that stands. */
  readonly busy: string | null;
  readonly notice: string | null;
  readonly canResend: boolean;
  readonly canClear: boolean;
}

export interface UnlistedRow extends HeldState {
  readonly id: string;
  readonly title: string;
}

export interface SquareSaleRow extends HeldState {
  readonly id: string;
  readonly title: string;
  /** What tells it from the others. */
  readonly name: string;
  readonly amount: string;
  readonly when: string;
  readonly tender: string;
  /** It comes to exactly what the document owes. */
  readonly isExact: boolean;
  readonly note: string | null;
  readonly isInReview: boolean;
  readonly canClaim: boolean;
}

export interface ReviewRow extends HeldState {
  readonly id: string;
  readonly title: string;
  /** What tells it from the others. */
  readonly name: string;
  readonly message: string;
  readonly when: string;
  readonly claim: string | null;
  readonly selfClearing: string | null;
  readonly resolution: string | null;
  readonly restriction: string | null;
  readonly actions: readonly ReviewOffer[];
  /** What came of the last one. Then none can be taken any more. */
  readonly outcome: string | null;
}

export interface ReviewOffer {
  readonly action: ReviewAction;
  readonly label: string;
  readonly detail: string;
  /** The form asks for a record of Books. */
  readonly record: "none" | "optional" | "required";
  /** What the person can confirm with a box. */
  readonly confirmation: string | null;
}

export interface HealthCard {
  readonly level: SquareHealth["level"];
  readonly title: string;
  readonly note: string | null;
  readonly lines: readonly string[];
  readonly payouts: readonly {
    readonly id: string;
    readonly label: string;
    readonly status: string;
    readonly isSettled: boolean;
  }[];
}

/** A row is named by the ID of its Square payment or review item. */
export interface SquareSalesIntents {
  showSquareSales(tab: SquareTab): void;
  closeSquareSales(): void;
  setSquareTab(tab: SquareTab): void;
  refreshSquareSales(): void;
  moreSquareSales(tab: SquareTab): void;
  toggleSquareResolved(): void;
  /** For the document that the panel shows. */
  openSquareClaim(): void;
  closeSquareClaim(): void;
  claimSquareSale(paymentID: string): void;
  actOnSquareReview(
    itemID: string,
    action: ReviewAction,
    reason: string,
    booksRecord: string,
    isConfirmed: boolean,
  ): void;
  retrySquareOperation(key: string): void;
  forgetSquareOperation(key: string): void;
}
