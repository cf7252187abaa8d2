import type { UnsentPlace } from "../panel/unsentTexts";
/** State of a quote's section "Square payment". */
export interface SquareSection {
  readonly loading: boolean;
  readonly canRefresh: boolean;
  readonly links: readonly LinkRow[];
  /**
   * Message that no new payment link can be requested now, with the reason. Null if one can be requested, or if
   * `notice` says the same.
   */
  readonly other: string | null;
  /**
   * Warns that the payment links no longer fit the quote's total, and says what to do. Null if they fit, or if `notice`
   * says the same.
   */
  readonly outdated: string | null;
  /** Form for a new payment link. Null while closed. */
  readonly form: LinkForm | null;
  /** Why payment links can't be used now. Null if they can, or while `form` is open. */
  readonly setupMessage: string | null;
  /** True if the problem can be solved in Settings. */
  readonly showSettings: boolean;
  readonly canRequest: boolean;
  /** True if the section shows the button "Combine quotes…". Quotes can be combined even if Square isn't set up. */
  readonly canCombine: boolean;
  /** Why this quote can't be combined with other quotes that are paid together. Null if it can. */
  readonly combineProblem: string | null;
  /** Latest error about the quote's payment links, such as a failed action. */
  readonly notice: string | null;
}

export interface LinkForm {
  readonly quoteID: string;
  /** Amount in the text field, as suggested by the app or typed by the user. */
  readonly amount: string;
  readonly currency: string;
  readonly busy: boolean;
  /** True while deposits are being read. They may lower the amount that can still be requested. */
  readonly isReading: boolean;
  /** Tells the user what the customer has paid without a payment link. Null if nothing. */
  readonly paid: string | null;
}

/** Payment link in a quote's section "Square payment". Fields such as `problem` are null if there is nothing to show. */
export interface LinkRow {
  readonly id: string;
  readonly title: string;
  readonly amount: string;
  /** Name that tells the link from the quote's other links: "RET-0012, $500.00". */
  readonly distinctTitle: string;
  readonly status: string;
  readonly isPaid: boolean;
  readonly busy: boolean;
  /** Caption of a link for several quotes, with their numbers. Null for a single quote. */
  readonly combined: string | null;
  readonly waiting: string | null;
  readonly problem: string | null;
  readonly payments: readonly string[];
  /** Payments that Square took but Books doesn't have. */
  readonly notInBooks: readonly string[];
  readonly refunded: string | null;
  readonly closedByHand: string | null;
  readonly hasLink: boolean;
  readonly canSend: boolean;
  readonly retry: boolean;
  readonly check: boolean;
  readonly cancel: boolean;
  readonly closeByHand: boolean;
  readonly actionsDisabled: boolean;
  /** Emails and texts that contained the link, newest first. */
  readonly sent: readonly string[];
}

/** Storage key for the unfinished note in which the user explains why they close a link. */
export const closeNotePlace = (linkID: string): UnsentPlace => `closeNote ${linkID}`;

/**
 * Actions on a quote's payment links. Methods without a `quoteID` act on the quote that the panel shows, and ignore
 * links of other quotes.
 */
export interface PaymentLinksIntents {
  beginPaymentRequest(): void;
  /** Changes the amount in the form of this quote. Each quote has its own form. */
  setPaymentAmount(quoteID: string, text: string): void;
  /** Requests the payment link with the amount from the form. Does nothing unless the panel shows this quote. */
  requestPayment(quoteID: string): void;
  cancelPaymentRequest(quoteID: string): void;
  refreshPaymentLinks(): void;
  copyPaymentLink(id: string): void;
  openPaymentLink(id: string): void;
  /** Makes the service finish a link that it is still creating. */
  retryPaymentLink(id: string): void;
  checkPaymentLink(id: string): void;
  cancelPaymentLink(id: string): void;
  closePaymentLink(id: string, note: string): void;
}
