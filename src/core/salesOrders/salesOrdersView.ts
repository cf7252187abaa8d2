import type { UnsentPlace } from "../panel/unsentTexts";
import type { AddressFields } from "../records/addressFields";
import type { ListFrame } from "../shop/listFrame";
import type { CheckLevel, SalesOrderFix } from "./salesOrderCheck";
import type { SalesOrderState } from "./salesOrderState";

/** A quote's section "Sales order". */
export interface SalesOrderSection {
  readonly estimateID: string;
  /** Why nothing can be checked now. */
  readonly message: string | null;
  /** Settings can mend that. */
  readonly showSettings: boolean;
  /** Where the quote stands, as the list has it. */
  readonly status: string | null;
  /** The button that checks the quote. Null once it has been checked. */
  readonly check: { readonly label: string; readonly disabled: boolean } | null;
  readonly notice: string | null;
  readonly review: ReviewState | null;
}

/** Where the number is kept that is typed to open a quote. */
export const FIND_PLACE: UnsentPlace = "orderSearch";

/** The sheet "Sales orders". */
export interface SalesOrdersState extends ListFrame {
  readonly empty: string | null;
  readonly tiles: readonly {
    readonly label: string;
    readonly count: number | null;
    readonly tone: CheckLevel | "info";
  }[];
  readonly entries: readonly SalesOrderRow[];
  /** The field that opens a quote by its number. */
  readonly find: { readonly busy: string | null; readonly notice: string | null };
  /** In the place of the list. */
  readonly quote: OpenQuote | null;
}

export interface SalesOrderRow {
  /** The quote's. */
  readonly id: string;
  readonly number: string;
  readonly customer: string;
  readonly state: SalesOrderState;
  readonly label: string;
  readonly when: string;
}

export interface OpenQuote {
  readonly estimateID: string;
  /** Both only until it has been checked. */
  readonly busy: string | null;
  readonly notice: string | null;
  readonly review: ReviewState | null;
}

/** A quote's checks, and what can be done about them. */
export interface ReviewState {
  readonly estimateID: string;
  readonly number: string;
  readonly badge: { readonly level: CheckLevel; readonly text: string };
  readonly summary: string;
  readonly stages: readonly { readonly title: string; readonly level: CheckLevel | null }[];
  readonly issues: readonly IssueCard[];
  readonly notes: readonly ReviewNote[];
  readonly passed: readonly PassedCheck[];
  /** Every kind of fix that one of the checks names, as it is typed. */
  readonly fixes: Partial<Record<SalesOrderFix, FixState>>;
  readonly submitted: { readonly title: string; readonly open: string | null; readonly detail: string } | null;
  readonly footer: string;
  /** The footer tells of a payment or another order that stands in the way, and that has its own place. */
  readonly isHeldUp: boolean;
  readonly submitLabel: string;
  readonly canSubmit: boolean;
  /** Something is typed that has to be saved first, for which the button is now. */
  readonly isUnused: boolean;
  readonly canRecheck: boolean;
  /** What is under way. Nothing else can be done meanwhile. */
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
  /** What its face offers while it is closed. */
  readonly hint: string;
  readonly fixes: readonly SalesOrderFix[];
  /** Somebody has taken note of it or passed over it. */
  readonly isSettled: boolean;
  /** Null for an error, of which nobody can merely take note. */
  readonly acknowledged: boolean | null;
  /** Who may pass over it. */
  readonly override: "person" | "group" | null;
}

export interface ReviewNote {
  readonly id: string;
  readonly isStrong: boolean;
  readonly title: string;
  readonly summary: string;
  readonly detail: readonly string[];
  readonly fixes: readonly SalesOrderFix[];
  /** On the button that opens them. */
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
  /** What is typed or chosen. Empty for an address. */
  readonly text: string;
  readonly address: AddressFields | null;
  readonly options: readonly { readonly value: string; readonly title: string }[] | null;
  /** For a date: the first day that can be chosen. */
  readonly earliest: string | null;
  readonly canShipToBilling: boolean;
  readonly save: string;
  readonly canSave: boolean;
  readonly note: string | null;
  /** Why it can't be saved as it is. */
  readonly problem: string | null;
}

/** All that name a quote are for the one that the panel shows or the sheet has open, once it has been checked. */
export interface SalesOrdersIntents {
  showSalesOrders(): void;
  closeSalesOrders(): void;
  refreshSalesOrders(): void;
  openSalesOrder(quoteID: string): void;
  findSalesOrder(number: string): void;
  backToSalesOrders(): void;
  /** Checks the quote that the panel shows. */
  checkSalesOrder(): void;
  recheckSalesOrder(quoteID: string): void;
  /** A field is a kind of fix, or a part of an address such as "billing.city". */
  typeSalesOrderFix(quoteID: string, field: string, text: string): void;
  shipSalesOrderToBilling(quoteID: string): void;
  /** Saves what is typed to the customer in Books. */
  fixSalesOrderContact(quoteID: string, fix: SalesOrderFix): void;
  /** Has the order made with what is typed. */
  chooseSalesOrder(quoteID: string, fix: SalesOrderFix): void;
  acknowledgeSalesOrder(quoteID: string, checkID: string, isOn: boolean): void;
  overrideSalesOrder(quoteID: string, checkID: string, reason: string): void;
  /** Saves all that is typed, one after the other. */
  useSalesOrderFixes(quoteID: string): void;
  submitSalesOrder(quoteID: string): void;
  /** Shows the order that was made of the quote. */
  showSalesOrderInTessan(quoteID: string): void;
}
