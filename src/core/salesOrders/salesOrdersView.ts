import type { UnsentPlace } from "../panel/unsentTexts";
import type { AddressFields } from "../records/addressFields";
import type { ListFrame } from "../shop/listFrame";
import type { CheckLevel, SalesOrderFix } from "./salesOrderCheck";
import type { SalesOrderState } from "./salesOrderState";

/** Section in which the user checks a quote and creates its sales order. */
export interface SalesOrderSection {
  readonly estimateID: string;
  /** Why no quote can be checked now. Null if checks are possible. */
  readonly message: string | null;
  /** True if the user can solve the problem in Settings. */
  readonly showSettings: boolean;
  /** "Blocked · 2 errors · 5 min ago". Null if unknown. */
  readonly status: string | null;
  /**
   * Button that checks the quote for the first time. Null once the quote has been checked, or if no quote can be
   * checked now.
   */
  readonly check: { readonly label: string; readonly disabled: boolean } | null;
  readonly notice: string | null;
  readonly review: ReviewState | null;
}

/** Key under which the typed quote number is saved. */
export const FIND_PLACE: UnsentPlace = "orderSearch";

/** Sheet that lists the paid quotes with the state of their sales orders. */
export interface SalesOrdersState extends ListFrame {
  readonly empty: string | null;
  readonly tiles: readonly {
    readonly label: string;
    readonly count: number | null;
    readonly tone: CheckLevel | "info";
  }[];
  readonly entries: readonly SalesOrderRow[];
  /** State of the field that opens a quote by its number. */
  readonly find: { readonly busy: string | null; readonly notice: string | null };
  /** Quote shown instead of the list. Null while the list is shown. */
  readonly quote: OpenQuote | null;
}

export interface SalesOrderRow {
  /** ID of the quote. */
  readonly id: string;
  readonly number: string;
  readonly customer: string;
  readonly state: SalesOrderState;
  readonly label: string;
  readonly when: string;
}

export interface OpenQuote {
  readonly estimateID: string;
  /**
   * Progress text while the quote is being checked for the first time, such as "Checking the quote…". Null at other
   * times.
   */
  readonly busy: string | null;
  readonly notice: string | null;
  readonly review: ReviewState | null;
}

/** Check results of a quote as the panel displays them, with the actions that the user can take. */
export interface ReviewState {
  readonly estimateID: string;
  readonly number: string;
  readonly badge: { readonly level: CheckLevel; readonly text: string };
  readonly summary: string;
  readonly stages: readonly { readonly title: string; readonly level: CheckLevel | null }[];
  readonly issues: readonly IssueCard[];
  readonly notes: readonly ReviewNote[];
  readonly passed: readonly PassedCheck[];
  /** Form for each correction that a check asks for. */
  readonly fixes: Partial<Record<SalesOrderFix, FixState>>;
  readonly submitted: { readonly title: string; readonly open: string | null; readonly detail: string } | null;
  readonly footer: string;
  /**
   * True if something other than the checks prevents the submission. Screen readers then skip the footer, because
   * another section usually reports the problem.
   */
  readonly isHeldUp: boolean;
  readonly submitLabel: string;
  readonly canSubmit: boolean;
  /** True if only unsaved corrections prevent the submission. The submit button then saves them instead. */
  readonly isUnused: boolean;
  readonly canRecheck: boolean;
  /** Request in flight, such as "Checking the quote…". */
  readonly busy: string | null;
  readonly notice: string | null;
}

export interface IssueCard {
  readonly id: string;
  readonly level: CheckLevel;
  readonly kind: string;
  readonly title: string;
  readonly summary: string;
  readonly detail: readonly string[];
  /** Hint shown while the card of this error or warning is closed, such as "Tap to fix". */
  readonly hint: string;
  readonly fixes: readonly SalesOrderFix[];
  /** True if the error was overridden, or the warning acknowledged. */
  readonly isSettled: boolean;
  /** True if the warning has been acknowledged. Null for an error. */
  readonly acknowledged: boolean | null;
  /**
   * Who may override the error: "person" is the signed-in user, "group" only colleagues with that right. Null if it
   * can't be overridden.
   */
  readonly override: "person" | "group" | null;
}

export interface ReviewNote {
  readonly id: string;
  readonly isStrong: boolean;
  readonly title: string;
  readonly summary: string;
  readonly detail: readonly string[];
  readonly fixes: readonly SalesOrderFix[];
  /** Label of the button that shows the corrections. Null if there are none. */
  readonly fixLabel: string | null;
}

export interface PassedCheck {
  readonly id: string;
  readonly title: string;
  readonly summary: string;
  readonly fix: SalesOrderFix | null;
}

export interface FixState {
  readonly label: string;
  /** Typed or chosen value. Empty for an address. */
  readonly text: string;
  readonly address: AddressFields | null;
  readonly options: readonly { readonly value: string; readonly title: string }[] | null;
  /** First day that can be chosen. Null unless the value is a date. */
  readonly earliest: string | null;
  readonly canShipToBilling: boolean;
  readonly save: string;
  readonly canSave: boolean;
  readonly note: string | null;
  /** Why the value can't be saved. */
  readonly problem: string | null;
}

/** User's actions on sales orders. Most are ignored unless the quote is visible and has been checked. */
export interface SalesOrdersIntents {
  showSalesOrders(): void;
  closeSalesOrders(): void;
  refreshSalesOrders(): void;
  openSalesOrder(quoteID: string): void;
  findSalesOrder(number: string): void;
  backToSalesOrders(): void;
  /** Checks whether the quote shown in the panel can become a sales order. */
  checkSalesOrder(): void;
  recheckSalesOrder(quoteID: string): void;
  /** Stores what the user has typed in a field of a correction form. `field` is a name such as "email" or "billing.city". */
  typeSalesOrderFix(quoteID: string, field: string, text: string): void;
  shipSalesOrderToBilling(quoteID: string): void;
  /** Saves a typed value to the customer in Books. */
  fixSalesOrderContact(quoteID: string, fix: SalesOrderFix): void;
  /** Saves a typed or chosen value for this sales order only. */
  chooseSalesOrder(quoteID: string, fix: SalesOrderFix): void;
  acknowledgeSalesOrder(quoteID: string, checkID: string, isOn: boolean): void;
  overrideSalesOrder(quoteID: string, checkID: string, reason: string): void;
  /** Saves all typed corrections, one after another. */
  useSalesOrderFixes(quoteID: string): void;
  submitSalesOrder(quoteID: string): void;
  /** Shows the quote's sales order in the search panel. */
  showSalesOrderInTessan(quoteID: string): void;
}
