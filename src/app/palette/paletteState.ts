/*
 * Derives what the palette shows and offers from the state of the models. `paletteState` gives the
 * view its commands and usage, and `paletteContext` gathers the facts that decide which commands
 * exist, with those about the quote coming from `quoteFacts`. `runPalettePick` builds the same
 * context when a command is picked, so the list and that last check follow the same rules.
 */
import { PRESETS } from "../../core/appearance/presets";
import { DocumentKind, hasDocumentPdf } from "../../core/documents/documentKind";
import { HELP_TOPICS } from "../../core/help/helpLibrary";
import { paletteCommands } from "../../core/palette/paletteCommands";
import type { PaletteContext, QuoteFacts } from "../../core/palette/paletteContext";
import type { PaletteState } from "../../core/palette/paletteView";
import type { AppModel } from "../appModel";
import { canRefund } from "../refunds/refundsState";
import { canClaimSquareSale } from "../squareSales/squareSalesState";

/**
 * Gives null while the palette is closed, so the commands aren't worked out when nobody sees them.
 */
export function paletteState(app: AppModel, isDark: boolean): PaletteState | null {
  const { palette } = app;
  return palette.isOpen ? { commands: paletteCommands(paletteContext(app, isDark)), usage: palette.usage } : null;
}

/**
 * Collects the data that decides which commands are available. `isDark` is a parameter, because the models don't know
 * whether dark mode is on.
 */
export function paletteContext(app: AppModel, isDark: boolean): PaletteContext {
  const { connection, search, pin, themes, editors } = app;
  const { selectedID, needsAccess, isSyncing, isRefreshing } = search.records;
  // Several nulls become flags here: no `selectedID` means no selection, but no `checkoutMessage`
  // means that checkouts can be shown. Presets come before the themes from the settings, and a
  // theme without a description gets an empty list of terms.
  return {
    canSearch: connection.canSearch,
    isConnected: connection.isConnected,
    isDemo: connection.isDemo,
    mode: search.mode,
    hasSelection: selectedID !== null,
    canCombineQuotes: app.quotePackage.combinableQuote !== null,
    canOpenEditor: !editors.open,
    recordHasPDF: DocumentKind.isKind(search.mode) && hasDocumentPdf(search.mode),
    needsAccess,
    isSyncing,
    isRefreshing,
    isPinned: pin.panelPinned,
    canCheckUpdates: app.updates.canCheck,
    canShowCheckouts: app.serviceAccess.checkoutMessage === null,
    canClaimSquareSale: canClaimSquareSale(app),
    canRefund: canRefund(app),
    isOwed: app.moneySteps.isOwed,
    isDark,
    themeDraftUnsaved: themes.hasUnsavedChanges,
    themes: [...PRESETS, ...themes.settings.themes].map(({ id, name, description }) => ({
      id,
      title: name,
      terms: description ? [description] : [],
    })),
    themeInUse: themes.settings.active,
    helpTopics: HELP_TOPICS.map(({ id, title, keywords }) => ({ id, title, terms: keywords })),
    ...quoteFacts(app),
  };
}

function quoteFacts({ quote, quoteActions }: AppModel): QuoteFacts {
  const { creation, edits } = quote;
  // Undo and redo need both the quote's permission and a title. With `canUndo` true but
  // `undoTitle` null, undo isn't offered, so its row never lacks the name of the change.
  return {
    composerOpen: quote.isPresented,
    canEditDraft: quote.canEditDraft,
    canImportQuote: !creation.isCreating,
    hasLines: quote.draft.lines.length > 0,
    canCreateOrOpen: creation.canCreateOrOpen,
    createTitle: creation.createButtonTitle,
    hasDraftChanges: quote.hasDraftChanges,
    canUndo: quote.canUndo && edits.undoTitle !== null,
    undoTitle: edits.undoTitle,
    canRedo: quote.canRedo && edits.redoTitle !== null,
    redoTitle: edits.redoTitle,
    hasCreatedQuote: creation.createdQuoteURL !== null,
    hasQuoteLink: quoteActions.createdQuoteLink !== null,
    hasPlandrelLink: quote.plandrel.hasLink,
  };
}
