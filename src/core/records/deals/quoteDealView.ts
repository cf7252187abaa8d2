import type { Choice } from "../../controls/choice";

/** Deal section in the quote editor. Each change is saved immediately. */
export interface QuoteDealView {
  readonly loading: boolean;
  readonly linked: LinkedDeal | null;
  /** Message that the quote has no deal. Null if it has one, or if this isn't known yet. */
  readonly none: string | null;
  /** Menu of the customer's deals. Null if there are none, or if the quote's deal can't be changed now. */
  readonly picker: DealPicker | null;
  /** Message about Zoho CRM, or why the deal can't be changed. */
  readonly note: string | null;
  /** Why loading or changing the deal failed. */
  readonly message: string | null;
  readonly showReopen: boolean;
}

interface LinkedDeal {
  readonly name: string;
  /** Deal number and stage: "D-1042 · Proposal". */
  readonly details: string;
  readonly hasCRMPage: boolean;
  readonly hasDriveFolder: boolean;
  readonly showUnlink: boolean;
  readonly unlinkDisabled: boolean;
}

interface DealPicker {
  readonly choice: string;
  readonly options: readonly Choice[];
  readonly disabled: boolean;
  readonly linkLabel: string;
  readonly linkDisabled: boolean;
}

/** Page of a deal that opens in the browser: Zoho CRM or the Google Drive folder. */
export type DealPage = "crm" | "drive";

export interface QuoteDealIntents {
  chooseQuoteDeal(dealID: string): void;
  linkQuoteDeal(): void;
  unlinkQuoteDeal(): void;
  reopenQuoteDeal(): void;
  openQuoteDealLink(page: DealPage): void;
}
