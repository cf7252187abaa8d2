import type { UnsentPlace } from "../panel/unsentTexts";
/** A quote's section "Square payment". */
export interface SquareSection {
  readonly loading: boolean;
  readonly canRefresh: boolean;
  readonly links: readonly LinkRow[];
  /** Why no link can be requested here: there is one that was made elsewhere, or the quote is paid another way. */
  readonly other: string | null;
  /** What the links ask doesn't fit the quote by now, and what to do. */
  readonly outdated: string | null;
  /** In which a new link is asked for. */
  readonly form: LinkForm | null;
  /** Why links can't be used now. */
  readonly setupMessage: string | null;
  /** Settings can mend that. */
  readonly showSettings: boolean;
  readonly canRequest: boolean;
  /** Several quotes can be put in one package, for which Square isn't needed. */
  readonly canCombine: boolean;
  /** Why this one can't be in any. */
  readonly combineProblem: string | null;
  /** What went wrong last. */
  readonly notice: string | null;
}

export interface LinkForm {
  readonly quoteID: string;
  /** As it was typed. */
  readonly amount: string;
  readonly currency: string;
  readonly busy: boolean;
  /** What the customer has paid by no link is still being read, so that less may be left. */
  readonly isReading: boolean;
  /** Why less may be left than the links say. */
  readonly paid: string | null;
}

/** What a link doesn't have is null, or false for what can't be done with it now. */
export interface LinkRow {
  readonly id: string;
  readonly title: string;
  readonly amount: string;
  /** What tells it from the others: "RET-0012, $500.00". */
  readonly whose: string;
  readonly status: string;
  /** All that it asks has come. */
  readonly isPaid: boolean;
  readonly busy: boolean;
  /** Which other quotes it is for as well. */
  readonly combined: string | null;
  readonly waiting: string | null;
  readonly problem: string | null;
  readonly payments: readonly string[];
  /** Money that Square took and Books doesn't know of. */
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
  /** The messages that it went out with, newest first. */
  readonly sent: readonly string[];
}

/** All of them are for the quote that the panel shows when they arrive, and for its own links. */
/** Where it is kept why a link is closed by hand, while that is typed. */
export const closeNotePlace = (linkID: string): UnsentPlace => `closeNote ${linkID}`;

export interface PaymentLinksIntents {
  beginPaymentRequest(): void;
  /** Each quote has a form of its own. */
  setPaymentAmount(quoteID: string, text: string): void;
  /** For the quote that the panel shows. */
  requestPayment(quoteID: string): void;
  cancelPaymentRequest(quoteID: string): void;
  refreshPaymentLinks(): void;
  copyPaymentLink(id: string): void;
  openPaymentLink(id: string): void;
  /** Has the service finish one that it is still making. */
  retryPaymentLink(id: string): void;
  checkPaymentLink(id: string): void;
  cancelPaymentLink(id: string): void;
  closePaymentLink(id: string, note: string): void;
}
