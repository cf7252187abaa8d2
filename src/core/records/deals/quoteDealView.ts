import type { Choice } from "../../controls/choice";

/** A quote's deal in Zoho CRM. It stands beside the quote's fields, and each change of it is saved at once. */
export interface QuoteDealView {
  readonly loading: boolean;
  readonly linked: LinkedDeal | null;
  /** In place of a deal, once it is known that there is none. */
  readonly none: string | null;
  /** Null while there is nothing to choose. */
  readonly picker: DealPicker | null;
  /** Why not. */
  readonly note: string | null;
  /** Why the last read or change failed. */
  readonly message: string | null;
  readonly showReopen: boolean;
}

interface LinkedDeal {
  readonly name: string;
  /** "D-1042 · Proposal" */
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

/** Where a deal can be opened in the browser. */
export type DealPage = "crm" | "drive";

export interface QuoteDealIntents {
  chooseQuoteDeal(dealID: string): void;
  linkQuoteDeal(): void;
  unlinkQuoteDeal(): void;
  reopenQuoteDeal(): void;
  openQuoteDealLink(page: DealPage): void;
}
