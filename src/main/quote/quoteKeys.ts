import type { KeyLayer, KeyScene } from "../panel/keyLayers";

/** Shortcuts for the quote that also work while the composer is hidden. */
export const QUOTE_KEYS: KeyLayer = {
  rows: [
    { keys: "Alt+Enter", once: true, usesResult: true, run: ({ app }) => app.quoteActions.addSelectedToQuote() },
    {
      keys: "Alt+Shift+Enter",
      once: true,
      usesResult: true,
      run: ({ app }) => app.quoteActions.removeSelectedFromQuote(),
    },
    {
      keys: "Ctrl+Shift+KeyN",
      once: true,
      isForPanel: true,
      run: ({ app }) => app.quoteActions.startNewCustomerQuote(),
    },
    {
      keys: "Ctrl+Alt+KeyV",
      once: true,
      isForPanel: ({ list, pasting }) => list.isOpen || pasting.has("list"),
      run: ({ app }) => app.quoteActions.requestPasteList(),
    },
    {
      keys: "Ctrl+Shift+KeyD",
      once: true,
      isForPanel: ({ drafting }) => drafting.isOpen,
      run: ({ app }) => app.drafting.open(),
    },
    {
      keys: "Ctrl+Alt+KeyC",
      once: true,
      isForPanel: true,
      when: ({ app }) => app.quote.isPresented || app.search.mode === "quotes",
      run: ({ app }) => app.quoteActions.copyCreatedQuoteLink(),
    },
    {
      keys: "Ctrl+Shift+Backspace",
      once: true,
      when: scene => !scene.app.quote.isPresented && hasAllFigures(scene),
      run: ({ app }) => app.quoteActions.sayQuoteStays(),
    },
  ],
};

/** Shortcuts for a sheet that the page hasn't drawn yet. Without them, the keys would affect the quote below it. */
export const OPENING_SHEET_KEYS: KeyLayer = {
  when: ({ app: { quote, trim, replace, pasting }, focus }) =>
    quote.isPresented && (trim.isOpen || replace.isOpen || pasting.isOpen) && !focus.modal,
  rows: [
    {
      keys: "Escape",
      once: true,
      when: ({ app }) => app.pasting.isOpen,
      run: ({ app }) => app.quoteActions.leavePaste(),
    },
    { keys: "Escape", once: true, when: ({ app }) => app.trim.isOpen, run: ({ app }) => leave(app.trim) },
    { keys: "Escape", once: true, run: ({ app }) => leave(app.replace) },
  ],
  rest: ({ ctrl }) => (ctrl ? "nobody" : "below"),
};

/** Shortcuts while the composer is open. They replace the search's shortcuts. */
export const COMPOSER_KEYS: KeyLayer = {
  when: ({ app }) => app.quote.isPresented,
  rows: [
    { keys: "Escape", once: true, run: ({ app }) => app.quoteActions.hideQuoteComposer() },
    { keys: "Ctrl+Enter", once: true, when: hasAllFigures, run: ({ app }) => app.quote.creation.createOrOpen() },
    {
      keys: "Ctrl+Shift+KeyC",
      once: true,
      isForPanel: true,
      when: hasAllFigures,
      run: ({ app }) => app.quoteActions.copyQuoteDraft(),
    },
    {
      keys: "Ctrl+Alt+KeyA",
      once: true,
      when: hasAllFigures,
      run: ({ app }) => app.quote.lines.convertAssembly("assembled"),
    },
    {
      keys: "Ctrl+Alt+KeyU",
      once: true,
      when: hasAllFigures,
      run: ({ app }) => app.quote.lines.convertAssembly("unassembled"),
    },
    {
      keys: "Ctrl+Alt+KeyP",
      once: true,
      when: hasAllFigures,
      isForPanel: ({ quotePictures }) => quotePictures.isOpen,
      run: ({ app }) => app.quotePictures.makeQuotePicture(),
    },
    { keys: "Ctrl+Shift+Backspace", once: true, run: ({ app }) => app.quote.clear() },
    { keys: "Ctrl+KeyZ", when: mayTake("canUndo"), run: ({ app }) => app.quote.undo() },
    { keys: "Ctrl+KeyY", when: mayTake("canRedo"), run: ({ app }) => app.quote.redo() },
    { keys: "Ctrl+Shift+KeyZ", when: mayTake("canRedo"), run: ({ app }) => app.quote.redo() },
  ],
  rest: () => "page",
};

/** Closes a sheet if it has no unsaved work. */
function leave(sheet: { readonly holdsWork: boolean; close(): void }): void {
  if (!sheet.holdsWork) sheet.close();
}

/**
 * False while a field of the quote may have a number that the page hasn't sent. The page then handles the shortcut
 * itself.
 */
function hasAllFigures({ focus: { editing, search } }: KeyScene): boolean {
  return search || !editing;
}

/** Checks whether Ctrl+Z or Ctrl+Y applies to the quote, not to the text field that has the focus. */
function mayTake(step: "canUndo" | "canRedo"): (scene: KeyScene) => boolean {
  return ({ app: { quote, covers }, focus: { editing, search, textEmpty } }) =>
    !covers.hasOpenSheet &&
    (!editing || ((quote[step] || quote.newCustomer.isStarted) && search && (textEmpty || quote.isChangedLast)));
}
