import type { UnsentPlace } from "../panel/unsentTexts";
import type { ListFrame } from "../shop/listFrame";
import type { ReviewAction } from "./review/reviewAction";
import type { SquareHealth } from "./sale/squareHealth";

/** Storage key for a half-filled form about a Square transaction that staff must check by hand. */
export const reviewFormPlace = (itemID: string): UnsentPlace => `squareReview ${itemID}`;

export type SquareTab = "sales" | "review";

/** Section of a quote or invoice with a button for claiming a Square sale as its payment. */
export interface SquareSaleSection {
  readonly canClaim: boolean;
  /** Tooltip of the button for choosing a Square sale as the payment of the quote or invoice. */
  readonly hint: string;
}

/** Content of the sheet "Square sales", or of the sheet in which the user chooses a Square sale as a payment. */
export interface SquareSalesState extends ListFrame {
  readonly isDemo: boolean;
  readonly health: HealthCard | null;
  /** Sales that the user can choose as the payment of one document. Null in the "Square sales" sheet. */
  readonly claim: ClaimPicker | null;
  /** Unfinished requests and error messages about transactions that aren't in the visible list. */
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
  /** Number of Square transactions that staff still have to check by hand, shown in the tab's title. Null if unknown. */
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

/** Status of the latest request sent for a row, and whether the user can retry or delete the request. */
export interface HeldState {
  /** Status text, such as "Claiming…". Null if there is no unfinished request. */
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
  /** Title and amount for screen readers, such as "Sale D3MO, $425.00". */
  readonly name: string;
  readonly amount: string;
  readonly when: string;
  readonly tender: string;
  /**
   * True if the sale's amount is exactly what the invoice or quote owes, and no other sale is being recorded as its
   * payment.
   */
  readonly isExact: boolean;
  readonly note: string | null;
  readonly isInReview: boolean;
  readonly canClaim: boolean;
}

export interface ReviewRow extends HeldState {
  readonly id: string;
  readonly title: string;
  /** Unique name for screen readers. Identical titles are numbered, such as "2 of 3". */
  readonly name: string;
  readonly message: string;
  readonly when: string;
  readonly claim: string | null;
  readonly selfClearing: string | null;
  readonly resolution: string | null;
  readonly restriction: string | null;
  readonly actions: readonly ReviewOffer[];
  /** Success message after the user has checked the transaction, such as "Review item resolved". Null if there is none. */
  readonly outcome: string | null;
}

export interface ReviewOffer {
  readonly action: ReviewAction;
  readonly label: string;
  readonly detail: string;
  /** Whether the form asks for a Zoho Books record. */
  readonly record: "none" | "optional" | "required";
  /** Label of the form's checkbox. Null if there is none. */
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

/**
 * What the user can do in the sheet "Square sales". `key` is the ID of the row: a Square sale, or a transaction that
 * staff must check by hand.
 */
export interface SquareSalesIntents {
  showSquareSales(tab: SquareTab): void;
  closeSquareSales(): void;
  setSquareTab(tab: SquareTab): void;
  refreshSquareSales(): void;
  moreSquareSales(tab: SquareTab): void;
  toggleSquareResolved(): void;
  /** Lets the user choose a Square sale as the payment of the invoice or quote on the screen. */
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
