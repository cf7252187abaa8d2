import type { SearchMode } from "../panel/searchMode";
import type { PaletteFamilyMember } from "./paletteFamilies";

/** The facts by which rows are offered and worded. */
export interface PaletteContext extends QuoteFacts {
  readonly canSearch: boolean;
  /** Signed in, be it without an organization. */
  readonly isConnected: boolean;
  readonly isDemo: boolean;
  readonly mode: SearchMode;
  /** These six are about the records of the mode. */
  readonly hasSelection: boolean;
  readonly recordHasPDF: boolean;
  /** No editor is open, and this kind of record has one. */
  readonly canEditSelected: boolean;
  readonly canCombineQuotes: boolean;
  readonly needsAccess: boolean;
  readonly isSyncing: boolean;
  readonly isRefreshing: boolean;
  readonly isPinned: boolean;
  /** This build updates itself, and nothing of that is under way. */
  readonly canCheckUpdates: boolean;
  readonly canShowCheckouts: boolean;
  readonly canClaimSquareSale: boolean;
  readonly canRefund: boolean;
  /** Money for the selected record is still to come. */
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
  /** What can be undone or redone has a title. */
  readonly canUndo: boolean;
  readonly undoTitle: string | null;
  readonly canRedo: boolean;
  readonly redoTitle: string | null;
  /** The composer's quote is in Books as it is here. */
  readonly hasCreatedQuote: boolean;
  /** Of the composer's quote, or of the one that is selected in Quotes. */
  readonly hasQuoteLink: boolean;
  readonly hasPlandrelLink: boolean;
}
