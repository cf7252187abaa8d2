import type { SearchMode } from "../panel/searchMode";
import type { PaletteFamilyMember } from "./paletteFamilies";

/** State of the app that decides which commands the palette lists, and their titles. */
export interface PaletteContext extends QuoteFacts {
  readonly canSearch: boolean;
  /** True if the user's sign-in gives access to Zoho, even if no organization is selected yet. */
  readonly isConnected: boolean;
  readonly isDemo: boolean;
  readonly mode: SearchMode;
  readonly hasSelection: boolean;
  readonly recordHasPDF: boolean;
  readonly canOpenEditor: boolean;
  readonly canCombineQuotes: boolean;
  readonly needsAccess: boolean;
  readonly isSyncing: boolean;
  readonly isRefreshing: boolean;
  readonly isPinned: boolean;
  /** True if this build can update itself and no update is in progress. */
  readonly canCheckUpdates: boolean;
  readonly canShowCheckouts: boolean;
  readonly canClaimSquareSale: boolean;
  readonly canRefund: boolean;
  /** True if a payment for the selected record is still expected. */
  readonly isOwed: boolean;
  readonly isDark: boolean;
  readonly themeDraftUnsaved: boolean;
  readonly themes: readonly PaletteFamilyMember[];
  readonly themeInUse: string;
  readonly helpTopics: readonly PaletteFamilyMember[];
}

export interface QuoteFacts {
  readonly composerOpen: boolean;
  readonly canEditDraft: boolean;
  readonly canImportQuote: boolean;
  readonly hasLines: boolean;
  readonly canCreateOrOpen: boolean;
  readonly createTitle: string;
  readonly hasDraftChanges: boolean;
  /** If true, `undoTitle` isn't null. */
  readonly canUndo: boolean;
  readonly undoTitle: string | null;
  readonly canRedo: boolean;
  readonly redoTitle: string | null;
  /** True if the quote in the quote pane is in Books, and the user hasn't changed it since. */
  readonly hasCreatedQuote: boolean;
  /** True if there is a link to copy, for the quote in the quote pane or the quote selected in the search. */
  readonly hasQuoteLink: boolean;
  readonly hasPlandrelLink: boolean;
}
