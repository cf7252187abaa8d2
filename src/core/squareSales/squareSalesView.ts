import type { UnsentPlace } from "../panel/unsentTexts";
import type { ListFrame } from "../shop/listFrame";
import type { ReviewAction } from "./review/reviewAction";
import type { SquareHealth } from "./sale/squareHealth";

/** Key under which a half-filled form for a review item is kept. */
export const reviewFormPlace = (itemID: string): UnsentPlace => `squareReview ${itemID}`;

export type SquareTab = "sales" | "review";

/** Section of a quote or invoice with the button to claim a Square sale. */
export interface SquareSaleSection {
  readonly canClaim: boolean;
  /** Tooltip of the claim button. */
  readonly hint: string;
}

/** Content of the "Square sales" sheet, or of the claim sheet if `claim` is set. */
export interface SquareSalesState extends ListFrame {
  readonly isDemo: boolean;
  readonly health: HealthCard | null;
  /** Sales to choose from for one document, shown instead of the two lists. Null in the "Square sales" sheet. */
  readonly claim: ClaimPicker | null;
  /** Unfinished operations and errors whose sale or item isn't in the visible list. */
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
  /** Number of open items for the tab's title. Null if unknown. */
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

/** Status of the claim or review action sent for a row, and whether the user can retry or clear it. */
export interface HeldState {
  /** Status text, such as "Claiming…". Null if nothing is unfinished. */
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
  /** True if the amount is exactly what the document owes and no other sale is claimed for it. */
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
  /** Result after the user has closed the item, which disables its actions. Null while the item is open. */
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

/** Requests from the Square sales sheets. `key` is the ID of a Square payment or review item. */
export interface SquareSalesIntents {
  showSquareSales(tab: SquareTab): void;
  closeSquareSales(): void;
  setSquareTab(tab: SquareTab): void;
  refreshSquareSales(): void;
  moreSquareSales(tab: SquareTab): void;
  toggleSquareResolved(): void;
  /** Opens the claim sheet for the document that the panel shows. */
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
